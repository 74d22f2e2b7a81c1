// What the records of the graphics and the animation event begin with.
#pragma once

#include "kest/lessons/model/fields.h"

struct ImageRecord {
    std::string fileName;
    bool isWait = false, isFrame = false;
    LessonRect rect;
    bool isTransparent = false;
    COLORREF transparentColor = RGB(255, 255, 255);
    int32_t tolerance = 0; // of each of its red, green and blue
};
