#include "kest/lessons/engine/eventchooser.h"

#include "kest/components/print.h"
#include "kest/lessons/engine/dialog.h"
#include "kest/lessons/model/boxes.h"

// The nearest first.
static std::vector<YLPE_Event*> Candidates(const EventChoice& choice)
{
    std::vector<YLPE_Event*> events;
    auto consider = [&](YLPE_Event& event) {
        if (event.kind->code == choice.kind)
            events.insert(events.begin(), &event);
    };
    for (YLPE_Event& earlier : EarlierEvents(*choice.start))
        consider(earlier);
    consider(*choice.start);
    return events;
}

namespace {

class EventChooser : public LessonDialog {
public:
    EventChooser(HWND window, EventChoice& choice)
        : LessonDialog(window)
        , choice(choice)
        , events(Candidates(choice))
    {
        choice.result = nullptr;
        for (const YLPE_Event* event : events)
            Send(list, LB_ADDSTRING, 0, Printed("#%d %s", event->id, event->description.c_str()).c_str());
        Send(list, LB_SETCURSEL, 0);
    }

private:
    static constexpr int list = 101;

    bool Accept() override
    {
        if (const int line = Selection(list); line >= 0)
            choice.result = events[line];
        else
            YLPE_ErrorBox("You have to make a selection");
        return choice.result;
    }

    EventChoice& choice;
    const std::vector<YLPE_Event*> events;
};

}

const DLGPROC YLPE_EventChooserDlgProc = LessonDialog::Procedure<EventChooser, EventChoice>;

YLPE_Event* ChooseEarlierEvent(YLPE_Event& event, YLPE_EventKind kind, HWND parent)
{
    EventChoice choice = { nullptr, &event, kind };
    if (!Candidates(choice).empty())
        YLPE_LoadDialog("LPE_InsertRTDisplaySelDlg", parent, YLPE_EventChooserDlgProc, &choice, true);
    return choice.result;
}
