#include "kest/main/windows/vare/navigator/navigator.h"

#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/navigator/layoutlist.h"
#include "kest/main/windows/vare/navigator/map.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/mousequeue.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

#include <tuple>

constexpr auto className = "VARE_Navigator";
constexpr double partOfScreen = 0.19; // the navigator's width

static LayoutList list;
static NavigatorMap map(list);
static int collapsedHeight, fullHeight;
static LayoutNavigator lastSeen;

void IBISsetNavigatorStyle(int mapMode) { layoutNavigator.hasMap = mapMode != 0; }

bool IsNavigatorShown() { return layoutNavigator.window && IsWindowVisible(layoutNavigator.window); }

static void Send(UINT message)
{
    if (layoutNavigator.window)
        SendMessageA(layoutNavigator.window, message, 0, 0);
}

void RefreshNavigatorMap() { Send(navigatorRefreshMap); }

void RenewNavigator()
{
    const bool wasShown = IsNavigatorShown();
    if (!layoutNavigator.window)
        return;
    DestroyWindow(layoutNavigator.window);
    if (!layoutNavigator.hasMap) // else the user may have moved it
        layoutNavigator.position = LayoutNavigator().position;
    layoutNavigator.showRequested = wasShown; // a choice has hidden it without taking the request back
    if (wasShown)
        IBISshowNavigator(navigatorAtItsPlace);
}

void DestroyNavigator()
{
    if (layoutNavigator.window)
        DestroyWindow(layoutNavigator.window);
    UnregisterClassA(className, panelSystem.instance);
    lastSeen = layoutNavigator = {};
}

static RECT MainClient()
{
    RECT client {};
    GetClientRect(panelSystem.mainWindow, &client);
    return client;
}

static SIZE WindowSize()
{
    RECT frame {};
    GetWindowRect(layoutNavigator.window, &frame);
    return { Width(frame), Height(frame) };
}

static int NavigatorWidth() { return ToInt32(partOfScreen * panelSettings.screenWidth); }

static bool HasPosition()
{
    const POINT& position = layoutNavigator.position;
    return position.x > LayoutNavigator::nowhere && position.y > LayoutNavigator::nowhere;
}

static POINT UpperRightPlace()
{
    return { MainClient().right - Pixels(partOfScreen * panelSettings.screenWidth),
        GetSystemMetrics(SM_CYCAPTION) + 1 };
}

static VARE_PANEL* Toolbar()
{
    for (const char* name : { "timtlb", "FREEPLAYTLB" }) {
        if (VARE_PANEL* toolbar = IBISgetVisiblePanel(name); toolbar && toolbar->window)
            return toolbar;
    }
    return IBISfindPanel(panelSystem.root, "LESSONFREEPLAYTLB");
}

// Below the toolbar, and at its right end when that carries the navigator's button.
static POINT FirstPlace()
{
    POINT place = UpperRightPlace();
    VARE_PANEL* toolbar = Toolbar();
    if (!toolbar || !toolbar->window)
        return place;
    RECT bar = WindowInMainWindow(toolbar->window);
    place.y = bar.bottom;
    if (FindByName(toolbar->hotspots, "TBLAYO") && bar.right < MainClient().right)
        place.x = bar.right - NavigatorWidth();
    return place;
}

// For a navigator that lies outside the main window.
static POINT PlaceWithinReach()
{
    POINT place = UpperRightPlace();
    if (const VARE_PANEL* toolbar = IBISfindPanel(panelSystem.root, "timtlb"); toolbar && toolbar->window)
        place.y = Height(ClientInMainWindow(toolbar->window));
    return place;
}

static POINT PlaceAtPointer()
{
    POINT place = PointerIn(panelSystem.mainWindow);
    RECT client = MainClient();
    SIZE size = WindowSize();
    if (place.x + size.cx > client.right && place.x > size.cx)
        place.x -= size.cx;
    if (place.y + size.cy > client.bottom && place.y > size.cy)
        place.y -= size.cy;
    return place;
}

static bool CreateNavigator()
{
    InitCommonControls();
    if (!RegisterPanelClass(className, IBISnavigatorWndProc))
        return false;
    POINT place = HasPosition() ? layoutNavigator.position : FirstPlace();
    DWORD style = WS_CHILD | WS_CLIPSIBLINGS | (layoutNavigator.hasMap ? WS_CAPTION | WS_SYSMENU : 0);
    layoutNavigator.window = CreateWindowExA(0, className, "Navigator", style, place.x, place.y,
        NavigatorWidth(), panelSystem.screenHeight - place.y, panelSystem.mainWindow, nullptr,
        panelSystem.instance, nullptr);
    return layoutNavigator.window != nullptr;
}

static void Raise() { SetWindowPos(layoutNavigator.window, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE); }

static void ShowAt(POINT place)
{
    Send(navigatorFollowState);
    SetWindowPos(layoutNavigator.window, HWND_TOP, place.x, place.y, 0, 0, SWP_NOSIZE | SWP_SHOWWINDOW);
    RefreshNavigatorMap();
    UpdateWindow(layoutNavigator.window);
}

static POINT OwnPlace()
{
    if (!HasPosition()) {
        RECT frame = WindowInMainWindow(layoutNavigator.window);
        return { frame.left, frame.top };
    }
    RECT client = MainClient();
    return PtInRect(&client, layoutNavigator.position) ? layoutNavigator.position : PlaceWithinReach();
}

