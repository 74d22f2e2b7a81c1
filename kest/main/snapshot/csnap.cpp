#include "kest/main/snapshot/csnap.h"

#include "kest/blocks/app.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/layout.h"
#include "kest/blocks/lpn.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/core/snapfile.h"
#include "kest/main/windows/vare/core/capture.h"
#include "kest/main/windows/vare/core/lessonhooks.h"

#include <utility>
#include <windows.h>

static const std::string layoutFile = "$layout$.snp"; // the state from before the layout editor

void CSNAP::Take(Requester& requester, Requester now, const std::string& file, const std::string& folder,
    bool simulationOnly)
{
    if (now.restore && !requester.restore)
        waiting.push_back({ true, file, folder, simulationOnly, 0, now.asker });
    if (now.save && !requester.save)
        waiting.push_back({ false, file, folder, simulationOnly, 0, now.asker });
    requester = now;
}

void CSNAP::PreRun()
{
    const IOSInterface& ios = *SharedData.GIOS;
    const SnapshotAsker asker = ios.isChosenSnapshot ? SnapshotAsker::instructor : SnapshotAsker::station;
    Take(instructor, { asker, ios.snapshotLoad, ios.snapshotSave }, ios.snapshotFile, ios.snapshotFolder,
        ios.snapshotRestoreFlag || lessonHooks.ownsPanels);

    const LessonInterface& lesson = *SharedData.GLPN;
    bool isNamed = !lesson.snapshotFile.empty();
    Take(lessonPlayer,
        { SnapshotAsker::lesson, isNamed && lesson.restoreRequest == 1, isNamed && lesson.saveRequest == 1 },
        lesson.snapshotFile, lesson.snapshotFolder, lesson.restoreSimulationOnly == 1);

    const LayoutEditorInterface& editor = *SharedData.GLAYOUT;
    Take(layoutEditor, { SnapshotAsker::layoutEditor, editor.restore, editor.opened }, layoutFile,
        SimSettings.PATH_TMP, false);

    AppInterface& application = *SharedData.GAPP;
    std::lock_guard lock(application.hostLock);
    for (const HostSnapshotRequest& host : application.snapshotRequests)
        waiting.push_back(
            { host.restore, host.file, host.folder, false, host.serial, SnapshotAsker::instructor });
    application.snapshotRequests.clear();
}

bool CSNAP::Run(RtxMode mode, double)
{
    if (mode == RtxMode::Shutdown)
        waiting.clear(); // nobody waits for them any more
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

// Tells the user when the panels stay as they are, unless a host waits for the answer.
static bool CanShowPanels(bool isForHost)
{
    const CapturedPanels panels = JudgeCapturedPanels();
    if (panels == CapturedPanels::usable || isForHost)
        return panels == CapturedPanels::usable;
    const std::string why = panels == CapturedPanels::damaged
        ? "the snapshot's list of panels is damaged or of another version."
        : "those of the snapshot's layout \"" + std::string(layoutTable.layout) + "\" don't fit this window.";
    const std::string text = "The simulation is restored. The panels stay as they are, for " + why
        + "\nSave the snapshot again to keep these panels with it.";
    MessageBoxA(SharedData.GAPP->mainWindow, text.c_str(), "Warning", MB_OK | MB_ICONWARNING);
    return false;
}

// The layout editor gives back the flight that it found. Where somebody or a lesson has loaded another one
// since, only the panels come back.
bool CSNAP::RestoreWanted(const Request& request)
{
    if (request.asker != SnapshotAsker::layoutEditor || hasEditorsFlight)
        return SnapRestoreFile(request.file.c_str(), request.folder.c_str()) == 0;
    layoutTable = panelsBeforeEditor;
    return true;
}

// The done flags also follow a failure: the modules look at their state again then.
void CSNAP::CarryOut(const Request& request)
{
    const bool isForEditor = request.asker == SnapshotAsker::layoutEditor;
    const bool failed = request.restore
        ? !RestoreWanted(request)
        : SnapWriteFile(request.file.c_str(), request.folder.c_str(), true) != 0;
    if (request.restore) {
        published.restoredFor = request.asker;
        published.restoredFile = request.folder + '\\' + request.file;
        published.restoreFailed = failed;
        hasEditorsFlight &= failed || request.asker == SnapshotAsker::station;
        if (isForEditor)
            DeleteFileA(published.restoredFile.c_str());
    } else if (isForEditor) {
        hasEditorsFlight = !failed;
        panelsBeforeEditor = layoutTable;
    }
    const bool showsPanels = request.restore && !failed && !request.simulationOnly && !isForEditor;
    published.restoreSimulationOnly
        = request.simulationOnly || (showsPanels && !CanShowPanels(request.hostSerial));
    if (request.hostSerial) {
        published.hostSerial = request.hostSerial;
        published.hostSucceeded = !failed;
    }
    (request.restore ? published.restoreDone : published.saveDone) = true;
}
