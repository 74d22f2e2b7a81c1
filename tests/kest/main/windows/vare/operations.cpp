// Small operations on items and pictures, and what costs a painting.
#include "pictures.h"
#include "testwindows.h"

#include "kest/main/windows/vare/bitmaps/draw.h"
#include "kest/main/windows/vare/bitmaps/preload.h"
#include "kest/main/windows/vare/bitmaps/scaled.h"
#include "kest/main/windows/vare/core/lessonhooks.h"

class Operations : public PanelWindows {
protected:
    Operations()
    {
        Write("four.bmp", PictureFile({ "rg", "by" }));
        Write("blue.bmp", BitmapFile(10, 10, blue));
        Write("ITEMS.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001:@BMAP_003:@ELEM_002:@HOTS_001:@ANIMATION_001:@SLDR_001\n"
            "@BGND:@RECT_000\n@RECT_000:RED,RED,0,0,100,80\n@BMAP_000:four.bmp\n@BMAP_001:blue.bmp\n"
            "@BMAP_002:blue.bmp,0,0,0,0,0,0,late.bmp\n@ANIMATION_000:{A}:100,0,@BMAP_000,@BMAP_001\n"
            "@ELEM_000:{SPIN}:N,50,10,@ANIMATION_000\n@ELEM_001:{LAMP}:N,10,10,@D,@BMAP_001,@N\n"
            "@SLDR_000:{S}:HN,0,60,80,0,100,@D,@BMAP_001,0,0\n"
            "@HOTS_000:{KEY}:N,30,10,10,10,@BMAP_000:30:10,@N,@BMAP_001:30:10\n");
        LoadPanels(
            { "ITEMS:0,0,100,80" }, "@CONFIG:@CONFIG_001\n@CONFIG000:{Main},1,0\n@VARE000:ITEMS,0,0,1,1\n");
        root = panelSystem.root;
        panel = Panel("ITEMS");
    }
    ~Operations() override { lessonHooks = {}; }

    void Show()
    {
        IBISshowPanelAt("ITEMS", 0, 0, 0, 0, -1, -1, 0, 0, false, true);
        Layer::WaitUntilIdle();
    }

    VARE_PANEL *root, *panel;
};

TEST_F(Operations, ItemsAreFoundAndSetByTheirNumber)
{
    Show();
    IBISsetElementStateByIndex(root, "ITEMS", IBISfindElementIndex("ITEMS", "lamp"), 1, false);
    IBISsetElementStateByIndex(root, "ITEMS", 2, 1, false);
    IBISsetSliderValue(root, "ITEMS", IBISfindSliderIndex(root, "ITEMS", "s"), 50, false);
    EXPECT_EQ(Shown(15, 15), blue);
    EXPECT_EQ(Shown(45, 65), blue);
    EXPECT_EQ(IBISfindElementIndex("ITEMS", "S"), -1);
}

TEST_F(Operations, OnlyWhatChangesIsPaintedAndOnlyWholePanelsAreReported)
{
    Show();
    EXPECT_TRUE(std::exchange(IBISrepaintPending, false));
    IBISpressHotspot(root, "ITEMS", "KEY");
    EXPECT_EQ(Shown(35, 15), blue);
    EXPECT_FALSE(IBISrepaintPending);
    IBISpressHotspot(root, "ITEMS", "KEY");
    IBISshowElement("ITEMS", "SPIN", false);
    HRGN toPaint = CreateRectRgn(0, 0, 0, 0);
    EXPECT_EQ(GetUpdateRgn(panel->window, toPaint, FALSE), NULLREGION);
    DeleteObject(toPaint);
}

TEST_F(Operations, AnimationsRunWithoutALayout)
{
    Show();
    for (int i = 0; i < 2; i++) {
        Layer::Advance(100);
        Frame();
    }
    EXPECT_EQ(Shown(55, 15), blue);
}

TEST_F(Operations, APictureThatNoStateShowsGoesWhenItsPanelIsShownAnew)
{
    Show();
    IBISsetElementState(root, "ITEMS", "LAMP", 1, false);
    EXPECT_EQ(Shown(15, 15), blue);
    IBISsetElementState(root, "ITEMS", "LAMP", 2, false);
    EXPECT_EQ(Shown(15, 15), blue);
    Show();
    EXPECT_EQ(Shown(15, 15), red);
}

