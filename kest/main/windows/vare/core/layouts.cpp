#include "kest/main/windows/vare/core/layouts.h"

void IBISapplyLayout(Text, VARE_CONFIG*) { }
void IBISshowConfigPanel(VARE_PANEL*, const Box&, const Box&, double, double, int, int) { }
void ShowLayoutRow(const VARE_CONFIG&, const VARE_LAYOUTPANEL&) { }
const char* IBISgetMovablePanelName() { return {}; }
const char* IBISgetScreenSelectorParentName() { return {}; }
