// What happens to messages that a window leaves to the system.
#include <algorithm>
#include <cstring>
#include <utility>

#include "platform/desk/desk.h"
#include "platform/user/activation.h"
#include "platform/user/arrange.h"
#include "platform/user/frame.h"
#include "platform/user/menus/tracking.h"
#include "platform/user/places.h"

namespace Layer {

// The parent of a child, if it runs on the same thread: the mouse must not make one thread wait for another.
static HWND NearParent(HWND handle)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    const bool isNear
        = window && window->IsChild() && !window->IsTopLevel() && window->parent->thread == window->thread;
    return isNear ? window->parent->handle : nullptr;
}

static void StoreText(HWND handle, LPCSTR text)
{
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window)
            return;
        window->title = text && !IS_INTRESOURCE(text) ? text : "";
        if (window->IsTopLevel())
            DesktopChanged();
        if (!window->Has(WS_CAPTION))
            return;
    }
    DrawFrame(handle);
}

static LRESULT CopyText(HWND handle, size_t size, LPSTR buffer)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    if (!window || !buffer || size == 0)
        return 0;
    const size_t length = std::min(size - 1, window->title.size());
    memcpy(buffer, window->title.data(), length);
    buffer[length] = 0;
    return LRESULT(length);
}

static LRESULT TextLength(HWND handle)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    return window ? LRESULT(window->title.size()) : 0;
}

static LRESULT Erase(HWND handle, HDC dc)
{
    HBRUSH brush;
    RECT client;
    {
        WindowsLock lock;
        const Window* window = Lookup(handle);
        if (!window || !window->windowClass)
            return 0;
        brush = window->windowClass->description.hbrBackground;
    }
    if (!brush)
        return 0;
    GetClientRect(handle, &client);
    return FillRect(dc, &client, brush);
}

static void SetLooksActive(HWND handle, bool isActive)
{
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window)
            return;
        window->looksActive = isActive;
        if (!window->Has(WS_CAPTION))
            return;
    }
    DrawFrame(handle);
}

static void SetRedraw(HWND handle, bool isOn)
{
    const LONG_PTR style = GetWindowLongA(handle, GWL_STYLE);
    SetWindowLongA(handle, GWL_STYLE, isOn ? style | LONG_PTR(WS_VISIBLE) : style & ~LONG_PTR(WS_VISIBLE));
}

static LRESULT ChooseCursor(HWND handle, LPARAM lParam)
{
    const int hit = SHORT(LOWORD(lParam));
    LPCSTR arrow = IDC_ARROW;
    switch (hit) {
    case HTERROR:
        return FALSE;
    case HTLEFT:
    case HTRIGHT:
        arrow = IDC_SIZEWE;
        break;
    case HTTOP:
    case HTBOTTOM:
        arrow = IDC_SIZENS;
        break;
    case HTTOPLEFT:
    case HTBOTTOMRIGHT:
        arrow = IDC_SIZENWSE;
        break;
    case HTTOPRIGHT:
    case HTBOTTOMLEFT:
        arrow = IDC_SIZENESW;
        break;
    case HTCLIENT: {
        WindowsLock lock;
        const Window* window = Lookup(handle);
        // Without a class cursor the window's procedure sets its own.
        if (!window || !window->windowClass || !window->windowClass->description.hCursor)
            return FALSE;
        SetCursor(window->windowClass->description.hCursor);
        return TRUE;
    }
    }
    SetCursor(LoadCursorA(nullptr, arrow));
    return TRUE;
}

static LRESULT ColorControl(UINT message, HDC dc)
{
    const bool isWindow = message == WM_CTLCOLOREDIT || message == WM_CTLCOLORLISTBOX;
    const int back = isWindow             ? COLOR_WINDOW
        : message == WM_CTLCOLORSCROLLBAR ? COLOR_SCROLLBAR
                                          : COLOR_BTNFACE;
    SetTextColor(dc, GetSysColor(COLOR_WINDOWTEXT));
    SetBkColor(dc, GetSysColor(back));
    return reinterpret_cast<LRESULT>(GetSysColorBrush(back));
}

static void RunSystemCommand(HWND handle, WPARAM command, LPARAM detail)
{
    // The position that callers pass can't be relied on: the latest message tells where the mouse was.
    const DWORD taken = GetMessagePos();
    const POINT start = { SHORT(LOWORD(taken)), SHORT(HIWORD(taken)) };
    switch (command & 0xFFF0) {
    case SC_CLOSE:
        SendMessageA(handle, WM_CLOSE, 0, 0);
        return;
    case SC_MINIMIZE:
        ShowWindow(handle, SW_MINIMIZE);
        return;
    case SC_MAXIMIZE:
        ShowWindow(handle, SW_MAXIMIZE);
        return;
    case SC_RESTORE:
        ShowWindow(handle, SW_RESTORE);
        return;
    case SC_MOUSEMENU:
        TrackMenuBarByMouse(handle, start);
        return;
    case SC_KEYMENU:
        TrackMenuBarByKey(handle, char(detail));
        return;
    case SC_MOVE:
        RunMoveSize(handle, HTCAPTION, start);
        return;
    case SC_SIZE:
        RunMoveSize(handle, HTLEFT + int(command & 0xF) - 1, start); // the low bits count the sides from 1
        return;
    }
}

static bool WasPressedLast(WPARAM key)
{
    WindowsLock lock;
    return WPARAM(std::exchange(Input().lastKey, 0)) == key;
}

