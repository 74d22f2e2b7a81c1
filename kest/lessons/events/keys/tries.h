// The wrong tries of the student at one event, and what they have brought onto the screen.
#pragma once

#include "kest/lessons/events/keys/attempts.h"

// An event that another one shows as a part of itself. Its window takes no clicks, and goes with this.
class ShownPart {
public:
    ShownPart() = default;
    ShownPart(const ShownPart&) = delete;
    ~ShownPart() { Remove(); }

    void Show(YLPE_Event shown);
    void Remove();
    void FadeOut(); // or disappears at once, where its kind or its record has no fade
    bool IsShown() const { return event.has_value(); }
    HWND Window() const { return event ? event->state.window : nullptr; }

private:
    std::optional<YLPE_Event> event;
};

class Tries {
public:
    // Applies the next attempt; nothing after the last. The target is what should have been hit.
    void Wrong(const YLPE_Attempts& table, const LessonRect& target);
    void TakeAway();

private:
    size_t used = 0;
    ShownPart highlight, hint;
};

RECT ToolbarOnScreen(); // empty while it is hidden. The student may press its keys in any lesson
