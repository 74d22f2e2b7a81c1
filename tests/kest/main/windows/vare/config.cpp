// Configuration files: layouts, places, what damaged ones do.
#include "testpanels.h"

#include "kest/main/windows/vare/files/config.h"

class ConfigFile : public PanelTest {
protected:
    ConfigFile()
    {
        Write("key.ibs", "@QXVIBISv1.0\n@VARE:@RECT_001\n@RECT_000:RED,RED,0,0,50,40\n");
        Load("@VARE:@RECT_001:@VARE_002\n@RECT_000:RED,RED,0,0,800,600\n"
             "@VARE_000:key.ibs,{ONE}0,0,50,40\n@VARE_001:key.ibs,{TWO}0,0,50,40\n");
    }

    int Read(const std::string& records, bool forEditor = false)
    {
        Write("test.cfg", "@QXVIBISv1.0\n" + records);
        return IBISloadConfig(folder + "\\test.cfg", &config, forEditor);
    }

    VARE_CONFIG config;
};

TEST_F(ConfigFile, NamesItsLayoutsAndPanels)
{
    ASSERT_EQ(Read("// comment\n"
                   "@default_config=two\r\n"
                   "@BACKGROUND_COLOR:255\n"
                   "@CONFIG:@CONFIG_002\n"
                   "@CONFIG001:{Two},1,1,NOSCALE,INVISIBLE\n"
                   "  @VARE000:two.ibs,0,0,10,10\n"
                   "@CONFIG000:{One: first},2,0\n"
                   "@VARE001:ONE,0,0,10,10\n"),
        0);
    ASSERT_EQ(config.layouts.size(), 2u);
    const VARE_LAYOUT &one = config.layouts[0], &two = config.layouts[1];
    EXPECT_EQ(one.name, "One: first");
    EXPECT_TRUE(one.isScalable && one.isVisible && !one.isVirtual);
    EXPECT_TRUE(!two.isScalable && !two.isVisible && two.isVirtual);
    EXPECT_EQ(one.panels[0].panel, nullptr); // announced, but not there
    EXPECT_EQ(one.panels[1].panel, IBISfindPanel(panelSystem.root, "ONE"));
    EXPECT_EQ(two.panels[0].name, "two");

    EXPECT_EQ(IBIScfgCurrent(&config), &two);
    EXPECT_EQ(IBIScfgIndexOf("TWO", &config), 1);
    EXPECT_EQ(IBIScfgIndexOf("Three", &config), -1);
    COLORREF color;
    EXPECT_TRUE(IBIScfgGetBackground(&config, &color));
    EXPECT_EQ(color, RGB(255, 0, 0));

    // Another file leaves nothing of this one.
    Read("@CONFIG:@CONFIG_001\n@CONFIG000:{Only},0,0\n");
    EXPECT_EQ(IBIScfgCurrent(&config)->name, "Only");
    EXPECT_FALSE(IBIScfgGetBackground(&config, &color));
    Read("");
    EXPECT_FALSE(IBIScfgCurrent(&config));
}

