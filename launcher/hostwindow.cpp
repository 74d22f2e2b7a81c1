// The window that the simulation's own one lies in.
#include "launcher/launcher.h"

#include <endsession.h>

// F7 does nothing; it is only kept from the simulation.
enum HotKey { openHotaid = 4, keptKey = 7 };

static int HotKeyId(HotKey key) { return int(GetCurrentProcessId()) + key; }

LRESULT CLauncher::WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    m_hWnd = window; // already while the window is being created
    switch (message) {
    case WM_KEYDOWN:
    case WM_KEYUP:
    case WM_MOUSEWHEEL: // after a dialog this window has the focus
        if (HWND simulationWindow = simulation.GetApplicationWindow())
            SendMessageA(simulationWindow, message, wParam, lParam);
        return 0;
    case WM_PARENTNOTIFY:
        if (LOWORD(wParam) == WM_DESTROY && HWND(lParam) == simulation.GetApplicationWindow())
            stopping = true;
        return 0;
    case WM_CLOSE:
        OnClose();
        return 0;
    case WM_ENDSESSION:
        stopping = true;
        PostQuitMessage(0); // ends a box that waits for an answer
        return 0;
    case WM_MOVE:
    case WM_SIZE:
        KeepPlace(message);
        break;
    case WM_ACTIVATEAPP:
        RegisterHotKeys(wParam == 1);
        break;
    case WM_HOTKEY:
        OnHotKey(wParam);
        break;
    }
    return DefWindowProcA(window, message, wParam, lParam);
}

// A window without a caption or border keeps the place and size of application.cfg.
void CLauncher::KeepPlace(UINT message)
{
    DWORD style = DWORD(GetWindowLongA(m_hWnd, GWL_STYLE));
    if (style & (WS_MAXIMIZE | WS_MINIMIZE))
        return;
    RECT rect;
    GetWindowRect(&rect);
    bool hasMoved = rect.left != settings.left || rect.top != settings.top;
    if (message == WM_MOVE && !(style & WS_DLGFRAME) && hasMoved)
        SetWindowPos(nullptr, settings.left, settings.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    bool hasGrown = rect.right - rect.left != settings.width || rect.bottom - rect.top != settings.height;
    if (message == WM_SIZE && !(style & WS_THICKFRAME) && hasGrown)
        SetWindowPos(nullptr, 0, 0, settings.width, settings.height, SWP_NOMOVE | SWP_NOZORDER);
}

void CLauncher::RegisterHotKeys(bool active)
{
    if (!active) {
        UnregisterHotKey(m_hWnd, HotKeyId(openHotaid));
        UnregisterHotKey(m_hWnd, HotKeyId(keptKey));
        return;
    }
    RegisterHotKey(m_hWnd, HotKeyId(openHotaid), 0, VK_F4);
    RegisterHotKey(m_hWnd, HotKeyId(keptKey), 0, VK_F7);
}

// More requests may come while the question is on screen.
void CLauncher::OnClose()
{
    if (asksToClose)
        return;
    if (IsWindowVisible()) {
        asksToClose = true;
        int answer
            = MessageBoxA(m_hWnd, "Are you sure you want to exit?", "Warning", MB_YESNO | MB_ICONWARNING);
        asksToClose = false;
        if (answer != IDYES)
            return;
        if (simulation.ApplicationAsksToClose()) { // its editors ask the user, who may stay
            PostMessageA(simulation.GetApplicationWindow(), WM_CLOSE, 0, 0);
            return;
        }
    }
    stopping = true;
}

void CLauncher::OnHotKey(WPARAM id)
{
    if (int(id) != HotKeyId(openHotaid))
        return;
    if (!hotaid.IsLoaded() && !hotaid.Load("hotaid.dll"))
        return;
    hotaid.SetApplication(simulationPath.c_str());
    hotaid.SetApplicationTitle(settings.version.c_str());
    hotaid.Start(m_hWnd, SW_SHOW);
}
