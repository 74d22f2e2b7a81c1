#include "kest/blocks/app.h"
#include "kest/ios/core/cios.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/core/cibs.h"
#include "tools/bench/bench.h"

#include <layertest.h>

// With no module but the panels beside it: the aircraft stands still.
static Bench::Area station("Instructor station", [] {
    const SharedDataTable tableBefore = SharedData;
    const COptionFile optionsBefore = OptionsDat, userBefore = UserCfg;
    OptionsDat.LoadPath(PROGRAM_FOLDER "/data/options.dat");
    OptionsDat.Set("IOS_DEFAULT", "GROUNDRESETSNAPCOUNTER", "0");
    OptionsDat.Set("IOS_DEFAULTAIRPORT", "VISIBLE", "0"); // it would write its file
    UserCfg.LoadPath(PROGRAM_FOLDER "/user.cfg");

    AppInterface app;
    app.appFolder = PROGRAM_FOLDER;
    app.dataFolder = PROGRAM_FOLDER "/data";
    app.windowWidth = 1280;
    app.windowHeight = 960;
    app.mainWindow = CreateWindowExA(0, "STATIC", "", WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, 0, 0, 1280,
        960, nullptr, nullptr, nullptr, nullptr);
    CRtx executive;
    CIBS panels("CIBS@bench");
    CIOS ios("CIOS@bench");
    SharedData.GRTX = &CRtx::initRunning;
    SharedData.GAPP = &app;
    CRtx::Execute(RtxMode::Initialise, 0.1, false);

    auto settle = [] {
        for (int i = 0; i < 3; i++)
            CRtx::Execute(RtxMode::Step, 0.1, false);
        Layer::WaitUntilIdle();
    };
    auto hundredFrames = [&] {
        for (int i = 0; i < 100; i++) {
            ios.PreRun();
            ios.Run(RtxMode::Step, 0.1);
        }
    };
    settle();
    Bench::Measure("100 frames with nothing open", hundredFrames);
    constexpr int weatherTab = 4;
    ios.pages.OpenAtTab(weatherTab);
    settle();
    Bench::Measure("100 frames with the weather page", hundredFrames);
    Bench::Measure("a change of tab, painted", [&, tab = weatherTab]() mutable {
        ios.controls.tabs[tab = weatherTab - tab].Press(); // the first tab and back
        settle();
    });

    CRtx::Execute(RtxMode::Shutdown, 0.1, false);
    DestroyWindow(app.mainWindow);
    OptionsDat = optionsBefore;
    UserCfg = userBefore;
    SharedData = tableBefore;
});