TEST_F(Operations, AWindowMadeInAdvanceLeavesItsPanelAsItIs)
{
    IBIScreatePanelWindow(panel, nullptr, mainWindow, false);
    IBISshowPanelAt("ITEMS", 700, 520, 0, 0, -1, -1, 0, 0, false, true);
    EXPECT_FALSE(panel->isVirtual);
    EXPECT_EQ(panel->placement, (Box { 700, 520, 100, 80 }));
    IBIScreatePanelWindow(panel, nullptr, mainWindow, false);
    EXPECT_TRUE(panel->isVisible && IsWindowVisible(panel->window)); // it was shown, and stays
}

TEST_F(Operations, PicturesPassTheHooksOfTheLessons)
{
    static std::string calls;
    lessonHooks.onPictureCopy = [](char phase, HDC, int left, int, int right, int) {
        calls += std::to_string(phase) + ":" + std::to_string(left) + "-" + std::to_string(right) + " ";
        return 1;
    };
    lessonHooks.DimDC = [](HDC dc, int x, int y, int width, int height, int percent) {
        calls += "dim " + std::to_string(percent) + " ";
        PatBlt(dc, x, y, width, height, WHITENESS);
    };
    IBISenableBitmapDimming(true);
    Sheet sheet(5, 2);
    VARE_Draw(panel->bitmapSets[0], { 1, 0 }, sheet.dc, 30);
    VARE_Draw(3, 0, 9, 9, 1, 1, panel->bitmapSets[0].bitmap, sheet.dc); // cut to what is there
    EXPECT_EQ(calls, "0:1-3 dim 30 1:1-3 0:3-4 1:3-4 ");
    EXPECT_EQ(sheet.Rows(), (std::vector<std::string> { ".wwy.", ".ww.." }));
}

TEST_F(Operations, AFrameGoesAroundAPicture)
{
    Sheet sheet(8, 8);
    IBISbmap(panel->bitmapSets[0], { 3, 3 }, *panel, sheet.dc, true);
    EXPECT_EQ(sheet.Rows()[0], "wwwwwww?");
    EXPECT_EQ(sheet.Rows()[3], "w??rgw??");
}

TEST_F(Operations, AScaledCopyBlendsItsNeighbours)
{
    VARE_BITMAPSET& set = panel->bitmapSets[0];
    ASSERT_EQ(IBISbmpScaleBitmapInMemory(4, 4, 0, 0, 2, 2, &set), 1);
    Sheet sheet(4, 4);
    VARE_Draw(0, 0, 4, 4, 0, 0, set.scaledCopy, sheet.dc);
    EXPECT_EQ(sheet.Rows(), (std::vector<std::string> { "r?gg", "????", "b?yy", "b?yy" }));
    EXPECT_EQ(GetPixel(sheet.dc, 1, 0), RGB(128, 127, 0));
    EXPECT_EQ(IBISbmpScaleBitmapInMemory(4, 4, 1, 0, 2, 2, &set), 0);

    ASSERT_TRUE(IBISbmpFromMemory(BitmapFile(3, 3, blue, 8), &set.bitmap));
    ASSERT_EQ(IBISbmpScaleBitmapInMemory(5, 2, 0, 0, 3, 3, &set), 1);
    EXPECT_EQ(set.scaledCopy.bitCount, 8);
    VARE_Draw(0, 0, 4, 4, 0, 0, set.scaledCopy, sheet.dc);
    EXPECT_EQ(sheet.Rows()[1], "bbbb");
}

TEST_F(Operations, APictureThatComesLateIsPreloadedAndCopiesKeepTheirOwnMask)
{
    VARE_BITMAPSET& set = panel->bitmapSets[2];
    const VARE_BITMAPSET copy = set;
    Write("late.bmp", BitmapFile(10, 10, black));
    ASSERT_TRUE(IBISstartPreload());
    FinishPreload(INFINITE);
    EXPECT_TRUE(set.mask->bitmap);
    EXPECT_FALSE(copy.mask->bitmap);

    VARE_BITMAPLIST list;
    list.mask.Make();
    IBISbmpSetToList(&set, &list);
    EXPECT_EQ(list.mask->frames.at(0).name, "late.bmp");

    int index = IBISbmpAddIndex(folder + "\\late.bmp");
    EXPECT_EQ(CachedBitmap(index), IBISbmpAdd(folder + "\\LATE.bmp"));
    EXPECT_EQ(IBISbmpAddIndex(folder + "\\LATE.bmp"), index);
    EXPECT_EQ(IBISbmpAddIndex(folder + "\\never.bmp"), -1);
    EXPECT_TRUE(IBISstartPreload()); // the panels go while it runs
}
