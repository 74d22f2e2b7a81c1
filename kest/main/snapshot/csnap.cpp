#include "kest/main/snapshot/csnap.h"

#include "kest/blocks/app.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/layout.h"
#include "kest/blocks/lpn.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/core/snapfile.h"
#include <windows.h>

// A request counts when it is raised; however long it stays so, it is carried out once.
static bool IsNew(bool& wasRaised, bool isRaised)
{
    bool isNew = isRaised && !wasRaised;
    wasRaised = isRaised;
    return isNew;
}

void CSNAP::PreRun()
{
    const IOSInterface& ios = *SharedData.GIOS;
    bool restore = IsNew(instructorRestore, ios.snapshotLoad), save = IsNew(instructorSave, ios.snapshotSave);
    if (restore || save)
        waiting.push_back({ restore, ios.snapshotFile, ios.snapshotFolder, ios.snapshotRestoreFlag });

    const LessonInterface& lesson = *SharedData.GLPN;
    restore = IsNew(lessonRestore, lesson.restoreRequest == 1);
    save = IsNew(lessonSave, lesson.saveRequest == 1);
    if (restore || save) {
        bool simulationOnly = lesson.restoreSimulationOnly == 1;
        waiting.push_back({ restore, lesson.snapshotFile, lesson.snapshotFolder, simulationOnly });
    }

    const LayoutEditorInterface& editor = *SharedData.GLAYOUT;
    restore = IsNew(editorRestore, editor.restore);
    save = IsNew(editorSave, editor.opened);
    if (restore || save)
        waiting.push_back({ restore, "$layout$.snp", SimSettings.PATH_TMP, false, restore });

    AppInterface& application = *SharedData.GAPP;
    std::lock_guard lock(application.hostLock);
    for (const HostSnapshotRequest& host : application.snapshotRequests)
        waiting.push_back({ host.restore, host.file, host.folder, false, false, host.serial });
    application.snapshotRequests.clear();
}

bool CSNAP::Run(RtxMode mode, double)
{
    if (mode != RtxMode::Step)
        return true;
    published.restoreDone = published.saveDone = false;
    if (waiting.empty())
        return true;
    Request request = std::move(waiting.front());
    waiting.pop_front();
    CarryOut(request);
    return true;
}

// The done flags also follow a failure: the modules look at their state again then.
void CSNAP::CarryOut(const Request& request)
{
    const char *file = request.file.c_str(), *folder = request.folder.c_str();
    bool failed = request.restore ? SnapRestoreFile(file, folder) : SnapWriteFile(file, folder, true);
    if (request.deleteAfterwards)
        DeleteFileA((request.folder + "\\" + request.file).c_str());
    published.restoreSimulationOnly = request.simulationOnly;
    if (request.hostSerial) {
        published.hostSerial = request.hostSerial;
        published.hostSucceeded = !failed;
    }
    (request.restore ? published.restoreDone : published.saveDone) = true;
}
