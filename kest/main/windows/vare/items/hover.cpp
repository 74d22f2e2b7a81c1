#include "kest/main/windows/vare/items/hover.h"

bool IBIShoverPanels(VARE_PANEL*, HWND, int, int) { return {}; }
bool IBIShoverStillActive(VARE_PANEL*, int) { return {}; }
void EndExpiredHovers() { }
void ForgetHovers() { }
