#include "kest/main/windows/vare/windows/panelwindow.h"

#include "kest/VIWIN/helpers.h"
#include "kest/main/windows/vare/core/kinds.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/modalpanels.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/draw/frame3d.h"
#include "kest/main/windows/vare/draw/paint.h"
#include "kest/main/windows/vare/windows/controls.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/handlers.h"
#include "kest/main/windows/vare/windows/mousequeue.h"
#include "kest/main/windows/vare/windows/popups.h"
#include "kest/main/windows/vare/windows/scrolling.h"

#include <utility>

PanelWindowState panelWindows;

void IBISsetEditMode(bool on) { panelWindows.editMode = on; }
VARE_PANEL* IBISgetEditModePanel() { return panelWindows.editMode ? panelWindows.editPanel : nullptr; }

bool RegisterPanelClass(const char* name, WNDPROC procedure, UINT style)
{
    WNDCLASSA known {};
    if (GetClassInfoA(panelSystem.instance, name, &known))
        return true;
    WNDCLASSA windows { .style = style, .lpfnWndProc = procedure };
    windows.hInstance = panelSystem.instance;
    windows.hIcon = LoadIconA(nullptr, IDI_APPLICATION);
    windows.hCursor = LoadCursorA(nullptr, IDC_ARROW);
    windows.hbrBackground = reinterpret_cast<HBRUSH>(COLOR_WINDOW + 1);
    windows.lpszClassName = name;
    return RegisterClassA(&windows) != 0;
}

int IBISregisterClass()
{
    if (RegisterPanelClass(panelWindowClass, IBISpanelWndProc, CS_DBLCLKS))
        return 1;
    DebugPrintf("IBISregisterClass: Error code %d", int(GetLastError()));
    return 0;
}

LRESULT IBISmessageHook(int code, WPARAM wParam, LPARAM lParam)
{
    return CallNextHookEx(nullptr, code, wParam, lParam);
}

static void ShowOnTop(const VARE_PANEL& panel, bool show, bool isNew)
{
    constexpr UINT orderOnly = SWP_NOREDRAW | SWP_NOMOVE | SWP_NOSIZE;
    if (isNew && panel.windowFlags & alwaysOnTop)
        SetWindowPos(panel.window, HWND_TOPMOST, 0, 0, 0, 0, orderOnly);
    if (panel.overlaps)
        SetWindowPos(panel.window, HWND_TOP, 0, 0, 0, 0, orderOnly);
    if (show)
        ShowWindow(panel.window, SW_SHOW);
}

static BOOL CALLBACK EraseChild(HWND window, LPARAM)
{
    InvalidateRect(window, nullptr, TRUE);
    return TRUE;
}

HWND IBIScreatePanelWindow(VARE_PANEL* panel, HINSTANCE, HWND, bool show)
{
    if (!panel)
        return nullptr;
    if (!panel->parent) {
        panel->isVisible = true;
        return panel->window = panelSystem.mainWindow;
    }
    bool isNew = !IsWindow(panel->window);
    if (isNew) {
        CreateWindowExA(0, panelWindowClass, "", PanelWindowStyle(panel->windowFlags), 0, 0, 10, 10,
            panelSystem.mainWindow, nullptr, panelSystem.instance, panel); // stores it in the panel
        if (!panel->window)
            return nullptr;
    } else {
        IBISplacePanelWindow(panel);
    }
    panel->isVisible = show || (!isNew && panel->isVisible); // Create has set it for every new window
    if (!panelSystem.isOnHold) {
        ShowOnTop(*panel, show, isNew);
        BringWindowToTop(panel->window);
    }
    GiveControls(*panel); // now that its window shows, they stand in that and not in its group's
    EnumChildWindows(panel->window, EraseChild, 0);
    InvalidateRect(panel->window, nullptr, FALSE);
    UpdateWindow(panel->window);
    return panel->window;
}

void DestroyPanelWindow(VARE_PANEL& panel)
{
    if (panelWindows.editPanel == &panel)
        panelWindows.editPanel = nullptr;
    ForgetControls(panel);
    if (HWND window = std::exchange(panel.window, nullptr))
        DestroyWindow(window);
}

void ClosedByUser(VARE_PANEL& panel)
{
    panel.isVisible = false;
    panel.isFloating = false;
    panel.windowFlags = withoutFrame;
    DestroyPanelWindow(panel);
}

