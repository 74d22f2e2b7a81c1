#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/draw/paint.h"
#include "kest/main/windows/vare/files/panelfile.h"
#include "tools/bench/bench.h"

static void LoadCockpit()
{
    IBISload("cockpit.ibs", nullptr);
    IBISprepareTree();
}

static void DrawCockpit(HDC dc)
{
    for (auto& panel : panelSystem.root->subPanels)
        DrawPanel(*panel, dc);
}

static Bench::Area panels("Panels", [] {
    panelSettings.folder = STARTER_PANELS;
    Bench::Measure("load 100 panels with their pictures", [] {
        for (int i = 0; i < 25; i++)
            LoadCockpit();
    });
    Bench::Measure("1,000 look-ups of a panel by name", [] {
        for (int i = 0; i < 1000; i++)
            IBISgetVisiblePanel("TIMTLB");
    });
    Bench::Measure("100 frames with nothing to do", [] {
        for (int i = 0; i < 100; i++) {
            IBISrefresh(0, panelSystem.root);
            IBISprocessMouse(0, 0, 5, 5, panelSystem.root, nullptr, 0);
        }
    });
    HDC dc = CreateCompatibleDC(nullptr);
    HBITMAP screen = CreateBitmap(1280, 1024, 1, 32, nullptr);
    HGDIOBJ old = SelectObject(dc, screen);
    Bench::Measure("draw the whole cockpit 10 times", [=] {
        for (int i = 0; i < 10; i++)
            DrawCockpit(dc);
    });
    SelectObject(dc, old);
    DeleteObject(screen);
    DeleteDC(dc);
    IBISdestroyPanel(panelSystem.root);
});
