// The modeless dialog for the selected panel. It works on a copy of the row, which OK writes back.
#include "kest/layout/editor/clayout.h"

#include "kest/VIWIN/dialogs.h"
#include "kest/layout/editor/controls.h"
#include "kest/main/windows/vare/core/panel.h"

#include <utility>

constexpr int frameDialog = 185;

bool CLAYOUT::ShowPanelProperties()
{
    if (input.selectedPanel.empty())
        return false;
    const Box before = FrameOf(panelPropsDialog);
    DestroyWindow(panelPropsDialog);
    LoadDialogTemplate(input.instance, MAKEINTRESOURCEA(frameDialog), input.mainWindow,
        Bound<&CLAYOUT::PanelPropsProc>, false);
    if (before.HasArea())
        MoveWindow(panelPropsDialog, before.x, before.y, before.width, before.height, FALSE);
    ShowWindow(panelPropsDialog, SW_SHOW);
    return panelPropsDialog != nullptr;
}

VARE_LAYOUTPANEL* CLAYOUT::RowOfProperties() const
{
    return SameIgnoringCase(panelProps.layoutName, config->currentName)
        ? FindRowByName(config, panelProps.row.name)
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
        TakeScalingBack();
        published.dialog = panelPropsDialog = nullptr;
        panelProps.tabs = {};
        if (IsWindow(panelProps.focusBefore))
            SetFocus(panelProps.focusBefore);
        EnableDropTarget(true);
        return FALSE;
    }
    return OnPanelNews(message);
}

void CLAYOUT::InitPanelProperties(HWND dialog)
{
    published.dialog = panelPropsDialog = dialog;
    panelProps.focusBefore = GetFocus();
    const VARE_LAYOUTPANEL* row = FindPanelRow(input.selectedPanel, config);
    panelProps.row = row ? *row : VARE_LAYOUTPANEL {};
    panelProps.layoutName = config->currentName;
    CentreDialog(dialog);
    if (!row)
        return;
    SaveUndo();
    published.keepAspect = true;
    if (InitPanelTabs(dialog))
        ShowPanelTab();
    EnableDropTarget(false);
}

void CLAYOUT::RefuseEmptyPanel()
{
    Ask(panelPropsDialog ? panelPropsDialog : window, "A panel needs a width and a height.", MB_ICONWARNING);
}

void CLAYOUT::TakeScalingBack()
{
    const VARE_LAYOUT before = std::exchange(panelProps.beforeScaling, {});
    VARE_LAYOUT* layout = before.name.empty() ? nullptr : IBISfindConfig(before.name, config);
    if (!layout)
        return;
    *layout = before;
    RequestLayout(layout->name);
}

// Either way the panel goes where its row says then.
void CLAYOUT::EndPanelProperties(bool accepts)
{
    const Box place = ShownPlace(panelProps.row);
    if (accepts && RowOfProperties() && (place.width < 1 || place.height < 1))
        return RefuseEmptyPanel();
    const bool isScaled = accepts && !std::exchange(panelProps.beforeScaling.name, "").empty();
    TakeScalingBack();
    VARE_LAYOUTPANEL* row = RowOfProperties();
    const Box before = row ? ShownPlace(*row) : Box {};
    const bool isMoved = row && accepts && place != before;
    const bool hasChanged = isScaled || (row && accepts && *row != panelProps.row);
    if (hasChanged)
        SetModified(true);
    if (row && accepts) {
        *row = panelProps.row;
        CurrentLayout(config)->isVirtual |= row->kind == virtualPanel;
    }
    if (row)
        PublishRow(*row);
    if (isMoved)
        BringToFront(*row, before);
    if (!hasChanged)
        ClearUndo();
    DestroyWindow(panelPropsDialog);
}

bool CLAYOUT::OnPanelNews(UINT message)
{
    const VARE_LAYOUTPANEL* row = message >= WM_APP ? RowOfProperties() : nullptr;
    if (message == panelProps.m_uiMsgPanelLostFocus) {
        const bool putsBack = row && !panelProps.lostFocusPanel.empty();
        if (putsBack)
            PublishRow(*row);
        panelProps.returnedPanel = putsBack ? row->panel->name : input.selectedPanel;
        return true;
    }
    if (!row || followed.rowName != row->name)
        return false;
    if (message == panelProps.m_uiMsgPanelMove)
        ShowLivePlace();
    else if (message == panelProps.m_uiMsgPanelViewChange)
        ShowLiveViewport();
    return message == panelProps.m_uiMsgPanelMove || message == panelProps.m_uiMsgPanelViewChange
        || message == panelProps.m_uiMsgPanelScaleChange;
}

// When another panel is selected, the dialog first puts its own panel back to its row's place, which selects
// that panel again. In the next frame the dialog opens anew for the other panel, and selects it.
void CLAYOUT::HandOverProperties()
{
    if (requests.placePanelCountdown > 0)
        return;
    if (!panelPropsDialog || input.selectedPanel.empty()) {
        panelProps.lostFocusPanel.clear();
        panelProps.returnedPanel.clear();
        return;
    }
    if (panelProps.returnedPanel.empty()) {
        if (!SameIgnoringCase(panelProps.lostFocusPanel, input.selectedPanel)) {
            Send(panelPropsDialog, panelProps.m_uiMsgPanelLostFocus);
            panelProps.lostFocusPanel = input.selectedPanel;
        }
        return;
    }
    if (!SameIgnoringCase(panelProps.returnedPanel, input.selectedPanel))
        return;
    if (const VARE_LAYOUTPANEL* row = FindPanelRow(panelProps.lostFocusPanel, config)) {
        if (row != RowOfProperties()) {
            input.selectedPanel.swap(panelProps.lostFocusPanel);
            ShowPanelProperties();
            input.selectedPanel.swap(panelProps.lostFocusPanel);
        }
        PublishRow(*row);
    }
    panelProps.returnedPanel.clear();
}
