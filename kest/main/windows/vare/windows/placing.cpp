// Where the window of a panel stands, and with what frame.
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

DWORD PanelWindowStyle(int flags)
{
    constexpr DWORD common = WS_CLIPSIBLINGS | WS_CLIPCHILDREN;
    if (flags & withSizingFrame)
        return common | WS_THICKFRAME | (flags & inMainWindow ? WS_CHILD : WS_POPUP);
    bool hasBorder = flags & withBorder && !(flags & withoutFrame);
    return common | WS_CHILD | (hasBorder ? WS_BORDER : 0);
}

// A panel larger than its place is scrolled in it; for a smaller one the window is smaller too.
static void ChooseView(VARE_PANEL& panel)
{
    constexpr int tolerance = 5; // for rounding, and for pictures that were near enough not to be scaled
    Box& place = panel.placement;
    int width = Width(panel.rect.current), height = Height(panel.rect.current);
    int right = place.x + place.width, bottom = place.y + place.height;
    if (width > place.width + tolerance || height > place.height + tolerance)
        panel.isVirtual = true;
    if (!panel.isVirtual) {
        place.width = std::min(place.width, width);
        place.height = std::min(place.height, height);
        panel.scroll = {};
        return;
    }
    if (place.x > 0 && place.x < panelSystem.screenWidth) // beyond lies another monitor
        place.width = std::min(right, panelSystem.screenWidth) - place.x;
    if (place.y > 0 && place.y < panelSystem.screenHeight)
        place.height = std::min(bottom, panelSystem.screenHeight) - place.y;
    panel.view = { place.width, place.height };
    if (width <= place.width && height <= place.height && right < panelSystem.screenWidth
        && bottom < panelSystem.screenHeight) {
        panel.isVirtual = panel.isHalved; // and can be zoomed in again
        panel.scroll = {};
    }
    panel.scroll.x = std::clamp(panel.scroll.x, 0, std::max(width - place.width, 0));
    panel.scroll.y = std::clamp(panel.scroll.y, 0, std::max(height - place.height, 0));
}

// A window that floated on its own may come back into the main window, and the other way round.
static void TakeStyle(const VARE_PANEL& panel)
{
    constexpr DWORD chosen
        = WS_POPUP | WS_CHILD | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | WS_BORDER | WS_THICKFRAME;
    DWORD wanted = PanelWindowStyle(panel.windowFlags);
    DWORD style = DWORD(GetWindowLongA(panel.window, GWL_STYLE)), changed = (style ^ wanted) & chosen;
    if (!changed)
        return;
    SetWindowLongA(panel.window, GWL_STYLE, LONG_PTR(style ^ changed));
    if (changed & WS_CHILD)
        SetParent(panel.window, wanted & WS_CHILD ? panelSystem.mainWindow : nullptr);
    SetWindowPos(panel.window, nullptr, 0, 0, 0, 0,
        SWP_FRAMECHANGED | SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOREDRAW);
}

// The window around the panel's place.
static RECT FrameAround(const VARE_PANEL& panel, bool hasBars)
{
    DWORD style = PanelWindowStyle(panel.windowFlags);
    RECT frame = ToRect(panel.placement);
    if (style & WS_POPUP)
        IBISclientToScreenRect(panelSystem.mainWindow, &frame);
    AdjustWindowRect(&frame, style, FALSE);
    if (hasBars) {
        frame.right += GetSystemMetrics(SM_CXVSCROLL);
        frame.bottom += GetSystemMetrics(SM_CYHSCROLL);
    }
    return frame;
}

void IBISplacePanelWindow(VARE_PANEL* panel)
{
    bool hasPlace = panel->placement.HasArea(); // a window made in advance has none yet
    if (hasPlace)
        ChooseView(*panel);
    if (PanelWindowStyle(panel->windowFlags) & WS_THICKFRAME)
        SetWindowTextA(panel->window, panel->name.c_str());
    bool hasBars = panel->isVirtual && panel->hasScrollBars;
    RECT frame = FrameAround(*panel, hasBars);
    panelWindows.isPlacing = true;
    TakeStyle(*panel);
    ShowScrollBar(panel->window, SB_BOTH, hasBars);
    MoveWindow(panel->window, frame.left, frame.top, Width(frame), Height(frame), FALSE);
    panelWindows.isPlacing = false;

    if (hasPlace && !panel->isVirtual)
        panel->rect.current = ClientInMainWindow(panel->window);
}
