// The multi-function display's link, and its map with a long route and the radar.
#include "tools/bench/bench.h"

#include "kest/blocks/app.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/saero.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/blocks/shwpfd.h"
#include "kest/links/mfd/cshwmfd.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/models/weather/csxmradio.h"

#include <utility>

static Bench::Area mfd("Multi-function display", [] {
    AppInterface application;
    IOSInterface instructor;
    AeroOutput aircraft;
    EnvOutput air { .latitude = 38, .longitude = -121 };
    ControlHeadBlock head;
    PfdLinkBlock flightDisplay;
    CIO_MFD bezel;
    CRtx executive;
    CSXMRADIO receiver("CSXMRADIO@bench");
    CSHWMFD link("CSHWMFD@bench", bezel);
    application.dataFolder = STARTER_PANELS "/..";
    const COptionFile optionsBefore = OptionsDat;
    OptionsDat.Load(application.dataFolder);
    const SharedDataTable before = std::exchange(SharedData,
        { .GRTX = &CRtx::initRunning,
            .GAPP = &application,
            .GIOS = &instructor,
            .GSAERO = &aircraft,
            .GSENV = &air,
            .GSXMRADIO = &receiver.published,
            .GSHWCONTROL = &head,
            .GSHWPFD = &flightDisplay,
            .GSHWMFD = &link.published });
    for (int i = 50; i-- > 0;)
        head.flightPlan.AppendWaypoint(
            { .latitude = 38 + i * 0.03, .longitude = -121 + i % 2 * 0.1, .identifier = "ALTAM" });
    head.flightPlan.AppendRoute(
        { .flags = flightPlanValid | flightPlanTransmit, .toIndex = 1, .waypointCount = 50 });

    auto frame = [] { CRtx::Execute(RtxMode::Step, 0.1, false); };
    CRtx::Execute(RtxMode::Initialise, 0.1, false);
    for (int i = 0; i < 400; i++)
        frame();
    Bench::Measure("a frame with 50 waypoints, unseen", frame);
    bezel.displayWindow = CreateWindowExA(
        0, "STATIC", "", WS_POPUP | WS_VISIBLE, 0, 0, 560, 420, nullptr, nullptr, nullptr, nullptr);
    Bench::Measure("a frame in which nothing changes", frame);
    air.trueTrack = 1;
    frame();
    Bench::Measure("a frame with the map, route and radar drawn",
        [&] { air.trueTrack = fmod(air.trueTrack + 1, 180), frame(); });
    CRtx::Execute(RtxMode::Shutdown, 0.1, false);
    DestroyWindow(bezel.displayWindow);
    SharedData = before;
    OptionsDat = optionsBefore;
});
