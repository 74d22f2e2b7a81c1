// While a modal panel is open, only the listed ones take the mouse.
#pragma once

#include "kest/main/windows/vare/core/names.h"

bool IBISsetModalPanel(Text panel, bool add);
bool IBISisModalPanel(Text panel);
bool IsBehindModalPanel(Text panel);
int IBISgetModalCount();
bool IBISisModalOpen();
void ForgetModalPanels();
