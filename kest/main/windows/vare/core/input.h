// From a mouse event to the hotspot under it.
#pragma once

#include <windows.h>

struct VARE_PANEL;
struct VARE_HOTSPOT;

// A lesson's presses have an input device of their own: no click releases what the lesson holds.
constexpr int mostInputDevices = 64, lessonsHand = mostInputDevices;

// What an input device holds pressed. The first device is the mouse.
struct InputSlot {
    enum State : char { idle, held, repeating };

    VARE_PANEL* panel = nullptr; // of the held hotspot
    int hotspot = -1;
    State state = idle;
    float delay = 1; // until it repeats; each frame takes off a tenth
    int repeatCount = 0;
};

void SetInputDevices(int count);
int InputDevices();
InputSlot& SlotOf(int device);
void ForgetHeldHotspots(const VARE_PANEL* panel); // before the panel is destroyed
// Whether a hotspot that is held down overlaps this area of the panel.
bool IsHeldIn(const VARE_PANEL* panel, const RECT& area);

// The kind is a MouseKind; a frame without an event passes a move. True when the event was taken.
bool IBISprocessMouse(char kind, char source, short x, short y, VARE_PANEL* panel, HWND window, int device);
bool IBISinjectMouse(char kind, char source, int x, int y); // at a point of the screen
void IBISsetSlotState(char state); // of the mouse
