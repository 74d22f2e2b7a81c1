// Turns what comes on the engines' channels into the blocks of engines and tanks: the text lines of data
// units, or the frames of fuel probes, as the setup says.
#pragma once

#include "kest/display/devices/engine/fuelframes.h"
#include "kest/display/devices/engine/textparser.h"
#include "kest/display/host/task.h"

class EngineDataTask : public DeviceTask {
public:
    bool Init() override;
    void Restart() override;
    void Run() override;
    void Input() override;
    void Output() override;

private:
    Adc1Client airData;
    FuelFrameReceiver leftProbe, rightProbe;
    EngineTextParser leftUnit { airData }, rightUnit { airData };
    DataBlockAccessor leftEngine { sizeof(EngineData) }, rightEngine { sizeof(EngineData) };
    DataBlockAccessor leftTank { sizeof(FuelData) }, rightTank { sizeof(FuelData) };
};

extern EngineDataTask engineDataTask;
