#include "kest/links/panels/regiondisplay.h"

#include "kest/vlx2/draw/pens.h"
#include "kest/vlx2/views.h"
#include "tests/kest/main/windows/vare/testwindows.h"

struct Gauge : PanelRegionDisplay {
    using PanelRegionDisplay::PanelRegionDisplay;
    bool Refresh() override { return ++refreshes; }
    int refreshes = 0;
};

// White, with a lamp in its lower right quarter.
struct Face : RegionView {
    using RegionView::RegionView;
    void Draw() override
    {
        VLXpenColor(15);
        VLXclearView();
        DrawObject("Lamp", 5, 5, 5, 5);
        DrawObject("Nothing", 0, 0, 5, 5);
    }
};

using RegionViews = PanelWindows;

TEST_F(RegionViews, FollowTheirPanelWhenItIsMovedAndScaled)
{
    constexpr COLORREF white = RGB(255, 255, 255), blue = RGB(0, 0, 255);
    Write("lamp.bmp", BitmapFile(8, 8, yellow, 8));
    Write("ONE.ibs",
        "@QXVIBISv1.0\n@VARE:@RECT_001:@DRAWREGION_001:@DRAWOBJECT_001\n@RECT_000:BLUE,BLUE,0,0,200,100\n"
        "@DRAWREGION_000:{Glass}:20,10,100,60\n@DRAWOBJECT_000:{Lamp}:lamp.bmp\n");
    LoadPanels({ "ONE:0,0,200,100" });
    ASSERT_EQ(VLXinit(nullptr, mainWindow, 1, PROGRAM_FOLDER), 1);
    {
        Gauge gauge("ABSENT,ONE");
        Face face(gauge, "Glass", 10, 10);
        IBISclosePanelByName("ONE");
        gauge.UpdateFrame();
        EXPECT_EQ(gauge.refreshes, 0);

        for (const auto [left, top, scale] : { std::array { 30, 40, 1 }, { 300, 200, 2 } }) {
            IBISshowPanelAt("ONE", left, top, 200 * scale, 100 * scale, -1, -1, 0, 0, false, true);
            Layer::WaitUntilIdle();
            gauge.UpdateFrame();
            auto shown = [&](int x, int y) { return Shown(left + x * scale, top + y * scale); };
            EXPECT_EQ(shown(19, 10), blue) << scale;
            EXPECT_EQ(shown(20, 10), white) << scale;
            EXPECT_EQ(shown(69, 40), white) << scale;
            EXPECT_EQ(shown(70, 40), yellow) << scale;
            EXPECT_EQ(shown(119, 69), yellow) << scale;
            EXPECT_EQ(shown(120, 69), blue) << scale;
        }
        EXPECT_EQ(gauge.refreshes, 2);
    }
    VLXshutdown();
    EXPECT_EQ(Messages(), "");
}
