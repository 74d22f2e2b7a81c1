// Every control of the station. registration.cpp says which hotspots work them.
#pragma once

#include "kest/ios/core/control.h"

#include <array>

// The keys of the dialog that arms a malfunction.
struct ArmControls {
    IOSControl speed, speedAtLeast, speedAtMost;
    IOSControl altitude, altitudeAtLeast, altitudeAtMost, feet, metres;
    IOSControl time, timeAtLeast, minutes, seconds;
};

enum ExitFace { exitFaceAsking, exitFaceInLesson, exitFaceOnRunway, exitFaceLeaving, exitFaceMenu = 5 };
constexpr int runwayExitFaceMenu = 0; // on the toolbar for a start on the runway
constexpr int doorFaceList = 2; // of the doors' key, where it opens their list

struct IOSControls {
    // The toolbar.
    IOSControl engineStart, toga, engineFailure, groundReset, previousWaypoint, nextWaypoint;
    IOSControl totalFreeze, positionFreeze, altitudeFreeze, flightFreeze, fuelFreeze, freezeMenu;
    IOSControl timesTen, timesThree;
    IOSControl reposition, saveFlightPlan, help, exit;
    IOSControl freePlay, pause, pauseOneShot, skip, repeat, replay;

    // The pages.
    std::array<IOSControl, 6> tabs;
    IOSControl externalPower, externalPowerAc, externalPowerDc, externalAir, onJacks;
    IOSControl quickEngineStart, apuStart, irsAlign;
    IOSControl flightControlsAuto, flightControlsManual, autoControlYes, autoControlNo, ilsAutoOn, ilsAutoOff;
    IOSControl tooltips, keyboard, mcp, defaultAirport;
    IOSControl navaidReposition, runwayReposition, approach;

    // The aircraft's systems. Doors and resets take turns on the same keys. Snapshots keep all 15 doors.
    IOSControl doorMenu, systemReset, setAll, setMaximum;
    std::array<IOSControl, 15> doors, resetSystems, systemKeys;

    IOSControl malfunctionSet, malfunctionReset, malfunctionResetAll, malfunctionArm;
    ArmControls arm;

    IOSControl snapshot, snapRestoreSimulation, slotsCancel;
    std::array<IOSControl, 5> slots;
    IOSControl browserAdd, browserDelete, directoryUp;
};
