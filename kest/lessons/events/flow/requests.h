// Two events that only tell the player something: what its host is asked for, and which lesson comes next.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_CustomEvData {
    std::string name, parameter;
};

struct YLPE_LessonMenuEvData {
    std::string fileName; // plays as a new lesson when this one has ended
};

extern const EventKind customKind, lessonMenuKind;
