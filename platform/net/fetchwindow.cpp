#include "platform/net/fetchwindow.h"

#include "platform/desk/session.h"
#include "platform/user/dialog.h"

namespace Layer {

static INT_PTR Procedure(HWND window, UINT message, WPARAM wParam, LPARAM)
{
    if (message == WM_COMMAND && LOWORD(wParam) == IDCANCEL)
        SetWindowLongA(window, DWL_USER, TRUE);
    return message == WM_COMMAND || message == WM_INITDIALOG;
}

FetchWindow::FetchWindow(const std::string& file)
{
    constexpr int width = 320, margin = 11, textHeight = 32, buttonWidth = 75, buttonHeight = 23;
    constexpr int buttonLeft = (width - buttonWidth) / 2, buttonTop = 2 * margin + textHeight;
    DialogTemplate dialog;
    dialog.isInPixels = true;
    dialog.style = WS_POPUP | WS_CAPTION | WS_SYSMENU | DS_MODALFRAME | DS_CENTER;
    dialog.exStyle = WS_EX_TOPMOST;
    dialog.place = { 0, 0, width, buttonTop + buttonHeight + margin };
    dialog.title = "Please wait";
    dialog.items = {
        { WS_CHILD | WS_VISIBLE | SS_NOPREFIX, 0, { margin, margin, width - margin, margin + textHeight },
            0xFFFF, { "Static" }, { "Fetching " + file }, {} },
        { WS_CHILD | WS_VISIBLE | WS_TABSTOP | BS_DEFPUSHBUTTON, 0,
            { buttonLeft, buttonTop, buttonLeft + buttonWidth, buttonTop + buttonHeight }, IDCANCEL,
            { "Button" }, { "Cancel" }, {} },
    };
    window = CreateDialogFrom(dialog, nullptr, nullptr, Procedure, 0);
    SetActiveWindow(window);
    ShowWindow(window, SW_SHOW);
}

FetchWindow::~FetchWindow() { DestroyWindow(window); }

bool FetchWindow::IsCancelled()
{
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

bool IsAskedToEnd()
{
    MSG message;
    return IsSessionEnding() || PeekMessageA(&message, nullptr, WM_QUIT, WM_QUIT, PM_NOREMOVE);
}

}
