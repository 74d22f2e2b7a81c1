#include "kest/lessons/events/keys/keysequence.h"

#include "kest/components/print.h"
#include "kest/lessons/engine/engine.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/events/keys/playback.h"
#include "kest/main/core/cursormode.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"

using Keystroke = YLPE_Keystroke;

static void KeystrokeFields(LessonFields& fields, std::vector<Keystroke>& list, bool areBranches, int depth)
{
    constexpr size_t mostInList = 100'000;
    fields.List(nullptr, "KEYSTROKE", list, mostInList, [&](Keystroke& key) {
        fields.Byte("TYPE", key.type, { Keystroke::keystroke, Keystroke::branch });
        fields.FailUnless(
            (key.type == Keystroke::branch) == areBranches && depth <= YLPE_KeySequence::deepest);
        if (key.type != Keystroke::keystroke)
            return KeystrokeFields(fields, key.children, !areBranches, depth + !areBranches);
        fields.Flag("IS_WINDOW", key.isOnWindow);
        fields.Int("TIME", key.time, { 0, Keystroke::latest });
        fields.Int("REPEATS", key.repeats, { 1, 1000 });
        fields.Int("HOLD", key.hold, { 0, Keystroke::latest });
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
    const std::string held = key.hold > 1 ? Printed(", held for %d frames", key.hold) : "";
    return Printed("%s  %s %s on %s%s", key.outline.c_str(),
        key.action == Keystroke::released ? "Release" : "Press", key.hotspot.c_str(), key.panel.c_str(),
        held.c_str());
}

static bool Descend(std::vector<Keystroke>& list, const Keystroke* wanted, std::vector<Keystroke*>& path)
{
    for (Keystroke& key : list) {
        path.push_back(&key);
        if (&key == wanted || Descend(key.children, wanted, path))
            return true;
        path.pop_back();
    }
    return false;
}

std::vector<Keystroke*> PathTo(YLPE_KeySequence& sequence, const Keystroke* keystroke)
{
    std::vector<Keystroke*> path;
    Descend(sequence.keystrokes, keystroke, path);
    return path;
}

bool YLPE_KeystrokeInsert(YLPE_KeySequence& sequence, Keystroke* reference, Keystroke keystroke)
{
    if (!reference) {
        sequence.keystrokes.push_back(std::move(keystroke));
        return false;
    }
    if ((reference->type == Keystroke::branch) != (keystroke.type == Keystroke::branch)) {
        reference->children.insert(reference->children.begin(), std::move(keystroke));
        return true;
    }
    const std::vector<Keystroke*> path = PathTo(sequence, reference);
    std::vector<Keystroke>& list = path.size() > 1 ? path[path.size() - 2]->children : sequence.keystrokes;
    list.insert(list.begin() + (reference - list.data()) + 1, std::move(keystroke));
    return false;
}

static bool Start(YLPE_Event& event)
{
    event.state.DropOwn();
    Playback& playback = event.state.Own<Playback>();
    playback.sequence = &event.As<YLPE_KeySequence>();
    playback.TakePanels();
    return YLPE_KeySeqPlay(*playback.sequence, keySeqStart);
}

static void Hold(YLPE_Event& event, bool isHeld)
{
    Playback& playback = event.state.Own<Playback>();
    if (isHeld)
        playback.LeavePanels();
    else
        playback.TakePanels();
}

static void Stop(YLPE_Event& event)
{
    Hold(event, true);
    event.state.DropOwn();
}

static bool IsDone(YLPE_Event& event)
{
    const Playback& playback = event.state.Own<Playback>();
    if (YLPE_KeySeqPlay(*playback.sequence, keySeqStep))
        return false;
    event.state.isAnsweredCorrectly = !playback.hasFailed;
    Stop(event);
    return true;
}

static void YLPE_KeySeqRecordElement(const char* panel, const char* hotspot, char action, int count)
{
    RecordedElement element = { panel, hotspot, action, count, std::max(YLPE_ClockElapsed(true), 1) };
    IBISgetPanelScale(panel, &element.scroll.x, &element.scroll.y, &element.scaleX, &element.scaleY);
    Mailbox()->recorded.push_back(std::move(element));
}

static int YLPE_KeySeqRecordAllowed(char, HDC, int, int, int, int) { return 1; } // the result is unused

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
    .hold = Hold,
    .remove = Stop,
    .isRemovable = false,
    .isQuestion = [](const YLPE_Event& event) { return event.As<YLPE_KeySequence>().isInteractive; },
    .open = InstallHooks,
    .lessonEnded = [] { IBIScursorMode = cursorUnchanged; },
};
