#include "kest/lessons/events/trainer/colors.h"

#include "kest/lessons/engine/eventdialog.h"

namespace {

// A class for each record: LessonDialog keeps the author's custom colours by the dialog's class.
template <typename Record> struct ColorDialog : EventDialogOf<Record> {
    ColorDialog(HWND window, YLPE_Event& event)
        : EventDialogOf<Record>(window, event)
    {
        enum { colorButton = 102, swatch };
        this->BindColor(colorButton, swatch, this->record.color);
    }
};

constexpr DLGPROC YLPE_AppBackgroundEvDlgProc
    = LessonDialog::Procedure<ColorDialog<YLPE_AppBackgroundEvData>>;
constexpr DLGPROC YLPE_CommentEvDlgProc = LessonDialog::Procedure<ColorDialog<YLPE_CommentEvData>>;

}

static void ListFields(LessonFields& fields, YLPE_AppBackgroundEvData& background)
{
    fields.About("the Application Background event structure");
    fields.Int("TYPE", background.type);
    fields.Color("COLOR", background.color);
    fields.FileName("NAME", background.name);
}

static bool RequestBackground(YLPE_Event& event)
{
    LessonInterface& requests = engine.player->Requests();
    requests.backgroundRequest = true;
    requests.backgroundColour = event.As<YLPE_AppBackgroundEvData>().color;
    return true;
}

const EventKind applicationBackgroundKind = {
    .code = YLPE_EventKind::applicationBackground,
    .name = "Application Background",
    .element = "EVENT.APPLICATIONBACKGROUND",
    .record = recordOf<YLPE_AppBackgroundEvData>,
    .dialog = { "LPE_InsertApplicationBackgroundDlg", YLPE_AppBackgroundEvDlgProc },
    .start = RequestBackground,
};

static void ListFields(LessonFields& fields, YLPE_CommentEvData& comment)
{
    fields.About("the Comment event structure");
    fields.Color("COLOR", comment.color);
}

const EventKind commentKind = {
    .code = YLPE_EventKind::comment,
    .name = "Comment",
    .element = "EVENT.COMMENT",
    .record = recordOf<YLPE_CommentEvData>,
    .dialog = { "LPE_InsertCommentDlg", YLPE_CommentEvDlgProc },
    .lineColor = [](const YLPE_Event& event) { return event.As<YLPE_CommentEvData>().color; },
    .isRemovable = false,
};
