#include "tests/kest/display/gallery/approach.h"
#include "tests/kest/display/gallery/gallery.h"

static auto Attitude(float pitch, float roll, float slip = 0)
{
    return [=](Instruments& pfd) {
        pfd.ahrs.pitch = pitch;
        pfd.ahrs.roll = roll;
        pfd.ahrs.lateralAcceleration = slip;
    };
}

static auto Commands(bool engaged, double pitch, double roll)
{
    return [=](Instruments& pfd) {
        pfd.autopilot.displayFlag = 1;
        pfd.autopilot.commandActive = engaged;
        pfd.autopilot.pitchCommand = pitch;
        pfd.autopilot.rollCommand = roll;
        pfd.Run(100);
    };
}

static const Scenes scenes {
    { "attitude-level", Attitude(0, 0) },
    { "attitude-climbing-turn", Attitude(7.5f, 25) },
    { "attitude-up-45", Attitude(45, 0) },
    { "attitude-up-70", Attitude(70, -10) },
    { "attitude-up-90", Attitude(90, 0) },
    { "attitude-down-45", Attitude(-45, 0) },
    { "attitude-down-70", Attitude(-70, 10) },
    { "attitude-down-90", Attitude(-90, 0) },
    { "attitude-inverted", Attitude(-5, 170) },
    { "attitude-full-slip", Attitude(2, -45, 0.5f) },
    { "attitude-slip-lost", [](Instruments& pfd) { pfd.ahrs.lateralAccelerationStatus = StatusFailed; } },
    { "attitude-lost", [](Instruments& pfd) { pfd.ahrs.pitchStatus = StatusFailed; } },
    { "attitude-wings", Attitude(3, 0),
        { .options = [] { systemSetup.SetDeltaOption(ReferenceSymbol::wings); } } },
    { "attitude-bars-autopilot", Commands(true, 0, 0) },
    { "attitude-bars-by-hand", Commands(false, -6, -15) },

    { "ils-centred", [](Instruments& pfd) { Approach(pfd, 0, 0); } },
    { "ils-pegged", [](Instruments& pfd) { Approach(pfd, 1.4, -1.4); } },
    { "ils-lost", [](Instruments& pfd) { Approach(pfd, 0, 0).SetSignals(StatusFailed); } },
    { "ils-back-course", [](Instruments& pfd) { Approach(pfd, 0.5, 0).hsi.backCourse = true; } },
    { "ils-diamonds", [](Instruments& pfd) { Approach(pfd, -0.5, 1.2); }, { "Lancair Kit", Model::legacy } },
};
