// What code changes on a panel is on the screen at once, wherever the panel is shown.
#include "testwindows.h"

#include "kest/main/windows/vare/items/hotspotdraw.h"

class Repainting : public PanelWindows {
protected:
    Repainting()
    {
        Write("blue.bmp", BitmapFile(10, 10, blue));
        Write("yellow.bmp", BitmapFile(10, 10, yellow));
        Write("ITEMS.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_003:@BMAP_002:@ELEM_001:@SLDR_001:@TEXT_001:@FONT_001:@HOTS_002:"
            "@POLYGONSTATE_002:@POLYGONPOINTS_001:@POLYGON_001\n@BGND:@RECT_000\n"
            "@RECT_000:RED,RED,0,0,100,80\n@RECT_001:YELLOW,YELLOW,0,0,5,5\n@RECT_002:BLUE,BLUE,0,0,100,5\n"
            "@BMAP_000:blue.bmp\n@BMAP_001:yellow.bmp\n@FONT_000:Arial,0,-20,BOLD,0,0\n"
            "@ELEM_000:{LAMP}:N,10,10,@BMAP_000,@BMAP_001,@N,@D\n"
            "@SLDR_000:{S}:HN,0,70,100,0,100,@D,@RECT_001,0,0\n"
            "@TEXT_000:{T}:\"\",60,30,@FONT_000,WHITE\n"
            "@HOTS_000:{KEY}:N,30,10,10,10,@BMAP_000:30:10,@BMAP_001:30:10\n"
            "@HOTS_001:{MARK}:H2N,50,10,10,10,@D,@HSTYLE:0,@N,50,10,10,10,50,10,WHITE,1\n"
            "@POLYGONSTATE_000:1,BLUE,BLUE\n@POLYGONSTATE_001:1,YELLOW,YELLOW\n"
            "@POLYGONPOINTS_000:10,40,20,40,20,50,10,50\n"
            "@POLYGON_000:{P}:N,15,45,0,@POLYGONPOINTS_000,@POLYGONSTATE_000,@POLYGONSTATE_001\n");
        Write("GROUP.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001:@VARE_001\n@RECT_000:BLACK,BLACK,0,0,300,200\n"
            "@VARE_000:ITEMS.ibs,{INNER}150,100,100,80\n");
    }

    // The panel's corner stands at x, y of the main window.
    void ChangeAndLook(const char* panel, int x, int y)
    {
        VARE_PANEL* root = panelSystem.root;
        for (bool hide : { true, false }) {
            IBISshowElement(panel, "LAMP", hide);
            EXPECT_EQ(Shown(x + 15, y + 15), hide ? red : blue) << panel;
            IBISshowHotspot(panel, "KEY", hide);
            EXPECT_EQ(Shown(x + 35, y + 15), hide ? red : blue) << panel;
        }
        IBISsetElementState(root, panel, "LAMP", 1, false);
        EXPECT_EQ(Shown(x + 15, y + 15), yellow) << panel;
        IBISsetElementState(root, panel, "LAMP", 2, false);
        IBISredrawPanel(Panel(panel));
        EXPECT_EQ(Shown(x + 15, y + 15), yellow) << panel; // nothing to show leaves what is there
        IBISsetElementState(root, panel, "LAMP", 0, false);
        IBISsetElementState(root, panel, "LAMP", 3, false);
        EXPECT_EQ(Shown(x + 15, y + 15), red) << panel;
        IBISsetElementState(root, panel, "LAMP", 0, false);

        EXPECT_EQ(Shown(x + 2, y + 72), yellow) << panel;
        IBISsetSliderInPanels(root, panel, "S", 50, false);
        EXPECT_EQ(Shown(x + 2, y + 72), red) << panel;
        EXPECT_EQ(Shown(x + 52, y + 72), yellow) << panel;
        IBISsetSliderInPanels(root, panel, "S", 0, false);

        IBISsetPolygonStateByName(root, panel, "P", 1, false, 0);
        EXPECT_EQ(Shown(x + 15, y + 45), yellow) << panel;
        IBISsetPolygonStateByName(root, panel, "P", 0, false, 0);

        IBISpressHotspot(root, panel, "KEY");
        EXPECT_EQ(Shown(x + 35, y + 15), blue) << panel; // it has no picture for being held
        IBISsetHotspotStateIndex(root, panel, "KEY", 0);

        auto countWhite = [&] {
            int count = 0;
            for (int i = 0; i < 20; i++)
                count += Shown(x + 60 + i, y + 40) != red;
            return count;
        };
        EXPECT_EQ(countWhite(), 0) << panel;
        IBISsetText(root, panel, "T", "M");
        EXPECT_GT(countWhite(), 3) << panel;
        IBISsetText(root, panel, "T", "");
        EXPECT_EQ(countWhite(), 0) << panel;
    }
};

