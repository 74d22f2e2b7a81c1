// Every kind of event, in the order of the editor's Insert menu.
#include "kest/lessons/events/ask/hotspot.h"
#include "kest/lessons/events/flow/course.h"
#include "kest/lessons/events/keys/keysequence.h"
#include "kest/lessons/events/show/area.h"
#include "kest/lessons/events/show/bitmap.h"
#include "kest/lessons/events/show/pointer.h"
#include "kest/lessons/events/show/text.h"

static const EventKind* const kinds[] = {
    // What shows.
    &textKind,
    &bitmapKind,
    &areaKind,
    &pointerKind,

    // Media.

    // What the pupil does and answers.
    &keySequenceKind,
    &hotspotKind,
    &triggerKind,

    // The lesson's course.
    &helpKind,
    &returnKind,
    &endLessonKind,

    // The trainer and the world outside it.
    &snapshotKind,
};

std::span<const EventKind* const> EventKinds() { return kinds; }
