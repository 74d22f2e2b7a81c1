#include "kest/lessons/engine/eventdialog.h"

#include "kest/generic/include/leadingnumber.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/mailbox.h"

#include <algorithm>
#include <utility>

constexpr int longestDescription = 253; // lesson files hold up to longestName

const DialogType commonDialog = { "LPE_InsertCommonDlg", LessonDialog::Procedure<EventDialog> };

EventDialog::EventDialog(HWND dialog, YLPE_Event& edited)
    : LessonDialog(dialog)
    , edited(edited)
    , working(edited)
    , outerDialog(std::exchange(engine.eventDialog, dialog))
{
    if (GetWindowTextLengthA(dialog) == 0)
        SetWindowTextA(dialog, (working.kind->name + std::string(" Event")).c_str());
    YLPE_EventDlgSetCommon(dialog, working);
    BindButton(editButton, [this] {
        if (IsBusy())
            return;
        Complete();
        RememberRect();
        EditPosition();
    });
    BindButton(testButton, [this] { Test(); });
}

// The end of the trainer may close a dialog in the middle of its test.
EventDialog::~EventDialog()
{
    if (engine.runningEvent == &working) {
        YLPE_EventTerminate(working);
        engine.runningEvent = nullptr;
    }
    YLPE_EventFree(working);
    engine.eventDialog = outerDialog;
}

void EventDialog::BindRect(LessonRect& rect)
{
    BindNumber(xField, rect.x, coordinates);
    BindNumber(yField, rect.y, coordinates);
    BindNumber(widthField, rect.width, coordinates);
    BindNumber(heightField, rect.height, coordinates);
    YLPE_CheckRectInView(rect);
    boundRect = &rect;
    RememberRect();
}

void EventDialog::OfferRect(const LessonRect& rect)
{
    for (const int id : { xField, yField, widthField, heightField })
        Send(id, EM_LIMITTEXT, mostDigits);
    YLPE_CheckRectInView(rect);
    boundRect = offeredRect = &rect;
    RememberRect();
    ShowOfferedRect();
}

void EventDialog::ShowOfferedRect()
{
    if (!offeredRect)
        return;
    SetText(xField, std::to_string(offeredRect->x));
    SetText(yField, std::to_string(offeredRect->y));
    SetText(widthField, std::to_string(offeredRect->width));
    SetText(heightField, std::to_string(offeredRect->height));
}

LessonRect RectInFields(HWND dialog)
{
    auto read = [&](int id) {
        const auto [lowest, highest] = LessonDialog::coordinates;
        return std::clamp(LeadingNumber<int32_t>(FieldText(dialog, id)), lowest, highest);
    };
    return { read(EventDialog::xField), read(EventDialog::yField), read(EventDialog::widthField),
        read(EventDialog::heightField) };
}

void EventDialog::RememberRect()
{
    if (boundRect)
        triedRect = *boundRect;
}

bool EventDialog::IsBusy() const { return engine.runningEvent || working.state.window; }

void EventDialog::Test()
{
    if (engine.runningEvent) {
        YLPE_EventTerminate(working);
        return;
    }
    if (IsBusy())
        return;
    Complete();
    RememberRect();
    YLPE_EventDlgGetCommon(dialog, working);
    if (YLPE_EventStart(working) && engine.runningEvent)
        SetText(testButton, "Stop");
}

std::optional<LRESULT> EventDialog::Handle(UINT message, WPARAM, LPARAM)
{
    if (message == refreshMessage) {
        RememberRect();
        ShowOfferedRect();
    }
    if (message != testEndedMessage)
        return {};
    engine.runningEvent = nullptr;
    SetText(testButton, "Test");
    ShowWindow(dialog, SW_SHOW);
    return 0;
}

bool EventDialog::Accept()
{
    Complete();
    if (!Validate() && !IsThreadEnding()) // at the trainer's end half an event is better than none
        return false;
    YLPE_EventDlgGetCommon(dialog, working);
    return YLPE_EventCopy(edited, working);
}

void YLPE_EventDlgSetCommon(HWND dialog, const YLPE_Event& event)
{
    SendDlgItemMessageA(dialog, EventDialog::descriptionField, EM_LIMITTEXT, longestDescription, 0);
    SetDlgItemTextA(dialog, EventDialog::scoreField, std::to_string(event.score).c_str());
    SetDlgItemTextA(dialog, EventDialog::descriptionField, event.description.c_str());
    BringWindowToTop(dialog);
}

void YLPE_EventDlgGetCommon(HWND dialog, YLPE_Event& event)
{
    if (GetDlgItem(dialog, EventDialog::scoreField)) // what a dialog doesn't show stays
        event.score = LeadingNumber<int32_t>(FieldText(dialog, EventDialog::scoreField));
    if (GetDlgItem(dialog, EventDialog::descriptionField))
        event.description = FieldText(dialog, EventDialog::descriptionField).substr(0, longestDescription);
}
