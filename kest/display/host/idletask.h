// A task that does nothing, and the base of those that need only some of the steps.
#pragma once

#include "kest/display/host/task.h"

class IdleTask : public Task {
public:
    bool Init() override { return true; }
    void Run() override { }
    void Input() override { }
    void Output() override { }
};
