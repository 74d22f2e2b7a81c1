// Every kind of event, in the order of the editor's Insert menu.
#include "kest/lessons/events/ask/hotspot.h"
#include "kest/lessons/events/ask/menu.h"
#include "kest/lessons/events/ask/reports.h"
#include "kest/lessons/events/ask/test.h"
#include "kest/lessons/events/ask/timer.h"
#include "kest/lessons/events/flow/course.h"
#include "kest/lessons/events/flow/jump.h"
#include "kest/lessons/events/flow/pause.h"
#include "kest/lessons/events/flow/remove.h"
#include "kest/lessons/events/flow/requests.h"
#include "kest/lessons/events/flow/values.h"
#include "kest/lessons/events/keys/keysequence.h"
#include "kest/lessons/events/keys/winkeys.h"
#include "kest/lessons/events/media/animation.h"
#include "kest/lessons/events/media/audio.h"
#include "kest/lessons/events/media/flash.h"
#include "kest/lessons/events/media/graphics.h"
#include "kest/lessons/events/media/powerpoint.h"
#include "kest/lessons/events/media/video.h"
#include "kest/lessons/events/richtext/display.h"
#include "kest/lessons/events/richtext/richtext.h"
#include "kest/lessons/events/show/area.h"
#include "kest/lessons/events/show/bitmap.h"
#include "kest/lessons/events/show/pointer.h"
#include "kest/lessons/events/show/text.h"
#include "kest/lessons/events/trainer/colors.h"
#include "kest/lessons/events/trainer/control.h"
#include "kest/lessons/events/trainer/dim.h"
#include "kest/lessons/events/trainer/monitor.h"
#include "kest/lessons/events/trainer/outside.h"
#include "kest/lessons/events/trainer/setvariables.h"

static const EventKind* const kinds[] = {
    // What shows.
    &textKind,
    &richTextKind,
    &richTextDisplayKind,
    &bitmapKind,
    &areaKind,
    &pointerKind,

    // Media.
    &audioKind,
    &videoKind,
    &graphicsKind,
    &animationKind,
    &flashKind,
    &flashControlKind,
    &powerPointKind,

    // What the pupil does and answers.
    &keySequenceKind,
    &windowsKeystrokesKind,
    &hotspotKind,
    &testKind,
    &menuKind,
    &timerKind,
    &studentReportKind,
    &cmiReportKind,
    &triggerKind,
    &monitorKind,

    // The lesson's course.
    &pauseKind,
    &removeKind,
    &helpKind,
    &jumpKind,
    &returnKind,
    &endLessonKind,
    &lessonMenuKind,
    &commentKind,

    // Parameters, and the values of the learning management system.
    &setValueKind,
    &lmsSetValueKind,
    &lmsGetValueKind,
    &parameterValueKind,

    // The trainer and the world outside it.
    &snapshotKind,
    &flightActionKind,
    &disableEnableKind,
    &dimPanelsKind,
    &applicationBackgroundKind,
    &runExecutableKind,
    &windowsMessageKind,
    &customKind,
    &setVariablesKind,
};

std::span<const EventKind* const> EventKinds() { return kinds; }
