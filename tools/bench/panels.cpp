#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/files/panelfile.h"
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
        for (const auto& panel : panelSystem.root->subPanels)
            IBISsetPanelTooltips(panel->name);
    });
    IBISdestroyTooltips();
    IBISdestroyPanel(panelSystem.root);
    DestroyWindow(mainWindow);
});
