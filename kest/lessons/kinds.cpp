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
#include "kest/lessons/events/trainer/layout.h"
#include "kest/lessons/events/trainer/monitor.h"
#include "kest/lessons/events/trainer/outside.h"
#include "kest/lessons/events/trainer/panel.h"
#include "kest/lessons/events/trainer/panelkeys.h"
#include "kest/lessons/events/trainer/setvariables.h"
#include "kest/lessons/events/trainer/view.h"
#include "kest/lessons/model/kindgroups.h"

#include <algorithm>
#include <array>

static_assert(
    int(YLPE_EventKind::powerPoint) == 50, "lesson files hold these numbers: add new kinds at the end");

constexpr const EventKind* showing[] = {
    &textKind,
    &richTextKind,
    &richTextDisplayKind,
    &bitmapKind,
    &areaKind,
    &pointerKind,
};

constexpr const EventKind* media[] = {
    &audioKind,
    &videoKind,
    &graphicsKind,
    &animationKind,
    &flashKind,
    &flashControlKind,
    &powerPointKind,
};

constexpr const EventKind* asking[] = {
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

constexpr const EventKind* course[] = {
    &pauseKind,
    &removeKind,
    &helpKind,
    &jumpKind,
    &returnKind,
    &endLessonKind,
    &lessonMenuKind,
    &commentKind,
};

constexpr const EventKind* values[] = {
    &setValueKind,
    &lmsSetValueKind,
    &lmsGetValueKind,
    &parameterValueKind,
};

constexpr const EventKind* cockpit[] = {
    &layoutKind,
    &panelKind,
    &panelKeysKind,
    &viewKind,
    &dimPanelsKind,
    &applicationBackgroundKind,
};

constexpr const EventKind* trainer[] = {
    &snapshotKind,
    &flightActionKind,
    &disableEnableKind,
    &runExecutableKind,
    &windowsMessageKind,
    &customKind,
    &setVariablesKind,
};

constexpr KindGroup groups[] = {
    { "&Text and highlights", showing },
    { "&Media", media },
    { "Student's &actions and answers", asking },
    { "&Course of the lesson", course },
    { "&Values", values },
    { "Coc&kpit", cockpit },
    { "T&rainer and programs", trainer },
};

std::span<const KindGroup> KindGroups() { return groups; }

constexpr size_t KindCount()
{
    size_t count = 0;
    for (const KindGroup& group : groups)
        count += group.kinds.size();
    return count;
}

// A constant: YLPE_EngineClose goes through it as late as at the end of the process, when statics are gone.
constexpr auto allKinds = [] {
    std::array<const EventKind*, KindCount()> all {};
    auto next = all.begin();
    for (const KindGroup& group : groups)
        next = std::copy(group.kinds.begin(), group.kinds.end(), next);
    return all;
}();

std::span<const EventKind* const> EventKinds() { return allKinds; }
