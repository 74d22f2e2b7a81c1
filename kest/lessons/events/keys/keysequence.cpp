// The keystroke sequence's record, and how it is played and recorded.
#include "kest/lessons/events/keys/keysequence.h"

#include "kest/components/print.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/events/keys/tries.h"
#include "kest/lessons/events/show/area.h"
#include "kest/lessons/events/show/pointer.h"
#include "kest/main/core/cursormode.h"
#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/hotspots.h"
#include "kest/main/windows/vare/windows/mousequeue.h"

#include <cmath>
#include <utility>

using Keystroke = YLPE_Keystroke;

static void KeystrokeFields(LessonFields& fields, std::vector<Keystroke>& list, bool areBranches, int depth)
{
    fields.List(nullptr, "KEYSTROKE", list, 100'000, [&](Keystroke& key) {
        fields.Byte("TYPE", key.type, { Keystroke::keystroke, Keystroke::branch });
        fields.FailUnless(
            (key.type == Keystroke::branch) == areBranches && depth <= YLPE_KeySequence::deepest);
        if (key.type != Keystroke::keystroke)
            return KeystrokeFields(fields, key.children, !areBranches, depth + !areBranches);
        fields.Flag("IS_WINDOW", key.isOnWindow);
        fields.Int("TIME", key.time, { 0, 100'000'000 });
        fields.Int("REPEATS", key.repeats, { 0, 1000 });
        fields.Int("HOLD", key.hold, { 0, 100'000'000 });
        if (key.isOnWindow) {
            fields.Int("MESSAGE", key.message);
            fields.Int("WPARAM", key.wParam);
            fields.Int("LPARAM", key.lParam);
            fields.X("RECT/LEFT", key.target.left);
            fields.Y("RECT/TOP", key.target.top);
            fields.X("RECT/RIGHT", key.target.right);
            fields.Y("RECT/BOTTOM", key.target.bottom);
            fields.Int("COUNT", key.repeatCount, { 0, UINT16_MAX }, 2);
            return;
        }
        fields.String("PANEL", key.panel, longestName);
        fields.String("HOTSPOT", key.hotspot, longestName);
        fields.Byte("ACTION", key.action);
        fields.Int("SCROLLX", key.scroll.x);
        fields.Int("SCROLLY", key.scroll.y);
        fields.Real("SCALEX", key.scaleX);
        fields.Real("SCALEY", key.scaleY);
    });
}

static void ListFields(LessonFields& fields, YLPE_KeySequence& sequence)
{
    fields.About("the Keystroke Sequence event structure");
    fields.Byte("SPEED", sequence.speed, { 1, 255 });
    fields.Flag("IS_INTERACTIVE", sequence.isInteractive);
    fields.Flag("IS_REALTIME", sequence.isRealtime);
    fields.Color("LINE/COLOR", sequence.color);
    fields.Byte("LINE/WIDTH", sequence.lineWidth);
    ListFields(fields, sequence.attempts);
    fields.About("the keystrokes");
    KeystrokeFields(fields, sequence.keystrokes, false, 0);
}

std::string YLPE_KeystrokeText(const Keystroke& key)
{
    if (key.type != Keystroke::keystroke)
        return key.type == Keystroke::branch ? Printed("Branch%d", key.branchNumber)
                                             : key.outline + "  Branch point";
    if (key.isOnWindow)
        return Printed("%s  Window message %d", key.outline.c_str(), key.message);
    const std::string held = key.hold > 0 ? Printed(", held for %d frames", key.hold) : "";
    return Printed("%s  %s %s on %s%s", key.outline.c_str(),
        key.action == Keystroke::released ? "Release" : "Press", key.hotspot.c_str(), key.panel.c_str(),
        held.c_str());
}

namespace {

struct Target {
    HWND window;
    RECT onScreen;

    POINT Middle(HWND in) const
    {
        POINT middle = { (onScreen.left + onScreen.right) / 2, (onScreen.top + onScreen.bottom) / 2 };
        ScreenToClient(in, &middle);
        return middle;
    }

    LessonRect InLesson() const
    {
        const RECT origin = ScreenRectOf({});
        RECT rect = onScreen;
        OffsetRect(&rect, -origin.left, -origin.top);
        return AsLessonRect(rect);
    }
};

Target TargetOf(const Keystroke& key)
{
    Target target {};
    target.window = IBISgetHotspotRectByName(key.panel, key.hotspot, &target.onScreen);
    if (!IsWindowVisible(target.window))
        target.window = nullptr;
    return target;
}

// The keystrokes that are still to come, the next one last.
struct Course : std::vector<const Keystroke*> {
    void Prepend(const std::vector<Keystroke>& list)
    {
        for (auto key = list.rbegin(); key != list.rend(); key++)
            push_back(&*key);
    }

