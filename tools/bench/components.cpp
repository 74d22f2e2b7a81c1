// One frame of the autopilot laws, and one of the aircraft systems.
#include "tools/bench/bench.h"

#include "kest/components/guidance/autopilotlaws.h"
#include "kest/components/systems/electrical.h"
#include "kest/components/systems/engine.h"
#include "kest/components/systems/pressure.h"

static Bench::Area components("Component library", [] {
    AutopilotLaws laws;
    laws.Init(0.1);
    Bench::Measure("all autopilot laws", [&] {
        const AutopilotLaws::PathInput path = { 500, 150, 3 };
        double pitch = laws.AltitudeCaptureLaw(false, true, 4000, 3800, path);
        pitch += laws.SpeedOnPitchLaw(false, { .speed = 150, .targetSpeed = 145, .dt = 0.1 }, path);
        pitch += laws.AltitudeHoldLaw(false, true, 0.1, 3, 150);
        laws.PitchLaw(false, { .command = pitch, .pitch = 3, .speed = 150, .engage = true });
        const double bank
            = laws.HeadingLaw(false, { .wanted = 90, .present = 80 }, 25, GuidanceLaws::shortWay)
            + laws.CourseLaw(false, { { 20, 0 }, 2, 10, 25, 150 });
        laws.RollLaw(false, { bank, 10, 25, 1, true });
    });

    BatteryModel battery;
    PressurisedVolume cabin;
    cabin.Init({ 0.1, 0.0765, 500, 14.696, 530, 0.01, 0.01, 30, 4 });
    EngineCoreModel engine { .heatingGain = 1, .coolingAtRest = 0.2 };
    engine.Init({ 0.1, 25, 30, 0, 100, 20, 14.72, 300 });
    Bench::Measure("battery, cabin and engine core", [&] {
        battery.Update(-20, 15, 0.001);
        cabin.Update({ 0.5, 16, 530 }, { 0.3, 10, 480 }, 530);
        engine.Update({ 518.688, 14.7, 14.7, true, true, true, 120 });
    });
});
