// List views, tree views, image lists, draw objects and tooltips of panels.
#include "testwindows.h"

#include "kest/main/windows/vare/windows/tooltips.h"

class Views : public PanelWindows {
protected:
    Views()
    {
        Write("red.bmp", BitmapFile(16, 16, red));
        Write("green.bmp", BitmapFile(16, 16, green));
        Write("ONE.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001:@BMAP_003:@FONT_001:@LIST_001:@LISTVIEW_002:@TREEVIEW_003:@"
            "IMAGELIST_002\n"
            "@RECT_000:BLUE,BLUE,0,0,400,300\n@BGND:@RECT_000\n@FONT_000:Arial,0,16,BOLD,0,0\n"
            "@BMAP_000:red.bmp\n@BMAP_001:green.bmp\n"
            "@LIST_000:{BOX}:300,200,90,90\n"
            "@LISTVIEW_000:{FILES}:0,0,200,100,1,1,@FONT_000,@imagelist_000\n"
            "@LISTVIEW_001:{OFF}{WS_BORDER|WS_EX_CLIENTEDGE}:0,110,200,50,0,0,@FONT_009,@IMAGELIST_009\n"
            "@TREEVIEW_000:{FAULTS}{WS_CHILD|ws_visible|TVS_HASLINES|XYZ}:210,0,180,100,@FONT_000,@IMAGELIST_"
            "000\n"
            "@TREEVIEW_001:{BARE}{}:210,110,50,50, ,@IMAGELIST_001\n"
            "@TREEVIEW_002:{SHORT\n@TREEVIEW_003:{BEYOND}{WS_CHILD}:1,2,3,4\n"
            "@IMAGELIST_000:{BOOKS}:@BMAP_000,@BMAP_002,@BMAP_077,@BMAP_001\n"
            "@IMAGELIST_001:{HEADLESS}:@BMAP_002,@BMAP_000\n");
        LoadPanels({ "ONE:0,0,400,300" });
        Show();
        files = IBISfindListView("ONE", "files");
        tree = IBISfindTreeView("ONE", "faults");
    }

    static void Show(int width = 0, int height = 0)
    {
        IBISshowPanelAt("ONE", 0, 0, width, height, -1, -1, 0, 0, false, true);
    }

