#pragma once

#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/shell.h"
#include "kest/display/host/task.h"

// Takes the bezel's messages off the data bus and puts them into the ring buffer that the other tasks read.
class ShellTask : public DeviceTask {
public:
    bool Init() override;
    void Input() override;
    void Run() override;
    void Output() override;

private:
    int port = -1;
    BlockWriter<ShellData> ring;
};

extern ShellTask shellTask;
