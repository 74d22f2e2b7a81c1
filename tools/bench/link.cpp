// The link to the flight display, with a full list of waypoints.
#include "tools/bench/bench.h"

#include "kest/blocks/shwcontrol.h"
#include "kest/display/blocks/ahrs.h"
#include "kest/display/instruments/models/headingbugmodel.h"
#include "tests/kest/links/closedloop.h"
#include "tests/kest/links/displaypeer.h"

static Bench::Area displayLink("Link to the flight display", [] {
    ControlHeadBlock pilot;
    for (int i = 0; i < 50; i++)
        pilot.flightPlan.AppendWaypoint({ .flags = flightPlanFix, .identifier = "ALTAM" });
    pilot.flightPlan.AppendRoute({ .flags = flightPlanTransmit, .waypointCount = 50 });
    const SharedDataTable before = SharedData;
    SharedData.GSHWCONTROL = &pilot;

    CRtx executive;
    CIO_PFD channel;
    DisplayPeer display;
    CSHWPFD link("CSHWPFD@bench", channel, display);
    link.Run(RtxMode::Initialise, 3600); // its worker never comes to a tick of its own
    Sleep(200);
    Bench::Measure("hook and tick, 50 waypoints", [&] {
        link.PreRun();
        link.Lock();
        link.Tick();
        link.Unlock();
        display.Receive();
    });
    link.Run(RtxMode::Shutdown, 0.1);
    SharedData = before;
});

// Named to run late, for it leaves the clock stopped.
static Bench::Area closedLoop("Whole loop through the display, simulated time", [] {
    ClosedLoop loop;
    Ahrs1Client shown;
    shown.Open();
    double pitch = 0, knob = 0, capture = 0;
    for (int phase = 0; phase < 100; phase += 10) {
        ClosedLoop::ShiftFrames(10);
        loop.Fly(3);
        capture = std::max(capture, loop.CaptureHigher());

        const int bug = headingBugModel.Get();
        loop.bezel.rightKnob += phase % 20 ? 1 : -1;
        knob = std::max(knob, loop.FlyUntil([&] { return headingBugModel.Get() != bug; }, 2));

        AhrsBlock steep = loop.attitude.published;
        steep.pitchDeg = 30;
        SharedData.GSNVAHRS = &steep;
        loop.FlyUntil([&] { return loop.sinceFrame % 10 == 9; }, 1); // the next frame publishes it
        pitch = std::max(pitch, loop.FlyUntil([&] { return shown.Read() && shown.record.pitch > 20; }, 2));
        SharedData.GSNVAHRS = &loop.attitude.published;
    }
    Bench::Report("pitch, to the display's block", pitch, "s");
    Bench::Report("knob, to the bug", knob, "s");
    Bench::Report("capture pulse, to the cleared rate", capture, "s");
});