    static void ClickIn(const IWindow& view, RECT rect, int button = VK_LBUTTON)
    {
        view.ClientToScreenRect(&rect);
        Layer::MoveMouse((rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2);
        Layer::PressButton(button, true);
        Layer::PressButton(button, false);
        Layer::WaitUntilIdle();
    }

    VARE_LISTVIEW* files;
    VARE_TREEVIEW* tree;
};

TEST_F(Views, AreChildrenInTheStylesThatTheirRecordsName)
{
    EXPECT_EQ(Panel("ONE")->lists[0].name, "BOX");
    EXPECT_EQ(IBISgetListViewStyle(files), 0x40804ACCu);
    EXPECT_EQ(IBISgetTreeViewStyle(tree), 0x50000002u);
    const VARE_LISTVIEW* off = IBISfindListView("ONE", "OFF");
    EXPECT_EQ(
        GetWindowLongA(off->window, GWL_STYLE), WS_CHILD | WS_BORDER | WS_DISABLED | LVS_SHAREIMAGELISTS);
    EXPECT_TRUE(GetWindowLongA(off->window, GWL_EXSTYLE) & WS_EX_CLIENTEDGE);
    EXPECT_EQ(IBISgetTreeViewRect(IBISfindTreeView("ONE", "BARE")).right, 260);
    for (const VARE_TREEVIEW& each : Panel("ONE")->treeViews)
        EXPECT_TRUE(IsChild(Panel("ONE")->window, each.window)) << each.name;

    Show(200, 150);
    RECT frame;
    tree->view.GetWindowRect(&frame);
    EXPECT_EQ(ToBox(frame), (Box { corner.x + 105, corner.y, 90, 50 }));
    EXPECT_EQ(tree->view.GetFont(), Panel("ONE")->fonts[0].font);
}

TEST_F(Views, OnlyATreeBuildsImagesAndMissingOnesAreLeftOut)
{
    const IImageList& books = Panel("ONE")->imageLists[0].images;
    EXPECT_FALSE(Panel("ONE")->imageLists[1].images.handle);
    EXPECT_FALSE(files->view.GetImageList(LVSIL_NORMAL));
    tree->view.InsertItemText(nullptr, "Air", 1);
    EXPECT_EQ(Shown(220, 8), green);

    IBISclosePanelByName("ONE", true);
    EXPECT_FALSE(tree->view.m_hWnd);
    Show();
    EXPECT_EQ(books.GetImageCount(), 2);
    EXPECT_EQ(files->view.GetImageList(LVSIL_NORMAL), books.handle);
    const HIMAGELIST handle = books.handle;
    IBISdestroyPanel(panelSystem.root);
    EXPECT_FALSE(ImageList_Destroy(handle));
}

TEST_F(Views, WhatTheUserDoesIsRecordedInTheViewThatToldIt)
{
    files->view.InsertItemText("first.snp");
    RECT label;
    files->view.GetItemRect(0, &label, LVIR_LABEL);
    auto marks = [&] {
        return std::array { IBISgetListViewData("ONE", "FILES"), IBISgetListViewValue("ONE", "FILES"),
            files->rightClicked, IBISgetTreeViewNotify(tree) };
    };
    Click(180, 80);
    EXPECT_EQ(marks(), (std::array { 0, 0, 0, 0 }));
    ClickIn(files->view, label);
    EXPECT_EQ(marks(), (std::array { 1, 0, 0, 0 }));
    ClickIn(files->view, label);
    ClickIn(files->view, label, VK_RBUTTON);
    EXPECT_EQ(marks(), (std::array { 1, 1, 1, 0 }));

    IBISsetListViewData("ONE", "FILES", 0);
    IBISsetListViewValue("ONE", "FILES", 0);
    tree->view.GetItemRect(tree->view.InsertItemText(nullptr, "Air"), &label, TRUE);
    ClickIn(tree->view, label);
    EXPECT_EQ(marks(), (std::array { 0, 0, 1, -2 }));
    ClickIn(tree->view, label);
    EXPECT_EQ(marks(), (std::array { 0, 0, 1, -3 }));
    tree->notify = [](VARE_TREEVIEW*, NMHDR*) -> LRESULT { return 0; };
    ClickIn(tree->view, label);
    EXPECT_EQ(IBISgetTreeViewNotify(tree), -3);
}

TEST_F(Views, AFileIsRenamedInPlaceAndEscapeCancelsThat)
{
    files->view.InsertItemText("first.snp");
    const IWindow edit(files->view.EditLabel(0));
    ClickIn(edit, { 60, 0, 100, 10 }); // the panel leaves the focus where it is
    Layer::TypeText("2");
    Layer::TypeKey(VK_RETURN);
    EXPECT_EQ(IBISgetListViewEdited("ONE", "FILES"), 1);
    EXPECT_STREQ(IBISgetListViewString("ONE", "FILES"), "first.snp2");
    files->view.EditLabel(0);
    Layer::TypeText("other");
    Layer::TypeKey(VK_ESCAPE);
    EXPECT_EQ(IBISgetListViewString("ONE", "FILES"), nullptr);
    EXPECT_EQ(files->view.FindItemByText(-1, "first.snp2"), 0);
}

TEST_F(PanelTest, AnImageListIsCutAt350)
{
    std::string entries;
    for (int i = 0; i < 400; i++)
        entries += "@BMAP_000,";
    EXPECT_EQ(Load("@VARE:@RECT_001:@IMAGELIST_001\n@IMAGELIST_000:{L}:" + entries + "\n")
                  ->imageLists[0]
                  .bitmapSets.size(),
        350u);
}

TEST_F(PanelTest, DrawObjectsGiveThePictureThatFitsBest)
{
    Write("small.bmp", BitmapFile(100, 50, red));
    Write("large.bmp", BitmapFile(200, 100, red));
    Write("loose.bmp", BitmapFile(10, 20, red));
    Write("damaged.bmp", BitmapFile(10, 20, red).substr(0, 70));
    VARE_PANEL* panel = Load("@VARE:@BMAP_001:@DRAWOBJECT_005\n@BMAP_000:small.bmp\n@BMAP1_000:large.bmp\n"
                             "@DRAWOBJECT_000:{LOOSE}:loose.bmp\n@DRAWOBJECT_001:{BYFILE}:SMALL.bmp\n"
                             "@DRAWOBJECT_002:x:@BMAP_000,10,20\n@DRAWOBJECT_003:{DAMAGED}:damaged.bmp\n@"
                             "DRAWOBJECT_004:{SHORT}\n");
    EXPECT_EQ(IBISfindDrawObject(panel, "drawobject002")->box.design, (Box { 10, 20, 100, 50 }));
    EXPECT_EQ(IBISfindDrawObject(panel, "LOOSE")->box.design, (Box { 0, 0, 10, 20 }));
    const struct {
        const char* object;
        int width, height;
        double scaleX, scaleY; // 0: no picture
    } requests[] = { { "DRAWOBJECT002", 150, 75, 1.5, 1.5 }, { "BYFILE", 160, 75, 0.8, 0.75 },
        { "LOOSE", 20, 20, 2, 1 }, { "DAMAGED", 5, 5 }, { "SHORT", 5, 5 }, { "NONE", 5, 5 } };
    for (const auto& each : requests) {
        double x = 0, y = 0;
        EXPECT_EQ(IBISgetDrawObjectFrame("top", each.object, each.width, each.height, &x, &y) != nullptr,
            each.scaleX != 0);
        EXPECT_EQ(std::pair(x, y), std::pair(each.scaleX, each.scaleY)) << each.object;
    }
    std::string path, name;
    EXPECT_EQ(IBISgetDrawObjectFile("other,top", "DRAWOBJECT002", &path), 1);
    EXPECT_EQ(ReadWholeFile(path), BitmapFile(100, 50, red));
    EXPECT_EQ(IBISgetDrawObjectName("top", "LOOSE", &name), 1);
    EXPECT_EQ(name, "loose.bmp");
}

class Tooltips : public PanelWindows {
protected:
    Tooltips()
    {
        for (std::string name : { "ONE", "TWO" }) {
            Write(name + ".ibs",
                "@QXVIBISv1.0\n@VARE:@RECT_001:@HOTS_001\n@PANEL_NAME=" + name
                    + "\n@PANEL_DESCRIPTION=Radio\n"
                      "@RECT_000:BLUE,BLUE,0,0,200,100\n@HOTS_000:{KEY}:N,100,40,40,40,{ Key of "
                    + name + "},@N\n");
        }
        Write("GROUP.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001:@VARE_002\n@RECT_000:RED,RED,0,0,2000,1000\n"
            "@VARE_000:ONE.ibs,{LEFT}0,0,200,100\n@VARE_001:TWO.ibs,{RIGHT}200,0,200,100\n");
        LoadPanels({ "ONE:0,0,200,100", "GROUP:0,0,2000,1000" });
    }
    ~Tooltips() override { IBISdestroyTooltips(); }

