#include "kest/main/windows/vare/items/combos.h"

void IBISfileLoadCombo(PanelRecord&, VARE_COMBO&, VARE_PANEL&) { }
void IBISfileSaveCombos(std::string&, const VARE_PANEL&) { }
void IBIScreateComboBoxes(VARE_PANEL&) { }
VARE_COMBO* IBISfindCombo(Text, Text) { return {}; }
VARE_COMBO* IBISfindComboByWindow(VARE_PANEL*, HWND) { return {}; }
int IBISgetComboValue(Text, Text) { return {}; }
int IBISsetComboValue(Text, Text, int) { return {}; }
int IBISshowCombo(Text, Text, bool) { return {}; }
int IBISenableCombo(Text, Text, bool) { return {}; }
int IBISaddComboString(Text, Text, Text) { return {}; }
int IBISinsertComboString(Text, Text, int, Text) { return {}; }
int IBISdeleteComboString(Text, Text, int) { return {}; }
int IBISresetCombo(Text, Text) { return {}; }
int IBIShasCombo(Text, Text) { return {}; }
ComboDraw IBISsetComboDrawCallback(Text, Text, ComboDraw) { return {}; }
