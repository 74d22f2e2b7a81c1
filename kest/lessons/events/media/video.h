// The video event: a film in an MCI window, with or without that window's play bar.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_VideoEvData {
    std::string fileName;
    bool isWait = false;
    LessonRect rect; // of the whole window
    bool isPlayControl = false;
};

extern const EventKind videoKind;
