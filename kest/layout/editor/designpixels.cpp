#include "kest/layout/editor/designpixels.h"

#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/tree.h"

#include <algorithm>

static SIZE ScreenSize()
{
    return { std::max(panelSystem.screenWidth, 1), std::max(panelSystem.screenHeight, 1) };
}

static bool HasDesignSize(const VARE_CONFIG& config)
{
    return config.designWidth > 0 && config.designHeight > 0;
}

// What the reader divides the file's pixels by.
static SIZE DesignSize(const VARE_CONFIG& config)
{
    if (!config.designSizes.empty())
        return config.designSizes[0];
    return HasDesignSize(config) ? SIZE { config.designWidth, config.designHeight } : ScreenSize();
}

static VARE_PLACEMENT WithFractions(const Box& box, SIZE whole)
{
    auto part = [](int pixels, int of) { return float(double(pixels) / of); };
    return { box, part(box.x, whole.cx), part(box.y, whole.cy), part(box.width, whole.cx),
        part(box.height, whole.cy) };
}

VARE_PLACEMENT PlacementOf(const Box& pixels, const VARE_CONFIG& config)
{
    return WithFractions(pixels, DesignSize(config));
}

Box ToWindowPixels(const Box& design, const VARE_CONFIG& config, const VARE_LAYOUT& layout)
{
    return PlacementOf(design, config).PartOf(ReferenceSize(config, layout));
}

Box ToDesignPixels(const Box& window, const VARE_CONFIG& config, const VARE_LAYOUT& layout)
{
    return WithFractions(window, ReferenceSize(config, layout)).PartOf(DesignSize(config));
}

static POINT Rescaled(POINT point, SIZE from, SIZE to)
{
    return Scale(point, double(to.cx) / from.cx, double(to.cy) / from.cy);
}

POINT ViewportInWindow(POINT design, const VARE_CONFIG& config)
{
    return config.designSizes.empty() ? design : Rescaled(design, config.designSizes[0], ScreenSize());
}

POINT ViewportInDesign(POINT window, const VARE_CONFIG& config)
{
    return config.designSizes.empty() ? window : Rescaled(window, ScreenSize(), config.designSizes[0]);
}

static void EachPlacement(VARE_LAYOUT& layout, auto change)
{
    for (VARE_LAYOUTPANEL& row : layout.panels) {
        for (VARE_PLACEMENT* place : { &row.rect, &row.windowRect, &row.popup.rect, &row.popup.windowRect })
            change(*place);
    }
}

void RenewFractions(VARE_LAYOUT& layout, const VARE_CONFIG& config)
{
    EachPlacement(layout, [&](VARE_PLACEMENT& place) { place = PlacementOf(place.pixels, config); });
}

void GivePixels(VARE_CONFIG& config)
{
    if (HasDesignSize(config))
        return;
    config.designWidth = ScreenSize().cx;
    config.designHeight = ScreenSize().cy;
    for (VARE_LAYOUT& layout : config.layouts) {
        EachPlacement(layout, [&](VARE_PLACEMENT& place) {
            if (place.pixels == Box {})
                place.pixels = place.PartOf(DesignSize(config));
        });
        RenewFractions(layout, config);
    }
}
