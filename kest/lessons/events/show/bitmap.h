// The bitmap event: a picture file in a window, with or without a frame.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_BitmapEvData {
    std::string fileName;
    bool isFrame = false;
    LessonRect rect;
};

extern const EventKind bitmapKind;

void YLPE_BitmapEvReadDialog(HWND dialog, YLPE_BitmapEvData& bitmap);
