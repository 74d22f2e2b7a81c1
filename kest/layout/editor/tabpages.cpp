#include "kest/layout/editor/tabpages.h"

#include "kest/VIWIN/dialogs.h"
#include "kest/layout/editor/controls.h"

#include <commctrl.h>

bool TabPages::Init(HWND tabControl, int generalDialog, int optionDialog)
{
    *this = {};
    tabs = tabControl;
    dialogs[generalPage] = generalDialog;
    dialogs[optionPage] = optionDialog;
    int index = 0;
    for (const char* name : { "General", "Option" }) {
        const TCITEMA item {
            .mask = TCIF_TEXT | TCIF_IMAGE, .pszText = const_cast<char*>(name), .iImage = -1
        };
        if (Send(tabs, TCM_INSERTITEM, index++, &item) < 0)
            return false;
    }
    return true;
}

void TabPages::Choose(PropertyPage page) const { Send(tabs, TCM_SETCURSEL, page); }

int TabPages::Chosen() const { return tabs ? int(Send(tabs, TCM_GETCURSEL)) : -1; }

void TabPages::Show(HINSTANCE library, DLGPROC procedure)
{
    const int chosen = Chosen();
    if (chosen < 0)
        return;
    for (HWND page : pages)
        ShowWindow(page, SW_HIDE);
    HWND& page = pages[chosen];
    if (!page) {
        page = reinterpret_cast<HWND>(LoadDialogTemplateParam(
            library, MAKEINTRESOURCEA(dialogs[chosen]), GetParent(tabs), procedure, chosen, false));
        RECT room = ToRect(FrameInParent(tabs));
        Send(tabs, TCM_ADJUSTRECT, FALSE, &room);
        SetWindowPos(page, tabs, room.left, room.top, Width(room), Height(room), SWP_NOACTIVATE);
    }
    ShowWindow(page, SW_SHOW);
    UpdateWindow(page);
}