    static std::string TipAt(int x, int y)
    {
        Layer::MoveMouse(corner.x + x, corner.y + y);
        Layer::WaitUntilIdle();
        Layer::Advance(600);
        char text[100] = "";
        if (HWND tip = FindWindowA(TOOLTIPS_CLASSA, nullptr); IsWindowVisible(tip))
            GetWindowTextA(tip, text, sizeof text);
        return text;
    }
};

TEST_F(Tooltips, ExplainPanelsAndHotspotsAndFollowThem)
{
    IBISshowPanelAt("ONE", 0, 0, 0, 0, -1, -1, 0, 0, false, true);
    EXPECT_EQ(IBISsetPanelTooltips("ONE"), 0) << "without their window";
    ASSERT_EQ(IBIScreateTooltips(mainWindow), 1);
    EXPECT_EQ(IBISsetPanelTooltips("GROUP"), 0) << "not on the screen";
    EXPECT_EQ(IBISsetPanelTooltips("ONE"), 1);
    EXPECT_EQ(TipAt(120, 60), "Key of ONE");
    EXPECT_EQ(TipAt(60, 30), "Radio(ONE)");

    IBISshowPanelAt("ONE", 0, 0, 400, 200, -1, -1, 0, 0, false, true);
    Panel("ONE")->hotspots[0].tooltip = "Other";
    IBISsetPanelTooltips("ONE");
    EXPECT_EQ(TipAt(240, 120), "Other");
    EXPECT_EQ(TipAt(120, 60), "Radio(ONE)");
    IBISshowHotspot("ONE", "KEY", true);
    IBISsetPanelTooltips("ONE");
    EXPECT_EQ(TipAt(240, 120), "Radio(ONE)");
    EXPECT_EQ(SendMessageA(FindWindowA(TOOLTIPS_CLASSA, nullptr), TTM_GETTOOLCOUNT, 0, 0), 2);
}

TEST_F(Tooltips, OfSubPanelsShareTheirParentsWindow)
{
    IBISshowPanelAt("GROUP", 0, 0, 500, 400, 0, 0, 1, 1, false, true);
    ASSERT_TRUE(Panel("GROUP")->isVirtual);
    IBIScreateTooltips(mainWindow);
    IBISsetPanelTooltips("GROUP");
    EXPECT_EQ(TipAt(120, 60), "Key of ONE");
    EXPECT_EQ(TipAt(320, 60), "Key of TWO");
    EXPECT_EQ(TipAt(220, 20), "Radio(TWO)");
    IBISsetPanelTooltips("LEFT", "Given");
    EXPECT_EQ(TipAt(20, 20), "Given");
}
