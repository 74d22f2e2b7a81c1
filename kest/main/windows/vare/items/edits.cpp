#include "kest/main/windows/vare/items/edits.h"

void IBISfileLoadEdit(PanelRecord&, VARE_EDIT&, VARE_PANEL&) { }
void IBISfileSaveEdits(std::string&, const VARE_PANEL&) { }
void RescaleEdit(VARE_EDIT&, const VARE_PANEL&) { }
void IBIScreateEditControls(VARE_PANEL&) { }
VARE_EDIT* IBISfindEdit(Text, Text) { return {}; }
HWND IBISgetEditWindow(Text, Text) { return {}; }
int IBISsetEditText(Text, Text, Text) { return {}; }
int IBISgetEditText(Text, Text, int, char*) { return {}; }
int IBISisEditActive(Text, Text) { return {}; }
int IBISsetEditFocus(Text, Text) { return {}; }
VARE_EDIT* IBISfindActiveEdit(VARE_PANEL*) { return {}; }
int IBISsendEditKey(Text, Text, unsigned) { return {}; }
int IBISenableEdit(Text, Text, bool) { return {}; }
int IBISshowEdit(Text, Text, bool) { return {}; }
int IBISsetEditAlign(Text, Text, int) { return {}; }
int IBISsetEditCase(Text, Text, int) { return {}; }
int IBISsetEditCaseStyle(Text, Text, int) { return {}; }
int IBISgetEditValue(Text, Text) { return {}; }
int IBISsetEditValue(Text, Text, int) { return {}; }
int IBISgetEditChanged(Text, Text) { return {}; }
int IBISsetEditChanged(Text, Text, int) { return {}; }
VARE_PANEL* IBISfindPanelOfEdit(HWND, VARE_PANEL*) { return {}; }
