#include "kest/layout/editor/designpixels.h"

#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/tree.h"

#include <algorithm>
#include <cstdlib>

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

// What the file's reader takes. Its limits are those of a certain screen, where a pixel of a smaller design
// covers several.
static Box Limited(const Box& box, SIZE design)
{
    using Limits = PlaceLimits;
    const double across = std::max(double(Limits::screen.cx) / design.cx, 1.0);
    const double down = std::max(double(Limits::screen.cy) / design.cy, 1.0);
    auto within = [](int value, double lowest, double highest) {
        return std::clamp(value, int(lowest), int(highest));
    };
    const int width = within(box.width, 0, Limits::longestSide / across);
    const double tallest = Limits::largestArea / across / down / std::max(width, 1);
    return { within(box.x, -Limits::farthest / across, Limits::farthest / across),
        within(box.y, -Limits::farthest / down, Limits::farthest / down), width,
        within(box.height, 0, std::min(Limits::longestSide / down, tallest)) };
}

static VARE_PLACEMENT WithFractions(const Box& box, SIZE whole)
{
    auto part = [](int pixels, int of) { return float(double(pixels) / of); };
    return { box, part(box.x, whole.cx), part(box.y, whole.cy), part(box.width, whole.cx),
        part(box.height, whole.cy) };
}

VARE_PLACEMENT PlacementOf(const Box& pixels, const VARE_CONFIG& config)
{
    return WithFractions(Limited(pixels, DesignSize(config)), DesignSize(config));
}

bool FitsFile(const VARE_CONFIG& config)
{
    auto fits = [&](const VARE_PLACEMENT& place) {
        const Box& box = place.pixels;
        const Box whole { box.x, box.y, std::abs(box.width), std::abs(box.height) }; // as its reader sees it
        return Limited(whole, DesignSize(config)) == whole;
    };
    auto rowFits = [&](const VARE_LAYOUTPANEL& row) {
        return fits(row.rect) && fits(row.windowRect) && fits(row.popup.rect) && fits(row.popup.windowRect);
    };
    return std::ranges::all_of(config.layouts,
        [&](const VARE_LAYOUT& layout) { return std::ranges::all_of(layout.panels, rowFits); });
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
    EachPlacement(
        layout, [&](VARE_PLACEMENT& place) { place = WithFractions(place.pixels, DesignSize(config)); });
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
