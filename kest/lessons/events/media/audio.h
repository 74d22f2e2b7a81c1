// The audio event: a sound file. Only one plays at a time, the current audio.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_AudioEvData {
    std::string fileName;
    bool isWait = false;
};

extern const EventKind audioKind;
