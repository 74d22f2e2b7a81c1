#include "kest/main/windows/vare/windows/show.h"

VARE_PANEL* IBISshowPanelAt(Text, int, int, int, int, int, int, double, double, bool, bool) { return {}; }
VARE_PANEL* IBISshowFloatingPanel(Text, int, int, int, int, int, int, double, double, bool, bool)
{
    return {};
}
VARE_PANEL* IBISshowPanelInRect(Text, int, int, int, int, int, int, int, int) { return {}; }
VARE_PANEL* IBISshowLayoutPanel(Text, Text, int, int) { return {}; }
void IBIScenterPanel(Text, int, int, int, int) { }
bool IBISclosePanelByName(Text, bool) { return {}; }
VARE_PANEL* IBIScloseAllPanels(VARE_PANEL*) { return {}; }
int IBISgetPanelRect(Text, int*, int*, int*, int*, int*, int*, double*, double*) { return {}; }
HWND IBISgetPanelPlacement(Text, int*, int*, float*, float*, int*) { return {}; }
