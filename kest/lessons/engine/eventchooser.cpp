#include "kest/lessons/engine/eventchooser.h"

#include "kest/components/print.h"
#include "kest/lessons/engine/eventlist.h"

constexpr DLGPROC YLPE_EventChooserDlgProc = LessonDialog::Procedure<EventChooser, EventChoice>;

YLPE_Event* ChooseEarlierEvent(YLPE_Event& event, YLPE_EventKind kind, HWND parent)
{
    std::vector<YLPE_Event*> events = EventsOf(EarlierEvents(event));
    events.push_back(&event);
    std::erase_if(events, [&](const YLPE_Event* other) { return other->kind->code != kind; });
    if (events.empty())
        return nullptr;
    return ChooseEvent("LPE_InsertRTDisplaySelDlg", YLPE_EventChooserDlgProc, parent,
        { .events = { events.rbegin(), events.rend() },
            .line = [](const YLPE_Event& one) { return Printed("#%d %s", one.id, one.description.c_str()); },
            .selectedId = events.back()->id,
            .refusal = "You have to make a selection" });
}
