// The pointer event: an arrow in a window that is cut to its shape.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_PointerEvData {
    int32_t style = 0; // N, S, E, W, NE, NW, SE, SW, custom
    LessonRect rect; // its size follows the picture
    bool isDisplayed = false; // saved, but without effect
};

extern const EventKind pointerKind;

void YLPE_PointerEvReadDialog(HWND dialog, YLPE_PointerEvData& pointer);
