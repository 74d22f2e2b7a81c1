// One-line text entries of a panel.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"

#include <string>

struct VARE_PANEL;
struct VARE_FONT;
class PanelRecord;

struct VARE_EDIT {
    std::string name;
    std::string text; // as set, and as typed
    Scaled<Box> box;
    HWND window = nullptr;
    VARE_FONT* font = nullptr;
    int alignment = 0; // ES_LEFT, ES_CENTER, ES_RIGHT
    int caseMode = 0; // 0 as typed, 1 upper, 2 lower
    bool isEnabled = true, isVisible = true;
    bool isActive = false; // has the keyboard
    int entered = 0; // 1 after Enter; the caller clears it
    int changed = 0; // 1 once the text has changed; the caller clears it
};

void IBISfileLoadEdit(PanelRecord& record, VARE_EDIT& edit, VARE_PANEL& panel);
void IBISfileSaveEdits(std::string& file, const VARE_PANEL& panel);
void RescaleEdit(VARE_EDIT& edit, const VARE_PANEL& panel);
void ForgetEdit(VARE_EDIT& edit); // its window has gone
void IBIScreateEditControls(VARE_PANEL& panel);

VARE_EDIT* IBISfindEdit(Text panel, Text edit);
HWND IBISgetEditWindow(Text panel, Text edit);
int IBISsetEditText(Text panel, Text edit, Text text);
int IBISgetEditText(Text panel, Text edit, int size, char* buffer);
int IBISisEditActive(Text panel, Text edit);
int IBISsetEditFocus(Text panel, Text edit);
VARE_EDIT* IBISfindActiveEdit(VARE_PANEL* panel);
int IBISsendEditKey(Text panel, Text edit, unsigned key); // a character, or 0x10000 + a virtual key
int IBISenableEdit(Text panel, Text edit, bool enable);
int IBISshowEdit(Text panel, Text edit, bool show);
int IBISsetEditAlign(Text panel, Text edit, int alignment);
int IBISsetEditCase(Text panel, Text edit, int mode);
int IBISsetEditCaseStyle(Text panel, Text edit, int style);
int IBISgetEditValue(Text panel, Text edit); // the Enter flag
int IBISsetEditValue(Text panel, Text edit, int value);
int IBISgetEditChanged(Text panel, Text edit);
int IBISsetEditChanged(Text panel, Text edit, int value);
VARE_PANEL* IBISfindPanelOfEdit(HWND window, VARE_PANEL* panel); // at or below panel
