// The link to the flight display, with a full list of waypoints.
#include "tools/bench/bench.h"

#include "kest/blocks/shwcontrol.h"
#include "kest/links/pfd/cshwpfd.h"
#include "kest/main/core/shareddata.h"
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
