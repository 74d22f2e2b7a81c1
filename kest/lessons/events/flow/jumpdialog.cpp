// The jump's dialog, and its look-ups in the lesson that it leads to.
#include "kest/components/print.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/engine/eventlist.h"
#include "kest/lessons/events/flow/bindings.h"
#include "kest/lessons/events/flow/jump.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/paths.h"

#include <algorithm>

namespace {

enum Id {
    fileField = 102,
    fileButton,
    segmentField,
    segmentButton,
    segmentText,
    eventField,
    eventButton,
    eventText = 120,
    returnBox,
    screenBox,
    snapshotBox,
    bindingsButton,
};

class JumpDialog : public EventDialogOf<YLPE_JumpEvData> {
public:
    JumpDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        OfferText(fileField, record.fileName, longestName);
        OfferText(segmentField, record.segmentId, longestField);
        SetText(segmentText, YLPE_JumpSegmentDescription(record.fileName, record.segmentId));
        ShowEvent();
        BindCheck(returnBox, record.isReturn);
        BindCheck(screenBox, record.restoresScreen);
        BindCheck(snapshotBox, record.restoresSnapshot);
        BindButton(fileButton, [this] { BrowseFile(); });
        BindButton(segmentButton, [this] { BrowseSegment(); });
        BindButton(eventButton, [this] { BrowseEvent(); });
        BindButton(bindingsButton, [this] {
            Bindings bindings = { record.inputs, record.outputs };
            YLPE_LoadDialog("Input/Outputparameters", dialog, YLPE_JumpParamsDlgProc, &bindings, true);
        });
    }

private:
    void Update() override { Enable({ eventField, eventButton }, !record.segmentId.empty()); }
    void Complete() override { YLPE_JumpEvReadDialog(dialog, record); }

    void OnCommand(int id, int code) override
    {
        if (id == eventField && code == EN_CHANGE)
            record.eventId = Number(eventField);
        if (id != segmentField || code != EN_CHANGE)
            return;
        if (Text(segmentField) != record.segmentId)
            SetText(eventField, "");
        record.segmentId = Text(segmentField);
        Update();
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == refreshMessage)
            ShowEvent();
        return EventDialog::Handle(message, wParam, lParam);
    }

    void ShowEvent()
    {
        SetText(eventField, std::to_string(record.eventId));
        SetText(eventText,
            YLPE_JumpEventDescription(Text(fileField), record.segmentId, record.eventId).value_or(""));
    }

    void BrowseFile()
    {
        if (YLPE_BrowseFile(dialog, browseToOpen, FileFilter::lessons, record.fileName))
            SetText(fileField, record.fileName);
    }

    void BrowseSegment()
    {
        std::string description;
        if (!YLPE_JumpPickSegment(dialog, Text(fileField), record.segmentId, description))
            return;
        SetText(segmentField, record.segmentId);
        SetText(segmentText, description);
    }

    void BrowseEvent()
    {
        std::string description;
        if (YLPE_JumpPickEvent(dialog, Text(fileField), record.segmentId, record.eventId, description))
            SendMessageA(dialog, refreshMessage, 0, 0);
    }
};

struct SegmentChoice {
    YLPE_Lesson& lesson;
    YLPE_Segment* chosen = nullptr;
};

class SegmentChooser : public LessonDialog {
public:
    SegmentChooser(HWND window, SegmentChoice& choice)
        : LessonDialog(window)
        , choice(choice)
    {
        Send(listBox, LB_SETHORIZONTALEXTENT, widestListLine);
        for (const YLPE_Segment& segment : choice.lesson.segments)
            Send(listBox, LB_ADDSTRING, 0, (segment.name + '/' + segment.description).c_str());
    }

private:
    static constexpr int listBox = EventChooser::listBox;

    bool Accept() override
    {
        if (Selection(listBox) >= 0)
            choice.chosen = &choice.lesson.segments[Selection(listBox)];
        return true;
    }