// Alt or F10 on its own leads to the menu bar, Alt with a letter into one of its menus.
static void HandleSystemKey(UINT message, WPARAM key)
{
    const HWND active = GetActiveWindow();
    const bool withAlt = GetKeyState(VK_MENU) < 0;
    if (message == WM_SYSKEYDOWN) {
        if (key == VK_F4 && withAlt)
            PostMessageA(active, WM_SYSCOMMAND, SC_CLOSE, 0);
        return;
    }
    const bool isAlone = message == WM_SYSKEYUP && (key == VK_MENU || key == VK_F10) && WasPressedLast(key);
    if (GetMenu(active) && (message == WM_SYSCHAR ? withAlt : isAlone))
        SendMessageA(active, WM_SYSCOMMAND, SC_KEYMENU, message == WM_SYSCHAR ? LPARAM(key) : 0);
}

static void DoublePressFrame(HWND handle, int hit, POINT point)
{
    if (hit != HTCAPTION)
        return PressFrame(handle, hit, point);
    if (GetWindowLongA(handle, GWL_STYLE) & (WS_MAXIMIZEBOX | WS_MINIMIZEBOX)) // either shows both buttons
        SendMessageA(handle, WM_SYSCOMMAND, IsZoomed(handle) ? SC_RESTORE : SC_MAXIMIZE, 0);
}

static LRESULT SetIcon(HWND handle, WPARAM which, HICON icon)
{
    WindowsLock lock;
    Window* window = Lookup(handle);
    return window ? reinterpret_cast<LRESULT>(std::exchange(window->icons[which & 1], icon)) : 0;
}

static LRESULT GetIcon(HWND handle, WPARAM which)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    return window ? reinterpret_cast<LRESULT>(window->icons[which & 1]) : 0;
}

}

using namespace Layer;

LRESULT DefWindowProcA(HWND handle, UINT message, WPARAM wParam, LPARAM lParam)
{
    const POINT point = { SHORT(LOWORD(lParam)), SHORT(HIWORD(lParam)) };
    switch (message) {
    case WM_NCCREATE:
        StoreText(handle, reinterpret_cast<const CREATESTRUCTA*>(lParam)->lpszName);
        return TRUE;
    case WM_SETTEXT:
        StoreText(handle, reinterpret_cast<LPCSTR>(lParam));
        return TRUE;
    case WM_GETTEXT:
        return CopyText(handle, wParam, reinterpret_cast<LPSTR>(lParam));
    case WM_GETTEXTLENGTH:
        return TextLength(handle);
    case WM_CLOSE:
        DestroyWindow(handle);
        return 0;
    case WM_WINDOWPOSCHANGED:
        TellPlace(*reinterpret_cast<const WINDOWPOS*>(lParam));
        return 0;

    case WM_PAINT: {
        PAINTSTRUCT paint;
        BeginPaint(handle, &paint);
        EndPaint(handle, &paint);
        return 0;
    }
    case WM_ERASEBKGND:
        return Erase(handle, reinterpret_cast<HDC>(wParam));
    case WM_NCPAINT:
        DrawFrame(handle);
        return 0;
    case WM_NCACTIVATE:
        SetLooksActive(handle, wParam);
        return TRUE;
    case WM_SETREDRAW:
        SetRedraw(handle, wParam);
        return 0;
    case WM_SETICON:
        return SetIcon(handle, wParam, reinterpret_cast<HICON>(lParam));
    case WM_GETICON:
        return GetIcon(handle, wParam);

    case WM_ACTIVATE: {
        // A child on another thread may have taken the focus before this one hears of it.
        const bool isDue = LOWORD(wParam) != WA_INACTIVE && GetActiveWindow() == handle;
        if (isDue && !IsIconic(handle) && !IsChild(handle, GetFocus()))
            SetFocus(handle);
        return 0;
    }
    case WM_MOUSEACTIVATE: {
        const HWND parent = NearParent(handle);
        const LRESULT answer = parent ? SendMessageA(parent, message, wParam, lParam) : 0;
        return answer ? answer : MA_ACTIVATE;
    }
    case WM_SETCURSOR: {
        const HWND parent = NearParent(handle);
        if (parent && SendMessageA(parent, message, wParam, lParam))
            return TRUE;
        return ChooseCursor(handle, lParam);
    }
    case WM_NCHITTEST: {
        WindowsLock lock;
        const Window* window = Lookup(handle);
        return window ? HitCode(*window, point) : HTNOWHERE;
    }
    case WM_NCLBUTTONDOWN:
        PressFrame(handle, int(wParam), point);
        return 0;
    case WM_NCLBUTTONDBLCLK:
        DoublePressFrame(handle, int(wParam), point);
        return 0;
    case WM_MOUSEWHEEL:
        if (const HWND parent = NearParent(handle))
            return SendMessageA(parent, message, wParam, lParam);
        return 0;
    case WM_SYSKEYDOWN:
    case WM_SYSKEYUP:
    case WM_SYSCHAR:
        HandleSystemKey(message, wParam);
        return 0;
    case WM_SYSCOMMAND:
        RunSystemCommand(handle, wParam, lParam);
        return 0;
    }
    if (message >= WM_CTLCOLORMSGBOX && message <= WM_CTLCOLORSTATIC)
        return ColorControl(message, reinterpret_cast<HDC>(wParam));
    return 0;
}
