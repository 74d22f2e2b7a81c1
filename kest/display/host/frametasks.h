// The first and the last task of those that draw: between the two, one picture is made.
#pragma once

#include "kest/display/host/idletask.h"

class FrameBeginTask : public IdleTask {
public:
    void Run() override;
};

class FrameEndTask : public IdleTask {
public:
    void Run() override;
};

extern FrameBeginTask frameBeginTask;
extern FrameEndTask frameEndTask;
