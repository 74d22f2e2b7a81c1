// The event that holds the lesson: for a time, for ever, or for another event.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_PauseEvData {
    enum TimeUnit { seconds, minutes, milliseconds }; // lesson files hold the numbers

    bool IsIndefinite() const { return value < 0; }

    int32_t value = 0; // ms
    int32_t timeUnit = seconds; // in which the editor shows it
    bool isPrompt = false; // afterwards the student has to press Continue
    bool waitsForCompletion = false, waitsSinceStart = false; // of the other event
    int32_t eventId = 0;
};

extern const EventKind pauseKind;

std::string YLPE_PauseEvText(const YLPE_Event& event);
void YLPE_PauseEvReadDialog(HWND dialog, YLPE_PauseEvData& pause);
