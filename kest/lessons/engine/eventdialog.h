// The insert and edit dialog of an event. It works on a copy of its own, which only OK gives to the event.
#pragma once

#include "kest/lessons/engine/dialog.h"
#include "kest/lessons/engine/events.h"

// Score, Description, Edit, Test/Stop, OK and Cancel work by their ids, where the template has them.
class EventDialog : public LessonDialog {
public:
    enum CommonId {
        editButton = 101,
        xField = 109,
        yField,
        widthField,
        heightField,
        scoreField,
        descriptionField = 177,
        testButton = 1102,
    };

    EventDialog(HWND dialog, YLPE_Event& edited);
    ~EventDialog() override;

protected:
    void BindRect(LessonRect& rect); // the fields "X:" to "DY:"; scrolls it into view too
    void OfferRect(const LessonRect& rect); // the same for a dialog that reads them itself, by RectInFields
    bool IsBusy() const; // with a test or with position editing

    virtual void EditPosition() { } // the Edit button
    virtual bool Validate() { return true; } // at OK, before the event gets the copy
    virtual void Complete() { } // reads the unbound controls into the record, before Edit, Test and OK

    // A dialog that overrides Handle calls this one too.
    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override;
    bool MayClose() override { return !IsBusy(); }

    YLPE_Event& edited;
    YLPE_Event working;
    LessonRect triedRect; // the record's, without what was typed since the last Edit or Test

private:
    bool Accept() final;
    void Test();
    void RememberRect();
    void ShowOfferedRect();

    const HWND outerDialog;
    const LessonRect *boundRect = nullptr, *offeredRect = nullptr;
};

// The same, with the copy's record at hand.
template <typename Record> class EventDialogOf : public EventDialog {
public:
    using EventDialog::EventDialog;

protected:
    Record& record = working.As<Record>();
};

// The dialog of a kind that has nothing but Score and Description.
extern const DialogType commonDialog;

LessonRect RectInFields(HWND dialog); // 0 for a field without a number

void YLPE_EventDlgSetCommon(HWND dialog, const YLPE_Event& event);
void YLPE_EventDlgGetCommon(HWND dialog, YLPE_Event& event);
