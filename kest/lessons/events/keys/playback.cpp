// What the three ways of playing share, and the plainest: alone, at the sequence's own speed.
#include "kest/lessons/events/keys/playback.h"

#include "kest/components/print.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/events/show/area.h"
#include "kest/lessons/events/show/pointer.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/core/cursormode.h"
#include "kest/main/core/lastpress.h"
#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/items/hotspots.h"
#include "kest/main/windows/vare/windows/mousequeue.h"

#include <cmath>
#include <cstring>
#include <utility>

using Keystroke = YLPE_Keystroke;

Playback* Playback::active;

static bool IsFromTheWeb() { return IsWebAddress(engine.lesson->fileName); }

// A person's own click is carried out first: else what he saves by it would pass for the lesson's.
static bool IsPersonFirst() { return HasPersonPressed() && (IsClickWaiting() || IsPersonAnswered()); }

static bool IsRealtime(const YLPE_KeySequence& sequence)
{
    const Keystroke* first = KeyWalk(sequence.keystrokes).Seek([](const Keystroke&) { return true; });
    return sequence.isRealtime && !sequence.isInteractive && first && first->time > 0;
}

bool YLPE_KeySeqPlay(const YLPE_KeySequence& sequence, KeySeqCommand command)
{
    Playback& playback = *Playback::active;
    if (command == keySeqStep && !sequence.isInteractive && IsFromTheWeb() && IsPersonFirst()) {
        engine.stopwatch.frames--; // the sequence's time stands still, as in a pause
        return true;
    }
    if (IsRealtime(sequence))
        return YLPE_KeySeqPlayRealtime(sequence, command);
    if (command == keySeqStep)
        return sequence.isInteractive ? playback.StepInteractive() : playback.StepAlone();
    if (command != keySeqStart)
        return playback.Stop();
    playback.walk = KeyWalk(sequence.keystrokes);
    return true;
}

bool Playback::Stop()
{
    if (sequence->isInteractive)
        return YLPE_KeySeqInput(char(keySeqAbortInput), 0, 0);
    YLPE_KeySeqCursorMove(false, tip);
    LetGo();
    return false;
}

void Playback::TakePanels()
{
    active = this;
    lessonHooks.isPlaying = true;
    lessonHooks.endsPlaying = false;
    lessonHooks.awaitsStudent = engine.player->Requests().keySequenceInput = sequence->isInteractive;
    if (sequence->isInteractive)
        return;
    const SIZE screen = lessonScreen;
    YLPE_KeySeqCursorMove(true, tip.x || tip.y ? tip : POINT { screen.cx / 2, screen.cy / 2 });
}

void Playback::LeavePanels()
{
    if (active != this)
        return;
    // While a key is down, playing ends a frame later: else its release wouldn't reach the panel's receiver.
    lessonHooks.endsPlaying = isKeyDown;
    lessonHooks.isPlaying = isKeyDown;
    lessonHooks.awaitsStudent &= isKeyDown;
    YLPE_KeySeqPlay(*sequence, keySeqStop);
    engine.player->Requests().keySequenceInput = false;
    IBIScursorMode = cursorArrow;
    active = nullptr;
}

KeyTarget::KeyTarget(const Keystroke& key)
{
    if (key.isOnWindow) {
        window = sharedEngine.simulatorWindow;
        onScreen = key.target;
    } else if (const HWND found = IBISgetHotspotRectByName(key.panel, key.hotspot, &onScreen)) {
        window = IsWindowVisible(found) ? found : nullptr;
    }
}

POINT KeyTarget::Middle(HWND in) const
{
    POINT middle = { (onScreen.left + onScreen.right) / 2, (onScreen.top + onScreen.bottom) / 2 };
    if (in)
        ScreenToClient(in, &middle);
    return middle;
}

LessonRect KeyTarget::InLesson() const
{
    const RECT origin = ScreenRectOf({});
    RECT rect = onScreen;
    OffsetRect(&rect, -origin.left, -origin.top);
    return AsLessonRect(rect);
}

bool Playback::Finds(const Keystroke& key, const KeyTarget& target)
{
    if (!target.window) {
        YLPE_ErrorBox(Printed(
            "The keystroke %s on the panel %s was not found", key.hotspot.c_str(), key.panel.c_str()));
        hasFailed = true;
    }
    return target.window;
}

// On the hotspot's own window: a lesson's outline or text over it must not catch the press.
static void Inject(MouseKind kind, HWND window, POINT point, int hand = lessonsHand)
{
    IBISprocessMouse(kind, leftButton, short(point.x), short(point.y), panelSystem.root, window, hand);
}

static bool IsDialogControl(HWND window)
{
    char parentClass[16] = "";
    GetClassNameA(GetParent(window), parentClass, sizeof parentClass);
    return GetWindowLongA(window, GWL_STYLE) & WS_CHILD && IsWindowVisible(window)
        && strcmp(parentClass, "#32770") == 0;
}

// Mouse and keyboard messages. Others may take the point in their lParam for an address.
static bool IsInputMessage(int32_t message)
{
    return (message >= WM_MOUSEFIRST && message <= WM_MOUSELAST)
        || (message >= WM_KEYFIRST && message <= WM_KEYLAST);
}

static bool HasChoice(HWND dialog)
{
    const HWND first = FindWindowExA(dialog, nullptr, "Button", nullptr);
    return first && FindWindowExA(dialog, first, "Button", nullptr);
}

