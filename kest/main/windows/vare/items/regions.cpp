#include "kest/main/windows/vare/items/regions.h"

void IBISfileLoadDrawRegion(PanelRecord&, VARE_DRAWREGION&, VARE_PANEL&) { }
void IBISfileSaveDrawRegions(std::string&, const VARE_PANEL&) { }
void RescaleDrawRegion(VARE_DRAWREGION&, const VARE_PANEL&) { }
void IBISfileLoadRollDigit(PanelRecord&, VARE_ROLLDIGIT&, VARE_PANEL&) { }
bool IBISgetDrawRegion(Text, Text, RECT*, POINT*) { return {}; }
