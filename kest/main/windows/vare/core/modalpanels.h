// The events that wait for the end of the frame, and the panels that take all input for themselves.
#pragma once

#include "kest/main/windows/vare/core/cibscont.h"
#include "kest/main/windows/vare/core/names.h"

// While a modal panel is open, only the listed ones take the mouse.
bool IBISsetModalPanel(Text panel, bool add);
bool IBISisModalPanel(Text panel);
bool IsBehindModalPanel(Text panel);
int IBISgetModalCount();
bool IBISisModalOpen();
void ForgetModalPanels();

// Events wait here until the end of the frame, at most 50.
void IBISpushHistory(VARE_PANEL* panel, int x, int y); // shown
void RecordPanelEvent(PanelEventKind kind, VARE_PANEL* panel, int hotspot = 0);
int WaitingEvents();
VARE_EVENTREC* IBISpopHistory(); // null when none waits; good until the next call
void EmptyHistory();
