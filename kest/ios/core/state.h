// The small records that all parts of the station share.
#pragma once

#include <array>
#include <string_view>

struct NdbAirport;

constexpr int pulseFrames = 1; // how long a request stands

struct WeightInput {
    double now = 0, minimum = 0, maximum = 0; // in the unit shown
};

// What the other modules published, as it was at the start of the frame.
struct IOSInputs {
    double dt = 0; // s

    HWND mainWindow = nullptr, hostWindow = nullptr;
    SIZE windowSize {}, layoutSize {};
    bool helpKey = false, doorCodeKey = false, systemResetCodeKey = false;

    const std::string* layoutName = nullptr; // the current one; null until there is one
    POINT mouse {};
    HWND mouseWindow = nullptr;
    int mouseKind = 0, mouseSource = 0; // see CIBSInterface

    double latitude = 0, longitude = 0;
    double altitude = 0, heightAboveGround = 0, fieldElevation = 0, indicatedAltitude = 0; // ft
    double airspeed = 0, mach = 0, heading = 0; // kt; magnetic
    bool onGround = true;
    bool airborne = false; // more than 10 ft above the ground
    bool attitudeFault = false; // one that a reset of the attitude unit ends
    bool engineRunning = false;
    bool engineHasRun = false; // since the start; from then on engineRunning stays, also after a restore
    WeightInput grossWeight, zeroFuelWeight, fuelWeight;
    double fuelPounds = 0;
    std::array<double, 10> tankQuantities {}; // in the unit shown
    bool allDoorsOpen = false;

    struct {
        bool exists = false;
        double latitude = 0, longitude = 0, heading = 0, altitude = 0, speed = 0;
    } nextWaypoint;
    double speedTarget = 0; // of the control head

    struct {
        bool running = false, isAwaited = false, isMenu = false, paused = false, helpOffered = false;
        bool canRepeat = false, canSkip = false, canReplay = false;
        bool controlsFlight = false; // with the values of the next line
        bool freeze = false, acceleration = false, groundReset = false, irsAlign = false, takeoff = false;
        bool restoresPanels = false; // brings back those that were open before the lesson
        bool locksToolbar = false, lockFreeze = false, lockAcceleration = false;
    } lesson;

    const NdbAirport* airport = nullptr; // the nearest; good for this frame only
    bool isAirportCertain = false; // a search has ended since the start

    bool restoreDone = false, saveDone = false;
    bool restoreKeptPanels = false; // the last restore was of the simulation only
    bool editorOpen = false, editing = false; // the layout editor
    POINT selectorOffset {};
    bool selectorActive = false;
};

// Frames for which a flag of the published block is still to be raised.
struct Countdowns {
    int reposition = 0, weather = 0, clock = 0;
    int grossWeight = 0, zeroFuelWeight = 0, fuelWeight = 0, fuel = 0, hydraulics = 0;
    int engineStart = 0, exitPrompt = 0, exit = 0, navigator = 0, airportChanged = 0, flightPlanSaved = 0;
    int malfunctionChanged = 0, malfunctionsLoaded = 0;
    int snapshotLoad = 0, snapshotSave = 0;
};

struct Switches {
    bool externalPower = false, externalPowerAc = false, externalPowerDc = false, externalAir = false;
    bool autoFlightControls = false, manualFlightControls = false, ilsAutoTune = false;
    bool malfunctionFreeze = false, malfunctionFlightControls = false;

    bool dialogFreeze = false; // the quick slots or the ground reset's dialog are open
    bool groundResetPending = false; // its snapshot was asked for and hasn't come yet
};

// Which field the instructor is typing into.
struct EntryState {
    void Begin(std::string_view name)
    {
        isChanged &= field == name;
        field = name;
    }
    void Forget() { Begin(""); }
    void Reset()
    {
        accepted = true;
        Forget();
    }

    std::string field; // being edited; empty for none
    bool isChanged = false; // its value isn't committed yet
    bool accepted = true; // the last commit; the tabs wait for it
};