int IBISshowNavigator(int mode)
{
    if (mode == navigatorRaiseOnly) {
        if (IsNavigatorShown())
            Raise();
        return 0;
    }
    if (!layoutNavigator.window && !CreateNavigator())
        return 0;
    layoutNavigator.showRequested = true;
    if (mode == navigatorAtItsPlace)
        ShowAt(OwnPlace());
    else if (!IsNavigatorShown())
        ShowAt(PlaceAtPointer());
    return 1;
}

static auto Watched(const LayoutNavigator& state)
{
    return std::tie(
        state.showRequested, state.position.x, state.position.y, state.isCollapsed, state.isLocked);
}

void IBISsyncNavigator()
{
    if (Watched(layoutNavigator) == Watched(lastSeen))
        return;
    if (layoutNavigator.showRequested)
        IBISshowNavigator(navigatorAtItsPlace);
    else if (layoutNavigator.window)
        ShowWindow(layoutNavigator.window, SW_HIDE);
    lastSeen = layoutNavigator;
}

static void FitHeight()
{
    SIZE size = WindowSize();
    int height = layoutNavigator.isCollapsed ? collapsedHeight : fullHeight;
    if (height == size.cy)
        return;
    SetWindowPos(layoutNavigator.window, nullptr, 0, 0, size.cx, height, SWP_NOMOVE | SWP_NOZORDER);
    InvalidateRect(layoutNavigator.window, nullptr, FALSE);
}

static int TopOfToolbar()
{
    const VARE_PANEL* toolbar = Toolbar();
    return toolbar && toolbar->window ? WindowInMainWindow(toolbar->window).top : 0;
}

// As high as its list, of which it shows what fits above the lower edge of the screen. Below a toolbar at
// that edge there is less room than above it.
static void Create(HWND window)
{
    constexpr int belowListInMapMode = 10;
    layoutNavigator.window = window;
    layoutNavigator.isCollapsed = layoutNavigator.hasMap;
    RECT frame = WindowInMainWindow(window), client = ClientInMainWindow(window);
    map.Create(window, Width(client));

    Box place = map.PlaceBelow();
    collapsedHeight = client.top - frame.top + place.y;
    int withoutList = collapsedHeight + (layoutNavigator.hasMap ? belowListInMapMode : 0);
    const int toolbar = TopOfToolbar();
    const int below = LayoutList::HeightWithin(panelSystem.screenHeight - frame.top - withoutList);
    const int above = LayoutList::HeightWithin(toolbar - withoutList);
    place.height = std::max(below, above);
    fullHeight = withoutList + place.height;
    list.Create(window, place);
    FitHeight();
    if (above > below)
        SetWindowPos(window, nullptr, frame.left, toolbar - fullHeight, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
}

static void ChooseLayout()
{
    int layout = list.TakeChoice();
    if (layout < 0)
        return;
    map.PrepareFor(layout);
    list.Apply(layout);
    if (layoutNavigator.isLocked)
        return Raise();
    ShowWindow(layoutNavigator.window, SW_HIDE);
}

static void FollowState()
{
    if (!layoutNavigator.showRequested)
        return;
    FitHeight();
    map.InvalidateButtons();
    list.SelectCurrent();
}

static void Paint(HWND window)
{
    PAINTSTRUCT paint;
    map.Draw(BeginPaint(window, &paint));
    EndPaint(window, &paint);
}

// A hidden list mustn't keep the keyboard. Whoever else has it goes on typing.
static void NoteShown(HWND window, bool isShown)
{
    if (!isShown && IsChild(window, GetFocus()))
        SetFocus(window);
    list.Enable(isShown);
}

LRESULT IBISnavigatorWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE:
        Create(window);
        return 0;
    case WM_DESTROY:
        list.Destroy();
        layoutNavigator.window = nullptr;
        return 0;
    case WM_CLOSE:
        ShowWindow(window, SW_HIDE);
        layoutNavigator.showRequested = false;
        return 0;
    case WM_MOVE: {
        RECT frame = WindowInMainWindow(window);
        layoutNavigator.position = { frame.left, frame.top };
        return 0;
    }
    case WM_SHOWWINDOW:
        NoteShown(window, wParam != 0);
        break;
    case WM_WINDOWPOSCHANGED:
        if (UINT flags = reinterpret_cast<const WINDOWPOS*>(lParam)->flags; flags & SWP_SHOWWINDOW)
            NoteShown(window, true);
        break; // the system makes WM_MOVE of it
    case WM_PAINT:
        if (!layoutNavigator.hasMap)
            break;
        Paint(window);
        return 0;
    case WM_MEASUREITEM:
        reinterpret_cast<MEASUREITEMSTRUCT*>(lParam)->itemHeight = UINT(LayoutList::ItemHeight());
        return TRUE;
    case WM_DRAWITEM:
        LayoutList::DrawItem(*reinterpret_cast<const DRAWITEMSTRUCT*>(lParam));
        return TRUE;
    case WM_COMMAND:
        if (wParam == MAKEWPARAM(LayoutList::id, LBN_SELCHANGE))
            ChooseLayout();
        return 0;
    case WM_LBUTTONDOWN:
        SetCapture(window); // a drag ends wherever the button is let go
        map.Press(PointOf(lParam));
        return 0;
    case WM_MOUSEMOVE:
        map.Move(PointOf(lParam));
        return 0;
    case WM_LBUTTONUP:
        ReleaseCapture();
        map.Release();
        FitHeight();
        return 0;
    case navigatorRefreshMap:
        map.Refresh();
        return 0;
    case navigatorFollowState:
        FollowState();
        return 0;
    }
    return DefWindowProcA(window, message, wParam, lParam);
}
