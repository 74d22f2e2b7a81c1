// Panel files as text: lines, counts, panel keys, sub-panels, and what damaged ones do.
#include "pictures.h"
#include "tests/programfolder.h"

#include "kest/main/windows/vare/core/kinds.h"

class PanelFile : public PanelTest { };

TEST_F(PanelFile, RecordsRunOverLinesAndPassOverComments)
{
    VARE_PANEL* panel = Load("// a comment\n"
                             "@VARE:@RECT_002:\\\r\n"
                             "   @FONT_001:\\\r\n"
                             "   @HOTS_001\r\n"
                             "@RECT_000:BLACK,\\\n"
                             "  // between two lines\n"
                             "  YELLOW,10,20,\\\n"
                             "  100,50\n"
                             "@RECT_002:RED,RED,0,0,1,1\n"
                             "@FONT_000:Arial,0,-12,bold,1,0\n"
                             "@HOTS_000:{KEY}:N,1,2,3,4,@N\n"
                             "@BGND\n"
                             "@NOTHING_000:1\n");
    ASSERT_TRUE(panel);
    ASSERT_EQ(panel->rects.size(), 2u);
    const VARE_RECT& rect = panel->rects[0];
    EXPECT_EQ(ToBox(rect.rect.design), (Box { 10, 20, 100, 50 }));
    EXPECT_EQ(rect.penColor, 0);
    EXPECT_EQ(rect.fillColor, 8);
    EXPECT_EQ(panel->fonts[0].weight, FW_BOLD);
    EXPECT_EQ(panel->fonts[0].size.design.cy, -12);
    EXPECT_EQ(panel->hotspots[0].name, "KEY");
    // As large as its background, which is its first rectangle.
    EXPECT_EQ(panel->backgroundKind, 'R');
    EXPECT_EQ(ToBox(panel->rect.current), (Box { 0, 0, 110, 70 }));
}

TEST_F(PanelFile, KeysDescribeThePanel)
{
    VARE_PANEL* panel = Load("@VARE:@RECT_002\n"
                             "@PANEL_NAME=Left side: keys, knobs\n"
                             "@PANEL_NAME_OLD=Right side\n"
                             "@panel_name=Lower side\n"
                             "@PANEL_AUTHOR="
        + std::string(80, 'x')
        + "\n"
          "@PANEL_GRAPHICS=3\n"
          "@OVERLAP_ENABLE=0\n"
          "@layout_enable=0\n"
          "@BORDER_STYLE:0\n"
          "@BGND:@RECT_001\n"
          "@COLR_005:10,20,300\n"
          "@COLR_016:1,1,1\n"
          "@CFGBAR:O2S1OO1:bar.cfg,0.25,0.5,0.1,0.2\n"
          "@RECT_001:BLACK,BLACK,0,0,40,30\n");
    ASSERT_TRUE(panel);
    EXPECT_EQ(panel->title, "Left side: keys, knobs");
    EXPECT_EQ(panel->author, std::string(49, 'x'));
    EXPECT_EQ(panel->graphics, 3);
    EXPECT_TRUE(panel->overlaps); // its presence counts
    EXPECT_FALSE(panel->isInLayouts);
    EXPECT_EQ(panel->windowFlags, 9);
    EXPECT_EQ(panel->designSize.cx, 40);
    EXPECT_EQ(panel->customColors[5], RGB(10, 20, 300 % 256));
    const ConfigurationBar& bar = panelSettings.bar;
    EXPECT_EQ(bar.file, "bar.cfg");
    EXPECT_EQ(bar.options, 2);
    EXPECT_EQ(bar.side, 1);
    EXPECT_TRUE(bar.isInFractions);
    EXPECT_EQ(bar.height, 0.5);

    EXPECT_EQ(Load("@VARE:@RECT_001\n@BORDER_STYLE 16\n@RECT_000:BLACK,BLACK,0,0,40,30\n")->windowFlags, 16);

    // Pixels become parts of the design size, once: what a second record doesn't give stays.
    panelSettings.bar = {};
    Load("@VARE:@RECT_001\n@RECT_000:BLACK,BLACK,0,0,40,30\n@CFGBAR:N:a.cfg,800,600,200,300,80,120\n"
         "@CFGBAR:N:b.cfg\n");
    EXPECT_EQ(bar.file, "b.cfg");
    EXPECT_EQ(std::vector({ bar.width, bar.height, bar.x, bar.y }), std::vector({ 0.25, 0.5, 0.1, 0.2 }));
}