    void OnCommand(int id, int code) override
    {
        if (id == listBox && code == LBN_DBLCLK)
            PostMessageA(dialog, WM_COMMAND, IDOK, 0);
    }

    SegmentChoice& choice;
};

constexpr DLGPROC YLPE_JumpSegmentListDlgProc = LessonDialog::Procedure<SegmentChooser, SegmentChoice>;
constexpr DLGPROC YLPE_JumpEventListDlgProc = LessonDialog::Procedure<EventChooser, EventChoice>;

}

INT_PTR YLPE_JumpEvDlgProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    return LessonDialog::Procedure<JumpDialog>(window, message, wParam, lParam);
}

void YLPE_JumpEvReadDialog(HWND dialog, YLPE_JumpEvData& jump)
{
    jump.fileName = FieldText(dialog, fileField);
    jump.segmentId = FieldText(dialog, segmentField);
    jump.isReturn = IsDlgButtonChecked(dialog, returnBox);
}

static std::string TargetOf(const std::string& file) { return FormThatExists(BesideLesson(file)); }

// The lesson to which a jump leads: the editor's own, or one loaded into "other". Null after an error.
static YLPE_Lesson* OpenTarget(const std::string& file, YLPE_Lesson& other)
{
    if (file.empty() || IsSameFile(TargetOf(file), engine.lesson->fileName))
        return engine.lesson;
    if (YLPE_LessonLoad(TargetOf(file), other, loadQuietly))
        return &other;
    YLPE_ErrorBox(Printed("Can't open %s file", file.c_str()));
    return nullptr;
}

static YLPE_Segment* OpenSegment(const std::string& file, const std::string& name, YLPE_Lesson& other)
{
    YLPE_Lesson* lesson = OpenTarget(file, other);
    return lesson ? FindSegment(*lesson, name) : nullptr;
}

bool YLPE_JumpPickSegment(HWND owner, const std::string& file, std::string& name, std::string& description)
{
    YLPE_Lesson other;
    YLPE_Lesson* lesson = OpenTarget(file, other);
    if (!lesson)
        return false;
    SegmentChoice choice = { *lesson };
    YLPE_LoadDialog("LPE_JumpLabelDlg", owner, YLPE_JumpSegmentListDlgProc, &choice, true);
    if (!choice.chosen)
        return false;
    name = choice.chosen->name;
    description = choice.chosen->description;
    return true;
}

// With its braces also where there is no description.
static std::string PickerLine(const YLPE_Event& event)
{
    return Printed("%s[%d]{%s}", event.kind->name, event.id, event.description.c_str());
}

bool YLPE_JumpPickEvent(
    HWND owner, const std::string& file, const std::string& segment, int32_t& id, std::string& description)
{
    YLPE_Lesson other;
    YLPE_Segment* target = OpenSegment(file, segment, other);
    if (!target)
        return false;
    const YLPE_Event* chosen = ChooseEvent(
        "LPE_JumpLabelDlg", YLPE_JumpEventListDlgProc, owner, { EventsOf(target->events), PickerLine, id });
    if (!chosen)
        return false;
    id = chosen->id;
    description = chosen->description;
    return true;
}

// Unlike OpenTarget, this reads a named file as it was saved, also when that is the lesson in the editor.
std::string YLPE_JumpSegmentDescription(const std::string& file, const std::string& segment)
{
    YLPE_Lesson other;
    if (!file.empty() && !YLPE_LessonLoad(TargetOf(file), other, loadQuietly))
        return "";
    const YLPE_Segment* target = FindSegment(file.empty() ? *engine.lesson : other, segment);
    return target ? target->description : "";
}

std::optional<std::string> YLPE_JumpEventDescription(
    const std::string& file, const std::string& segment, int32_t id)
{
    YLPE_Lesson other;
    const YLPE_Segment* target = OpenSegment(file, segment, other);
    if (!target)
        return {};
    const auto event = std::ranges::find(target->events, id, &YLPE_Event::id);
    return event == target->events.end() ? std::nullopt : std::optional(event->description);
}
