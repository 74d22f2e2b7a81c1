// The dialog for a configuration as a whole: the default layout, the order of its layouts, the design size.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/controls.h"
#include "kest/layout/editor/designpixels.h"
#include "kest/layout/editor/orderdialog.h"

#include <utility>

// What the open dialog works on: a copy, which the editor takes over on OK.
static VARE_CONFIG* managed;
static int dragStart = -1; // the item of its list that is being dragged

bool CLAYOUT::LayoutManager()
{
    VARE_CONFIG working;
    CopyConfig(&working, config);
    managed = &working;
    const bool isAccepted
        = RunDialog(orderDialog, input.mainWindow, Bound<&CLAYOUT::LayoutManagerProc>) == IDOK;
    managed = nullptr;
    std::string shown = working.currentName; // when the dialog opened
    if (isAccepted) {
        CopyConfig(config, &working);
        for (VARE_LAYOUT& layout : config->layouts)
            RenewFractions(layout, *config);
        shown = FindDefaultLayout(config) ? config->defaultLayout : shown;
        ClearUndo();
        SetModified(true);
    }
    SelectLayout(config, IBIScfgIndexOf(shown, config), shown);
    ListLayouts();
    RequestLayout(shown);
    return true;
}

INT_PTR CLAYOUT::LayoutManagerProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam)
{
    static const UINT dragListMessage = RegisterWindowMessageA(DRAGLISTMSGSTRING);
    if (message == dragListMessage) {
        SetWindowLongA(
            dialog, DWL_MSGRESULT, OnDragList(dialog, managed, *reinterpret_cast<DRAGLISTINFO*>(lParam)));
        return TRUE;
    }
    switch (message) {
    case WM_INITDIALOG:
        managerDialog = dialog;
        FillOrderDialog(dialog, *managed, IBIScfgIndexOf(managed->defaultLayout, managed));
        MakeDragList(GetDlgItem(dialog, orderList));
        SetDlgItemInt(dialog, widthField, UINT(managed->designWidth), TRUE);
        SetDlgItemInt(dialog, heightField, UINT(managed->designHeight), TRUE);
        CentreDialog(dialog);
        SetTimer(dialog, previewTimer, 100, nullptr);
        return TRUE;
    case WM_SHOWWINDOW:
        SetFocus(GetDlgItem(dialog, defaultCombo));
        break;
    case WM_TIMER: {
        const LRESULT selected = SendDlgItemMessageA(dialog, orderList, LB_GETCURSEL, 0, 0);
        EnableItems(dialog, { moveUpButton }, selected > 0);
        EnableItems(
            dialog, { moveDownButton }, selected >= 0 && selected + 1 < LRESULT(managed->layouts.size()));
        RunFrame();
        break;
    }
    case WM_COMMAND:
        OnManagerCommand(dialog, LOWORD(wParam), HIWORD(wParam));
        break;
    case WM_DESTROY:
        managerDialog = nullptr;
        break;
    }
    return FALSE;
}

void CLAYOUT::OnManagerCommand(HWND dialog, int id, int code)
{
    const HWND list = GetDlgItem(dialog, orderList);
    const int selected = int(Send(list, LB_GETCURSEL));
    const int chosen = int(SendDlgItemMessageA(dialog, defaultCombo, CB_GETCURSEL, 0, 0));
    if (id == IDOK || id == IDCANCEL) {
        EndDialog(dialog, id);
    } else if (id == defaultCombo && code == CBN_SELCHANGE && chosen >= 0) {
        managed->defaultLayout = managed->layouts[size_t(chosen)].name;
        RequestLayout(managed->defaultLayout);
        Send(list, LB_SETCURSEL, chosen);
    } else if (id == orderList && code == LBN_SELCHANGE && selected >= 0) {
        RequestLayout(managed->layouts[size_t(selected)].name);
    } else if (id == moveUpButton || id == moveDownButton) {
        MoveLayout(dialog, managed, selected, selected + (id == moveUpButton ? -1 : 1));
    } else if (code == EN_CHANGE) {
        TakeDesignSize(dialog, id, *managed);
    }
}

int CLAYOUT::OnDragList(HWND dialog, VARE_CONFIG* ordered, const DRAGLISTINFO& drag)
{
    if (!ordered)
        return 0;
    const int item = LBItemFromPt(drag.hWnd, drag.ptCursor, TRUE);
    if (drag.uNotification == DL_BEGINDRAG) {
        dragStart = item;
        return TRUE;
    }
    if (drag.uNotification == DL_DRAGGING) {
        DrawInsert(dialog, drag.hWnd, item);
        return item >= 0 ? DL_MOVECURSOR : DL_STOPCURSOR;
    }
    if (drag.uNotification == DL_DROPPED)
        MoveLayout(dialog, ordered, dragStart, item);
    DrawInsert(dialog, drag.hWnd, -1);
    dragStart = -1;
    return 0;
}

void CLAYOUT::MoveLayout(HWND dialog, VARE_CONFIG* ordered, int from, int to)
{
    std::vector<VARE_LAYOUT>& layouts = ordered->layouts;
    if (from == to || std::min(from, to) < 0 || std::max(from, to) >= int(layouts.size()))
        return;
    VARE_LAYOUT moved = std::move(layouts[size_t(from)]);
    layouts.erase(layouts.begin() + from);
    layouts.insert(layouts.begin() + to, std::move(moved));
    FillOrderDialog(dialog, *ordered, to);
}
