#include "kest/lessons/events/flow/remove.h"

#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/engine/eventlist.h"

namespace {

class RemoveDialog : public EventDialogOf<YLPE_RemoveEvData> {
public:
    RemoveDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        BindCheck(helpBox, record.isHelp);
    }

private:
    enum Id { listBox = 102, helpBox };

    void Update() override
    {
        YLPE_Segment& segment = *working.place.segment;
        EventList* help = record.isHelp ? HelpEvents(segment) : nullptr;
        std::vector<YLPE_Event*> events = EventsOf(help ? *help : EventsBehindHelp(segment));
        std::string line;
        std::erase_if(events, [&](const YLPE_Event* event) { return !YLPE_RemoveEvListText(*event, line); });
        FillEventList(Item(listBox), { .events = events, .selectedId = record.eventId });
    }

    bool Validate() override
    {
        if (Send(listBox, LB_GETCOUNT) == 0) { // with nothing to choose the event stays as it was
            record = edited.As<YLPE_RemoveEvData>();
            YLPE_EventDlgSetCommon(dialog, edited);
            return true;
        }
        const YLPE_Event* target = SelectedEvent(Item(listBox));
        record.eventId = target ? target->id : -1;
        if (!target)
            YLPE_ErrorBox("No event was seleceted to Remove/Terminate");
        return target;
    }
};

constexpr DLGPROC YLPE_RemoveEvDlgProc = LessonDialog::Procedure<RemoveDialog>;

}

static void ListFields(LessonFields& fields, YLPE_RemoveEvData& remove)
{
    fields.About("the Remove/Terminate event structure");
    fields.Int("EVENTID", remove.eventId);
    fields.Flag("IS_HELP", remove.isHelp);
}

bool YLPE_RemoveEvListText(const YLPE_Event& event, std::string& text)
{
    if (event.kind->isRemovable)
        text = YLPE_EventIdLabel(event);
    return event.kind->isRemovable;
}

YLPE_Event* YLPE_RemoveEvFindTarget(YLPE_Event& remove)
{
    return YLPE_EventFindPrevById(remove, remove.As<YLPE_RemoveEvData>().eventId);
}

static bool HasRemoved(YLPE_Event& remove)
{
    YLPE_Event* target = YLPE_RemoveEvFindTarget(remove);
    if (!target || !target->state.isStarted)
        return true;
    if (target->kind->fadeOut && !target->kind->fadeOut(*target))
        return false;
    RemoveEvent(*target);
    return true;
}

const EventKind removeKind = {
    .code = YLPE_EventKind::remove,
    .name = "Terminate/Remove",
    .element = "EVENT.REMOVE",
    .record = recordOf<YLPE_RemoveEvData>,
    .dialog = { "LPE_InsertStopDlg", YLPE_RemoveEvDlgProc },
    .isDone = HasRemoved,
    .isRemovable = false,
    .removedId = [](const YLPE_Event& event) { return event.As<YLPE_RemoveEvData>().eventId; },
};
