// The animation event: the frames of a picture file one after the other, once or again and again.
#pragma once

#include "kest/lessons/events/media/imagerecord.h"

struct YLPE_AnimationEvData : ImageRecord {
    bool isLoop = false;
    int32_t timeBetweenFrames = 50; // ms
};

extern const EventKind animationKind;
