#include "kest/main/windows/vare/navigator/virtualnavigator.h"

#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/navigator/miniature.h"
#include "kest/main/windows/vare/navigator/navigator.h"
#include "kest/main/windows/vare/windows/mousequeue.h"
#include "kest/main/windows/vare/windows/panelwindow.h"
#include "kest/main/windows/vare/windows/scrolling.h"

constexpr auto className = "VARE_VirtualNavigator";

VAREVirtualNavigator virtualNavigator;

int IBISregisterVirtualNavigator() { return RegisterPanelClass(className, IBISvirtualNavigatorWndProc); }

void IBISdestroyVirtualNavigator()
{
    if (virtualNavigator.window)
        DestroyWindow(virtualNavigator.window);
    UnregisterClassA(className, panelSystem.instance);
}

static RECT ClientOf(HWND window)
{
    RECT client {};
    GetClientRect(window, &client);
    return client;
}

void IBISopenVirtualNavigator(HWND panelWindow, int x, int y)
{
    VARE_PANEL* panel = IBISgetPanelFromWindow(panelWindow);
    if (!panel || !panel->isVirtual)
        return;
    if (virtualNavigator.window && virtualNavigator.panel != panel)
        DestroyWindow(virtualNavigator.window); // it stands on another panel
    if (virtualNavigator.window)
        return;
    virtualNavigator.panel = panel;
    int size = ToInt32(0.15 * panelSettings.screenWidth);
    RECT room = ClientOf(panelWindow);
    HWND window = CreateWindowExA(0, className, "Navigator", WS_CHILD | WS_CLIPSIBLINGS | WS_DLGFRAME,
        std::min<int>(x, room.right - size), std::min<int>(y, room.bottom - size), size, size, panelWindow,
        nullptr, panelSystem.instance, nullptr);
    if (!window)
        return;
    SetWindowPos(window, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_SHOWWINDOW);
    UpdateWindow(window);
}

static RECT ViewOfPanel()
{
    RECT client = ClientOf(virtualNavigator.window);
    PanelCopy panel = CopyOf(*virtualNavigator.panel);
    return { Proportion(panel.scroll.x, panel.full.cx, client.right),
        Proportion(panel.scroll.y, panel.full.cy, client.bottom),
        Proportion(panel.scroll.x + panel.view.cx, panel.full.cx, client.right),
        Proportion(panel.scroll.y + panel.view.cy, panel.full.cy, client.bottom) };
}

// A view dragged beyond the far edge is moved back to it.
static int ScrollFor(int start, int end, int miniature, int full)
{
    return Proportion(end >= miniature ? miniature + start - end - 1 : start, miniature, full);
}

static void ScrollPanelTo(const RECT& view)
{
    VARE_PANEL& panel = *virtualNavigator.panel;
    RECT client = ClientOf(virtualNavigator.window);
    ScrollWithinPanel(panel,
        { ScrollFor(view.left, view.right, client.right, Width(panel.rect.current)),
            ScrollFor(view.top, view.bottom, client.bottom, Height(panel.rect.current)) });
    for (HWND window : { virtualNavigator.window, panel.window }) {
        InvalidateRect(window, nullptr, FALSE);
        UpdateWindow(window);
    }
    RefreshNavigatorMap();
}

static RECT ViewWithMouseAt(POINT at)
{
    RECT view = virtualNavigator.view;
    if (!virtualNavigator.anchor)
        return CentredOn(view, at);
    OffsetRect(&view, at.x - virtualNavigator.anchor->x, at.y - virtualNavigator.anchor->y);
    return view;
}

static void Create(HWND window)
{
    virtualNavigator.window = window;
    const RECT& view = virtualNavigator.view = ViewOfPanel();
    POINT centre { (view.left + view.right) / 2, (view.top + view.bottom) / 2 };
    ClientToScreen(window, &centre);
    SetCursorPos(centre.x, centre.y);
}

static void Paint(HWND window)
{
    const VARE_PANEL& panel = *virtualNavigator.panel;
    RECT client = ClientOf(window);
    double distance;
    int frame = panel.backgroundBitmaps
        ? IBISbmpSetNearestFrame(panel.backgroundBitmaps, client.right, client.bottom, &distance)
        : -1;
    PAINTSTRUCT paint;
    HDC dc = BeginPaint(window, &paint);
    DrawMiniature(panel, frame, client, dc);
    DrawViewFrame(ViewOfPanel(), dc);
    EndPaint(window, &paint);
}

LRESULT IBISvirtualNavigatorWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE:
        Create(window);
        return 0;
    case WM_DESTROY:
        virtualNavigator = {};
        return 0;
    case WM_PAINT:
        Paint(window);
        return 0;
    case WM_LBUTTONDOWN:
        SetCapture(window); // a drag ends wherever the button is let go
        if (IsOnOrInside(virtualNavigator.view, PointOf(lParam)))
            virtualNavigator.anchor = PointOf(lParam);
        return 0;
    case WM_MOUSEMOVE:
        if (virtualNavigator.anchor)
            ScrollPanelTo(ViewWithMouseAt(PointOf(lParam)));
        return 0;
    case WM_LBUTTONUP:
        ScrollPanelTo(ViewWithMouseAt(PointOf(lParam)));
        DestroyWindow(window);
        return 0;
    }
    return DefWindowProcA(window, message, wParam, lParam);
}