// What the program asks is for a person to answer. A message box is known by the style that the system gives
// its text, the editor's questions by their Yes.
static bool IsQuestion(HWND dialog)
{
    constexpr int textId = 0xFFFF;
    constexpr LONG textStyle = 0x50022080;
    const HWND text = GetDlgItem(dialog, textId);
    return GetDlgItem(dialog, IDYES)
        || (text && GetWindowLongA(text, GWL_STYLE) == textStyle && HasChoice(dialog));
}

// A lesson from the web works the cockpit and its own windows; editors and dialogs are other people's.
static bool IsWithinReach(HWND window)
{
    while (window && window != sharedEngine.simulatorWindow && !DisplayWindow::Of(window)
        && !IBISgetPanelFromWindow(window))
        window = GetWindowLongA(window, GWL_STYLE) & WS_CHILD ? GetParent(window) : nullptr;
    return window || !IsFromTheWeb();
}

// Windows get their messages by post, since they may be another thread's.
void Playback::Press(const Keystroke& key, const KeyTarget& target)
{
    NotePlayedPress(IsFromTheWeb());
    if (!key.isOnWindow) {
        isKeyDown = key.IsPanelPress();
        for (int32_t press = 0; press < key.repeats; press++)
            Inject(isKeyDown ? mousePressed : mouseReleased, target.window, target.Middle(target.window));
        return;
    }
    const HWND window = WindowFromPoint(target.Middle(nullptr));
    if (IsQuestion(window) || IsQuestion(GetParent(window)) || !IsWithinReach(window))
        return;
    if (IsDialogControl(window)) {
        PostMessageA(GetParent(window), WM_COMMAND, GetDlgCtrlID(window), LPARAM(window));
    } else if (window && IsInputMessage(key.message)) {
        pressedWindow = window;
        pressedAt = target.Middle(window);
        PostMessageA(window, key.message, uint32_t(key.wParam), MAKELPARAM(pressedAt.x, pressedAt.y));
    }
}

void Playback::LetGo()
{
    if ((isKeyDown || pressedWindow) && !sequence->isInteractive)
        NotePlayedPress(IsFromTheWeb());
    constexpr int studentsHand = 0; // the panels' first input device, the mouse
    if (std::exchange(isKeyDown, false))
        Inject(mouseReleased, nullptr, {}, sequence->isInteractive ? studentsHand : lessonsHand);
    if (const HWND window = std::exchange(pressedWindow, nullptr))
        PostMessageA(window, WM_LBUTTONUP, 0, MAKELPARAM(pressedAt.x, pressedAt.y));
}

POINT PointOnLine(POINT from, POINT goal, double travelled)
{
    const double distance = std::hypot(goal.x - from.x, goal.y - from.y);
    if (travelled >= distance)
        return goal;
    return { from.x + LONG(std::lround((goal.x - from.x) * travelled / distance)),
        from.y + LONG(std::lround((goal.y - from.y) * travelled / distance)) };
}

// Each key is let go by itself, so the recorded releases are passed over.
bool Playback::StepAlone()
{
    constexpr int32_t restingFrames = 4; // so that the eye can count the presses
    const Keystroke* key
        = walk.Seek([](const Keystroke& key) { return key.isOnWindow || key.IsPanelPress(); });
    if (!key)
        return false;
    const int32_t frames = key->isOnWindow ? 1 : std::max(key->hold, 1);
    if (alone.framesPressed >= frames) { // the press may have closed its panel
        LetGo();
        if (++alone.framesPressed < frames + restingFrames)
            return true;
        alone.framesPressed = 0;
        alone.outline.Remove();
        walk.Pass();
        return StepAlone(); // at once, or the outline of a key that is pressed again would flicker
    }

    const KeyTarget target(*key);
    if (!Finds(*key, target))
        return false;
    if (!alone.outline.IsShown()) {
        if (Pans(*key, INT32_MAX))
            return true;
        alone.outline.Show(Highlight(target.InLesson(), sequence->color, sequence->lineWidth));
    }
    if (const POINT goal = target.Middle(sharedEngine.simulatorWindow); goal.x != tip.x || goal.y != tip.y) {
        YLPE_KeySeqCursorMove(true, PointOnLine(tip, goal, sequence->speed));
        return true;
    }
    YLPE_KeySeqCursorPlace(tip, true); // over the outline
    Press(*key, target);
    alone.framesPressed++;
    return true;
}

void YLPE_KeySeqCursorMove(bool show, POINT point)
{
    constexpr int northWest = 5;
    ShownPart& pointer = Playback::active->pointer;
    IBIScursorMode = show ? cursorLesson : cursorArrow;
    if (!show)
        pointer.Remove();
    else if (!pointer.IsShown())
        pointer.Show(
            { .kind = &pointerKind, .data = YLPE_PointerEvData { northWest, InView({ point.x, point.y }) } });
    YLPE_KeySeqCursorPlace(point, true);
}

void YLPE_KeySeqCursorPlace(POINT point, bool isPointerWindow)
{
    constexpr int tipInPicture = 11; // from the left and the top, as tools/lessonart draws the arrow
    if (!isPointerWindow) {
        ClientToScreen(sharedEngine.simulatorWindow, &point);
        SetCursorPos(point.x, point.y);
        return;
    }
    Playback::active->tip = point;
    if (const HWND window = Playback::active->pointer.Window()) {
        SetWindowPos(window, HWND_TOP, point.x - int(tipInPicture * CurrentScale().x),
            point.y - int(tipInPicture * CurrentScale().y), 0, 0, SWP_NOSIZE | SWP_NOACTIVATE);
    }
}
