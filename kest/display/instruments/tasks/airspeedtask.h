#pragma once

#include "kest/display/host/task.h"
#include "kest/display/instruments/tapes/airspeed.h"

class AirspeedTask : public PictureTask {
public:
    bool Init() override;
    void Restart() override;
    void Input() override;
    void Run() override;
    void Output() override { }

private:
    AirspeedVector vector;
    AirspeedTape tape;
    AirspeedPointer pointer;
};

extern AirspeedTask airspeedTask;
