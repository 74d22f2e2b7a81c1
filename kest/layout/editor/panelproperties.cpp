// The modeless dialog for the selected panel. It works on a copy of the row, which OK writes back.
#include "kest/layout/editor/clayout.h"

#include "kest/VIWIN/dialogs.h"
#include "kest/layout/editor/controls.h"
#include "kest/main/windows/vare/core/panel.h"

constexpr int frameDialog = 185;

bool CLAYOUT::ShowPanelProperties()
{
    if (selectedPanel.empty())
        return false;
    const Box before = FrameOf(panelPropsDialog);
    DestroyWindow(panelPropsDialog);
    LoadDialogTemplate(
        instance, MAKEINTRESOURCEA(frameDialog), mainWindow, Bound<&CLAYOUT::PanelPropsProc>, false);
    if (before.HasArea())
        MoveWindow(panelPropsDialog, before.x, before.y, before.width, before.height, FALSE);
    ShowWindow(panelPropsDialog, SW_SHOW);
    return panelPropsDialog != nullptr;
}

VARE_LAYOUTPANEL* CLAYOUT::RowOfProperties() const
{
    return SameIgnoringCase(layoutOfEditedRow, config->currentName) ? FindRowByName(config, editedRow.name)
                                                                    : nullptr;
}

INT_PTR CLAYOUT::PanelPropsProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_INITDIALOG:
        InitPanelProperties(dialog);
        return TRUE;
    case WM_COMMAND:
        if (wParam == IDOK || wParam == IDCANCEL)
            EndPanelProperties(wParam == IDOK);
        return TRUE;
    case WM_NOTIFY:
        if (reinterpret_cast<const NMHDR*>(lParam)->code == TCN_SELCHANGE)
            ShowPanelTab();
        return FALSE;
    case WM_DESTROY:
        published.dialog = panelPropsDialog = nullptr;
        panelTabs = {};
        if (IsWindow(focusBeforePanelProps))
            SetFocus(focusBeforePanelProps);
        EnableDropTarget(true);
        return FALSE;
    }
    return OnPanelNews(message);
}

void CLAYOUT::InitPanelProperties(HWND dialog)
{
    published.dialog = panelPropsDialog = dialog;
    focusBeforePanelProps = GetFocus();
    const VARE_LAYOUTPANEL* row = FindPanelRow(selectedPanel, config);
    editedRow = row ? *row : VARE_LAYOUTPANEL {};
    layoutOfEditedRow = config->currentName;
    CentreDialog(dialog);
    if (!row)
        return;
    SaveUndo();
    published.keepAspect = true;
    if (InitPanelTabs(dialog))
        ShowPanelTab();
    EnableDropTarget(false);
}

// Either way the panel goes where its row says then.
void CLAYOUT::EndPanelProperties(bool accepts)
{
    VARE_LAYOUTPANEL* row = RowOfProperties();
    if (const Box place = ShownPlace(editedRow); row && accepts && (place.width < 1 || place.height < 1)) {
        Ask(panelPropsDialog, "A panel needs a width and a height.", MB_ICONWARNING);
        return;
    }
    if (row && accepts) {
        *row = editedRow;
        CurrentLayout(config)->isVirtual |= row->kind == virtualPanel;
        SetModified(true);
    }
    if (row)
        PublishRow(*row);
    if (!accepts)
        ClearUndo();
    DestroyWindow(panelPropsDialog);
}

bool CLAYOUT::OnPanelNews(UINT message)
{
    const VARE_LAYOUTPANEL* row = message >= WM_APP ? RowOfProperties() : nullptr;
    if (message == m_uiMsgPanelLostFocus) {
        const bool putsBack = row && !lostFocusPanel.empty();
        if (putsBack)
            PublishRow(*row);
        returnedPanel = putsBack ? row->panel->name : selectedPanel;
        return true;
    }
    if (!row || followed.row != row->name)
        return false;
    if (message == m_uiMsgPanelMove)
        ShowLivePlace();
    else if (message == m_uiMsgPanelViewChange)
        ShowLiveViewport();
    return message == m_uiMsgPanelMove || message == m_uiMsgPanelViewChange
        || message == m_uiMsgPanelScaleChange;
}

// When another panel is selected the dialog puts its own back, which selects that one again. In the next
// frame it is opened anew for the other, and that is selected once more.
void CLAYOUT::HandOverProperties()
{
    if (placePanelCountdown > 0)
        return;
    if (!panelPropsDialog || selectedPanel.empty()) {
        lostFocusPanel.clear();
        returnedPanel.clear();
        return;
    }
    if (returnedPanel.empty()) {
        if (!SameIgnoringCase(lostFocusPanel, selectedPanel)) {
            Send(panelPropsDialog, m_uiMsgPanelLostFocus);
            lostFocusPanel = selectedPanel;
        }
        return;
    }
    if (!SameIgnoringCase(returnedPanel, selectedPanel))
        return;
    if (const VARE_LAYOUTPANEL* row = FindPanelRow(lostFocusPanel, config)) {
        if (row != RowOfProperties()) {
            selectedPanel.swap(lostFocusPanel);
            ShowPanelProperties();
            selectedPanel.swap(lostFocusPanel);
        }
        PublishRow(*row);
    }
    returnedPanel.clear();
}
