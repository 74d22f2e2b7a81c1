#include "kest/display/host/frametasks.h"

#include "kest/display/draw/device.h"

FrameBeginTask frameBeginTask;
FrameEndTask frameEndTask;

void FrameBeginTask::Run()
{
    DisplayDevice::Instance().BeginFrame();
    runCount++;
}

static int64_t Microseconds()
{
    LARGE_INTEGER now, frequency;
    QueryPerformanceCounter(&now);
    QueryPerformanceFrequency(&frequency);
    return now.QuadPart * 1000000 / frequency.QuadPart;
}

void FrameEndTask::Run()
{
    const int64_t begin = Microseconds();
    DisplayDevice::Instance().EndFrame();
    takesLong = Microseconds() - begin > 1000;
    runCount++;
}
