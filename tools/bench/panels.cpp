#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/files/panelfile.h"
#include "kest/main/windows/vare/windows/scrolling.h"
#include "kest/main/windows/vare/windows/show.h"
#include "kest/main/windows/vare/windows/tooltips.h"
#include "tools/bench/bench.h"

static void LoadCockpit()
{
    IBISload("cockpit.ibs", nullptr);
    IBISprepareTree();
}

static void ShowCockpit(HWND mainWindow)
{
    static VARE_CONFIG layouts;
    IBISinit(nullptr, mainWindow);
    IBISsetScreenSize(1280, 960);
    IBISloadConfig("cockpit.cfg", &layouts);
    panelSystem.config = panelSystem.ownConfig = &layouts;
    IBISapplyLayout("Cockpit", &layouts);
}

// The flight display's panel stands in for a virtual one.
static void MeasureScrolling()
{
    VARE_PANEL* panel = IBISshowPanelInRect("PFD", 0, 0, 2560, 1920, 0, 0, 1280, 960);
    lessonHooks.isPanning = true;
    lessonHooks.panningSpeed = { 40, 30 };
    Bench::Measure("one scroll step of a virtual panel of 2560 x 1920", [=] {
        IBISautoScroll(panel);
        lessonHooks.panningSpeed = { -lessonHooks.panningSpeed.x, -lessonHooks.panningSpeed.y };
    });
    lessonHooks = {};
}

static Bench::Area panels("Panels", [] {
    panelSettings.folder = STARTER_PANELS;
    Bench::Measure("load the cockpit's panels with their pictures", LoadCockpit);
    Bench::Measure("1,000 look-ups of a panel by name", [] {
        for (int i = 0; i < 1000; i++)
            IBISgetVisiblePanel("TIMTLB");
    });
    HWND mainWindow
        = CreateWindowExA(0, "STATIC", "", WS_POPUP, 0, 0, 1280, 960, nullptr, nullptr, nullptr, nullptr);
    ShowCockpit(mainWindow);
    ShowWindow(mainWindow, SW_SHOW);
    Bench::Measure("paint the whole cockpit", [=] {
        RedrawWindow(mainWindow, nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN | RDW_UPDATENOW);
    });
    Bench::Measure("100 frames with nothing to do", [] {
        for (int i = 0; i < 100; i++) {
            IBISrefresh(0, panelSystem.root);
            IBISprocessMouse(0, 0, 5, 5, panelSystem.root, nullptr, 0);
        }
    });
    IBIScreateTooltips(mainWindow);
    Bench::Measure("set the whole cockpit's tooltips again", [] {
        EachPanelBelow(*panelSystem.root, [](const VARE_PANEL& panel) { IBISsetPanelTooltips(panel.name); });
    });
    IBISdestroyTooltips();
    Bench::Measure("switch to another layout and back", [=] {
        for (const char* layout : { "Flight display", "Cockpit" }) {
            IBISapplyLayout(layout, panelSystem.config);
            RedrawWindow(mainWindow, nullptr, nullptr, RDW_ALLCHILDREN | RDW_UPDATENOW);
        }
    });
    MeasureScrolling();
    IBISdestroyPanel(panelSystem.root);
    DestroyWindow(mainWindow);
});
