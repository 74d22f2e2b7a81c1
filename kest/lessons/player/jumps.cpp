// The chain of runs: jumps, the help, the background, and the ways back.
#include "kest/components/print.h"
#include "kest/generic/include/text.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/paths.h"
#include "kest/lessons/player/clpn.h"
#include "kest/lessons/player/recordfiles.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/core/snapfile.h"

#include <algorithm>
#include <utility>

constexpr size_t longestChain = 1000;

// A test plays only one event, and doesn't leave it.
void CLPN::Jump(const YLPE_JumpEvData& jump)
{
    if (isTest)
        return;
    wantedJump = jump;
    turn = Turn::jump;
}

// By an End Lesson event: the student keeps the lesson's flight.
void CLPN::EndLesson()
{
    ownFlight.reset();
    turn = Turn::end;
}

void CLPN::TakeTurn()
{
    switch (std::exchange(turn, Turn::none)) {
    case Turn::none:
        break;
    case Turn::jump:
        CarryOutJump(wantedJump);
        break;
    case Turn::back:
        if (runs.size() > 1)
            GoBack();
        else
            YLPE_ErrorBox("The Return event is ignored.\nThe current lesson will be continued");
        break;
    case Turn::end:
        leftByKey.clear();
        Leave();
        break;
    }
}

std::shared_ptr<HeldLesson> CLPN::Load(const PlayOrder& what)
{
    YLPE_Lesson lesson;
    if (!YLPE_LessonLoad(what.file, lesson, loadAloud, what.name))
        return nullptr;
    return Held(std::move(lesson));
}

std::shared_ptr<HeldLesson> CLPN::Held(YLPE_Lesson lesson)
{
    auto held = std::make_shared<HeldLesson>();
    held->lesson = std::move(lesson);
    LinkLesson(held->lesson);
    held->testRecordFile = held->recordNumber.FileName(testRecord);
    held->timerRecordFile = held->recordNumber.FileName(timerRecord);
    return held;
}

// A lesson that is open in the editor plays with its unsaved changes.
std::shared_ptr<HeldLesson> CLPN::LessonOf(const std::string& file)
{
    PlayOrder what = { file.empty() ? Current().played->lesson.fileName : FormThatExists(file) };
    if (!file.empty() && !IsWebAddress(file) && editedLesson != unnamedLesson
        && IsSameFile(what.file, editedLesson))
        what = { WorkingCopyFile(), editedLesson };

    const std::string& name = what.name.empty() ? what.file : what.name;
    const PlayedLesson* last = nullptr;
    for (auto run = runs.rbegin(); run != runs.rend(); run++) {
        const PlayedLesson* played = (*run)->played.get();
        if (std::exchange(last, played) != played && IsSameFile(played->lesson.fileName, name))
            return std::static_pointer_cast<HeldLesson>((*run)->played);
    }
    return Load(what);
}

// A caller can be forgotten when it wants no return and its lesson lives on in another run.
bool CLPN::MakeRoom()
{
    if (runs.size() < longestChain)
        return true;
    const auto oldest = std::find_if(runs.begin(), runs.end() - 1,
        [](const auto& run) { return run->jump && !run->jump->isReturn && run->played.use_count() > 1; });
    if (oldest == runs.end() - 1) {
        YLPE_ErrorBox("The jump is ignored: too many jumps are waiting for their return");
        return false;
    }
    runs.erase(oldest);
    return true;
}

// For a jump without return. The target's events are still on the screen, if a jump with return has left it.
static void ClearTheWay(PlayerRun& caller, HeldLesson& target, YLPE_Segment& segment)
{
    if (!caller.segment->IsBackground()) {
        caller.Held().RemoveEvents(*caller.list);
        caller.Held().RemoveEvents(caller.segment->events); // a jump out of the help leaves its segment too
    }
    if (&caller.Held() != &target)
        caller.Held().RemoveBackground();
    if (!segment.IsBackground())
        target.RemoveEvents(segment.events);
}

