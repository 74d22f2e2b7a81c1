// What goes out on the engine's channel: the fuel frames that have come in, or words for the engine monitor.
#pragma once

#include "kest/display/blocks/adc.h"
#include "kest/display/blocks/ahrs.h"
#include "kest/display/blocks/engine.h"
#include "kest/display/devices/arinc/fields.h"
#include "kest/display/host/task.h"

#include <array>

// Five ARINC words, each between two '$'. With all its bytes escaped a word takes ten.
class EngineMonitorLink {
public:
    bool Init();
    void Input();
    void Run();

private:
    void Send();
    void EncodeWord(uint32_t word);

    std::array<uint8_t, 56> buffer {};
    int length = 0;

    StatusValue9 percentPower, totalTemp, heading, pressureAltitude, densityAltitude;
    std::array<ArincBnrField, 5> fields;

    Adc1Client adc;
    EngineClient engine;
    Ahrs1Client ahrs;
};

class FuelLinkTask : public DeviceTask {
public:
    bool Init() override { return leftFuel.Open() && rightFuel.Open() && monitor.Init(); }
    void Run() override;
    void Input() override;
    void Output() override { }

private:
    EngineMonitorLink monitor;
    FuelClient leftFuel { "PFD_FUEL_DATA_LEFT" }, rightFuel { "PFD_FUEL_DATA_RIGHT" };
    bool isRightsTurn = false;
};

extern FuelLinkTask fuelLinkTask;