static void Create(VARE_PANEL& panel, HWND window)
{
    panel.window = window;
    panel.isVisible = true;
    IBISplacePanelWindow(&panel);
    if (panel.isFloating)
        SetFocus(window);
}

// Zoomed out, a panel may be smaller than its window.
static void ClearBeyond(const VARE_PANEL& panel, const RECT& area, HDC dc)
{
    int right = Width(panel.rect.current) - panel.scroll.x,
        bottom = Height(panel.rect.current) - panel.scroll.y;
    if (right < area.right)
        FillWith(dc, { right, 0, area.right, area.bottom }, RGB(0, 0, 0));
    if (bottom < area.bottom)
        FillWith(dc, { 0, bottom, area.right, area.bottom }, RGB(0, 0, 0));
}

static void Paint(const VARE_PANEL& panel, HWND window)
{
    PAINTSTRUCT paint;
    HDC dc = BeginPaint(window, &paint);
    DrawPanel(panel, dc);
    if (panel.isVirtual)
        ClearBeyond(panel, paint.rcPaint, dc);
    EndPaint(window, &paint);

    // The panel counts as painted anew only when more than its changed items was painted.
    RECT items = std::exchange(panel.changedItems, {}), both;
    UnionRect(&both, &items, &paint.rcPaint);
    IBISrepaintPending |= !EqualRect(&both, &items);
}

// The key becomes an event of the hotspot that lists it.
static void TakeKey(UINT message, WPARAM key, LPARAM keyData)
{
    constexpr LPARAM isRepeated = 1 << 30;
    bool isExtended = keyData >> 24 & 1;
    if (message == WM_KEYDOWN) {
        panelWindows.isKeyDown = true;
        panelWindows.isKeyNew |= !(keyData & isRepeated);
        panelWindows.keyCode = int(key);
        panelWindows.withControl = GetKeyState(VK_CONTROL) < 0;
        panelWindows.withShift = GetKeyState(VK_SHIFT) < 0;
    }
    if (!IBISisModalOpen() && panelSystem.root)
        IBISdispatchKey(panelSystem.root, message, unsigned(key) | (isExtended ? extendedKey : 0));
}

// The user has let go of a border: the frame closes around the panel.
static void EndSizing(VARE_PANEL* panel)
{
    if (!std::exchange(panelWindows.isSizing, false) || !panel || !panel->isFloating)
        return;
    ShowWindow(panel->window, SW_HIDE);
    IBISplacePanelWindow(panel);
    ShowWindow(panel->window, SW_SHOW);
}

// The release comes to the window of the press, wherever the pointer is then. A window that is destroyed
// before loses the capture, which counts as a release.
static void HoldMouse(HWND window, UINT message)
{
    if (message == WM_LBUTTONDOWN || message == WM_LBUTTONDBLCLK) {
        SetCapture(window);
        panelWindows.holdsMouse = true;
    } else if (message == WM_LBUTTONUP && std::exchange(panelWindows.holdsMouse, false)) {
        ReleaseCapture();
    } else if (message == WM_CAPTURECHANGED && std::exchange(panelWindows.holdsMouse, false)) {
        POINT at = PointerIn(window);
        IBISqueueMouseMessage(window, WM_LBUTTONUP, 0, MAKELPARAM(at.x, at.y));
    }
}

// Behind a modal panel nothing takes the keyboard, and entries and lists take no clicks.
static LRESULT KeepBehind(HWND window)
{
    return WindowFromPoint(PointOf(LPARAM(GetMessagePos()))) == window ? MA_NOACTIVATE : MA_NOACTIVATEANDEAT;
}

static bool HasKeyAt(const VARE_PANEL& panel, POINT at)
{
    return std::ranges::any_of(panel.hotspots, [&](const VARE_HOTSPOT& key) {
        return !key.isHidden && IsInside(key.rect.current, at);
    }) || std::ranges::any_of(panel.subPanels, [&](const auto& part) {
        const RECT& rect = part->rect.current;
        return IBISisInParentWindow(part.get(), nullptr)
            && HasKeyAt(*part, { at.x - rect.left, at.y - rect.top });
    });
}

