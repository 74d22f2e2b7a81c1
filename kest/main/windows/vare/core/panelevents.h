// What happens to panels and their keys: it waits for the end of the frame, then the receivers hear of it.
#pragma once

#include <string>

struct VARE_PANEL;

enum PanelEventKind : char {
    panelShown = 1,
    panelClosed = 2,
    panelMoved = 3,
    hotspotPressed = 4, // lesson files keep this and the next as keystroke actions
    hotspotReleased = 5
};

struct VARE_EVENTREC {
    char panelName[50] = {};
    VARE_PANEL* panel = nullptr;
    char kind = 0;
    int hotspot = 0; // its index in the panel
    int state = 0; // the hotspot's, at that moment
    int x = 0, y = 0;
};

// At most 50 events wait; later ones are lost.
void IBISpushHistory(VARE_PANEL* panel, int x, int y); // panelShown
void RecordPanelEvent(PanelEventKind kind, VARE_PANEL* panel, int hotspot = 0);
int WaitingEvents();
VARE_EVENTREC* IBISpopHistory(); // null when none waits; good until the next call
void EmptyHistory();
