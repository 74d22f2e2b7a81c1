#include "kest/main/windows/vare/items/lists.h"

void IBISfileLoadList(PanelRecord&, VARE_LIST&, VARE_PANEL&) { }
void IBISfileSaveLists(std::string&, const VARE_PANEL&) { }
void RescaleList(VARE_LIST&, const VARE_PANEL&) { }
void IBIScreateListBoxes(VARE_PANEL&) { }
VARE_LIST* IBISfindList(Text, Text) { return {}; }
int IBISshowList(Text, Text, bool) { return {}; }
int IBISenableList(Text, Text, bool) { return {}; }
int IBISaddListString(Text, Text, Text) { return {}; }
int IBISgetListSelText(Text, Text, int, char*) { return {}; }
int IBISresetList(Text, Text) { return {}; }
int IBISselectListString(Text, Text, Text) { return {}; }
void IBISsetListSel(Text, Text, int) { }
int IBISgetListSel(Text, Text) { return {}; }
int IBISgetListValue(Text, Text) { return {}; }
int IBISsetListValue(Text, Text, int) { return {}; }
int IBISgetListData(Text, Text) { return {}; }
int IBISsetListData(Text, Text, int) { return {}; }