TEST_F(PanelFile, SubPanelsAreReadWithTheirPanel)
{
    Write("Key.ibs", "@QXVIBISv1.0 and more\n@VARE:@RECT_001\n@RECT_000:RED,RED,0,0,50,40\n");
    Write("group.IBS",
        "@QXVIBISv1.0\n@VARE:@RECT_001:@VARE_001\n@RECT_000:RED,RED,0,0,9,9\n"
        "@VARE_000:KEY.ibs,{Deep/The deep one}1,2,30,20\n");
    VARE_PANEL* root = Load("@VARE:@RECT_001:@VARE_004:@HOTS_001\n"
                            "@RECT_000:RED,RED,0,0,800,600\n"
                            "@HOTS_000:{SHOW}:N,0,0,9,9,@VARE_002:7:8\n"
                            "@VARE_000:key.ibs,{Zulu}100,200\n"
                            "@VARE_001:missing.ibs,{Gone}5,6,70,80\n"
                            "@VARE_002:key.ibs\n"
                            "@VARE_003:group.ibs,{Alpha}0,0,300,200\n");
    ASSERT_TRUE(root);
    EXPECT_EQ(panelSystem.root, root);

    VARE_PANEL* zulu = IBISfindPanel(root, "ZULU,Alpha");
    ASSERT_TRUE(zulu);
    EXPECT_EQ(zulu->parent, root);
    EXPECT_EQ(ToBox(zulu->rect.design), (Box { 100, 200, 50, 40 })); // the size is its background's
    VARE_PANEL* deep = IBISfindPanel(root, "deep");
    ASSERT_TRUE(deep);
    EXPECT_EQ(deep->caption, "The deep one");
    EXPECT_EQ(deep->parent->name, "Alpha");
    EXPECT_EQ(ToBox(deep->rect.design), (Box { 1, 2, 30, 20 }));
    EXPECT_FALSE(IBISfindPanel(root, "nobody"));
    EXPECT_EQ(IBISfindPanel(root, "TOP"), root);

    // The one that is missing keeps its place; the one without a name has its file's.
    VARE_PANEL* gone = IBISfindPanel(root, "Gone");
    ASSERT_TRUE(gone);
    EXPECT_EQ(ToBox(gone->rect.design), (Box { 5, 6, 70, 80 }));
    // Sorting the panels doesn't change what hotspots show.
    EXPECT_EQ(root->hotspots[0].states[0].panel, IBISfindPanel(root, "key"));
}

TEST_F(PanelFile, AFileWithinItselfIsRefused)
{
    Write("b.ibs",
        "@QXVIBISv1.0\n@VARE:@RECT_001:@VARE_001\n@RECT_000:RED,RED,0,0,9,9\n@VARE_000:top.ibs,{Top}0,0,9,"
        "9\n");
    VARE_PANEL* root
        = Load("@VARE:@RECT_001:@VARE_001\n@RECT_000:RED,RED,0,0,9,9\n@VARE_000:b.ibs,{B}0,0,9,9\n");
    ASSERT_TRUE(root);
    EXPECT_TRUE(root->subPanels[0]->subPanels[0]->rects.empty());
}

TEST_F(PanelFile, WhatIsNoPanelIsRefused)
{
    struct Case {
        const char* file;
        const char* message;
    };
    const Case cases[] = {
        { "", "VARE: invalid header format" },
        { "@QXVIBISv2.0\n@VARE:@RECT_001\n@RECT_000:RED,RED,0,0,9,9\n", "VARE: invalid header format" },
        { "@QXVIBISv1.0\n", "VARE: Could not find @VARE record" },
        { "@QXVIBISv1.0\n@RECT_000:RED,RED,0,0,9,9\n", "VARE: Could not find @VARE record" },
        { "@QXVIBISv1.0\n@VARE:@TEXT_001\n", "IBISload: Can't assign a background to the VARE panel" },
        { "@QXVIBISv1.0\n@VARE:@RECT_-01\n", "VARE: invalid header format" },
        { "@QXVIBISv1.0\n@VARE:@RECT_99999999999\n", "VARE: invalid header format" },
    };
    for (const Case& c : cases) {
        Write("bad.ibs", c.file);
        Messages();
        EXPECT_FALSE(IBISload("bad.ibs", nullptr)) << c.file;
        EXPECT_TRUE(Messages().starts_with(c.message)) << c.file;
    }
    // The panels from before stay until another file is there.
    VARE_PANEL* before = Load("@VARE:@RECT=001:@HOTS_\n@RECT_000:RED,RED,0,0,9,9\n");
    ASSERT_TRUE(before);
    EXPECT_FALSE(IBISload("missing.ibs", nullptr));
    EXPECT_TRUE(Messages().starts_with("IBISload: Can not load vare file."));
    EXPECT_EQ(IBISfindPanel(panelSystem.root, "top"), before);
}

