// The student makes the presses; only the one that is due reaches the panels.
#include "kest/lessons/events/keys/playback.h"
#include "kest/main/windows/vare/core/instructorpanels.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/mousequeue.h"

#include <utility>

using Keystroke = YLPE_Keystroke;

static bool IsStudents(const Keystroke& key) { return key.IsPanelPress(); }

static bool IsAt(const Keystroke& key, POINT onScreen)
{
    const KeyTarget target(key);
    return target.window && PtInRect(&target.onScreen, onScreen);
}

// How a list of keystrokes takes a press at the point: one that waits for no press lets it through.
enum Reception { refused, letThrough, taken };

static Reception Receive(KeyWalk::Keystrokes list, POINT onScreen);

// The first branch that takes the press, else the first that lets it through.
static std::pair<Reception, const Keystroke*> BestBranch(const Keystroke& branchPoint, POINT onScreen)
{
    std::pair<Reception, const Keystroke*> best = { branchPoint.children.empty() ? letThrough : refused, {} };
    for (const Keystroke& branch : branchPoint.children) {
        if (const Reception reception = Receive(branch.children, onScreen); reception > best.first)
            best = { reception, &branch };
    }
    return best;
}

static Reception Receive(KeyWalk::Keystrokes list, POINT onScreen)
{
    for (const Keystroke& key : list) {
        if (key.type == Keystroke::branchPoint) {
            if (const Reception reception = BestBranch(key, onScreen).first; reception != letThrough)
                return reception;
        } else if (IsStudents(key)) {
            return IsAt(key, onScreen) ? taken : refused;
        }
    }
    return letThrough;
}

// Walks on to the keystroke that is due at the point, in whichever branch that is; null when none is.
static const Keystroke* SeekPressAt(KeyWalk& walk, POINT onScreen)
{
    while (const Keystroke* key = walk.Current()) {
        if (key->type == Keystroke::keystroke && IsStudents(*key))
            return IsAt(*key, onScreen) ? key : nullptr;
        if (key->children.empty())
            walk.Pass();
        else if (const Keystroke* branch = BestBranch(*key, onScreen).second)
            walk.Enter(*branch);
        else
            break;
    }
    return nullptr;
}

// A key that was held stands for all the presses that it made, whether the student holds it or clicks.
static bool TakePress(Playback& playback, POINT onScreen)
{
    KeyWalk walk = playback.walk;
    const Keystroke* key = SeekPressAt(walk, onScreen);
    if (!key)
        return false;
    if (++playback.student.presses >= int64_t(key->repeats) * key->hold) {
        playback.student.presses = 0;
        walk.Pass();
    }
    playback.walk = walk;
    return true;
}

// A press on a panel of the instructor station is no try: the panel may cover the key that is due, and has to
// be closed then. On one that the lesson has shown, and that has the due key, a press beside the key counts.
static bool IsBesideQuestion(const Playback& playback, const VARE_PANEL* panel)
{
    const Keystroke* due = KeyWalk(playback.walk).Seek(IsStudents);
    return IsInstructorsPanel(panel)
        || (IsStationPanel(panel) && !(due && SameIgnoringCase(due->panel, panel->name)));
}

bool YLPE_KeySeqInput(char command, int x, int y)
{
    Playback* playback = Playback::active;
    if (!playback)
        return true;
    if (command == char(keySeqAbortInput)) {
        playback->LetGo();
        playback->student.wasWrong = false;
        return false;
    }
    if (command != mousePressed && command != pressedByKeyboard) {
        playback->isKeyDown = false;
        return true;
    }
    if (TakePress(*playback, { x, y }))
        return playback->isKeyDown = playback->student.wasRight = true;
    if (command == pressedByKeyboard)
        return true;
    if (const RECT toolbar = ToolbarOnScreen(); PtInRect(&toolbar, { x, y }))
        return true;
    if (IsBesideQuestion(*playback, IBISgetPanelFromWindow(WindowFromPoint({ x, y }))))
        return true;
    playback->student.wasWrong = !playback->isKeyDown; // a key that is held too long is no wrong try
    return false;
}

bool Playback::StepInteractive()
{
    if (std::exchange(student.wasRight, false))
        student.tries.TakeAway();
    const Keystroke* key = KeyWalk(walk).Seek(IsStudents);
    if (!key)
        return isKeyDown;
    if (!std::exchange(student.wasWrong, false))
        return true;
    const KeyTarget target(*key);
    if (!Finds(*key, target))
        return false;
    student.tries.Wrong(sequence->attempts, target.InLesson());
    return true;
}
