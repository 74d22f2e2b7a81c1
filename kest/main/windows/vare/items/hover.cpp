#include "kest/main/windows/vare/items/hover.h"

#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/highlights.h"

// By the digit behind H in a hotspot's record.
enum HoverMode { never, always, overHotspot, overHotspotAWhile, overPanel, overPanelAWhile };

// The pointer as a panel sees it, in the panel's own pixels.
struct Pointer {
    bool isInWindow;
    POINT at;
};

static RECT HoverArea(const VARE_HOTSPOT& hotspot, const VARE_PANEL& panel)
{
    bool isWholePanel = hotspot.hoverMode >= overPanel;
    const RECT& rect = panel.rect.current;
    return isWholePanel ? RECT { -1, -1, Width(rect) + 1, Height(rect) + 1 }
                        : ToRect(hotspot.styleArea.current);
}

static bool IsOver(const VARE_HOTSPOT& hotspot, const VARE_PANEL& panel, const Pointer& pointer)
{
    if (hotspot.hoverMode == always)
        return true;
    return pointer.isInWindow && IsInside(HoverArea(hotspot, panel), pointer.at);
}

// Some highlights stay for a while, and all of them as long as a hotspot in their area is held down.
static bool MustStay(const VARE_HOTSPOT& hotspot, const VARE_PANEL& panel)
{
    bool lasts = hotspot.hoverMode == overHotspotAWhile || hotspot.hoverMode == overPanelAWhile
        || InputDevices() > 1;
    if (lasts && double(ProcessClockMs() - hotspot.hoverStart) <= hotspot.hoverHold * 1000)
        return true;
    return IsHeldIn(&panel, HoverArea(hotspot, panel));
}

static void Hover(VARE_HOTSPOT& hotspot, VARE_PANEL& panel, bool isOver)
{
    if (hotspot.hasNoHighlight) {
        HighlightHotspot(hotspot, panel, false);
        return;
    }
    // Counted from the highlight's beginning, or from when the pointer was last over the panel.
    if (isOver && (!hotspot.isHighlighted || hotspot.hoverMode >= overPanel))
        hotspot.hoverStart = ProcessClockMs();
    if (isOver || (hotspot.isHighlighted && !MustStay(hotspot, panel)))
        HighlightHotspot(hotspot, panel, isOver);
}

static void HoverIn(VARE_PANEL& panel, const Pointer& pointer)
{
    for (VARE_HOTSPOT& hotspot : panel.hotspots) {
        if (hotspot.hoverMode != never)
            Hover(hotspot, panel, IsOver(hotspot, panel, pointer));
    }
}

static Pointer SeenBy(const VARE_PANEL& panel, HWND window, POINT at, const Pointer& parents)
{
    const RECT& rect = panel.rect.current;
    if (IBISisInParentWindow(&panel, nullptr))
        return { parents.isInWindow, { parents.at.x - rect.left, parents.at.y - rect.top } };
    POINT scroll = panel.ShownFrom();
    return { panel.isVisible && window && window == panel.window, { at.x + scroll.x, at.y + scroll.y } };
}

static void HoverBelow(VARE_PANEL& panel, HWND window, POINT at, const Pointer& parents)
{
    Pointer pointer = SeenBy(panel, window, at, parents);
    if (panel.isVisible)
        HoverIn(panel, pointer);
    for (auto& subPanel : panel.subPanels)
        HoverBelow(*subPanel, window, at, pointer);
}

void IBIShoverPanels(VARE_PANEL* root, HWND window, int x, int y) { HoverBelow(*root, window, { x, y }, {}); }
