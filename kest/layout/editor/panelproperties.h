// What the dialog for the selected panel works on.
#pragma once

#include "kest/layout/editor/tabpages.h"
#include "kest/main/windows/vare/files/config.h"

struct PanelProperties {
    // The dialog's copy of a row, which is found again by its name and its layout's: rows move meanwhile.
    VARE_LAYOUTPANEL row;
    std::string layoutName;
    VARE_LAYOUT beforeScaling; // the layout before this dialog scaled all of it; else without a name
    TabPages tabs;
    HWND focusBefore = nullptr;

    // Another panel that was selected: the dialog opens for it once returnedPanel is selected again.
    std::string lostFocusPanel, returnedPanel;

    // What the dialog is told about the selected panel
    UINT m_uiMsgPanelLostFocus = 0, m_uiMsgPanelMove = 0, m_uiMsgPanelViewChange = 0,
         m_uiMsgPanelScaleChange = 0;
};
