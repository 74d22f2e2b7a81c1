// Two events that only tell the player something: a request to publish, and which lesson comes next.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_CustomEvData {
    std::string name, parameter; // only the name "SETUP WINDOW" is a request; the rest is just kept
};

struct YLPE_LessonMenuEvData {
    std::string fileName; // plays as a new lesson when this one has ended
};

extern const EventKind customKind, lessonMenuKind;
