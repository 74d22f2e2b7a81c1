#include "kest/blocks/app.h"
#include "kest/blocks/lpn.h"
#include "kest/layout/editor/clayout.h"
#include "kest/layout/selector/cscreenselector.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/core/cibs.h"
#include "tools/bench/bench.h"

#include <layertest.h>

// The layout editor and the screen selector on two monitors, with no module but the panels beside them.
static Bench::Area layouts("Layouts", [] {
    const SharedDataTable tableBefore = SharedData;
    const COptionFile optionsBefore = OptionsDat;
    OptionsDat.LoadPath(PROGRAM_FOLDER "/data/options.dat");
    OptionsDat.Set("ENABLE/DISABLE", "VPT", "1");
    OptionsDat.Set("FILE", "FILE_IBISCFG", "stations.cfg");

    AppInterface app;
    LessonInterface lesson;
    app.appFolder = PROGRAM_FOLDER;
    app.clientRect = { 0, 0, app.windowWidth = 1280, app.windowHeight = 960 };
    app.mainWindow = CreateWindowExA(0, "STATIC", "", WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, 0, 0, 1280,
        960, nullptr, nullptr, nullptr, nullptr);
    CRtx executive;
    CIBS panels("CIBS@bench");
    CSCREENSELECTOR selector("CSCREENSELECTOR@bench");
    CLAYOUT editor("CLAYOUT@bench");
    SharedData.GRTX = &CRtx::initRunning;
    SharedData.GAPP = &app;
    SharedData.GLPN = &lesson;
    SharedData.GIBS = &panels.published;
    CRtx::Execute(RtxMode::Initialise, 0.1, false);
    CRtx::Execute(RtxMode::Step, 0.1, false);

    auto run = [](CRtx& module) {
        module.PreRun();
        module.Run(RtxMode::Step, 0.1);
    };
    Bench::Measure("1,000 frames of editor and selector, at rest", [&] {
        for (int i = 0; i < 1000; i++) {
            run(selector);
            run(editor);
        }
    });
    Bench::Measure("F11 to a window with all thumbnails, and closing it", [&] {
        app.functionKeys[VK_F11 - VK_F1] = true;
        run(editor);
        Layer::WaitUntilIdle();
        DestroyWindow(FindWindowA("LAYOUTED", nullptr));
    });
    lesson.scrollRequest = true;
    Bench::Measure("one scroll step of the main window, painted", [&] {
        lesson.scrollToX = lesson.scrollToX == 500 ? 550 : 500;
        run(selector);
        Layer::WaitUntilIdle();
    });

    CRtx::Execute(RtxMode::Shutdown, 0.1, false);
    DestroyWindow(app.mainWindow);
    OptionsDat = optionsBefore;
    SharedData = tableBefore;
});