    // Up to the next press or branch point: a key is let go by itself.
    void SkipOthers()
    {
        while (!empty() && back()->type == Keystroke::keystroke
            && (back()->isOnWindow || back()->action == Keystroke::released))
            pop_back();
    }

    void Enter(size_t branch)
    {
        const std::vector<Keystroke>& branches = back()->children;
        pop_back();
        if (branch < branches.size())
            Prepend(branches[branch].children);
    }

    // Through the first branch of each branch point.
    const Keystroke* NextPress()
    {
        for (SkipOthers(); !empty() && back()->type != Keystroke::keystroke; SkipOthers())
            Enter(0);
        return empty() ? nullptr : back();
    }

    // Goes on behind the press that is due at the point, in whichever branch that is.
    bool TakePress(POINT onScreen)
    {
        SkipOthers();
        if (empty())
            return false;
        if (back()->type == Keystroke::keystroke) {
            const Target target = TargetOf(*back());
            return target.window && PtInRect(&target.onScreen, onScreen) && (pop_back(), true);
        }
        for (const Keystroke& branch : back()->children) {
            Course inside;
            inside.Prepend(branch.children);
            if (inside.TakePress(onScreen)) {
                pop_back();
                insert(end(), inside.begin(), inside.end());
                return true;
            }
        }
        return false;
    }
};

struct Playback {
    const YLPE_KeySequence* sequence = nullptr;
    Course course;
    bool isOver = false, hasFailed = false;

    // Played alone.
    std::optional<YLPE_Event> pointer, outline;
    POINT tip {};
    int32_t framesPressed = 0;

    // Interactive.
    bool isDown = false, wasWrong = false, wasRight = false;
    Tries tries;
};

Playback* active; // the sequence that has the panels now

void Inject(MouseKind kind, const Target& target)
{
    const POINT middle = target.Middle(target.window);
    IBISprocessMouse(kind, leftButton, short(middle.x), short(middle.y), panelSystem.root, target.window, 0);
}

void Activate(Playback& playback, bool isActive)
{
    if (!isActive && active != &playback)
        return;
    if (!isActive && (playback.framesPressed > 0 || std::exchange(playback.isDown, false)))
        Inject(mouseReleased, {});
    active = isActive ? &playback : nullptr;
    lessonHooks.isPlaying = isActive;
    lessonHooks.awaitsStudent = engine.player->Requests().keySequenceInput
        = isActive && playback.sequence->isInteractive;
}

bool IsThere(const Keystroke& key, const Target& target)
{
    if (!target.window) {
        YLPE_ErrorBox(Printed(
            "The keystroke %s on the panel %s was not found", key.hotspot.c_str(), key.panel.c_str()));
        active->hasFailed = true;
    }
    return target.window;
}

// True when the pointer has been at the goal for a frame.
bool Travel(Playback& playback, POINT goal)
{
    const POINT tip = playback.tip;
    const double distance = std::hypot(goal.x - tip.x, goal.y - tip.y),
                 share = playback.sequence->speed / distance;
    if (distance == 0)
        return true;
    YLPE_KeySeqCursorMove(true,
        share >= 1 ? goal
                   : POINT { LONG(std::lround(tip.x + (goal.x - tip.x) * share)),
                       LONG(std::lround(tip.y + (goal.y - tip.y) * share)) });
    return false;
}

bool StepAlone(Playback& playback)
{
    const Keystroke* key = playback.course.NextPress();
    const Target target = key ? TargetOf(*key) : Target();
    if (!key || !IsThere(*key, target))
        return false;
    if (!playback.outline)
        ShowPart(playback.outline,
            Highlight(target.InLesson(), playback.sequence->color, playback.sequence->lineWidth));
    if (!Travel(playback, target.Middle(sharedEngine.simulatorWindow)))
        return true;

    constexpr int32_t restingFrames = 4; // so that the eye can count the presses
    const int32_t frame = playback.framesPressed++;
    for (int32_t press = 0; frame <= key->hold && press < std::max(key->repeats, 1); press++)
        Inject(mousePressed, target);
    if (frame == key->hold + 1)
        Inject(mouseReleased, target);
    if (frame > key->hold + restingFrames) {
        playback.framesPressed = 0;
        playback.course.pop_back();
        RemovePart(playback.outline);
    }
    return true;
}

bool StepInteractive(Playback& playback)
{
    if (std::exchange(playback.wasRight, false))
        playback.tries.TakeAway();
    Course ahead = playback.course;
    const Keystroke* key = ahead.NextPress();
    if (!key)
        return playback.isDown;
    if (!std::exchange(playback.wasWrong, false))
        return true;
    const Target target = TargetOf(*key);
    if (target.window)
        playback.tries.Wrong(playback.sequence->attempts, target.InLesson());
    return IsThere(*key, target);
}

}

