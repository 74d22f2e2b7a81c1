// The main window: a child of the host's window that holds the panels and may be larger than what is in view.
#include "kest/blocks/layout.h"
#include "kest/components/warning.h"
#include "kest/lessons/editor/editor.h"
#include "kest/lessons/events/ask/menuwindow.h"
#include "kest/main/application.h"
#include "kest/main/core/cursormode.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/windows/mousequeue.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

#include <algorithm>
#include <endsession.h>

constexpr SIZE largest { 1280, 1024 }; // has room for the largest layouts, 1280 x 960

static LRESULT MainWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    return application.WindowProc(window, message, wParam, lParam);
}

bool CApplication::RegisterWindowClass()
{
    HICON icon = LoadIconA(library, "RTX_ICON");
    WNDCLASSA windowClass {};
    windowClass.style = CS_DBLCLKS;
    windowClass.lpfnWndProc = MainWindowProc;
    windowClass.hInstance = library;
    windowClass.hIcon = icon ? icon : LoadIconA(nullptr, IDI_APPLICATION);
    windowClass.hCursor = LoadCursorA(nullptr, IDC_ARROW);
    windowClass.hbrBackground = reinterpret_cast<HBRUSH>(intptr_t(COLOR_WINDOW + 1));
    windowClass.lpszClassName = published.className.c_str();
    return RegisterClassA(&windowClass) != 0;
}

bool CApplication::CreateMainWindow()
{
    RECT host {};
    GetClientRect(hostWindow, &host);
    published.windowWidth = std::min<int>(published.windowWidth, host.right);
    published.windowHeight = std::min<int>(published.windowHeight, host.bottom);
    lessonCursor = LoadCursorA(library, "LPE_CURSOR");
    arrowCursor = LoadCursorA(nullptr, IDC_ARROW);
    HWND window = CreateWindowExA(0, published.className.c_str(), published.title, WS_CHILD | WS_CLIPCHILDREN,
        0, 0, published.windowWidth, published.windowHeight, hostWindow, nullptr, library, nullptr);
    if (!window)
        return false;
    published.mainWindow = MainWindowHandle = window;
    ShowWindow(window, showCommand);
    InvalidateRect(window, nullptr, FALSE);
    UpdateWindow(window);
    return true;
}

// The layout editor comes last: it forgets its changes as soon as it hears No.
bool CApplication::MayEditorsClose()
{
    if (!MayLessonEditorClose())
        return false;
    const HWND layouts = SharedData.GLAYOUT->window;
    if (!IsWindow(layouts) || SendMessageA(layouts, WM_QUERYENDSESSION, 0, 0))
        return true;
    KeepLessonEditor();
    return false;
}

LRESULT CApplication::WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CLOSE:
        if (!MayEditorsClose())
            return 0;
        break;
    case WM_SIZE:
        OnSize(window);
        break;
    case WM_PAINT:
        OnPaint(window);
        return 0;
    case WM_ERASEBKGND:
        return 1;
    case WM_SETCURSOR:
        if (IBIScursorMode == cursorUnchanged)
            break;
        SetCursor(IBIScursorMode == cursorLesson ? lessonCursor : arrowCursor);
        return TRUE; // else the window class's cursor takes its place at once
    case WM_KEYDOWN:
        IBISpanelWndProc(window, message, wParam, lParam);
        OnKeyDown(wParam);
        break;
    case WM_KEYUP:
        IBISpanelWndProc(window, message, wParam, lParam);
        break;
    case WM_MOUSEACTIVATE:
    case WM_LBUTTONDBLCLK:
    case WM_RBUTTONDOWN:
    case WM_RBUTTONUP:
        if (panelWindows.editMode) // a click beside all panels is meant for the layout
            IBISqueueMouseMessage(window, message, wParam, lParam);
        break;
    case WM_MOUSEWHEEL:
        if (const bool isDown = SHORT(HIWORD(wParam)) < 0;
            !TurnMenuAt({ SHORT(LOWORD(lParam)), SHORT(HIWORD(lParam)) }, isDown))
            IBISwheelZoom(isDown);
        return 0;
    case WM_TIMER:
        OnTimer();
        break;
    case WM_HSCROLL:
        OnScroll(window, SB_HORZ, LOWORD(wParam));
        return 0;
    case WM_VSCROLL:
        OnScroll(window, SB_VERT, LOWORD(wParam));
        return 0;
    }
    return DefWindowProcA(window, message, wParam, lParam);
}

int CApplication::RunAssignableUnit(const char*, const char*)
{
    ShowWindow(published.mainWindow, SW_SHOW);
    return 1;
}

void CApplication::OnSize(HWND window)
{
    RECT client;
    GetClientRect(window, &client);
    if (client.right > largest.cx || client.bottom > largest.cy) {
        SetWindowPos(
            window, nullptr, 0, 0, largest.cx, largest.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_SHOWWINDOW);
        return; // the new size comes with a WM_SIZE of its own
    }
    client.top += GetSystemMetrics(SM_CYCAPTION) + GetSystemMetrics(SM_CYBORDER);
    published.clientRect = client;
}

void CApplication::OnPaint(HWND window)
{
    PAINTSTRUCT paint;
    HDC dc = BeginPaint(window, &paint);
    HBRUSH brush = CreateSolidBrush(published.backgroundColour);
    FillRect(dc, &paint.rcPaint, brush);
    DeleteObject(brush);
    EndPaint(window, &paint);
    published.painted = true;
}

void CApplication::OnKeyDown(WPARAM key)
{
    if (key >= VK_F1 && key <= VK_F12)
        published.functionKeys[key - VK_F1] = true;
    if (key == VK_ESCAPE)
        published.escapeKey = true;
}

void CApplication::OnScroll(HWND window, int bar, int request)
{
    SCROLLINFO info { sizeof info, SIF_ALL };
    GetScrollInfo(window, bar, &info);
    RECT client;
    GetClientRect(window, &client);
    int page = bar == SB_HORZ ? client.right : client.bottom;

    int target = info.nPos;
    switch (request) {
    case SB_LINEUP:
        target -= 1;
        break;
    case SB_LINEDOWN:
        target += 1;
        break;
    case SB_PAGEUP:
        target -= page;
        break;
    case SB_PAGEDOWN:
        target += page;
        break;
    case SB_THUMBPOSITION:
    case SB_THUMBTRACK:
        target = info.nTrackPos;
        break;
    case SB_TOP:
        if (bar == SB_VERT)
            target = info.nMin;
        break;
    case SB_BOTTOM:
        if (bar == SB_VERT)
            target = info.nMax;
        break;
    }
    SetScrollPos(window, bar, target, TRUE); // keeps it in its range
    int moved = info.nPos - GetScrollPos(window, bar);
    if (moved == 0)
        return;
    ScrollWindow(window, bar == SB_HORZ ? moved : 0, bar == SB_HORZ ? 0 : moved, nullptr, nullptr);
    UpdateWindow(window);
}
