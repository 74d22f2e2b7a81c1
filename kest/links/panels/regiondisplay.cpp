#include "kest/links/panels/regiondisplay.h"

#include "kest/main/windows/vare/bitmaps/cache.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/drawobjects.h"
#include "kest/main/windows/vare/windows/show.h"
#include "kest/vlx2/instruments/bitmaps.h"
#include "kest/vlx2/views.h"

#include <cmath>

PanelPlacement::PanelPlacement(const std::string& panel)
{
    window = IBISgetPanelPlacement(panel, &x, &y, &scaleX, &scaleY, nullptr);
}

PanelRegionDisplay::PanelRegionDisplay(const char* panels)
    : panelList(panels)
{
    constexpr size_t mostPanels = 255;
    AnyName(panelList, [&](std::string_view name) {
        panelNames.emplace_back(name);
        return panelNames.size() == mostPanels;
    });
}

void PanelRegionDisplay::TakeContext() { root = panelSystem.root; }

bool PanelRegionDisplay::UpdateFrame()
{
    for (size_t i = 0; i < panelNames.size(); i++) {
        const PanelPlacement placement(panelNames[i]);
        if (!placement.window)
            continue;
        for (RegionView* view : views)
            view->Update(i, placement);
        Refresh();
    }
    return true;
}

// A view gets its window, and with it its surface, when its panel is first shown.
RegionView::RegionView(PanelRegionDisplay& display, const char* region, double widthUnits, double heightUnits)
    : display(display)
    , widthUnits(widthUnits)
    , heightUnits(heightUnits)
{
    display.views.push_back(this);
    for (const std::string& panel : display.panelNames) {
        ViewInPanel& view = inPanels.emplace_back();
        const FoundItem found = FindItem(&VARE_PANEL::drawRegions, panelSystem.root, panel, region);
        if (!found)
            continue;
        const RECT& place = found->rect.design;
        view = { panel + "_" + region, { place.left, place.top } };
        VLXcreateView(
            nullptr, view.name.c_str(), 0, 0, place.right - place.left, place.bottom - place.top, 0);
    }
}

RegionView::~RegionView()
{
    std::erase(display.views, this);
    for (const ViewInPanel& view : inPanels)
        VLXdestroyView(view.name.c_str());
    if (picture)
        GlobalFree(picture);
}

void RegionView::Update(size_t panelIndex, const PanelPlacement& placement)
{
    const ViewInPanel& view = inPanels[panelIndex];
    const char* name = view.name.c_str();
    const int x = ToInt32(double(placement.x) / placement.scaleX + view.corner.x);
    const int y = ToInt32(double(placement.y) / placement.scaleY + view.corner.y);
    VLXmodifyView(name, placement.window, x, y, placement.scaleX, placement.scaleY);
    if (!VLXsetView(name)) // this panel hasn't the region
        return;
    VLXsetViewUnits(widthUnits, heightUnits);
    drawnPanel = panelIndex;
    Draw();
    VLXdrawView();
}

void RegionView::DrawObject(const char* name, double x, double y, double width, double height)
{
    VLXpoint unit, stretch;
    VLXgetScale(&unit.x, &unit.y);
    const VARE_BITMAP* bitmap = IBISgetDrawObjectFrame(display.panelNames[drawnPanel], name,
        ToInt32(std::round(width * unit.x)), ToInt32(std::round(height * unit.y)), &stretch.x, &stretch.y);
    if (!bitmap || !bitmap->CanBeDrawn())
        return;

    const std::vector<BYTE>& dib = bitmap->dib->Bytes();
    if (picture && GlobalSize(picture) < dib.size())
        picture = GlobalFree(picture);
    if (!picture)
        picture = GlobalAlloc(GMEM_MOVEABLE, dib.size());
    if (auto* bytes = static_cast<BYTE*>(GlobalLock(picture))) {
        std::ranges::copy(dib, bytes);
        GlobalUnlock(picture);
        VLXdrawBitmapData(picture, x, y, stretch.x, stretch.y);
    }
}
