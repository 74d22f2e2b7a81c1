// The commands of the station's buttons. While a page or a dialog is open, its command is the active one.
// Within a group the order stays: places in other tables are counted from the group's first command.
#pragma once

enum IOSCommand : int {
    commandNone = -1,

    commandExit = 1,
    commandExitYes,
    commandExitNo,

    commandSnapshot = 4,
    commandSnapshotLoad,
    commandSnapshotSave,
    commandSnapshotClose,
    commandFirstSlot = 8,
    commandLastSlot = 12,
    commandSlotsCancel,
    commandSlotsClose,

    commandSimControl = 15,
    commandSimControlOk,
    commandSimControlCancel,
    commandSimControlClose,
    commandKey = 19, // of an on-screen keyboard

    commandGrossWeight = 20,
    commandZeroFuelWeight,
    commandFuelWeight,
    commandWindAltitude = 23,
    commandWindDirectionAloft,
    commandWindSpeedAloft,
    commandSurfaceWindDirection,
    commandSurfaceWindSpeed,
    commandOatAltitude = 28,
    commandOatTemperature,
    commandTemperatureDeviation,
    commandPressureInHg = 31,
    commandPressureMb,
    commandPressureHpa,
    commandClock = 34,
    commandSystemRow, // a tank or a hydraulic system

    commandAirport = 36,
    commandPosition,
    commandRunway,
    commandRunwayOk,
    commandRunwayCancel,
    commandLandingRunway = 41,

    commandMalfunctionSet = 43,
    commandMalfunctionReset,
    commandMalfunctionResetAll,
    commandMalfunctionArm,

    commandDeltaClose = 47,
    commandFirstRocker,
    commandLastRocker = 53,

    commandGroundReset = 54,
    commandWebPage,
    commandNavigator,
    commandFuelTanks = 57,
    commandHydraulics,
    commandDoors,
    commandSystemReset,
    commandBrowserOk = 61,
    commandBrowserCancel,
    commandApproachDistance = 63,
};

constexpr bool IsAmong(int command, IOSCommand first, IOSCommand last)
{
    return command >= first && command <= last;
}

// What a dialog is asked to do: by the key that opens it, by its own keys, once a frame. 1 is airportOpen.
enum DialogMode : int { dialogOpen = 0, dialogFrame = 2, dialogOk, dialogCancel, dialogClose = 6 };
