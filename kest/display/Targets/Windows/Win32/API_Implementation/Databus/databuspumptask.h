// Moves the traffic between the driver's ports and the dual-port memory.
#pragma once

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/dualportlist.h"
#include "kest/display/host/task.h"

class DatabusPumpTask : public DeviceTask {
public:
    bool Init() override;
    void Run() override;
    void Input() override;
    void Output() override;

private:
    DualPortList inputs, commands;
};

extern DatabusPumpTask databusPumpTask;