TEST_F(Repainting, InAWindowOfItsOwnOrOfItsParent)
{
    LoadPanels({ "ITEMS:0,0,100,80", "GROUP:0,0,300,200" });
    IBISshowPanelAt("ITEMS", 20, 20, 0, 0, -1, -1, 0, 0, false, true);
    ChangeAndLook("ITEMS", 20, 20);

    IBISshowPanelAt("GROUP", 200, 150, 300, 200, -1, -1, 1, 1, false, true);
    EXPECT_EQ(Shown(210, 160), black);
    ChangeAndLook("INNER", 350, 250);

    // Scrolled, the same stands elsewhere.
    IBISshowPanelAt("GROUP", 200, 150, 200, 150, 100, 50, 1, 1, false, true);
    ChangeAndLook("INNER", 250, 200);
}

TEST_F(Repainting, OnlyWhatHasChanged)
{
    LoadPanels({ "ITEMS:0,0,100,80" });
    HWND window = IBISshowPanelAt("ITEMS", 20, 20, 0, 0, -1, -1, 0, 0, false, true)->window;
    Layer::WaitUntilIdle();
    auto changed = [&] {
        PAINTSTRUCT paint;
        BeginPaint(window, &paint);
        EndPaint(window, &paint);
        return ToBox(paint.rcPaint);
    };
    IBISsetElementState(panelSystem.root, "ITEMS", "LAMP", 1, false);
    EXPECT_EQ(changed(), (Box { 10, 10, 10, 10 }));
    IBISsetElementState(panelSystem.root, "ITEMS", "LAMP", 1, false);
    IBISsetText(panelSystem.root, "ITEMS", "T", "");
    IBISsetSliderInPanels(panelSystem.root, "ITEMS", "S", 0, false);
    EXPECT_EQ(changed(), Box {});
    IBISsetElementState(panelSystem.root, "ITEMS", "LAMP", 1, true);
    EXPECT_EQ(changed(), (Box { 10, 10, 10, 10 }));
}

TEST_F(Repainting, ThePointerMarksAHotspotWhileItIsOverIt)
{
    LoadPanels({ "ITEMS:0,0,100,80" });
    IBISshowPanelAt("ITEMS", 20, 20, 0, 0, -1, -1, 0, 0, false, true);
    for (bool isOver : { false, true, false }) {
        Layer::MoveMouse(corner.x + (isOver ? 75 : 300), corner.y + (isOver ? 35 : 300));
        Layer::WaitUntilIdle();
        Frame();
        EXPECT_EQ(Shown(70, 30), isOver ? white : red);
    }
}

TEST_F(Repainting, AHotspotShowsAPanelAtItsPlace)
{
    Write("DOOR.ibs",
        "@QXVIBISv1.0\n@VARE:@RECT_001:@VARE_001:@HOTS_001\n@RECT_000:BLACK,BLACK,0,0,300,200\n"
        "@VARE_000:ITEMS.ibs,{ROOM}0,0,100,80\n@HOTS_000:{OPEN}:N,0,0,10,10,@D,@VARE_000:180:100\n");
    LoadPanels({ "DOOR:0,0,300,200" });
    IBISshowPanelAt("DOOR", 50, 60, 300, 200, -1, -1, 1, 1, false, true);
    EXPECT_EQ(Shown(235, 165), black);
    VARE_PANEL* door = Panel("DOOR");
    IBISdrawHotspotState(&door->hotspots[0], door, 1);
    EXPECT_EQ(Shown(235, 165), red);
    EXPECT_EQ(Shown(245, 175), blue);
    EXPECT_TRUE(IBISclosePanelByName("DOOR"));
    EXPECT_EQ(Shown(235, 165), RGB(128, 128, 128));
}

TEST_F(Repainting, ANewPanelClosesWhatItCovers)
{
    for (const char* name : { "LESSONTLB", "NEW", "FAR" })
        Write(std::string(name) + ".ibs", "@QXVIBISv1.0\n@VARE:@RECT_001\n@RECT_000:BLUE,BLUE,0,0,100,80\n");
    LoadPanels({ "ITEMS:0,0,100,80", "LESSONTLB:0,0,100,80", "NEW:0,0,100,80", "FAR:0,0,100,80" });
    IBISshowPanelAt("LESSONTLB", 0, 0, 0, 0, -1, -1, 0, 0, false, true);
    IBISshowPanelAt("ITEMS", 90, 0, 0, 0, -1, -1, 0, 0, false, true);
    IBISshowPanelAt("FAR", 400, 0, 0, 0, -1, -1, 0, 0, false, true);
    IBISshowPanelAt("NEW", 50, 20, 0, 0, -1, -1, 0, 0, false, true);
    EXPECT_TRUE(Panel("LESSONTLB")->isVisible); // refuses
    EXPECT_FALSE(Panel("ITEMS")->isVisible);
    EXPECT_TRUE(Panel("FAR")->isVisible);
}
