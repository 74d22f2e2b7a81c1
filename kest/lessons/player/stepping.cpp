// A lesson's frame. At most one event starts in it: requests last one frame and would overwrite each other.
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/events.h"
#include "kest/lessons/model/paths.h"
#include "kest/lessons/player/clpn.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/core/snapfile.h"
#include "kest/main/windows/vare/core/lessonhooks.h"

#include <algorithm>
#include <utility>

// Calls everyFrame of the started events, the latest first, until a monitor among them asks for a jump.
static void WorkStandingEvents(const PlayerRun& run, const auto& goesOn)
{
    for (size_t index = std::min(run.index + 1, run.list->size()); index-- > 0 && goesOn();) {
        YLPE_Event& event = (*run.list)[index];
        if (event.kind->everyFrame && event.state.isStarted)
            event.kind->everyFrame(event);
    }
}

void CLPN::Play()
{
    if (endsInNextFrame) {
        End();
        return;
    }
    if (std::exchange(lessonHooks.isCovered, false))
        RaiseDisplayWindows();
    FollowRestore();
    FollowFreePlay();
    if (!isPlayingFreely && !areWindowsHidden)
        AnswerToolbar();
    if (runs.empty())
        return;

    const bool isWaiting
        = isPaused || isPlayingFreely || isRestoring || in.snapshotLoad || framesUntilSettled > 0;
    Freeze(in.flightFreeze || isPaused || areWindowsHidden);
    PauseStandingEvents(isPaused || areWindowsHidden);
    AdvanceClock(!isWaiting);
    if (isWaiting) {
        Hold(Current(), true);
        return;
    }

    FollowBackgroundRequest();
    Enter(Current());
    Hold(Current(), false);
    WorkStandingEvents(Current(), [&] { return turn == Turn::none; });
    if (turn == Turn::none)
        StepEvent();

    stage.Follow(published);
    hasColoured |= published.backgroundRequest;
    if (published.lockRequest)
        stopsBackground = published.lockBackground;
    TakeTurn();
}

void CLPN::AdvanceClock(bool isRunning)
{
    const DWORD passed = LessonStep(lastTick);
    if (!isRunning)
        return;
    engine.frames++;
    engine.clock = runs.empty() ? 0 : engine.clock + passed;
    engine.stopwatch.frames += engine.stopwatch.frames < INT32_MAX;
}

void CLPN::AnswerToolbar()
{
    PlayerRun& run = Current();
    const ToolbarKeys& pressed = in.pressed;
    if (pressed.replay && published.replayAvailable) {
        Order(order);
        return;
    }
    if (pressed.pause && !pressed.proceed) {
        isPaused = true;
    } else if (pressed.proceed) {
        isPaused = run.isPrompting = false;
    } else if (pressed.skip && published.skipAvailable && run.CurrentEvent()) {
        isPaused = false;
        Enter(run);
        // Between two events the click was meant for the one that has just ended.
        if (run.isBegun) {
            RemoveEvent(*run.CurrentEvent());
            Complete(*run.CurrentEvent(), false);
        }
    } else if (pressed.repeat && published.repeatAvailable) {
        isPaused = false;
        if (run.purpose == PlayerRun::help)
            GoBack();
        Current().BeginAgain();
    } else if (pressed.help && published.helpOffered && run.purpose == PlayerRun::segments) {
        isPaused = false;
        Call(std::static_pointer_cast<HeldLesson>(run.played), *run.segment, *HelpEvents(*run.segment), 0,
            PlayerRun::help);
    }
}

void CLPN::FollowFreePlay()
{
    if (in.freePlay == isPlayingFreely || isRestoring || framesUntilSettled > 0)
        return;
    isPlayingFreely = in.freePlay;
    if (!isPlayingFreely) {
        BringBack(std::move(beforeFreePlay));
        return;
    }
    Hold(Current(), true);
    ShowDisplayWindows(false);
    areWindowsHidden = true;
    beforeFreePlay = PutAside(true, true);
    stage.Clear(published);
}

void CLPN::RestoreSnapshot(const std::string& file, bool keepsPanels)
{
    published.restoreRequest = 1;
    published.restoreSimulationOnly = keepsPanels;
    published.snapshotFile = NameOf(file);
    published.snapshotFolder = FolderOf(file);
    isRestoring = true;
}

// After any restore the panels come back later in the same frame, and lie over the lesson's windows.
void CLPN::FollowRestore()
{
    if (framesUntilSettled > 0 && --framesUntilSettled == 0 && !isPlayingFreely) {
        RaiseDisplayWindows();
        if (std::exchange(areWindowsHidden, false))
            ShowDisplayWindows(true);
    }
    if (!in.restoreDone)
        return;
    framesUntilSettled = 1;
    isRestoring = false;
    returning.reset();
}