TEST_F(ConfigFile, RowsSayWhereAndHowAPanelStands)
{
    struct Case {
        const char* row;
        LayoutPanelKind kind;
        Box rect, window, popup;
        POINT scroll {};
        float scale = 1;
    };
    const Case cases[] = {
        { "512,0,256,384", plainPanel, { 512, 0, 256, 384 }, { 512, 0, 256, 384 }, {} },
        { "0,0,4096,3072,VIRTUAL,0,40,1024,728,10,20,0.50,0.50", virtualPanel, { 0, 0, 4096, 3072 },
            { 0, 40, 1024, 728 }, {}, { 10, 20 }, 0.5f },
        { "0,0,9,9,movable", movablePanel, { 0, 0, 9, 9 }, { 0, 0, 9, 9 }, {} },
        { "0,0,9,9,SCREEN_SELECTOR_PARENT", screenSelectorParent, { 0, 0, 9, 9 }, { 0, 0, 9, 9 }, {} },
        { "0,0,9,9,POPUP_HERE,1,2,3,4", popupPanel, { 0, 0, 9, 9 }, { 0, 0, 9, 9 }, { 1, 2, 3, 4 } },
        { "0,0,9,9,POPUPICON,10,10,200,100,5,6,7,8", popupIconPanel, { 0, 0, 9, 9 }, { 5, 6, 7, 8 },
            { 10, 10, 200, 100 } },
        { "0,0,9,9,1,2,3,4", plainPanel, { 0, 0, 9, 9 }, { 1, 2, 3, 4 }, {} },
    };
    for (const Case& c : cases) {
        std::string row = c.row;
        ASSERT_EQ(
            Read("@CONFIG:@CONFIG_001\n@COORDSTYLE:0,1024,768\n@CONFIG000:{A},1,0\n@VARE000:ONE," + row), 0);
        const VARE_LAYOUTPANEL& panel = config.layouts[0].panels[0];
        EXPECT_EQ(panel.kind, c.kind) << row;
        EXPECT_EQ(panel.rect.pixels, c.rect) << row;
        EXPECT_EQ(panel.windowRect.pixels, c.window) << row;
        EXPECT_EQ(panel.popup.rect.pixels, c.popup) << row;
        EXPECT_EQ(panel.popup.HasSize(), c.popup.width > 0) << row;
        EXPECT_EQ(panel.viewportX, c.scroll.x) << row;
        EXPECT_EQ(panel.viewportY, c.scroll.y) << row;
        EXPECT_EQ(panel.scaleX, c.scale) << row;
        EXPECT_FLOAT_EQ(panel.rect.x, c.rect.x / 1024.f) << row;
        EXPECT_FLOAT_EQ(panel.rect.height, c.rect.height / 768.f) << row;
    }
}

TEST_F(ConfigFile, PlacesArePartsOfTheSizeGivenLast)
{
    struct Case {
        const char* size;
        const char* place;
        float x, height;
    };
    const Case cases[] = {
        { "@COORDSTYLE:0,1024,768\n", "512,0,9,192", 0.5, 0.25 },
        { "@COORDSTYLE:0,1024,768\n@DESIGNSIZE:800,600\n", "400,0,9,300", 0.5, 0.5 },
        { "@DESIGNSIZE:800,600\n@DESIGNSIZE:400,300\n", "400,0,9,300", 0.5, 0.5 },
        { "@COORDSTYLE:0,1024\n", "2,0,9,3", 2, 3 },
        { "@COORDSTYLE:1,1024,768\n", "0.25,0,0.1,0.75", 0.25, 0.75 },
        { "@COORDSTYLE:1\n", "0.25,0,0.1,0.75,POPUP,640,0,320,512", 0.25, 0.75 },
    };
    for (const Case& c : cases) {
        ASSERT_EQ(Read("@CONFIG:@CONFIG_001\n@CONFIG000:{A},1,0\n" + std::string(c.size) + "@VARE000:ONE,"
                      + c.place),
            0);
        const VARE_PLACEMENT& rect = config.layouts[0].panels[0].rect;
        EXPECT_EQ(rect.x, c.x) << c.size;
        EXPECT_EQ(rect.height, c.height) << c.size;
    }
    // Pop-ups are in pixels all the same: here in those of the screen.
    const VARE_PLACEMENT& popup = config.layouts[0].panels[0].popup.rect;
    EXPECT_EQ(popup.PartOf({ 2560, 1024 }), (Box { 1280, 0, 640, 512 }));
}

// Every picture of a panel is stretched to its place.
TEST_F(ConfigFile, AWildPlaceIsShownWithinLimits)
{
    ASSERT_EQ(Read("@CONFIG:@CONFIG_001\n@COORDSTYLE:0,7,5\n@CONFIG000:{A},3,0\n"
                   "@VARE000:ONE,0,-2147483648,1280,2147483647\n@VARE001:TWO,0,0,1,1\n@COORDSTYLE:1\n"
                   "@VARE002:TWO,1e9,0,1e9,1e9\n"),
        0);
    const std::vector<VARE_LAYOUTPANEL>& rows = config.layouts[0].panels;
    EXPECT_EQ(rows[0].rect.PartOf({ 1280, 960 }), (Box { 0, -16'384, 16'384, 3600 }));
    EXPECT_EQ(rows[1].rect.PartOf({ 1400, 1000 }), (Box { 0, 0, 200, 200 }));
    EXPECT_EQ(rows[2].windowRect.PartOf({ 1280, 960 }), (Box { 16'384, 0, 16'384, 3600 }));
}

