// The wrong tries of the pupil at one event, and what they have brought onto the screen.
#pragma once

#include "kest/lessons/events/keys/attempts.h"

class Tries {
public:
    // Applies the next attempt; nothing after the last. The target is what should have been hit.
    void Wrong(const YLPE_Attempts& table, const LessonRect& target);
    void TakeAway();

private:
    size_t used = 0;
    std::optional<YLPE_Event> highlight, hint;
};

// For an event that another one shows as a part of itself.
void ShowPart(std::optional<YLPE_Event>& part, YLPE_Event event);
void RemovePart(std::optional<YLPE_Event>& part);

RECT ToolbarOnScreen(); // empty while it isn't shown; it stays the pupil's in any lesson
