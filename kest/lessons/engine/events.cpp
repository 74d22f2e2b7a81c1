#include "kest/lessons/engine/events.h"

#include "kest/components/print.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/mailbox.h"

#include <utility>

YLPE_Event YLPE_EventAlloc(YLPE_EventKind code)
{
    YLPE_Event event = MakeEvent(*FindKind(code));
    if (event.kind->prepare)
        event.kind->prepare(event);
    return event;
}

bool YLPE_EventCopy(YLPE_Event& destination, const YLPE_Event& source)
{
    const EventPlace place = destination.place;
    destination = source;
    destination.place = place;
    return true;
}

void YLPE_EventFree(YLPE_Event& event)
{
    CloseEventWindow(event);
    event.state.DropOwn();
    event.data.reset();
}

bool MayEdit(const YLPE_Lesson& lesson)
{
    if (!lesson.IsAtDesignSize()) {
        YLPE_ErrorBox(
            Printed("The lesson can be edited only in design resolution.\nIt was made for %d x %d, and "
                    "these layouts for %.0f x %.0f. Start the trainer with layouts of its size "
                    "(FILE_IBISCFG in options.dat).",
                lesson.designWidth, lesson.designHeight, lesson.designWidth * lesson.scaleX,
                lesson.designHeight * lesson.scaleY));
    }
    return lesson.IsAtDesignSize();
}

bool YLPE_EventEdit(YLPE_Event& event, HWND parent)
{
    if (engine.runningEvent || sharedEngine.isLessonPlaying || !MayEdit(*engine.lesson))
        return false;
    const DialogType& dialog = event.kind->dialog;
    return !dialog.name || YLPE_LoadDialog(dialog.name, parent, dialog.procedure, &event, true) == IDOK;
}

bool EditNestedEvent(
    std::optional<YLPE_Event>& nested, YLPE_EventKind code, const YLPE_Event& owner, HWND parent)
{
    if (!FindKind(code))
        return false;
    YLPE_Event edited = nested ? *nested : YLPE_EventAlloc(code);
    edited.place = owner.place;
    if (!YLPE_EventEdit(edited, parent))
        return false;
    nested = std::move(edited);
    return true;
}

static void AskPlayerToTest(const YLPE_Event& event)
{
    YLPE_Lesson test { .parameters = engine.lesson->parameters,
        .segments = { { .events = { event } } },
        .fileName = engine.lesson->fileName };
    Mailbox mail;
    mail->test = std::move(test);
    mail->listener = engine.eventDialog;
}

static bool StartTest(YLPE_Event& event)
{
    const EventKind& kind = *event.kind;
    engine.runningEvent = &event;
    engine.authorsParameters = engine.lesson->parameters;
    if (kind.isTestedByPlayer) {
        AskPlayerToTest(event);
        return true;
    }
    const bool hasStarted = !kind.start || kind.start(event);
    if (!hasStarted || !kind.stopTest)
        EndEventTest();
    return hasStarted;
}

bool YLPE_EventStart(YLPE_Event& event)
{
    event.state.isStopping = event.state.isAnsweredCorrectly = false;
    event.state.startTime = LessonClock();
    if (!engine.player)
        return StartTest(event);
    const bool hasStarted = !event.kind->start || event.kind->start(event);
    event.state.isStarted |= hasStarted;
    return hasStarted;
}

bool YLPE_EventTerminate(YLPE_Event& event)
{
    if (!engine.runningEvent) {
        YLPE_ErrorBox("There is no event to terminate");
        return false;
    }
    if (event.kind->isTestedByPlayer) {
        Mailbox()->stop = true; // the player says when it is over
        return true;
    }
    if (!event.kind->stopTest(event))
        return false;
    if (!event.state.window) // else it is fading, and its end ends the test
        EndEventTest();
    return true;
}

void EndEventTest()
{
    if (!std::exchange(engine.runningEvent, nullptr))
        return;
    engine.lesson->parameters = std::move(engine.authorsParameters);
    SendMessageA(engine.eventDialog, testEndedMessage, 0, 0);
}

void RemoveEvent(YLPE_Event& event)
{
    if (!std::exchange(event.state.isStarted, false))
        return;
    if (event.kind->remove)
        event.kind->remove(event);
    CloseEventWindow(event);
    event.state.DropOwn();
}
