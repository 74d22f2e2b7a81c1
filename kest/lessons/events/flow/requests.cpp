#include "kest/lessons/events/flow/requests.h"

#include "kest/generic/include/text.h"
#include "kest/lessons/engine/eventdialog.h"

namespace {

struct CustomDialog : EventDialogOf<YLPE_CustomEvData> {
    CustomDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        enum { nameBox = 102, parameterBox };
        BindText(nameBox, record.name, longestField);
        BindText(parameterBox, record.parameter, longestField);
    }
};

struct LessonMenuDialog : EventDialogOf<YLPE_LessonMenuEvData> {
    LessonMenuDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        enum { fileField = 102, browseButton };
        BindFile(fileField, browseButton, record.fileName, FileFilter::lessons);
    }
};

constexpr DLGPROC YLPE_CustomEvDlgProc = LessonDialog::Procedure<CustomDialog>;
constexpr DLGPROC YLPE_LessonMenuEvDlgProc = LessonDialog::Procedure<LessonMenuDialog>;

}

static void ListFields(LessonFields& fields, YLPE_CustomEvData& custom)
{
    fields.About("the Custom event structure");
    fields.Text("NAME", custom.name);
    fields.Text("PARAMETER", custom.parameter);
}

static bool StartCustom(YLPE_Event& event)
{
    if (SameIgnoringCase(event.As<YLPE_CustomEvData>().name, "SETUP WINDOW"))
        engine.player->Requests().setupWindowRequest = true;
    return true;
}

const EventKind customKind = {
    .code = YLPE_EventKind::custom,
    .name = "Custom Event",
    .element = "EVENT.CUSTOM",
    .record = recordOf<YLPE_CustomEvData>,
    .dialog = { "LPE_InsertCustomDlg", YLPE_CustomEvDlgProc },
    .start = StartCustom,
};

static void ListFields(LessonFields& fields, YLPE_LessonMenuEvData& menu)
{
    fields.About("the Lesson Menu event structure");
    fields.FileName("FILENAME", menu.fileName);
}

static bool StartLessonMenu(YLPE_Event& event)
{
    engine.player->SetLessonMenu(event.As<YLPE_LessonMenuEvData>().fileName);
    return true;
}

const EventKind lessonMenuKind = {
    .code = YLPE_EventKind::lessonMenu,
    .name = "Lesson Menu",
    .element = "EVENT.LESSONMENU",
    .record = recordOf<YLPE_LessonMenuEvData>,
    .dialog = { "LPE_InsertLesmenuDlg", YLPE_LessonMenuEvDlgProc },
    .start = StartLessonMenu,
};
