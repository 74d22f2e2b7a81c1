// The small events that steer the lesson's course, and the one that restores a snapshot.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_SnapshotEvData {
    std::string fileName;
    bool keepsPanels = false;
};

// Stands first in its segment, where play passes over it; its events play when the student asks for help.
struct YLPE_HelpEvData {
    EventList events;
};

extern const EventKind snapshotKind, returnKind, endLessonKind, helpKind;
