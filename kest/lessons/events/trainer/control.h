// The events that do what otherwise the instructor does, or keep the student from it.
#pragma once

#include "kest/lessons/model/kind.h"

// Set disables, clear enables. Only the first two and the last have an effect.
struct YLPE_DisEnEvData {
    bool freeze = false, acceleration = false;
    bool flightControls = false, reposition = false, resets = false, panning = false;
    bool background = false; // the lesson's background segment
};

// All six are set each time.
struct YLPE_FlightActionEvData {
    bool freeze = false, acceleration = false, takeoff = false;
    bool groundReset = false, irsAlign = false, freePlay = false;
};

extern const EventKind disableEnableKind, flightActionKind;