void CLPN::CarryOutJump(const YLPE_JumpEvData& jump)
{
    const std::shared_ptr<HeldLesson> target = LessonOf(jump.fileName);
    if (!target)
        return;
    YLPE_Segment* segment = FindSegment(target->lesson, jump.segmentId);
    if (!segment) {
        YLPE_ErrorBox("The jump segment label wasn't found");
        return;
    }
    EventList& events = segment->events;
    const auto entry
        = jump.eventId == 0 ? events.begin() : std::ranges::find(events, jump.eventId, &YLPE_Event::id);
    if (jump.eventId != 0 && entry == events.end()) {
        YLPE_ErrorBox("The jump event ID was not found");
        return;
    }
    if (!MakeRoom())
        return;

    PlayerRun& caller = Current();
    if (target != caller.played) {
        for (const YLPE_LmsSetEntry& input : jump.inputs)
            SetLmsValue(caller, input, lmsOfRun);
    }
    caller.jump = jump;
    caller.wayBack = PutAside(jump.restoresSnapshot, jump.restoresScreen);
    if (!ownFlight)
        ownFlight = caller.wayBack->flight;
    if (!jump.isReturn)
        ClearTheWay(caller, *target, *segment);
    Call(target, *segment, events, entry - events.begin(), PlayerRun::segments);
    if (!segment->IsBackground())
        PlayBackground();
}

void CLPN::Call(std::shared_ptr<HeldLesson> held, YLPE_Segment& segment, EventList& list, size_t index,
    PlayerRun::Purpose purpose)
{
    if (!runs.empty()) {
        Hold(Current(), true);
        Current().isEntered = false;
        Current().stopwatch = engine.stopwatch;
    }
    PlayerRun& run = *runs.emplace_back(std::make_unique<PlayerRun>());
    run.played = std::move(held);
    run.purpose = purpose;
    run.GoTo(segment, list, index);
    engine.lesson = &run.played->lesson;
}

// Plays the current lesson's background segment, unless that is on the screen already or was stopped.
void CLPN::PlayBackground()
{
    const auto held = std::static_pointer_cast<HeldLesson>(Current().played);
    YLPE_Segment* background = FindSegment(held->lesson, backgroundSegmentName);
    if (background && !held->isBackgroundStopped && !held->standing.contains(&background->events))
        Call(held, *background, background->events, 0, PlayerRun::background);
}

void CLPN::DropRun()
{
    PlayerRun& run = Current();
    if (!run.segment->IsBackground())
        run.Held().RemoveEvents(*run.list);
    if (run.played.use_count() == 1) {
        for (YLPE_Segment& segment : run.played->lesson.segments) {
            run.Held().RemoveEvents(segment.events);
            if (EventList* help = HelpEvents(segment))
                run.Held().RemoveEvents(*help);
        }
    }
    const bool isFromTheWeb = IsWebAddress(run.played->lesson.fileName);
    runs.pop_back();
    engine.lesson = runs.empty() ? nullptr : &Current().played->lesson;
    // Closes the display's maintenance pages: a person who left them would save what that lesson has set.
    published.leavesMaintenance |= isFromTheWeb && !(engine.lesson && IsWebAddress(engine.lesson->fileName));
}

std::unique_ptr<WayBack> CLPN::PutAside(bool flight, bool scene)
{
    auto what = std::make_unique<WayBack>();
    what->own = ownFlight;
    const std::string name = Printed("%d.snp", ++snapshotNumber);
    if (flight && SnapWriteFile(name.c_str(), SimSettings.PATH_TMP.c_str()) == 0) {
        published.keptFlight = AbsoluteName(SimSettings.PATH_TMP, name);
        what->flight = std::make_shared<KeptFlight>(published.keptFlight);
    }
    if (scene)
        what->scene = stage.Present();
    return what;
}

void CLPN::BringBack(std::unique_ptr<WayBack> what)
{
    if (!what)
        return;
    if (what->scene) {
        stage.GoBackTo(*what->scene, published);
        framesUntilSettled = !what->flight;
    }
    if (!what->flight)
        return;
    ownFlight = std::move(what->own);
    returning = std::move(what->flight);
    RestoreSnapshot(returning->file, !what->scene);
}

void CLPN::GoBack()
{
    DropRun();
    PlayerRun& run = Current();
    engine.stopwatch = run.stopwatch;
    const std::optional<YLPE_JumpEvData> jump = std::exchange(run.jump, {});
    if (!jump)
        return;
    for (const YLPE_LmsGetEntry& output : jump->outputs)
        GetLmsValue(run, output, lmsOfRun);
    BringBack(std::move(run.wayBack));
    if (!run.segment->IsBackground())
        PlayBackground();
}
