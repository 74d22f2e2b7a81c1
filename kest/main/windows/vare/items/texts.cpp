#include "kest/main/windows/vare/items/texts.h"

void IBISfileLoadText(PanelRecord&, VARE_TEXT&, VARE_PANEL&) { }
void IBISfileSaveTexts(std::string&, const VARE_PANEL&) { }
void RescaleText(VARE_TEXT&, const VARE_PANEL&) { }
void RedrawText(VARE_TEXT&, VARE_PANEL&) { }
VARE_TEXT* IBISfindText(Text, Text) { return {}; }
int IBISsetText(VARE_PANEL*, Text, Text, Text) { return {}; }
const char* IBISgetText(VARE_PANEL*, Text, Text) { return {}; }
int IBISredrawTexts(Text) { return {}; }
int IBISgetTextPos(Text, Text, int*, int*) { return {}; }
int IBISsetTextPos(Text, Text, int, int, bool) { return {}; }
int IBISgetTextRect(Text, Text, RECT*) { return {}; }
int IBISsetTextColorRef(Text, Text, COLORREF) { return {}; }
int IBISsetTextColorName(Text, Text, Text) { return {}; }
int IBISdrawText(VARE_TEXT*, VARE_PANEL*, int) { return {}; }
int IBISinvalidateText(Text, Text, bool) { return {}; }
std::string IBISescapeText(std::string_view) { return {}; }
std::string IBISunescapeText(std::string_view) { return {}; }
