// Draws the engine column, and tells from the gas generator's speed when a turbine is starting.
#pragma once

#include "kest/display/host/task.h"
#include "kest/display/instruments/engine/enginedisplay.h"

class EngineDisplayTask : public PictureTask {
public:
    bool Init() override;
    void Restart() override;
    void Input() override;
    void Run() override;
    void Output() override { }

private:
    void DetectStart(double speed);
    double UpdateTrend(double speed);

    static constexpr int samplesASecond = 20;
    std::array<double, samplesASecond> history {};
    int oldest = 0;
    bool rising = false;
    bool first = true;

    EngineDisplay display;
};

extern EngineDisplayTask engineDisplayTask;
