// The first and the last task of those that draw: between the two, one picture is made.
#pragma once

#include "kest/display/host/task.h"

class FrameTask : public PictureTask {
public:
    bool Init() override { return true; }
    void Input() override { }
    void Output() override { }
};

class FrameBeginTask : public FrameTask {
public:
    void Run() override;
};

// Pictures that take long, as changing ones do on a real screen, are left to the rate group's own thread.
class FrameEndTask : public FrameTask {
public:
    void Run() override;
    CycleNeed GetNeed() const override { return takesLong ? CycleNeed::OwnThread : CycleNeed::OnTime; }

private:
    std::atomic<bool> takesLong = false; // the last one did
};

extern FrameBeginTask frameBeginTask;
extern FrameEndTask frameEndTask;
