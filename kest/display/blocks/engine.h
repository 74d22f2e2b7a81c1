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

// Also reads "PFD_ENGINE_RIGHT_DATA".
class EngineClient : public TypedClient<EngineData> {
public:
    explicit EngineClient(const char* name = "PFD_ENGINE_DATA")
        : TypedClient(name, 3.0f)
    {
    }

    // None of these throws: a stale block gives 0 with a status that is not valid.
    StatusValue9 GetRecord0() const { return FreshRecord(record.manifoldPressure); }
    StatusValue9 GetRecord1() const { return FreshRecord(record.oilPressure); }
    StatusValue9 GetRecord2() const { return FreshRecord(record.fuelFlow); }
    StatusValue9 GetRecord3() const { return FreshRecord(record.rpm); }
    StatusValue9 GetPercentPowerRecord() const { return FreshRecord(record.percentPower); }
    StatusValue9 GetAirTempRecord() const { return FreshRecord(record.airTemp); }
    StatusValue9 GetTorqueRecord() const { return FreshRecord(record.torque, StatusFailed); }
    StatusValue9 GetRecordB() const { return FreshRecord(record.gasGeneratorSpeed); }
    StatusValue9 GetPropellerSpeedRecord() const { return FreshRecord(record.propellerSpeed); }
    StatusValue9 GetTurbineTempRecord() const { return FreshRecord(record.turbineTemp); }
    StatusValue9 GetRecordC() const { return FreshRecord(record.busVoltage1); }
    StatusValue9 GetBusVoltage2Record() const { return FreshRecord(record.busVoltage2); }

    // The torque calibration of the data unit, which has channels 1 and 2.
    bool IsCalibrationMode() const
    {
        return IsStatusValid(FreshStatus(record.discreteA.status)) && !(record.discreteA.value & 0x180);
    }
    bool IsStatusWordBValid() const { return IsStatusValid(FreshStatus(record.discreteB.status)); }
    bool IsHighCalibrated(int channel) const { return record.discreteB.value >> (channel == 1 ? 6 : 15) & 1; }
    bool IsLowCalibrated(int channel) const { return record.discreteB.value >> (channel == 1 ? 5 : 14) & 1; }
};

// Reads "PFD_FUEL_DATA_LEFT" or "PFD_FUEL_DATA_RIGHT".
class FuelClient : public TypedClient<FuelData> {
public:
    explicit FuelClient(const char* name)
        : TypedClient(name, 3.0f)
    {
    }

    StatusValue9 GetRecordA() const { return FreshRecord(record.quantity); }
};
