// The station's work of one frame, before the buttons follow their controls. It sees the last frame's clicks.
#include "kest/blocks/snap.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/core/codegenerators.h"
#include "kest/ios/pages/airportfile.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/mousequeue.h"

#include <utility>

void CIOS::UpdateUi()
{
    display.ForgetClosedPanels();
    isRestored |= inputs.restoreDone; // noted also while a message box holds up the rest
    start.isLoading &= !inputs.restoreDone;
    if (AttendToBox())
        return;
    if (std::exchange(start.isFirstFrame, false))
        dialogs.PrepareAirport();

    TakeHostCalls();
    toolbar.UpdateAcceleration();
    if (controls.reposition.IsPressed())
        pages.OpenAtTab(SimControlPages::positionTab);
    if (config.VPT)
        UpdateLessonTrainer();
    if (config.CONFIGURATION == startOnRunway)
        UpdateRunwayStart();
    if (inputs.doorCodeKey)
        GenerateDoorCode(config);
    if (inputs.systemResetCodeKey)
        GenerateSystemResetCode(config);

    toolbar.UpdateTooltips();
    quickSetup.UpdateQuickSetup();
    toolbar.UpdateLessonToolbar();
    freezeMenu.UpdateFreezeMenu();
    const bool isDone = std::exchange(isRestored, false);
    const bool hasLessonsPages
        = inputs.lesson.restoresPanels && tabStrip.Shown() && !FindEntry(display.openPanels, tabStrip.Name());
    if (std::exchange(wasRestored, isDone) || hasLessonsPages)
        TakeRestoredPanels(); // a frame after OnSnapshotRestored: only now the panels are back
    if (isDone)
        OnSnapshotRestored();

    toolbar.UpdateWaypointKeys();
    pages.UpdateWeightLimits();
    services.UpdateExternalPower();
    TakeWindowKeys();
    UpdatePages();
    UpdateStartSnapshots();
    toolbar.UpdateGroundResetKey();
    ResetGroundForLesson();
    snapshots.ShowRestoreOption();
    toolbar.LaunchHelp();
    malfunctions.UpdateAttitudeFault();
    malfunctions.UpdateMalfunctions();
    pages.UpdateAutoControlQuestion();
    pages.UpdateMcpSwitch();
    WatchLayoutName();
    if (config.VPT || browserPanel.Shown()) {
        display.SetSimControlPagesModal(false);
        browser.HandleFileBrowser(browserPoll);
    }
    toolbar.SaveFlightPlanDialog();
    malfunctions.UpdateEngineFailure();
    if (!inputs.editorOpen)
        display.KeepDialogsOnTop();
}

// The threaded box lets the flight go on, but not the instructor. True when the rest of UpdateUi is left out.
bool CIOS::AttendToBox()
{
    if (!display.messageBox)
        return false;
    const bool wasRunning = std::exchange(boxWasRunning, display.messageBox->IsRunning());
    if (boxWasRunning) {
        display.GiveKeysToBox();
        return true;
    }
    if (wasRunning || display.messageBox->GetUserValue()) { // a question can be answered between two frames
        DispatchMessageBoxAnswer();
        return true;
    }
    if (display.focusCountdown == 1 && !display.modalPanels.empty())
        PanelItems(display.modalPanels.back().name).Focus();
    display.focusCountdown = std::max(display.focusCountdown - 1, 0);
    return false;
}

bool CIOS::DispatchMessageBoxAnswer()
{
    if (!display.messageBox)
        return false;
    const DWORD question = display.messageBox->GetUserValue();
    const int answer = display.messageBox->GetResult();
    display.messageBox->SetUserValue(0);
    if (question == questionResetAll && answer == IDYES)
        malfunctionPage.HandleMalfunctionPage(malfunctionsResetAll);
    else if (question == questionDelete || question == questionReplace)
        browser.HandleFileBrowser(browserAnswer, int(MAKELONG(question, answer)));
    else if (question == questionRunway && answer == IDYES)
        runways.ReturnToRunway();
    display.focusCountdown = 3;
    return true;
}

void CIOS::UpdateLessonTrainer()
{
    if (display.PollPanelNameText())
        display.modalPanels.clear();
    if (!toolbarPanel.Shown())
        return;
    if (!std::exchange(start.hasOpenedPages, true) || controls.groundReset.IsPressed())
        pages.SimControlMenu(dialogOpen);
    if (!inputs.editorOpen && inputs.mouseKind == mousePressed && inputs.mouseSource == rightButton)
        Navigation::Show();
}

void CIOS::UpdateRunwayStart()
{
    if (!std::exchange(start.hasReadStartAirport, true)) {
        if (const DefaultAirport airport = ReadAirportFile(config.PATH_SNP); !airport.ident.empty())
            RequestReposition({ airport.latitude, airport.longitude });
    }
    groundReset.HandleGroundReset(groundResetPoll);
    runways.RunwayListDialog(dialogFrame);
}

