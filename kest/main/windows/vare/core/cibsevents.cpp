// Which clicks reach the panels during a lesson, and which of their events the receivers.
#include "kest/main/windows/vare/core/cibs.h"

#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/instructorpanels.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"

bool CIBS::IsClickSuppressed()
{
    const LessonInterface& lesson = requests.lesson;
    bool isClick = mouse.kind != mouseMoved;
    bool isSuppressed = lesson.panelsLocked || lessonHooks.isRecordingDialogShown
        || (lessonHooks.isPlaying && !lesson.keySequenceInput);
    if (isClick && StaysInUse(IBISgetPanelFromWindow(mouse.window)))
        isSuppressed = false;
    bool isChecked
        = lesson.keySequenceInput && !requests.instructorOverrides && lessonHooks.takesKeySequenceInput;
    if (isSuppressed || !isChecked)
        return isSuppressed;

    POINT screen { mouse.x, mouse.y };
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

// While a lesson runs, only the toolbars work, and what they have opened.
static bool IsKeptFromPupil(const VARE_EVENTREC& event)
{
    return lessonHooks.isRunning && !lessonHooks.isFreePlay && !IBISisModalOpen() && !lessonHooks.isPlaying
        && !IsStationPanel(event.panel)
        && !IsOneOf(event.panelName,
            { "TITTLB", "TIBTLB", "TIFLCT", "TIRSFZ", "TIREPS", "TIMTLB", "LESSONTLB", "LESSONFREEPLAYTLB",
                "FREEPLAYTLB", "TILESN" });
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
        if (!IsKeptFromPupil(*event))
            CIBSReceiver::DispatchAll(event);
    }
    published.currentEvent = nullptr;
}
