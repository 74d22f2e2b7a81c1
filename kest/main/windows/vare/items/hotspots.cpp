#include "kest/main/windows/vare/items/hotspots.h"

void IBISfileLoadHotspot(PanelRecord&, VARE_HOTSPOT&, VARE_PANEL&) { }
void IBISfileSaveHotspots(std::string&, const VARE_PANEL&) { }
void RescaleHotspot(VARE_HOTSPOT&, const VARE_PANEL&) { }
VARE_HOTSPOT* IBISfindHotspot(VARE_PANEL*, Text, Text) { return {}; }
int IBISfindHotspotIndex(Text, Text) { return {}; }
bool IBISisHotspotEnabled(VARE_PANEL*, Text, Text) { return {}; }
const char* IBISgetHotspotName(int, int) { return {}; }
HWND IBISgetHotspotRectByName(Text, Text, RECT*) { return {}; }
bool IBISpressHotspot(VARE_PANEL*, Text, Text) { return {}; }
bool IBISreleaseHotspot(VARE_PANEL*, Text, Text) { return {}; }
bool IBISpressHotspotIndex(VARE_PANEL*, Text, int) { return {}; }
bool IBISreleaseHotspotIndex(VARE_PANEL*, Text, int) { return {}; }
bool IBISdisableHotspotByName(VARE_PANEL*, Text, Text) { return {}; }
bool IBISenableHotspotByName(VARE_PANEL*, Text, Text) { return {}; }
bool IBISdisableHotspotIndex(VARE_PANEL*, Text, int) { return {}; }
bool IBISenableHotspotIndex(VARE_PANEL*, Text, int) { return {}; }
bool IBISenableHotspot(VARE_PANEL*, Text, Text, bool) { return {}; }
bool IBISenableHotspotHighlight(VARE_PANEL*, Text, Text, bool) { return {}; }
bool IBISsetHotspotStateIndex(VARE_PANEL*, Text, Text, int) { return {}; }
bool IBISblinkHotspot(VARE_PANEL*, Text, Text, int, int) { return {}; }
bool IBISstopBlinkHotspot(VARE_PANEL*, Text, Text) { return {}; }
void IBISblinkStep(VARE_PANEL*, char) { }
int IBISshowHotspot(Text, Text, bool) { return {}; }
int IBIShotspotAction(Text, Text, int, int, int) { return {}; }
int IBIShotspotActionInPanel(Text, Text, int, int, int) { return {}; }
bool IBISsetHotspotRect(Text, Text, int, int, int, int) { return {}; }
bool IBISsetHotspotX(Text, Text, int) { return {}; }
bool IBISalignHotspot(VARE_PANEL*, Text, Text, Text, int, const POINT*) { return {}; }
bool IBISplaceHotspotOnSlider(VARE_PANEL*, Text, Text, Text, const POINT*) { return {}; }
Picture VARE_HOTSPOT::StatePicture(int) const { return {}; }
