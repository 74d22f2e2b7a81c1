// What the instructor station publishes: the instructor's decisions, which every other module reads.
// Snapshots rely on these types.
#pragma once

#include "kest/components/nav/novalue.h"

#include <array>
#include <cstdint>
#include <string>

// An option of the instructor station: a button, a value, a door, a tank.
struct IOSItem {
    std::string name, description;
    bool visible = false, enable = false;
    std::string initial;
    double minimum = -9999, maximum = -9999; // no limit
    int32_t type = 1, unit = 0;
    std::string unitText;
    double factor = 0; // from the model's unit to the one shown
};

// When an armed malfunction sets itself.
struct ArmCondition {
    bool enabled = false;
    bool atLeast = true; // else at most
    std::string value = "0"; // as the instructor typed it
    bool knots = true; // else Mach
    bool feet = true; // else metres
    bool minutes = false; // else seconds
    double elapsed = 0; // seconds armed
};

enum MalfunctionState : int32_t { malfunctionOff, malfunctionSet, malfunctionArmed };

struct MalfunctionEntry {
    int32_t state = malfunctionOff;
    bool visible = false;
    std::string identifier; // empty for a chapter
    std::string description, chapter;
    ArmCondition speed, altitude, time;
    int32_t index = 0; // its own place in the table
    bool open = false; // a chapter that shows its entries
    bool isChapter = false;
};

struct IOSInterface {
    // A module looks its malfunctions up once and keeps the index. An unknown name gets the table's last
    // entry, which is never set.
    int GetMalfunctionIndex(const char* name) const;
    bool IsMalfunction(int index) const;
    bool IsMalfunctionArmed(int index) const;
    int GetDoorIndex(const char* name) const;
    bool IsDoorClosed(int index) const;
    int GetSystemResetIndex(const char* name) const;
    bool IsSystemReset(int index) const;

    const MalfunctionEntry* malfunctions = &noMalfunction;
    int32_t malfunctionCount = 1;
    bool malfunctionsLoaded = false, malfunctionChanged = false;

    // Freezes and acceleration.
    bool altitudeFreeze = false, flightFreeze = false, fuelFreeze = false, positionFreeze = false,
         totalFreeze = false;
    bool accelerating = false;
    int32_t accelerationFactor = 0;

    // A reposition. Values that stay as they are hold noValue or noAltitude.
    bool reposition = false, approachReposition = false;
    double repositionAltitude = noAltitude, repositionHeading = noValue, repositionLatitude = noValue,
           repositionLongitude = noValue, repositionSpeed = noValue;
    int32_t approachDistance = 0; // nm from the threshold
    bool groundReset = false, systemReset = false;
    bool nextWaypoint = false, previousWaypoint = false;

    std::string runwayIdent;
    double runwayElevation = 0, runwayLatitude = 0, runwayLongitude = 0;
    std::string runwayCopyIdent;
    double runwayCopyElevation = 0, runwayCopyLatitude = 0, runwayCopyLongitude = 0;
    std::string airportIdent;
    bool airportChanged = false;

    // Air at sea level, temperature as a deviation from the standard, and wind: at the surface, then aloft.
    double pressureMb = 1013.25, pressureInHg = 29.92, pressurePa = 101325;
    int32_t oatDeviationRounded = 0;
    double oatDeviation = 0, referenceTemperature = 0, oatAltitude = 0, oatTemperature = 0;
    std::array<int32_t, 6> windAltitude {}, windDirection {}, windSpeed {}; // ft, degrees, kt
    bool weatherChanged = false;

    // Weights, in the model's units; the flags are pulses after an entry.
    double grossWeight = 0, zeroFuelWeight = 0, fuelWeight = 0;
    bool grossWeightSet = false, zeroFuelWeightSet = false, fuelWeightSet = false, fuelChanged = false;
    std::array<double, 3> tankValues {};
    std::array<double, 10> fuelTanks {};
    std::array<double, 5> hydraulics {};
    bool hydraulicsChanged = false;

    bool isAnswering = false; // the station was clicked in this frame, and answers in the next one

    // Starting and flying.
    bool quickEngineStart = false, engineStartLatch = false, readyForTakeoff = false, takeoffStarted = false;
    bool toga = false, irsAlign = false, apuStart = false;
    bool ilsAutoTune = false, autoFlightControls = false, flightControlsOption = false, metricUnits = false;
    bool externalAir = false, externalPower = false, externalPowerAc = false, externalPowerDc = false;
    bool aircraftOnJacks = false;

    std::array<IOSItem, 15> doors, resetSystems;
    std::array<bool, 15> doorOpen {}, systemResetDone {};
    int32_t doorCount = 0, systemResetCount = 0;
    std::array<bool, 9> resetSystemFlags {};
    bool allDoorsOpen = false;

    std::string snapshotFolder, snapshotFile;
    bool snapshotLoad = false, snapshotSave = false; // pulses
    bool isChosenSnapshot = false; // the last load was a person's choice, not that of a reset or the like
    bool snapshotRestoreFlag = false; // the load leaves the panels as they are
    bool isGroundReset = false; // until its snapshot is loaded
    bool isStarting = false; // until the start's own snapshots are saved and loaded

    // The lesson's toolbar.
    bool lessonRepeat = false, lessonHelp = false, exitPrompt = false, lessonPauseOneShot = false,
         lessonSkip = false, lessonReplay = false, lessonPause = false, lessonFreezeReplay = false;
    std::string lessonText;

    bool exitRequest = false, exitToParent = false;
    double clock = 0;
    bool clockSet = false;
    bool tooltips = false, navigatorToggle = false, pageFlag = false;
    bool flightPlanSaved = false;
    std::string flightPlanPath;

private:
    static const MalfunctionEntry noMalfunction;
};
