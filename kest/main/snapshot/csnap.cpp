#include "kest/main/snapshot/csnap.h"

#include "kest/blocks/app.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/layout.h"
#include "kest/blocks/lpn.h"
#include "kest/main/core/filetime.h"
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
        waiting.push_back({ true, file, folder, simulationOnly, 0, &requester == &layoutEditor,
            &requester == &instructor && SharedData.GIOS->isChosenSnapshot });
    if (now.save && !requester.save)
        waiting.push_back({ false, file, folder, simulationOnly });
    requester = now;
}

// What the layout editor has kept since then is of the jump or free play that ends now: it gives back this
// flight, too.
static void KeepForLayoutEditor(const std::string& flight)
{
    const std::string kept = SimSettings.PATH_TMP + "\\" + layoutFile;
    if (WrittenAt(kept) > WrittenAt(flight))
        CopyFileA(flight.c_str(), kept.c_str(), FALSE);
}

void CSNAP::FollowFlight()
{
    const LessonInterface& lesson = *SharedData.GLPN;
    const bool hasBegun = !std::exchange(isLessonRunning, lesson.running) && lesson.running;
    const bool hasLoaded = lesson.restoreRequest == 1 && !lesson.restoresOwnFlight;
    hasLessonsFlight = (hasLessonsFlight || hasBegun || hasLoaded) && lesson.running;
    if (SharedData.GLAYOUT->opened)
        hasLessonsFlight = hasChosenFlight = false;
}

void CSNAP::PreRun()
{
    FollowFlight();
    const IOSInterface& ios = *SharedData.GIOS;
    Take(instructor, { ios.snapshotLoad, ios.snapshotSave }, ios.snapshotFile, ios.snapshotFolder,
        ios.snapshotRestoreFlag || lessonHooks.ownsPanels);

    const LessonInterface& lesson = *SharedData.GLPN;
    bool isNamed = !lesson.snapshotFile.empty();
    if (isNamed && lesson.restoreRequest == 1 && lesson.restoresOwnFlight && !lessonPlayer.restore)
        KeepForLayoutEditor(lesson.snapshotFolder + "\\" + lesson.snapshotFile);
    Take(lessonPlayer, { isNamed && lesson.restoreRequest == 1, isNamed && lesson.saveRequest == 1 },
        lesson.snapshotFile, lesson.snapshotFolder, lesson.restoreSimulationOnly == 1);

    const LayoutEditorInterface& editor = *SharedData.GLAYOUT;
    Take(layoutEditor, { editor.restore, editor.opened }, layoutFile, SimSettings.PATH_TMP, false);

    AppInterface& application = *SharedData.GAPP;
    std::lock_guard lock(application.hostLock);
    for (const HostSnapshotRequest& host : application.snapshotRequests)
        waiting.push_back({ host.restore, host.file, host.folder, false, host.serial, false, true });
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

// Says so when the panels stay as they are. A host, which waits for its answer, isn't kept by that.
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

// For the layout editor only the panels come back while a lesson flies, which would go on in the pupil's
// flight, and when somebody has loaded another one.
bool CSNAP::RestoreWanted(const Request& request)
{
    constexpr auto presentFlight = "$present$.snp";
    const char *file = request.file.c_str(), *folder = request.folder.c_str();
    const bool keepsFlight = request.deletesFile && (hasLessonsFlight || hasChosenFlight)
        && SnapWriteFile(presentFlight, folder) == 0;
    if (SnapRestoreFile(file, folder) != 0)
        return false;
    if (!keepsFlight)
        return true;
    const VARELayoutTable panels = layoutTable;
    const bool isRestored = SnapRestoreFile(presentFlight, folder) == 0;
    layoutTable = panels;
    DeleteFileA((request.folder + "\\" + presentFlight).c_str());
    return isRestored;
}

// The done flags also follow a failure: the modules look at their state again then.
void CSNAP::CarryOut(const Request& request)
{
    const bool failed = request.restore
        ? !RestoreWanted(request)
        : SnapWriteFile(request.file.c_str(), request.folder.c_str(), true) != 0;
    if (request.deletesFile)
        DeleteFileA((request.folder + "\\" + request.file).c_str());
    const bool showsPanels = request.restore && !failed && !request.simulationOnly && !request.deletesFile;
    published.restoreSimulationOnly
        = request.simulationOnly || (showsPanels && !CanShowPanels(request.hostSerial));
    published.restoreFailed = request.restore && failed;
    published.restoredForEditor = request.deletesFile && !failed;
    published.isFlightChosen = request.restore && request.isChosen && !failed;
    if (request.restore && !failed)
        hasChosenFlight = request.isChosen;
    if (request.hostSerial) {
        published.hostSerial = request.hostSerial;
        published.hostSucceeded = !failed;
    }
    (request.restore ? published.restoreDone : published.saveDone) = true;
}
