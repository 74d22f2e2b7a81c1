// The graphics event: a picture that may fade in and out, or glide to another place.
#pragma once

#include "graphics/graphics.h"
#include "kest/lessons/events/media/imagerecord.h"

struct YLPE_GraphicsEvData : ImageRecord {
    int32_t showType = noEffect, hideType = noEffect;
    int32_t showSpeed = 10, hideSpeed = 10; // 1 to 255: each step of a fade adds at least this much of 255

    bool isMove = false;
    int32_t moveTime = 0; // ms
    POINT moveTarget {};
    bool isLoop = false; // only a lesson file can set it
};

extern const EventKind graphicsKind;

extern const DLGPROC YLPE_GraphicsEvDlgProc;
void YLPE_GraphicsEvEditPosition(YLPE_Event& event);
