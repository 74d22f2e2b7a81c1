// The blocks of the engines and the fuel tanks.
#pragma once

#include "kest/display/blocks/blockclient.h"

struct [[gnu::packed]] EngineData {
    uint32_t sequence = 0;
    StatusValue9 manifoldPressure;
    StatusValue9 oilPressure;
    StatusValue9 fuelFlow;
    StatusValue9 rpm;
    StatusValue9 percentPower;
    StatusValue9 airTemp;
    StatusValue9 torque; // percent
    StatusValue9 gasGeneratorSpeed; // percent
    StatusValue9 propellerSpeed; // percent
    StatusValue9 turbineTemp;
    StatusValue9 busVoltage1, busVoltage2;
    StatusValue5 discreteA, discreteB;
};
static_assert(sizeof(EngineData) == 122);

struct [[gnu::packed]] FuelData {
    uint32_t sequence = 0;
    StatusValue9 quantity;
    uint8_t frame[9] = { 0, 0, 0, 0, 0x40 }; // as received; the fifth byte holds the flags
};
static_assert(sizeof(FuelData) == 22);

// Also of "PFD_ENGINE_RIGHT_DATA".
class EngineClient : public TypedClient<EngineData> {
public:
    explicit EngineClient(const char* name = "PFD_ENGINE_DATA")
        : TypedClient(name, 3.0f)
    {
    }
};

// Of "PFD_FUEL_DATA_LEFT" or "PFD_FUEL_DATA_RIGHT".
class FuelClient : public TypedClient<FuelData> {
public:
    explicit FuelClient(const char* name)
        : TypedClient(name, 3.0f)
    {
    }
};