TEST_F(ConfigFile, WithoutADefaultTheFirstThatIsVisibleCounts)
{
    const std::string layouts
        = "@CONFIG000:{Places},0,0,SCALE,INVISIBLE\n@CONFIG001:{Mine},0,0\n@CONFIG002:{B},0,0\n";
    Read("@CONFIG:@CONFIG_003\n" + layouts);
    EXPECT_EQ(IBIScfgCurrent(&config)->name, "Mine");
    Read("@DEFAULT_CONFIG=gone\n@CONFIG:@CONFIG_003\n" + layouts);
    EXPECT_EQ(IBIScfgCurrent(&config)->name, "Mine");
    Read("@DEFAULT_CONFIG=b\n@CONFIG:@CONFIG_003\n" + layouts);
    EXPECT_EQ(IBIScfgCurrent(&config)->name, "B");
}

TEST_F(ConfigFile, WhatIsNoLayoutIsRefused)
{
    constexpr auto corrupted = "VARE config file: probably corrupted taskbar cfg\n";
    struct Case {
        const char* records;
        std::string message;
    };
    const Case cases[] = {
        { "@CONFIG:@CONFIG_-01\n", corrupted },
        { "@CONFIG:@CONFIG_99999999\n", corrupted },
        { "@VARE000:ONE,0,0,1,1\n", corrupted },
        { "@CONFIG:@CONFIG_001\n@CONFIG001:{B},0,0\n", corrupted },
        { "@CONFIG:@CONFIG_001\n@CONFIG000:{A},0,0\n@CONFIG001:{B},0,0\n", "" },
        { "@CONFIG:@CONFIG_001\n@CONFIG000:{A},99999999,0\n", corrupted },
    };
    auto expect = [&](const std::string& message, const std::string& file) {
        EXPECT_EQ(Messages(), message) << file;
    };
    Messages();
    for (const Case& c : cases) {
        EXPECT_EQ(Read(c.records), 1) << c.records;
        expect(c.message, c.records);
    }
    Write("test.cfg", "@QXVIBISv1.0 \n");
    EXPECT_EQ(IBISloadConfig("test.cfg", &config), 1);
    expect("VARE Config: invalid header format\n", "other header");
    EXPECT_EQ(IBISloadConfig("missing.cfg", &config), 1);
    expect("VARE: Unable to open missing.cfg\n", "missing file");
    EXPECT_EQ(IBISloadConfig("", &config), 1);

    // What was read until then is there.
    Read("@CONFIG:@CONFIG_001\n@CONFIG000:{A},1,0\n@VARE-01:ONE,0,0,1,1\n");
    EXPECT_EQ(config.layouts[0].name, "A");
    EXPECT_EQ(Read("@CONFIG:@CONFIG_101\n", true), 1); // more than the editor takes
}

TEST_F(ConfigFile, APanelThatTheLayoutDoesNotCountIsThereAllTheSame)
{
    const std::string file
        = "@CONFIG:@CONFIG_002\n@CONFIG000:{A},2,0\n@VARE000:GONE,1,2,3,4\n@VARE001:ONE,0,0,9,9\n"
          "@VARE002:TWO,0,0,9,9\n@CONFIG001:{B},1,0\n@VARE000:TWO,0,0,9,9\n";
    for (const bool forEditor : { false, true }) {
        EXPECT_EQ(Read(file, forEditor), 0);
        EXPECT_EQ(config.layouts[0].panels[1].panel->name, "ONE");
        EXPECT_EQ(config.layouts[0].panels[2].panel->name, "TWO");
        EXPECT_EQ(config.layouts[1].panels[0].panel->name, "TWO");
    }
    EXPECT_EQ(Messages(), "VARE config file: unable to find GONE panel\n");
    for (int save = 0; save < 2; save++) { // the editor loses neither, however often it saves
        ASSERT_TRUE(IBISwriteConfig(folder + "\\test.cfg", &config));
        const std::string written = ReadWholeFile(folder + "/test.cfg").value();
        EXPECT_NE(written.find("{A},3,0"), written.npos);
        EXPECT_NE(
            written.find("@VARE000:GONE,1,2,3,4\n@VARE001:ONE,0,0,9,9\n@VARE002:TWO,0,0,9,9\n"), written.npos)
            << written;
        ASSERT_EQ(IBISloadConfig(folder + "\\test.cfg", &config, true), 0);
    }
}
