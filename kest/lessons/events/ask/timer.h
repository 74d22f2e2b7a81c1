// The timer event: a clock that counts down to zero and then up again, until the event is removed.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_TimerEvData {
    enum Type { countdown }; // lesson files hold the numbers

    struct Colors {
        COLORREF text = 0, background = 0;
    };

    int32_t type = countdown;
    bool isFrame = false, isTransparent = false;
    LessonRect rect;
    int32_t time = 0; // s
    LOGFONTA font {};
    Colors before, after; // the time has run out
};

extern const EventKind timerKind;

bool YLPE_TimerEvStart(YLPE_Event& event);
int32_t SecondsCounted(YLPE_Event& event); // since its clock appeared, with pauses and freezes
std::string ClockText(int64_t seconds); // "01:01:40"
