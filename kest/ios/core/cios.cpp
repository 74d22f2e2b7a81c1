#include "kest/ios/core/cios.h"

#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

#include <utility>

static CIOS* instance;

CIOS::CIOS(const char* name)
    : CSnapModule(name)
    , CIBSReceiver(nullptr)
{
    instance = this;
}

CIOS::~CIOS() { instance = nullptr; }

CIOS& CIOS::Instance() { return *instance; }

void CIOS::PreRun()
{
    if (*SharedData.GRTX)
        LoadConfiguration();
    CopyInputs();
}

bool CIOS::Run(RtxMode mode, double dt)
{
    inputs.dt = dt;
    if (mode == RtxMode::Initialise)
        Init();
    if (mode == RtxMode::Step)
        Step();
    if (mode == RtxMode::Shutdown)
        Stop();
    return true;
}

// A host may stop the simulation and run it again: nothing of the run before is left then.
void CIOS::LoadConfiguration()
{
    published = {};
    config = {};
    inputs = {};
    controls = {};
    countdown = {};
    switches = {};
    start = {};
    runways.FollowRestore("");

    config.ReadOptions();
    malfunctions.LoadMalfunctions();
    config.ReadFuelTanks();
    config.ReadHydraulics();
    config.ReadDoors();
    config.ReadResetSystems();
    config.ReadControls();
    config.ReadToolbars();
    quantityPages.Start();
    switchPages.DoorPage(doorsPrepare);
    switchPages.SystemResetPage(resetsPrepare);
    PublishState();
    published.isStarting = true;
}

void CIOS::Init()
{
    keys.Start(inputs.mainWindow);
    keyboard.Start();
    display.Start();
    // The malfunctions' list is filled before its page is first shown.
    IBIScreatePanelWindow(malfunctionsPage.Find(), panelSystem.instance, panelSystem.mainWindow, false);

    activeCommand = commandNone;
    entry.Reset();
    switches.autoFlightControls = InitialOf(config.items.flightControl) != 0;
    switches.manualFlightControls = switches.malfunctionFlightControls = !switches.autoFlightControls;
    switches.ilsAutoTune = InitialOf(config.items.ilsAutoTuning) != 0;

    dialogs.Start();
    quickSetup.Start();
    quickSlots.Start();
    RegisterButtons();
    pages.Start();
    toolbar.RefreshToolbar();
    malfunctionPage.HandleMalfunctionPage(malfunctionsOpen, malfunctionsPage.Find());
}

void CIOS::Step()
{
    navigation.UpdateNavigatorAutoHide();
    UpdateUi();
    buttons.UpdateButtons();
    toolbar.HoldDisabledKeys();
    PublishState();
    AnswerHost();
    pressCountdown = std::max(pressCountdown - 1, 0);
    published.isAnswering = std::exchange(isClicked, false);
}

void CIOS::Stop()
{
    buttons.Clear();
    malfunctionPage.HandleMalfunctionPage(malfunctionsRelease);
    display.Stop();
    toolbar.FreeToolbar();
    keyboard.Stop();
    keys.Stop();
}

void CIOS::RequestLoad(const std::string& folder, const std::string& file, int frames)
{
    published.snapshotFolder = folder;
    published.snapshotFile = file;
    published.isChosenSnapshot = false;
    countdown.snapshotLoad = frames;
}

void CIOS::RequestChosenLoad(const std::string& folder, const std::string& file, int frames)
{
    RequestLoad(folder, file, frames);
    published.isChosenSnapshot = true;
}

void CIOS::RequestSave(const std::string& folder, const std::string& file, int frames)
{
    published.snapshotFolder = folder;
    published.snapshotFile = file;
    countdown.snapshotSave = frames;
    runways.FollowSave(folder + "\\" + file);
}

void CIOS::ShowDeltaPanel(int action, bool held, int mode, DeltaBinding* binding, Text reference)
{
    Instance().delta.HandleDeltaPanel(action, held, mode, binding, reference);
}

void CIOS::ShowDeltaKnobPanel(int action, bool held, int knobs, DeltaBinding* binding, Text reference)
{
    Instance().deltaKnobs.HandleDeltaKnobPanel(action, held, knobs, binding, reference);
}
