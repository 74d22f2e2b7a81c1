// The PowerPoint event: the slides of a presentation, or a range of them, for the student to turn.
#pragma once

#include "kest/lessons/events/media/players.h"

struct YLPE_PowerPointEvData : PlayedFile {
    bool bAllSlides = true;
    int32_t iStartSlideIndex = 0, iEndSlideIndex = 0; // from 1; 0 leaves that end open
};

extern const EventKind powerPointKind;