// A floating panel is dragged by any point. If a lesson has shown it, its keys are pressed instead.
static bool IsDraggedAt(const VARE_PANEL& panel, POINT onScreen)
{
    const POINT scroll = panel.ShownFrom();
    ScreenToClient(panel.window, &onScreen);
    return panelWindows.editMode || !lessonHooks.HasShown(panel.name)
        || !HasKeyAt(panel, { onScreen.x + scroll.x, onScreen.y + scroll.y });
}

static bool IsSizingBorder(WPARAM hit) { return hit >= HTLEFT && hit <= HTBOTTOMRIGHT; }

LRESULT IBISpanelWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    VARE_PANEL* panel = IBISgetPanelFromWindow(window);
    const bool isOnChild = lParam == pressOnControl || lParam == pressOnGlass;
    switch (message) {
    case WM_CREATE: {
        auto create = reinterpret_cast<const CREATESTRUCTA*>(lParam);
        Create(*static_cast<VARE_PANEL*>(create->lpCreateParams), window);
        break;
    }
    case WM_CLOSE:
        if (panel)
            ClosedByUser(*panel);
        return 0;
    case WM_PAINT:
        if (!panel)
            break;
        Paint(*panel, window);
        return 0;
    case WM_ERASEBKGND:
        if (panel && panel->isFloating)
            break;
        return 1;
    case WM_MOVE:
    case WM_SIZE:
        IBISonMoveSize(window, message, wParam);
        break;
    case WM_EXITSIZEMOVE:
        EndSizing(panel);
        break;
    case WM_SETCURSOR:
        if (SetPanelCursor(panel, reinterpret_cast<HWND>(wParam)))
            return 1;
        break;
    case WM_NCHITTEST: {
        LRESULT hit = DefWindowProcA(window, message, wParam, lParam);
        return panel && panel->isFloating && hit == HTCLIENT && IsDraggedAt(*panel, PointOf(lParam))
            ? HTCAPTION
            : hit;
    }
    case WM_KEYDOWN:
    case WM_KEYUP:
        TakeKey(message, wParam, lParam);
        break;
    case WM_CHAR:
        if (panelWindows.onCharacter)
            panelWindows.onCharacter(wParam, lParam);
        break;
    case WM_COMMAND:
        IBISonCommand(window, wParam, lParam);
        break;
    case WM_NOTIFY:
        return IBISonNotify(window, wParam, reinterpret_cast<NMHDR*>(lParam));
    case WM_CTLCOLORLISTBOX:
        if (const HBRUSH ground = IBISgetListGround(window, reinterpret_cast<HWND>(lParam)))
            return reinterpret_cast<LRESULT>(ground);
        break;
    case WM_DRAWITEM:
        IBISdrawListItem(window, wParam, reinterpret_cast<const DRAWITEMSTRUCT*>(lParam));
        IBISdrawComboItem(window, wParam, reinterpret_cast<const DRAWITEMSTRUCT*>(lParam));
        return 1;
    case WM_MEASUREITEM:
        IBISmeasureListItem(window, wParam, reinterpret_cast<MEASUREITEMSTRUCT*>(lParam));
        IBISmeasureComboItem(window, wParam, reinterpret_cast<MEASUREITEMSTRUCT*>(lParam));
        break;
    case WM_HSCROLL:
    case WM_VSCROLL:
        IBISonScroll(window, message, wParam);
        break;
    case WM_PARENTNOTIFY:
        if (panel && LOWORD(wParam) == WM_LBUTTONDOWN) {
            const bool isOnControl = HasControlAt(*panel, PointOf(lParam));
            PostMessageA(window, WM_LBUTTONDOWN, 0, isOnControl ? pressOnControl : pressOnGlass);
        }
        break;
    case WM_MOUSEACTIVATE:
        if (panel && IsBehindModalPanel(panel->name))
            return KeepBehind(window);
        if (IBISqueueMouseMessage(window, message, wParam, lParam))
            return 0;
        break;
    case WM_LBUTTONDOWN:
        if (panel
            && (isOnChild ? TogglePopupByChild(*panel, lParam == pressOnControl)
                          : TogglePopup(*panel, PointOf(lParam))))
            return 0;
        [[fallthrough]];
    default:
        if (message == WM_NCLBUTTONDOWN && IsSizingBorder(wParam))
            panelWindows.isSizing = true;
        if (!isOnChild)
            HoldMouse(window, message);
        if (IBISqueueMouseMessage(window, message, wParam, lParam))
            return 0;
    }
    return DefWindowProcA(window, message, wParam, lParam);
}
