#include "kest/display/host/frametasks.h"

#include "kest/display/draw/device.h"

FrameBeginTask frameBeginTask;
FrameEndTask frameEndTask;

void FrameBeginTask::Run()
{
    DisplayDevice::Instance().BeginFrame();
    runCount++;
}

void FrameEndTask::Run()
{
    DisplayDevice::Instance().EndFrame();
    runCount++;
}
