// The editor's questions and modal dialogs.
#include "kest/layout/editor/clayout.h"

#include "kest/VIWIN/dialogs.h"
#include "kest/VIWIN/helpers.h"
#include "kest/layout/editor/controls.h"

// A box disables only its owner, but no command of another window may change what it is asking about.
class Waiting {
public:
    Waiting(HWND window, HWND owner)
        : window(window != owner && IsWindowEnabled(window) ? window : nullptr)
    {
        EnableWindow(this->window, FALSE);
    }
    ~Waiting() { EnableWindow(window, TRUE); }

private:
    const HWND window;
};

int CLAYOUT::Ask(HWND owner, const std::string& text, UINT type, const char* title)
{
    const Waiting editor(window, owner), properties(panelPropsDialog, owner);
    return MessageBoxA(owner, text.c_str(), title, type);
}

void CLAYOUT::ShowSystemError() { ShowLastErrorBox(window, caption); }

INT_PTR CLAYOUT::RunDialog(int number, HWND owner, DLGPROC procedure, const void* parameter)
{
    const Waiting editor(window, owner), properties(panelPropsDialog, owner);
    return LoadDialogTemplateParam(input.instance, MAKEINTRESOURCEA(number), owner, procedure,
        reinterpret_cast<LPARAM>(parameter), true);
}

void CLAYOUT::CentreDialog(HWND dialog) const
{
    const SIZE main = ClientSize(input.mainWindow);
    const Box frame = FrameOf(dialog);
    MoveTo(dialog, main.cx / 2 - frame.width / 2, main.cy / 2 - frame.height / 2);
}

// No frame comes by itself while a dialog is open: dialogs that preview layouts ask for each.
void CLAYOUT::RunFrame() const { Send(input.mainWindow, WM_TIMER); }

bool CLAYOUT::HasOpenDialog() const
{
    return panelPropsDialog || layoutPropsDialog || managerDialog || insertDialog;
}