void CLPN::FollowBackgroundRequest()
{
    const std::optional<bool> stops = std::exchange(stopsBackground, {});
    if (!stops)
        return;
    Current().Held().isBackgroundStopped = *stops;
    if (*stops)
        Current().Held().RemoveBackground();
    else
        PlayBackground();
}

void CLPN::Freeze(bool isFrozenNow)
{
    if (std::exchange(isFrozen, isFrozenNow) == isFrozenNow)
        return;
    for (const EventKind* kind : EventKinds()) {
        if (kind->freeze)
            kind->freeze(isFrozen);
    }
}

void CLPN::PauseStandingEvents(bool isPausedNow)
{
    if (std::exchange(areStandingPaused, isPausedNow) == isPausedNow)
        return;
    for (const std::unique_ptr<PlayerRun>& run : runs) {
        for (EventList* list : run->Held().standing) {
            for (YLPE_Event& event : *list) {
                if (event.kind->pause && event.state.isStarted)
                    event.kind->pause(event, isPausedNow);
            }
        }
    }
}

void CLPN::Hold(PlayerRun& run, bool isHeld)
{
    if (!run.isBegun || std::exchange(run.isHeld, isHeld) == isHeld)
        return;
    YLPE_Event& event = *run.CurrentEvent();
    if (event.kind->hold && event.state.isStarted)
        event.kind->hold(event, isHeld);
}

static bool IsTakenAway(const YLPE_Event& event, std::span<const YLPE_Event> later)
{
    return std::ranges::any_of(later, [&](const YLPE_Event& other) {
        return other.kind->removedId && other.kind->removedId(other) == event.id;
    });
}

static void Rebuild(std::span<YLPE_Event> earlier)
{
    for (size_t index = 0; index < earlier.size(); index++) {
        YLPE_Event& event = earlier[index];
        if (event.kind->isRebuilt && event.kind->isRebuilt(event, earlier.size())
            && !IsTakenAway(event, earlier.subspan(index + 1)))
            YLPE_EventStart(event);
    }
}

void CLPN::Enter(PlayerRun& run)
{
    if (std::exchange(run.isEntered, true))
        return;
    run.KeepCounts();
    FollowDatabase();
    const bool isSkippedBackground = run.purpose == PlayerRun::segments && run.segment->IsBackground();
    if (run.Held().standing.insert(run.list).second && !isSkippedBackground)
        Rebuild(std::span(*run.list).first(run.index));
    if (run.CurrentEvent() && run.CurrentEvent()->kind->code == YLPE_EventKind::help)
        run.index++;
    if (run.isBegun && !run.CurrentEvent()->state.isStarted) // it was removed meanwhile, and begins anew
        run.LeaveEvent();
}

void CLPN::StepEvent()
{
    PlayerRun& run = Current();
    YLPE_Event* event = run.CurrentEvent();
    if (!event) {
        EndOfList();
        return;
    }
    const EventKind& kind = *event->kind;
    const bool isQuestion = kind.isQuestion && kind.isQuestion(*event);
    const bool isNew = !std::exchange(run.isBegun, true), hasFailed = isNew && !YLPE_EventStart(*event);
    if (hasFailed && isQuestion) {
        run.PassEvent(); // the student hasn't been asked, and loses no points by it
        return;
    }
    if (hasFailed || !kind.isDone || kind.isDone(*event))
        Complete(*event, !isQuestion || event->state.isAnsweredCorrectly);
}

void CLPN::LoseQuestion()
{
    PlayerRun& run = Current();
    const YLPE_Event* event = run.isBegun ? run.CurrentEvent() : nullptr;
    if (event && event->kind->isQuestion && event->kind->isQuestion(*event)
        && run.Held().lost.insert(event).second)
        AddPoints(run.played->maximumScore, event->score);
}

void CLPN::Complete(YLPE_Event& event, bool hasScored)
{
    PlayerRun& run = Current();
    if (!run.Held().lost.erase(&event))
        AddPoints(run.played->maximumScore, event.score);
    if (hasScored)
        AddPoints(run.played->studentScore, event.score);
    run.PassEvent();
}

void CLPN::EndOfList()
{
    PlayerRun& run = Current();
    const PlayerRun* caller = runs.size() > 1 ? runs[runs.size() - 2].get() : nullptr;
    if (run.purpose != PlayerRun::segments || (caller && caller->jump && caller->jump->isReturn)) {
        turn = Turn::back;
        return;
    }
    if (!run.segment->IsBackground())
        run.Held().RemoveEvents(*run.list);
    for (YLPE_Segment& next : std::span(run.played->lesson.segments).subspan(run.segment->number)) {
        if (!next.IsBackground()) {
            run.Held().RemoveEvents(next.events); // they may still wait on the screen for a return
            run.GoTo(next, next.events, 0);
            return;
        }
    }
    turn = Turn::end;
}
