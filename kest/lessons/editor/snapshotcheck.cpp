#include "kest/lessons/editor/snapshotcheck.h"

#include "kest/lessons/engine/dialog.h"
#include "kest/lessons/engine/engine.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/events/flow/course.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/paths.h"

namespace {

struct NamedSnapshot {
    std::string event, file;
    const char* result = "";
};

void Collect(EventList& events, std::vector<NamedSnapshot>& found)
{
    for (YLPE_Event& event : events) {
        if (event.Is<YLPE_SnapshotEvData>())
            found.push_back({ event.place.outline + "  " + YLPE_EventIdLabel(event),
                event.As<YLPE_SnapshotEvData>().fileName });
        if (event.kind->children)
            Collect(event.kind->children(event), found);
    }
}

// The simulation checks one after the other, since each check restores the snapshot and then takes it back.
class SnapshotsDialog : public LessonDialog {
public:
    SnapshotsDialog(HWND window, std::vector<NamedSnapshot>& snapshots)
        : LessonDialog(window)
        , snapshots(snapshots)
    {
        Send(resultList, LB_SETHORIZONTALEXTENT, widestListLine);
        CheckNext();
    }
    ~SnapshotsDialog() override { Mailbox()->snapshotToCheck.reset(); }

private:
    enum Id { resultList = 102 };

    void CheckNext()
    {
        for (; next < snapshots.size(); next++) {
            NamedSnapshot& snapshot = snapshots[next];
            const std::string file = snapshot.file.empty() ? "" : LocalLessonFile(MediaFile(snapshot.file));
            if (snapshot.file.empty()) {
                snapshot.result = "no file is named";
            } else if (file.empty() || !Exists(file)) {
                snapshot.result = "the file is missing";
            } else {
                snapshot.result = "...";
                Mailbox mail;
                mail->snapshotToCheck = file;
                mail->listener = dialog;
                return;
            }
        }
    }

    void Update() override
    {
        std::vector<std::string> lines;
        for (const auto& [event, file, result] : snapshots)
            lines.push_back(
                event + ": " + (file.empty() ? "" : WithoutPasswords(NameOf(file)) + " - ") + result);
        if (lines.empty())
            lines.push_back("This lesson has no snapshots.");
        FillList(resultList, lines);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM isSound, LPARAM hasPanels) override
    {
        if (message != snapshotCheckedMessage || next >= snapshots.size())
            return {};
        snapshots[next++].result = !isSound ? "damaged, or made with other navigation data"
            : hasPanels                     ? "in order"
                                            : "its panels are damaged, and won't be shown";
        CheckNext();
        Update();
        return 0;
    }

    std::vector<NamedSnapshot>& snapshots;
    size_t next = 0; // that is being checked
};

}

void CheckSnapshots(YLPE_Lesson& lesson, HWND parent)
{
    std::vector<NamedSnapshot> snapshots;
    for (YLPE_Segment& segment : lesson.segments)
        Collect(segment.events, snapshots);
    constexpr DLGPROC procedure = LessonDialog::Procedure<SnapshotsDialog, std::vector<NamedSnapshot>>;
    YLPE_LoadDialog("LPE_SnapshotsDlg", parent, procedure, &snapshots, true);
}
