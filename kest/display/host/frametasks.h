// The first and the last task of those that draw: between the two, one picture is made.
#pragma once

#include "kest/display/host/task.h"

// Neither has blocks or ports.
class FrameTask : public Task {
public:
    bool Init() override { return true; }
    void Input() override { }
    void Output() override { }
};

class FrameBeginTask : public FrameTask {
public:
    void Run() override;
};

class FrameEndTask : public FrameTask {
public:
    void Run() override;
};

extern FrameBeginTask frameBeginTask;
extern FrameEndTask frameEndTask;
