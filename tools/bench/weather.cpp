// The weather receiver with the starter weather.
#include "tools/bench/bench.h"

#include "kest/blocks/app.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwmfd.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/models/weather/csxmradio.h"

#include <utility>

static Bench::Area weather("Weather receiver", [] {
    CRtx executive;
    CSXMRADIO receiver("CSXMRADIO@bench");
    AppInterface application;
    IOSInterface instructor;
    EnvOutput air;
    MfdLinkBlock display;
    application.dataFolder = STARTER_PANELS "/..";
    const COptionFile optionsBefore = OptionsDat;
    OptionsDat.Load(application.dataFolder);
    const SharedDataTable before = std::exchange(
        SharedData, { .GAPP = &application, .GIOS = &instructor, .GSENV = &air, .GSHWMFD = &display });

    Bench::Measure(
        "all products loaded and refreshed", [] { CRtx::Execute(RtxMode::Initialise, 0.1, false); });
    // Who is there? Switch the service on. Take channel 235.
    for (std::initializer_list<uint8_t> command :
        { std::initializer_list<uint8_t> { 0 }, { 16, 0, 0, 1 }, { 74, 16, 235 } }) {
        std::ranges::copy(command, display.weatherCommands.begin());
        display.weatherCommandsLength = int32_t(command.size());
        CRtx::Execute(RtxMode::Step, 0.1, false);
    }
    Bench::Measure("1,000 frames of the cycle", [] {
        for (int frame = 0; frame < 1000; frame++)
            CRtx::Execute(RtxMode::Step, 0.1, false);
    });
    SharedData = before;
    OptionsDat = optionsBefore;
});