void YLPE_KeySeqCursorMove(bool show, POINT point)
{
    constexpr int northWest = 5;
    IBIScursorMode = show ? cursorLesson : cursorArrow;
    if (!show)
        RemovePart(active->pointer);
    if (show && !active->pointer) {
        ShowPart(active->pointer,
            { .kind = &pointerKind, .data = YLPE_PointerEvData { northWest, InView({ point.x, point.y }) } });
        EnableWindow(active->pointer->state.window, FALSE);
    }
    YLPE_KeySeqCursorPlace(point, true);
}

void YLPE_KeySeqCursorPlace(POINT point, bool isPointerWindow)
{
    constexpr int tipInPicture = 11;
    if (!isPointerWindow) {
        ClientToScreen(sharedEngine.simulatorWindow, &point);
        SetCursorPos(point.x, point.y);
        return;
    }
    active->tip = point;
    if (active->pointer) {
        SetWindowPos(active->pointer->state.window, HWND_TOP, point.x - int(tipInPicture * CurrentScale().x),
            point.y - int(tipInPicture * CurrentScale().y), 0, 0, SWP_NOSIZE | SWP_NOACTIVATE);
    }
}

bool YLPE_KeySeqPlay(const YLPE_KeySequence& sequence, KeySeqCommand command)
{
    if (command == keySeqStep)
        return sequence.isInteractive ? StepInteractive(*active) : StepAlone(*active);
    if (command != keySeqStart) {
        YLPE_KeySeqCursorMove(false, active->tip);
        return false;
    }
    const SIZE screen = lessonScreen;
    active->course.Prepend(sequence.keystrokes);
    active->tip = { screen.cx / 2, screen.cy / 2 };
    return true;
}

bool YLPE_KeySeqInput(char command, int x, int y)
{
    const RECT toolbar = ToolbarOnScreen();
    if (!active || command != mousePressed) {
        if (active)
            active->isDown = false;
        return true;
    }
    if (active->course.TakePress({ x, y }))
        return active->isDown = active->wasRight = true;
    if (PtInRect(&toolbar, { x, y }))
        return true;
    active->wasWrong = !active->isDown; // a key that is held too long is no wrong try
    return false;
}

static bool Start(YLPE_Event& event)
{
    event.state.DropOwn();
    Playback& playback = event.state.Own<Playback>();
    playback.sequence = &event.As<YLPE_KeySequence>();
    Activate(playback, true);
    return YLPE_KeySeqPlay(*playback.sequence, keySeqStart);
}

static void Stop(YLPE_Event& event)
{
    Playback& playback = event.state.Own<Playback>();
    Activate(playback, false);
    RemovePart(playback.pointer);
    RemovePart(playback.outline);
    playback.tries.TakeAway();
    IBIScursorMode = cursorUnchanged;
}

// The panels stay open for one more frame: without the last release the key would stay down.
static bool IsDone(YLPE_Event& event)
{
    Playback& playback = event.state.Own<Playback>();
    if (!playback.isOver) {
        playback.isOver = !YLPE_KeySeqPlay(*playback.sequence, keySeqStep);
        return false;
    }
    event.state.isAnsweredCorrectly = !playback.hasFailed;
    Stop(event);
    return true;
}

static void YLPE_KeySeqRecordElement(const char* panel, const char* hotspot, char kind, int count)
{
    RecordedElement element = { panel, hotspot, kind, count, std::max(YLPE_ClockElapsed(true), 1) };
    IBISgetPanelScale(panel, &element.scroll.x, &element.scroll.y, &element.scaleX, &element.scaleY);
    Mailbox()->recorded.push_back(std::move(element));
}

static int YLPE_KeySeqRecordAllowed(char, HDC, int, int, int, int) { return 1; }

static void InstallHooks()
{
    lessonHooks.takesKeySequenceInput = YLPE_KeySeqInput;
    lessonHooks.recordElement = YLPE_KeySeqRecordElement;
    lessonHooks.onPictureCopy = YLPE_KeySeqRecordAllowed;
}

const EventKind keySequenceKind = {
    .code = YLPE_EventKind::keySequence,
    .name = "Keystroke Sequence",
    .element = "EVENT.KEYSEQUENCE",
    .record = recordOf<YLPE_KeySequence>,
    .dialog = { "LPE_InsertKeystrokeDlg", YLPE_KeySeqDlgProc },
    .start = Start,
    .isTestedByPlayer = true,
    .isDone = IsDone,
    .hold = [](YLPE_Event& event, bool isHeld) { Activate(event.state.Own<Playback>(), !isHeld); },
    .remove = Stop,
    .isRemovable = false,
    .isQuestion = [](const YLPE_Event& event) { return event.As<YLPE_KeySequence>().isInteractive; },
    .open = InstallHooks,
};
