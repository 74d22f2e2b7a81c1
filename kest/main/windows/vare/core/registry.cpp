#include "kest/main/windows/vare/core/registry.h"

VARE_SETTINGS panelSettings;
PanelSystem panelSystem;
bool IBISrepaintPending;
bool IBISinitPanels() { return {}; }
void IBISinit(HINSTANCE, HWND) { }
void IBISsetScreenSize(int, int) { }
void IBISdestroyPanel(VARE_PANEL*) { }
VARE_PANEL* IBISfindPanel(VARE_PANEL*, Text) { return {}; }
VARE_PANEL* IBISgetVisiblePanel(Text) { return {}; }
VARE_PANEL* IBISgetPanelFromWindow(HWND, VARE_PANEL*) { return {}; }
VARE_LAYOUTPANEL* IBISfindLayoutRow(Text) { return {}; }
bool IBISisInParentWindow(const VARE_PANEL*, HWND) { return {}; }
int IBISpanelOverlaps(const VARE_PANEL*) { return {}; }
bool IBISanyPanelOversize(const VARE_PANEL*) { return {}; }
bool IBISclosePanel(VARE_PANEL*, bool) { return {}; }
bool IBISrefreshPanel(Text) { return {}; }
void IBISredrawPanel(VARE_PANEL*) { }
void IBISredrawPanelItems(VARE_PANEL*) { }
void IBISsetPanelDim(int, VARE_PANEL*) { }
void IBISsetPanelDimByName(Text, int) { }
void IBISrefresh(char, VARE_PANEL*) { }
bool IBISsetModalPanel(Text, bool) { return {}; }
bool IBISisModalPanel(Text) { return {}; }
int IBISgetModalCount() { return {}; }
bool IBISisModalOpen() { return {}; }
void IBISpushHistory(VARE_PANEL*, int, int) { }
void RecordPanelEvent(PanelEventKind, VARE_PANEL*, int) { }
int WaitingEvents() { return {}; }
VARE_EVENTREC* IBISpopHistory() { return {}; }
void EmptyHistory() { }
int IBISgetVisiblePanelName(int, char*) { return {}; }
const char* IBISgetPanelName(int) { return {}; }
HWND IBISgetPanelScreenRect(Text, RECT*) { return {}; }
bool IBISgetPanelScale(Text, int*, int*, float*, float*) { return {}; }
std::string IBIStrimLine(std::string_view) { return {}; }
