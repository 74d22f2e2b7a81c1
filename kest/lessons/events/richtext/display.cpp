#include "kest/lessons/events/richtext/display.h"

#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/eventchooser.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/richtext/streams.h"
#include "kest/lessons/events/richtext/window.h"

#include <algorithm>

using Display = YLPE_RTDisplayEvData;

static void ListFields(LessonFields& fields, Display& display)
{
    fields.About("the Rich Text Display event structure");
    fields.Int("PAGE", display.page);
    fields.Int("ACTION", display.action);
    fields.Int("EVENTID", display.eventId);
    fields.Unused(259);
}

// Null also where the id has gone to an event of another kind.
static YLPE_Event* RichTextOf(YLPE_Event& event)
{
    YLPE_Event* found = YLPE_MediaEvFindPrevById(event, event.As<Display>().eventId);
    return found && found->Is<YLPE_RTextEvData>() ? found : nullptr;
}

static bool YLPE_RTDisplayEvStart(YLPE_Event& event)
{
    YLPE_Event* richText = RichTextOf(event);
    if (!richText) {
        YLPE_ErrorBox("The Rich Text event has not been found");
        return true;
    }
    YLPE_RTextEvData& text = richText->As<YLPE_RTextEvData>();
    const YLPE_RTextPage* page = YLPE_RTextPageAt(text, event.As<Display>().page);
    if (!TurnToPage(*richText, page ? *page : text.pages.front()))
        return false;
    if (engine.player) // it may have been removed before, and its new window has to be removed too
        richText->state.isStarted = true;
    return true;
}

static bool StopTest(YLPE_Event& event)
{
    YLPE_Event* richText = RichTextOf(event);
    return !richText || StopWindowTest(*richText);
}

// Only a text's last display event is needed, and only if the text wasn't removed later.
static bool IsRebuilt(const YLPE_Event& event, size_t entry)
{
    const int32_t id = event.As<Display>().eventId;
    const auto later = std::span(*event.place.list).first(entry).subspan(event.place.index + 1);
    return std::ranges::none_of(later, [&](const YLPE_Event& other) {
        return (other.Is<Display>() && other.As<Display>().eventId == id)
            || (other.kind->removedId && other.kind->removedId(other) == id);
    });
}

void MoveDisplayedPages(const YLPE_Event& richText, const std::vector<int>& oldPages)
{
    const int oldCount = richText.As<YLPE_RTextEvData>().pages.size();
    if (!richText.place.list)
        return;
    for (YLPE_Event& event : *richText.place.list) {
        if (!event.Is<Display>() || event.As<Display>().eventId != richText.id)
            continue;
        int32_t& page = event.As<Display>().page;
        if (page < 0 || page >= oldCount)
            continue;
        auto found = oldPages.end();
        for (int old = page; old >= 0 && found == oldPages.end(); old--)
            found = std::ranges::find(oldPages, old);
        page = found == oldPages.end() ? 0 : int32_t(found - oldPages.begin());
    }
}

static YLPE_Event* YLPE_RTDisplayEvSelectRText(YLPE_Event& event, HWND editor)
{
    return ChooseEarlierEvent(event, YLPE_EventKind::richText, editor);
}

static bool MayInsert(YLPE_Event& event, HWND editor)
{
    const YLPE_Event* richText = YLPE_RTDisplayEvSelectRText(event, editor);
    if (richText)
        event.As<Display>().eventId = richText->id;
    else
        YLPE_ErrorBox("Error: no Rich Text event was found in the segment");
    return richText;
}

namespace {

class DisplayDialog : public EventDialogOf<Display> {
public:
    DisplayDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
        , richText(RichTextOf(working))
    {
        if (!richText) {
            YLPE_ErrorBox("Error assigning the Rich Text event");
            EndDialog(dialog, 0);
            return;
        }
        SetText(pageField, std::to_string(int64_t(record.page) + 1));
        SetNumber(countField, YLPE_RTextPageCount(Pages()));
        BindSpin(pageSpin, pageField, { 1, YLPE_RTextPageCount(Pages()) });
        YLPE_RTextPageLoad(dialog, Pages(), record.page);
    }

private:
    enum Id { pageField = 106, countField, pageSpin };

    YLPE_RTextEvData& Pages() const { return richText->As<YLPE_RTextEvData>(); }

    void OnCommand(int id, int code) override
    {
        if (id != pageField || code != EN_CHANGE)
            return;
        const int index = std::max(Number(pageField), 0) - 1;
        if (index == record.page || !YLPE_RTextPageAt(Pages(), index))
            return;
        record.page = index;
        YLPE_RTextPageLoad(dialog, Pages(), index);
    }

    YLPE_Event* const richText;
};

}

constexpr DLGPROC YLPE_RTDisplayEvDlgProc = LessonDialog::Procedure<DisplayDialog>;

const EventKind richTextDisplayKind = {
    .code = YLPE_EventKind::richTextDisplay,
    .name = "Rich Text Display",
    .element = "EVENT.RTDISPLAY",
    .record = recordOf<Display>,
    .mayInsert = MayInsert,
    .dialog = { "LPE_InsertRTDisplayDlg", YLPE_RTDisplayEvDlgProc },
    .line =
        [](const YLPE_Event& event) {
            return YLPE_EventIdLabel(event) + " - page " + std::to_string(event.As<Display>().page + 1);
        },
    .start = YLPE_RTDisplayEvStart,
    .stopTest = StopTest,
    .isRemovable = false,
    .isRebuilt = IsRebuilt,
};
