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
#include "kest/lessons/model/kindgroups.h"

static const EventKind* const showing[] = {
    &textKind,
    &richTextKind,
    &richTextDisplayKind,
    &bitmapKind,
    &areaKind,
    &pointerKind,
};

static const EventKind* const media[] = {
    &audioKind,
    &videoKind,
    &graphicsKind,
    &animationKind,
    &flashKind,
    &flashControlKind,
    &powerPointKind,
};

static const EventKind* const asking[] = {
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
};

static const EventKind* const course[] = {
    &pauseKind,
    &removeKind,
    &helpKind,
    &jumpKind,
    &returnKind,
    &endLessonKind,
    &lessonMenuKind,
    &commentKind,
};

static const EventKind* const values[] = {
    &setValueKind,
    &lmsSetValueKind,
    &lmsGetValueKind,
    &parameterValueKind,
};

static const EventKind* const trainer[] = {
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

static const KindGroup groups[] = {
    { "&Text and highlights", showing },
    { "&Media", media },
    { "&Pupil's actions and answers", asking },
    { "&Course of the lesson", course },
    { "&Values", values },
    { "T&rainer and programs", trainer },
};

std::span<const KindGroup> KindGroups() { return groups; }

std::span<const EventKind* const> EventKinds()
{
    static const std::vector<const EventKind*> kinds = [] {
        std::vector<const EventKind*> all;
        for (const KindGroup& group : groups)
            all.insert(all.end(), group.kinds.begin(), group.kinds.end());
        return all;
    }();
    return kinds;
}
