// Runs the simulation's modules for 100 frames, without windows, and lists them with their calls.
#include "kest/main/core/coptions.h"
#include "kest/main/core/crtx.h"

#include <cstdio>
#include <layertest.h>

int main()
{
    constexpr int frames = 100;
    Layer::StopClock();
    OptionsDat.Set("KRD7300", "DISABLE", "1"); // the flight display has windows and files of its own
    bool started = CRtx::Execute(RtxMode::Initialise, 0.1, false);
    for (int frame = 0; started && frame < frames; frame++) {
        Layer::Advance(100);
        CRtx::Execute(RtxMode::Step, 0.1, false);
    }
    CRtx::Execute(RtxMode::Shutdown, 0.1, false);

    for (int i = 1; i <= CRtx::GetModuleCount(); i++) {
        const char* name = CRtx::GetModuleName(i);
        printf("%2d  %-32s %4d calls\n", i, name, CRtx::GetModuleCalls(name));
    }
    printf("average frame period %g ms\n", CRtx::GetAverageFramePeriod());
    return started ? 0 : 1;
}
