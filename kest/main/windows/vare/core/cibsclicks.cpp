// The way of a click in one frame: out of the mouse queue, past the lesson, to the panels; and what those
// make of it to its receivers.
#include "kest/main/windows/vare/core/cibs.h"

#include "kest/main/core/lastpress.h"
#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/instructorpanels.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"

void CIBS::TakeMouseInput()
{
    if (requests.hasDeviceMessage) {
        const MSG& message = requests.deviceMessage;
        EmptyMouseQueue();
        NotePersonsInput(message.message);
        IBISqueueMouseMessage(message.hwnd, message.message, message.wParam, message.lParam);
    }
    if (TakeMouseEvent(&mouse))
        return;
    // Nothing has happened: highlights follow the pointer all the same.
    POINT pointer {};
    GetCursorPos(&pointer);
    mouse.window = WindowFromPoint(pointer);
    ScreenToClient(mouse.window, &pointer);
    mouse.x = short(pointer.x);
    mouse.y = short(pointer.y);
}

void CIBS::PassMouseToPanels()
{
    const LessonInterface& lesson = requests.lesson;
    const bool isKept = IsKeptByLesson();
    IBISrefresh(mouse.kind, panelSystem.root);
    const bool isRelease = mouse.kind == mouseReleased;
    if (!isKept || isRelease) { // a release always, or a held key would stay pressed
        IBISprocessMouse(
            mouse.kind, mouse.source, mouse.x, mouse.y, panelSystem.root, mouse.window, requests.device);
    }
    if (!isKept && isRelease && lesson.keySequenceInput && lessonHooks.takesKeySequenceInput)
        lessonHooks.takesKeySequenceInput(releaseReachedPanels, 0, 0);
    if (lessonHooks.isPlaying && !lesson.keySequenceInput)
        IBISsetSlotState(InputSlot::idle);
}

bool CIBS::IsKeptByLesson()
{
    const LessonInterface& lesson = requests.lesson;
    const bool isClick = mouse.kind != mouseMoved;
    const bool isLocked = lesson.panelsLocked || lessonHooks.isRecordingDialogShown
        || (lessonHooks.isPlaying && !lesson.keySequenceInput);
    if (isLocked && !(isClick && WorksWhileLocked(IBISgetPanelFromWindow(mouse.window))))
        return true;
    if (!lesson.keySequenceInput || requests.instructorOverrides || !lessonHooks.takesKeySequenceInput)
        return false;
    const bool isOnChild = mouse.kind == mousePressed && mouse.x < 0;
    if (isOnChild && mouse.x == PointOf(pressOnControl).x)
        return false;

    // A press on a display's glass counts at the panel's corner, where no key is.
    POINT screen = isOnChild ? POINT {} : POINT { mouse.x, mouse.y };
    ClientToScreen(mouse.window, &screen);
    if (isClick)
        return mouse.source == rightButton
            || !lessonHooks.takesKeySequenceInput(mouse.kind, screen.x, screen.y);
    return RefusesRepeat(screen);
}

// A held key repeats only as often as the sequence takes it.
bool CIBS::RefusesRepeat(POINT screen)
{
    InputSlot& slot = SlotOf(0);
    if (slot.state != InputSlot::repeating)
        return false;
    for (int taken = 0; taken < slot.repeatCount; taken++) {
        if (lessonHooks.takesKeySequenceInput(mousePressed, screen.x, screen.y))
            continue;
        auto feed = [&](MouseKind kind) {
            IBISprocessMouse(kind, mouse.source, mouse.x, mouse.y, panelSystem.root, mouse.window, 0);
        };
        feed(mouseReleased);
        for (int i = 0; i < taken; i++)
            feed(mousePressed);
        return true;
    }
    return false;
}

static bool HasReceivers(const VARE_EVENTREC& event)
{
    const bool isLesson = lessonHooks.isRunning && !lessonHooks.isFreePlay && !lessonHooks.isPlaying;
    return !isLesson || IBISisModalOpen() || WorksInLesson(event.panel);
}

// Equal presses or releases in a row are recorded as one element with their number.
class SequenceRecorder {
public:
    ~SequenceRecorder() { Report(); }

    void Add(const VARE_EVENTREC& event)
    {
        bool isHotspot = event.kind == hotspotPressed || event.kind == hotspotReleased;
        if (!isHotspot || event.hotspot >= int(event.panel->hotspots.size()))
            return;
        if (count > 0
            && (event.kind != last.kind || event.panel != last.panel || event.hotspot != last.hotspot))
            Report();
        last = event;
        count++;
    }

private:
    void Report()
    {
        if (count > 0 && lessonHooks.recordElement) {
            const std::string& hotspot = last.panel->hotspots[last.hotspot].name;
            lessonHooks.recordElement(last.panelName, hotspot.c_str(), last.kind, count);
        }
        count = 0;
    }

    VARE_EVENTREC last;
    int count = 0;
};

void CIBS::DispatchEvents()
{
    SequenceRecorder recorder;
    while (VARE_EVENTREC* event = IBISpopHistory()) {
        event->x = mouse.x;
        event->y = mouse.y;
        published.currentEvent = event;
        if (lessonHooks.isRecording && !requests.snapshotRestored)
            recorder.Add(*event);
        if (HasReceivers(*event))
            CIBSReceiver::DispatchAll(event);
    }
    published.currentEvent = nullptr;
}