// Everything that can stand in a panel file.
static const char everything[] =
#include "everything.inc"
    ;

TEST_F(PanelFile, WhatIsWrittenReadsBackTheSame)
{
    Write("key.bmp", BitmapFile(40, 30, RGB(1, 2, 3)));
    Write("sub.ibs", "@QXVIBISv1.0\n@VARE:@RECT_001\n@RECT_000:RED,RED,0,0,50,40\n");
    VARE_PANEL* panel = Load(everything);
    ASSERT_TRUE(panel);
    std::string first = PanelFileText(*panel);
    for (const ItemKind* kind : ItemKinds())
        EXPECT_NE(first.find("\n" + std::string(kind->key)), first.npos) << kind->key;

    panel = Load(first.substr(first.find('\n') + 1));
    ASSERT_TRUE(panel);
    EXPECT_EQ(PanelFileText(*panel), first);
}

TEST_F(PanelFile, ASubPanelWithoutItsRecordStillHasItsParent)
{
    VARE_PANEL* panel = Load("@VARE:@VARE_001:@RECT_001\n@RECT_000:RED,RED,0,0,50,40\n");
    ASSERT_TRUE(panel);
    ASSERT_EQ(panel->subPanels.size(), 1u);
    EXPECT_EQ(panel->subPanels[0]->parent, panel);
}

// Cut anywhere, or with any one byte changed, it may lose records but nothing else happens.
TEST_F(PanelFile, DamagedFilesDoNoHarm)
{
    Write("key.bmp", BitmapFile(4, 3, 0));
    Write("sub.ibs", "@QXVIBISv1.0\n@VARE:@RECT_001\n@RECT_000:RED,RED,0,0,50,40\n");
    std::string whole = everything;
    Sheet sheet(40, 30);
    auto loadAndDraw = [&](const std::string& records) {
        if (VARE_PANEL* panel = Load(records))
            DrawPanel(*panel, sheet.dc);
    };
    for (size_t at = 0; at < whole.size(); at += 29) {
        loadAndDraw(whole.substr(0, at));
        for (char wrong : { '\0', '9', ':', '{', '\\' }) {
            std::string changed = whole;
            changed[at] = wrong;
            loadAndDraw(changed);
        }
    }
}

// The panels that the trainer comes with: everything that their records name is there.
TEST_F(PanelFile, StarterPanelsAreWhole)
{
    panelSettings.folder = ListedFolder("/data/panels");
    VARE_PANEL* root = IBISload("cockpit.ibs", nullptr);
    ASSERT_TRUE(root);
    EXPECT_EQ(Messages(), "");
    EXPECT_GT(root->subPanels.size(), 20u);
    EachPanelBelow(*root, [](const VARE_PANEL& panel) {
        EXPECT_TRUE(panel.overlaps) << panel.name;
        EXPECT_EQ(panel.hotspots.empty(), IsOneOf(panel.name, { "VFD", "SELECTOR" }))
            << panel.name << ": this list names the panels without keys";
        for (const VARE_BITMAPSET& set : panel.bitmapSets)
            EXPECT_TRUE(set.bitmap) << panel.name;
        for (const VARE_HOTSPOT& hotspot : panel.hotspots) {
            EXPECT_FALSE(hotspot.name.starts_with("HS0")) << panel.name;
            for (const Picture& picture : hotspot.states)
                EXPECT_TRUE(picture.kind != 'B' || picture.bitmaps) << panel.name << " " << hotspot.name;
        }
    });
}
