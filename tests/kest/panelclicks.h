// The mouse on the panels, wherever they stand.
#pragma once

#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/items/hotspots.h"
#include "kest/main/windows/vare/items/lists.h"
#include "kest/main/windows/vare/items/listviews.h"

#include <gtest/gtest.h>
#include <layertest.h>

// The panels that are shown, from the top down.
inline VARE_PANEL* TopPanelWith(const std::function<bool(VARE_PANEL&)>& has)
{
    for (HWND window = GetWindow(panelSystem.mainWindow, GW_CHILD); window;
         window = GetWindow(window, GW_HWNDNEXT)) {
        if (VARE_PANEL* panel = IBISgetPanelFromWindow(window); panel && panel->isVisible && has(*panel))
            return panel;
    }
    return nullptr;
}

inline void ClickMiddle(const RECT& place)
{
    Layer::Click((place.left + place.right) / 2, (place.top + place.bottom) / 2);
}

inline void ClickHotspot(const char* hotspot, const char* panelName = nullptr)
{
    const VARE_PANEL* panel = TopPanelWith([&](VARE_PANEL& candidate) {
        return (!panelName || candidate.name == panelName) && FindByName(candidate.hotspots, hotspot);
    });
    ASSERT_TRUE(panel) << hotspot << " isn't on the screen";
    RECT place {};
    IBISgetHotspotRectByName(panel->name, hotspot, &place);
    ClickMiddle(place);
}

inline void ClickEdit(const char* field)
{
    VARE_PANEL* panel
        = TopPanelWith([&](VARE_PANEL& candidate) { return FindByName(candidate.edits, field); });
    ASSERT_TRUE(panel) << field << " isn't on the screen";
    RECT place {};
    GetWindowRect(FindByName(panel->edits, field)->window, &place);
    ClickMiddle(place);
}

inline void ClickListRow(const char* panel, const char* list, const char* text)
{
    const HWND window = IBISfindList(panel, list)->window;
    const LRESULT row = SendMessageA(window, LB_FINDSTRINGEXACT, WPARAM(-1), reinterpret_cast<LPARAM>(text));
    ASSERT_GE(row, 0) << text << " isn't listed";
    RECT place {};
    SendMessageA(window, LB_GETITEMRECT, WPARAM(row), reinterpret_cast<LPARAM>(&place));
    MapWindowPoints(window, nullptr, reinterpret_cast<POINT*>(&place), 2);
    ClickMiddle(place);
}
