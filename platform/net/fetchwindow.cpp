#include "platform/net/fetchwindow.h"

#include <utility>
#include <winbase.h>

#include "platform/base/clock.h"
#include "platform/desk/session.h"
#include "platform/desk/shown.h"
#include "platform/user/activation.h"
#include "platform/user/dialog.h"
#include "platform/user/input.h"

namespace Layer {

constexpr int64_t silence = 1'000'000; // microseconds in which nobody needs to be told

static INT_PTR Procedure(HWND window, UINT message, WPARAM wParam, LPARAM)
{
    if (message == WM_COMMAND && LOWORD(wParam) == IDCANCEL)
        SetWindowLongA(window, DWL_USER, TRUE);
    if (message == WM_MOUSEACTIVATE)
        SetWindowLongA(window, DWL_MSGRESULT, MA_NOACTIVATE);
    return message == WM_COMMAND || message == WM_MOUSEACTIVATE;
}

FetchWindow::FetchWindow(std::string text)
    : text(std::move(text))
    , begin(ClockNow())
{
}

static void SendEscapeTo(DWORD thread)
{
    WindowsLock lock;
    Input().fetching = thread;
}

FetchWindow::~FetchWindow()
{
    SendEscapeTo(0);
    DestroyWindow(window);
}

// No key leads to the button: whoever types goes on typing.
void FetchWindow::Show()
{
    constexpr int width = 320, margin = 11, textHeight = 32, buttonWidth = 75, buttonHeight = 23;
    constexpr int buttonLeft = (width - buttonWidth) / 2, buttonTop = 2 * margin + textHeight;
    constexpr WORD noId = 0xFFFF;
    DialogTemplate dialog;
    dialog.isInPixels = true;
    dialog.style = WS_POPUP | WS_CAPTION | WS_SYSMENU | DS_MODALFRAME | DS_CENTER;
    dialog.exStyle = WS_EX_TOPMOST | WS_EX_NOACTIVATE;
    dialog.place = { 0, 0, width, buttonTop + buttonHeight + margin };
    dialog.title = "Please wait";
    dialog.items = {
        { WS_CHILD | WS_VISIBLE | SS_NOPREFIX, 0, { margin, margin, width - margin, margin + textHeight },
            noId, { "Static" }, { text.c_str() }, {} },
        { WS_CHILD | WS_VISIBLE | BS_PUSHBUTTON, 0,
            { buttonLeft, buttonTop, buttonLeft + buttonWidth, buttonTop + buttonHeight }, IDCANCEL,
            { "Button" }, { "Cancel" }, {} },
    };
    shownAt = GetTickCount();
    SendEscapeTo(GetCurrentThreadId());
    window = CreateDialogFrom(dialog, nullptr, nullptr, Procedure, 0);
    ShowWindow(window, SW_SHOWNOACTIVATE);
}

static bool IsAskedToEnd()
{
    MSG message;
    return IsSessionEnding() || PeekMessageA(&message, nullptr, WM_QUIT, WM_QUIT, PM_NOREMOVE);
}

bool FetchWindow::IsCancelled() { return isCancelled = isCancelled || HearsCancel(); }

bool FetchWindow::HearsCancel()
{
    if (IsAskedToEnd())
        return true;
    if (!window && ClockNow() - begin < silence)
        return false;
    if (!window)
        Show();
    if (TakeBackKey(VK_ESCAPE, shownAt))
        return true;
    for (MSG message; PeekMessageA(&message, window, 0, 0, PM_REMOVE);) {
        if (message.message == WM_QUIT) {
            PostQuitMessage(int(message.wParam));
            return true;
        }
        if (!IsDialogMessageA(window, &message))
            DispatchMessageA(&message);
    }
    for (MSG message; PeekMessageA(&message, nullptr, WM_PAINT, WM_PAINT, PM_REMOVE);)
        DispatchMessageA(&message);
    return GetWindowLongA(window, DWL_USER) != 0;
}

}
