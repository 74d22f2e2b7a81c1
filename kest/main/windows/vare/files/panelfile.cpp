#include "kest/main/windows/vare/files/panelfile.h"

VARE_PANEL* IBISload(Text, VARE_PANEL*) { return {}; }
void IBISfileLoadVare(PanelRecord&, VARE_PANEL&) { }
const std::string& CurrentPanelFile()
{
    static const std::string none;
    return none;
}
bool IBISwritePanelFile(Text, const VARE_PANEL*) { return {}; }
