#include "kest/main/windows/vare/core/capture.h"

VARELayoutTable layoutTable;
void IBIScapturePanelLayout(VARE_PANEL*) { }
void IBISrestorePanelLayout() { }
