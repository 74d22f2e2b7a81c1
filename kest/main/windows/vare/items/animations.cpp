#include "kest/main/windows/vare/items/animations.h"

void IBISfileLoadAnimation(PanelRecord&, VARE_ANIMATION&, VARE_PANEL&) { }
void IBISfileSaveAnimations(std::string&, const VARE_PANEL&) { }
void IBISstepAnimations(VARE_PANEL*) { }
