// Callbacks that tell a host program what the instructor decides. An empty one does nothing.
#pragma once

struct HostSlots {
    int CallHostSetState(int id, int value, int extra = 0) const
    {
        return setState ? setState(id, value, extra) : 0;
    }
    int CallHostSetValue(int id, double a, double b = 0) const { return setValue ? setValue(id, a, b) : 0; }
    int CallHostNotify(int id, int flag) const { return notify ? notify(id, flag) : 0; }
    int CallHostSetString(int id, const char* text, int extra = 0) const
    {
        return setString ? setString(id, text, extra) : 0;
    }
    int CallHostQuery(int id, int a, int b, char* buffer, int size) const
    {
        return query ? query(id, a, b, buffer, size) : 0;
    }
    int CallHostCommand(int id, int a, int b, int c, double d, double e = 0) const
    {
        return command ? command(id, a, b, c, d, e) : 0;
    }
    int CallHostLookup(const char* text, void* record) const { return lookup ? lookup(text, record) : -1; }

    int (*setState)(int id, int value, int extra) = nullptr;
    int (*setValue)(int id, double a, double b) = nullptr;
    int (*notify)(int id, int flag) = nullptr;
    int (*setString)(int id, const char* text, int extra) = nullptr;
    int (*query)(int id, int a, int b, char* buffer, int size) = nullptr;
    int (*command)(int id, int a, int b, int c, double d, double e) = nullptr;
    int (*lookup)(const char* text, void* record) = nullptr;
};

enum HostId {
    hostIdSnapshotSave = 9,
    hostIdPositionFreeze = 24, // the total freeze too
    hostIdFlightFreeze = 23,
    hostIdAltitudeFreeze = 25,
    hostIdFuelFreeze = 27,
    hostIdPressure = 41,
    hostIdSnapshotFolder = 167,
    hostIdSnapshotFile = 168,
    hostIdSnapshotLoad = 169,
    hostIdFirstHydraulic = 204,
    hostIdSystemReset = 240,
    hostIdFirstDoor = 270,
    hostIdAcceleration = 393,
    hostIdFirstTank = 400,
    hostIdPowerDc = 410,
    hostIdPowerAc = 411,
    hostIdQuickEngineStart = 413,
    hostIdOnJacks = 417,
    hostIdApuStart = 502,
    hostIdIrsAlign = 503,
    hostIdFirstWeight = 504, // gross, zero fuel, fuel
};