void CIOS::TakeWindowKeys()
{
    if (activeCommand == commandSnapshot && snapshotPanel.Shown()) {
        if (keys.Take(VK_RETURN))
            snapshots.HandleSnapshotPanel(commandSnapshotSave);
        else if (keys.Take(VK_ESCAPE))
            snapshots.HandleSnapshotPanel(commandSnapshotClose);
    }
    if (quickSlotsPanel.Shown() && keys.Take(VK_ESCAPE))
        quickSlots.HandleQuickSlots(commandSlotsCancel);
    if (activeCommand != commandSimControl || !tabStrip.Shown())
        return;
    if (keys.TakeOnPanel(VK_RETURN) || keys.TakeOnPanel(VK_ESCAPE)) {
        pages.SimControlMenu(dialogOk);
        return;
    }
    // In a field, Escape takes back what was typed.
    VARE_PANEL* page = SimControlPages::GetVisibleSimControlPage();
    if (page && !IBISfindActiveEdit(page) && keys.Take(VK_ESCAPE))
        pages.SimControlMenu(dialogOk);
}

void CIOS::UpdatePages()
{
    const bool areOpen = tabStrip.Shown();
    navigation.GiveWayToPages(areOpen);
    pages.FollowPagesNotInUse();
    if (!areOpen) {
        switchPages.DoorPage(doorsFrame);
        switchPages.SystemResetPage(resetsFrame);
        return;
    }
    const int command = activeCommand;
    if ((command == commandRunway || command == commandLandingRunway) && runwayPanel.Shown()) {
        runways.RunwayListDialog(dialogFrame);
        if (command == commandRunway && countdown.reposition > 0)
            quickSetup.onRunway = true;
    }
    pages.UpdateSimControlPages();
    pages.RefreshPageValues();
}

// Saves the first moments, to which the ground reset goes back. A few frames later a site's own start is
// loaded, if there is one.
void CIOS::UpdateStartSnapshots()
{
    const int settled = config.GROUNDRESETSNAPCOUNTER;
    if (start.frames >= settled + 3) {
        published.isStarting &= start.isLoading;
        return;
    }
    if (start.frames == settled + 2) {
        const std::string file = "default_startup.snp";
        start.isLoading
            = GetFileAttributesA((config.PATH_SNP + "\\" + file).c_str()) != INVALID_FILE_ATTRIBUTES;
        if (start.isLoading)
            RequestLoad(config.PATH_SNP, file);
    }
    if (++start.frames == settled)
        RequestSave(config.PATH_TMP, groundResetFile);
}

// A lesson's flight action may ask for more than the ground reset. Loading the reset's snapshot undoes the
// rest, so the whole action is carried out once more after it.
void CIOS::ResetGroundForLesson()
{
    auto& lesson = inputs.lesson;
    if (inputs.restoreDone && std::exchange(isResetByLesson, false)) {
        lesson.controlsFlight = lesson.running;
        return;
    }
    const bool hasLeftStart = start.frames > config.GROUNDRESETSNAPCOUNTER;
    if (!lesson.controlsFlight || !lesson.groundReset || !hasLeftStart)
        return;
    RequestLoad(config.PATH_TMP, groundResetFile);
    switches.groundResetPending = isResetByLesson = true;
    quickSetup.restartRequested |= config.CONFIGURATION == startOnRunway; // forgets the runway chosen before
    pages.CloseSimControl();
}

void CIOS::WatchLayoutName()
{
    if (!inputs.layoutName || SameIgnoringCase(*inputs.layoutName, watchedLayoutName))
        return;
    watchedLayoutName = *inputs.layoutName;
    countdown.airportChanged = pulseFrames;
}

void CIOS::OnSnapshotRestored()
{
    countdown.engineStart = 0;
    const SnapInterface& snapshots = *SharedData.GSNAP;
    const bool isSameFlight = snapshots.IsSameFlight();
    if (!isSameFlight)
        runways.FollowRestore(snapshots.restoredFile);
    const bool isGroundReset = std::exchange(switches.groundResetPending, false);
    const bool isInLesson = (inputs.lesson.running && !inputs.lesson.isMenu) || inputs.lesson.isAwaited;
    const bool isForLesson = isInLesson || snapshots.restoredFor == SnapshotAsker::lesson;
    if (!isGroundReset && !isForLesson && !isSameFlight)
        controls.flightFreeze.Switch(true);
    malfunctions.ResyncMalfunctions();
}

// The pages that were open when the snapshot was taken stay. Dialogs asked about another moment, and close.
void CIOS::TakeRestoredPanels()
{
    if (inputs.restoreKeptPanels && display.IsDialogOpen())
        return pages.ForgetPage();
    display.CloseDialogs();
    entry.Reset();
    activeCommand = commandNone;
    VARE_PANEL* tabs = tabStrip.Shown();
    if (!tabs)
        return;
    for (VARE_PANEL* panel : { tabs, SimControlPages::GetVisibleSimControlPage() }) {
        if (!panel)
            continue;
        BringWindowToTop(panel->window);
        if (!FindEntry(display.openPanels, panel->name))
            display.openPanels.push_back({ panel->name, commandSimControl });
    }
    display.SetSimControlPagesModal(true);
    pages.ForgetPage(); // or closing it would apply the values from before
}
