// The PowerPoint event: the slides of a presentation, or a range of them, for the pupil to turn.
#pragma once

#include "kest/lessons/events/media/players.h"

struct YLPE_PowerPointEvData : PlayedFile {
    bool isAllSlides = true;
    int32_t startSlide = 0, endSlide = 0; // from 1
};

extern const EventKind powerPointKind;
