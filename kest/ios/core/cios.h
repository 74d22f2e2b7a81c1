// The instructor station. It owns the shared records and the parts of the station, and runs these in order.
#pragma once

#include "kest/ios/core/buttons.h"
#include "kest/ios/core/paneldisplay.h"
#include "kest/ios/malfunctions/malfunctionpage.h"
#include "kest/ios/malfunctions/malfunctions.h"
#include "kest/ios/pages/entrydialogs.h"
#include "kest/ios/pages/pckeyboard.h"
#include "kest/ios/pages/quantitypages.h"
#include "kest/ios/pages/runwayentry.h"
#include "kest/ios/pages/simcontrolpages.h"
#include "kest/ios/pages/switchpages.h"
#include "kest/ios/pages/valueentry.h"
#include "kest/ios/snapshots/filebrowser.h"
#include "kest/ios/snapshots/groundreset.h"
#include "kest/ios/snapshots/quickslots.h"
#include "kest/ios/snapshots/snapshotpanel.h"
#include "kest/ios/toolbar/freezemenu.h"
#include "kest/ios/toolbar/groundservices.h"
#include "kest/ios/toolbar/navigation.h"
#include "kest/ios/toolbar/quicksetup.h"
#include "kest/ios/toolbar/toolbar.h"
#include "kest/ios/windows/deltapanels.h"
#include "kest/ios/windows/dialoghooks.h"
#include "kest/ios/windows/windowservices.h"
#include "kest/main/core/csnapmodule.h"
#include "kest/main/windows/vare/core/cibscont.h"

// Where the aircraft is to go. What is left at noValue or noAltitude stays as it is.
struct RepositionTarget {
    double latitude = noValue, longitude = noValue, altitude = noAltitude;
    double heading = noValue, speed = noValue; // magnetic; indicated, 0 on the ground
};

class CIOS : public CSnapModule, public CIBSReceiver {
public:
    explicit CIOS(const char* name);
    ~CIOS() override;
    static CIOS& Instance(); // for callbacks that bring no object

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;
    void Snap(SnapFields& fields) override;

    bool OnHotspot(const char* hotspot) override; // the mouse button goes down on it
    bool OnPanel(const char* hotspot, const char* panel) override; // the button comes up again: a click
    int ExecuteCommand(int number);

    // For other modules; see deltapanels.h.
    static void ShowDeltaPanel(int action, bool held, int mode, DeltaBinding* binding, Text reference);
    static void ShowDeltaKnobPanel(int action, bool held, int knobs, DeltaBinding* binding, Text reference);

    void RequestReposition(const RepositionTarget& target, int frames = pulseFrames);
    void RequestLoad(const std::string& folder, const std::string& file, int frames = 2); // loads only once
    void RequestChosenLoad(const std::string& folder, const std::string& file, int frames);
    void RequestSave(const std::string& folder, const std::string& file, int frames = 2); // saves only once

    IOSInterface published;
    IOSConfiguration config;
    IOSInputs inputs;
    IOSControls controls;
    ButtonRegistry buttons;
    Countdowns countdown;
    Switches switches;
    EntryState entry;
    KeyPresses keys;
    HostSlots host;
    int activeCommand = commandNone;
    bool isClicked = false; // a hotspot, in this frame
    int pressCountdown = 0; // 1 in the frame in which a hotspot goes down

    // Stands before the parts: each takes from here the references that it names; see stationpart.h.
    const StationMembers members { config, config.items, inputs, published, controls, buttons, countdown,
        switches, entry, keys, host, activeCommand, display, pages, valueEntry, dialogs, keyboard, runways,
        quantityPages, switchPages, toolbar, quickSetup, services, malfunctions, armDialog, malfunctionPage,
        snapshots, quickSlots, browser, hooks, *this };

    PanelDisplay display { members };
    SimControlPages pages { members };
    ValueEntry valueEntry { members };
    EntryDialogs dialogs { members };
    PcKeyboard keyboard { members };
    RunwayEntry runways { members };
    QuantityPages quantityPages { members };
    SwitchPages switchPages { members };
    Toolbar toolbar { members };
    QuickSetup quickSetup { members };
    GroundServices services { members };
    FreezeMenu freezeMenu { members };
    Navigation navigation { members };
    Malfunctions malfunctions { members };
    ArmDialog armDialog { members };
    MalfunctionPage malfunctionPage { members };
    SnapshotPanel snapshots { members };
    QuickSlots quickSlots { members };
    GroundReset groundReset { members };
    FileBrowser browser { members };
    DeltaPanel delta { members };
    DeltaKnobPanel deltaKnobs { members };
    DialogHooks hooks { members };
    WindowServices windowServices { members };

private:
    // cios.cpp
    void LoadConfiguration();
    void Init();
    void Step();
    void Stop();

    void CopyInputs(); // inputs.cpp
    void RegisterButtons(); // registration.cpp
    void PublishState(); // publisher.cpp

    // hostcalls.cpp
    void TakeHostCalls();
    void AnswerHost() const;

    // executor.cpp
    bool ActivatePanel(const char* panel);
    bool AnswerGroundReset(const char* hotspot);
    void OnExitKey();
    bool ExecuteSnapshotCommand(int number);
    bool ExecuteMalfunctionCommand(int number);
    bool ExecuteWindowCommand(int number);

    // updateui.cpp
    void UpdateUi();
    bool AttendToBox();
    bool DispatchMessageBoxAnswer(); // false without a threaded box
    void UpdateLessonTrainer();
    void UpdateRunwayStart();
    void TakeWindowKeys();
    void UpdatePages();
    void UpdateStartSnapshots();
    void ResetGroundForLesson();
    void WatchLayoutName();
    void OnSnapshotRestored();
    void TakeRestoredPanels();

    // For what happens once after each start of the simulation.
    struct {
        bool isFirstPublication = true, isFirstFrame = true;
        bool hasReadStartAirport = false, hasOpenedPages = false;
        int frames = 0; // counted until the start's last snapshot
        bool isLoading = false; // default_startup.snp, a site's own start
    } start;
    bool boxWasRunning = false, wasRestored = false; // in the frame before
    bool isRestored = false; // a snapshot has come that the station hasn't dealt with yet
    bool isResetByLesson = false; // until the ground reset's snapshot has come
    int keyNumber = 0; // of the on-screen key clicked last
    std::string watchedLayoutName;
};
