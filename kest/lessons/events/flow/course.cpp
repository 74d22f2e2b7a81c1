#include "kest/lessons/events/flow/course.h"

#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/core/snapfile.h"

namespace {

struct NoFields { };

void ListFields(LessonFields&, NoFields&) { }

class SnapshotDialog : public EventDialogOf<YLPE_SnapshotEvData> {
public:
    SnapshotDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        enum { fileField = 102, browseButton, panelsBox };
        BindFile(fileField, browseButton, record.fileName, FileFilter::snapshots);
        BindCheck(panelsBox, record.keepsPanels);
    }
};

}

static void ListFields(LessonFields& fields, YLPE_SnapshotEvData& snapshot)
{
    fields.About("the Snapshot event structure");
    fields.FileName("FILENAME", snapshot.fileName);
    fields.Flag("IS_KEEPLAYOUT", snapshot.keepsPanels);
}

static bool StartSnapshot(YLPE_Event& event)
{
    const auto& [name, keepsPanels] = event.As<YLPE_SnapshotEvData>();
    if (name.empty()) {
        YLPE_ErrorBox("No snapshot file was defined");
        return false;
    }
    const std::string file = LocalLessonFile(MediaFile(name));
    if (file.empty()) {
        YLPE_ErrorBox("Can't load the file " + name);
        return false;
    }
    if (SnapCheckFile(NameOf(file).c_str(), FolderOf(file).c_str()) != 0) {
        YLPE_ErrorBox("Can't restore the snapshot " + name);
        return false;
    }
    engine.player->RestoreSnapshot(file, keepsPanels);
    return true;
}

const EventKind snapshotKind = {
    .code = YLPE_EventKind::snapshot,
    .name = "Snapshot",
    .element = "EVENT.SNAPSHOT",
    .record = recordOf<YLPE_SnapshotEvData>,
    .dialog = { "LPE_InsertSnapshotDlg", LessonDialog::Procedure<SnapshotDialog> },
    .start = StartSnapshot,
    .isRemovable = false,
};

const EventKind returnKind = {
    .code = YLPE_EventKind::return_,
    .name = "Return",
    .element = "EVENT.RETURN",
    .record = recordOf<NoFields>,
    .dialog = commonDialog,
    .start = [](YLPE_Event&) { return engine.player->Return(), true; },
    .isRemovable = false,
};

const EventKind endLessonKind = {
    .code = YLPE_EventKind::endLesson,
    .name = "End Lesson",
    .element = "EVENT.ENDLESSON",
    .record = recordOf<NoFields>,
    .dialog = commonDialog,
    .start = [](YLPE_Event&) { return engine.player->EndLesson(), true; },
    .isRemovable = false,
};

static void ListFields(LessonFields& fields, YLPE_HelpEvData& help) { fields.Events(help.events, false); }

static bool StandsFirst(YLPE_Event& help, HWND)
{
    const EventList& events = help.place.segment->events;
    const bool isFirst = &help == events.data() && (events.size() == 1 || events[1].kind != &helpKind);
    if (!isFirst)
        YLPE_ErrorBox(
            "A segment has one help event at most, and that stands first: select the segment itself");
    return isFirst;
}

const EventKind helpKind = {
    .code = YLPE_EventKind::help,
    .name = "Help",
    .element = "EVENT.HELP",
    .record = recordOf<YLPE_HelpEvData>,
    .children = [](YLPE_Event& event) -> EventList& { return event.As<YLPE_HelpEvData>().events; },
    .mayInsert = StandsFirst,
    .dialog = commonDialog,
    .isRemovable = false,
};
