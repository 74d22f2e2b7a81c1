// The hotspot event: the lesson waits until the student clicks into a rectangle.
#pragma once

#include "kest/lessons/events/keys/attempts.h"

struct YLPE_HotspotEvData {
    LessonRect rect { 10, 60, 50, 50 };
    std::optional<YLPE_Event> picture; // a graphics event that shows meanwhile
    YLPE_Attempts attempts;
};

extern const EventKind hotspotKind;
