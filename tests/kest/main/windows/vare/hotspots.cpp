// Hotspots: their records in panel files, and what the program does to them by name.
#include "testpanels.h"

class Hotspots : public PanelTest {
protected:
    VARE_PANEL* LoadHotspots(const std::string& records)
    {
        Write("sub.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001:@HOTS_002\n@RECT_000:RED,RED,0,0,50,40\n"
            "@HOTS_000:{KEY}:N,1,1,9,9,@HR,@HR,@RECT_000\n@HOTS_001:{OTHER}:N,1,1,9,9,@D\n");
        return Load("@VARE:@RECT_002:@HOTS_008:@OBJN_001:@VARE_001:@SLDR_001\n"
                    "@RECT_000:RED,RED,0,0,800,600\n"
                    "@VARE_000:sub.ibs,{SUB}0,0,50,40\n"
            + records);
    }
};

TEST_F(Hotspots, RecordsSayHowTheyLookAndAnswer)
{
    VARE_PANEL* panel = LoadHotspots(
        "@HOTS_000:{B}{About b: on or off}{'A',13,-37,0}:TG002I1R05H3N,10,20,50,30,{Press "
        "it},@RECT_001{On},@HR,@D\n"
        "@HOTS_001:RN:NOSCALE,1,2,3,4,@VARE_000:5:6:70:80,@HSTYLE:3,@OBJ_000\n"
        "@HOTS_002:{S}:R07N,1,2,3,4,@BMAP_000,@RECT_009,@VARE_-01,@HSTYLE:10,'Push, pull',@N,5,6,7,8,9,10\n"
        "@HOTS_003:{A}:N,1,2,3,4,@N,@HSTYLE:11,@N,0,1\n"
        "@HOTS_005:{GAPS}:N,1,2,30,40,@N,@HSTYLE:3,,,7,,,5,,,2\n"
        "@HOTS_004:{"
        + std::string(80, 'x')
        + "}:N,1,2\n"
          "@HOTS_008:{NOBODY}:N,1,2,3,4\n");
    ASSERT_TRUE(panel);

    const VARE_HOTSPOT* b = IBISfindHotspot(panel, "top", "b");
    ASSERT_TRUE(b);
    EXPECT_EQ(b->description, "About b: on or off");
    EXPECT_EQ(b->tooltip, "Press it");
    EXPECT_EQ(b->keys, (std::vector<int> { 'A', 13, int(0x80000000u | 37) }));
    EXPECT_EQ(b->type, 'T');
    EXPECT_EQ(b->radioGroup, 2);
    EXPECT_EQ(b->state, 1);
    EXPECT_EQ(b->repeatCount, 5);
    EXPECT_EQ(b->hoverMode, 3);
    EXPECT_EQ(b->states.size(), 3u);
    EXPECT_EQ(b->states[0].rect, &panel->rects[1]);
    EXPECT_EQ(b->styleArea.design, (Box { 10, 20, 50, 30 }));

    const VARE_HOTSPOT* unnamed = IBISfindHotspot(panel, "top", "HS001");
    ASSERT_TRUE(unnamed);
    EXPECT_EQ(unnamed->repeatCount, 1);
    EXPECT_TRUE(unnamed->isUnscaled);
    EXPECT_EQ(unnamed->states[0].panel, IBISfindPanel(panel, "SUB"));
    EXPECT_EQ(unnamed->statePosition.design.x, 5);
    EXPECT_EQ(unnamed->subPanelSize.design.cy, 80);
    EXPECT_EQ(unnamed->object, &panel->objects[0]);

    // What the records name but the panel doesn't have is no target.
    const VARE_HOTSPOT* stray = IBISfindHotspot(panel, "top", "S");
    ASSERT_TRUE(stray);
    EXPECT_EQ(stray->repeatCount, 7);
    ASSERT_EQ(stray->states.size(), 3u);
    for (const Picture& picture : stray->states)
        EXPECT_FALSE(picture.HasTarget());
    EXPECT_FALSE(stray->StatePicture(3).HasTarget());
    EXPECT_FALSE(stray->StatePicture(-1).HasTarget());

    const VARE_HOTSPOT* hover = IBISfindHotspot(panel, "top", "A");
    ASSERT_TRUE(hover);
    EXPECT_EQ(hover->hoverGroup, 1);
    EXPECT_EQ(hover->hoverHold, 0);
    const VARE_HOTSPOT* gaps = IBISfindHotspot(panel, "top", "GAPS");
    ASSERT_TRUE(gaps);
    EXPECT_EQ(gaps->styleArea.design, (Box { 1, 7, 30, 40 })) << "a field left empty shifts no other";
    EXPECT_EQ(gaps->stylePosition.design.x * 10 + gaps->stylePosition.design.y, 52);
    EXPECT_EQ(gaps->lineWidth, 2);
    EXPECT_TRUE(IBISfindHotspot(panel, "top", std::string(49, 'x')));
    EXPECT_FALSE(IBISfindHotspot(panel, "top", "NOBODY"));
    EXPECT_LT(IBISfindHotspotIndex("top", "A"), IBISfindHotspotIndex("top", "B")); // whatever their numbers
}

TEST_F(Hotspots, StatesShareThePlaceThatTheirRecordGives)
{
    struct Case {
        const char* states;
        size_t count;
        POINT place;
        int style;
    };
    const Case cases[] = {
        { "@BMAP_000:15:16:@BMAP_000:15:16:@D", 3, { 15, 16 }, 0 },
        { "@BMAP_000{Off}:15:16", 1, { 15, 16 }, 0 },
        { "@BMAP_000{Off, or on: both}:15:16,@N{x}", 2, { 15, 16 }, 0 },
        { "@BMAP_000:15:16,@BMAP_000", 2, { 1, 2 }, 0 }, // ends without one: the hotspot's corner
        { "@BMAP_000:15:16,@BMAP_000,@HSTYLE,7,@N", 2, { 15, 16 }, 7 },
    };
    for (const Case& c : cases) {
        VARE_PANEL* panel = LoadHotspots("@HOTS_000:{A}:R5H3N,1,2,3,4," + std::string(c.states) + "\n");
        const VARE_HOTSPOT* hotspot = IBISfindHotspot(panel, "top", "A");
        ASSERT_TRUE(hotspot) << c.states;
        EXPECT_EQ(hotspot->repeatCount * 10 + hotspot->hoverMode, 53);
        EXPECT_EQ(hotspot->states.size(), c.count) << c.states;
        EXPECT_EQ(hotspot->statePosition.design.x, c.place.x) << c.states;
        EXPECT_EQ(hotspot->statePosition.design.y, c.place.y) << c.states;
        EXPECT_EQ(hotspot->style, c.style) << c.states;
    }
}

TEST_F(Hotspots, AreReachedInOnePanelOrInAll)
{
    VARE_PANEL* root = LoadHotspots("@HOTS_000:{KEY}:N,1,2,3,4,@RECT_001,@HR,@RECT_001\n");
    ASSERT_TRUE(root);
    VARE_HOTSPOT* own = IBISfindHotspot(root, "top", "KEY");
    VARE_HOTSPOT* below = IBISfindHotspot(root, "SUB", "KEY");
    ASSERT_TRUE(own && below);

    EXPECT_TRUE(IBISpressHotspot(root, "sub", "key"));
    EXPECT_FALSE(IBISisHotspotEnabled(root, "SUB", "KEY"));
    EXPECT_TRUE(IBISisHotspotEnabled(root, "top", "KEY"));
    EXPECT_EQ(IBIShotspotAction(nullptr, "KEY", 1, 0, 0), 1);
    EXPECT_TRUE(IBISisHotspotEnabled(root, "SUB", "KEY"));
    IBIShotspotAction(nullptr, "KEY", 4, 2, 0);
    EXPECT_EQ(own->group, 2);
    EXPECT_EQ(below->group, 2);
    IBIShotspotAction("SUB", "KEY", 4, 0, 0);
    EXPECT_EQ(own->group, 2);
    EXPECT_EQ(below->group, 0);

    // Hiding keeps what the states show.
    IBISshowHotspot(nullptr, "KEY", true);
    EXPECT_FALSE(below->StatePicture(2).HasTarget());
    EXPECT_TRUE(below->isLocked);
    IBISshowHotspot(nullptr, "KEY", false);
    EXPECT_EQ(below->StatePicture(2).kind, 'R');
    EXPECT_FALSE(below->isLocked);

    EXPECT_FALSE(IBISpressHotspot(root, "nobody", "KEY"));
    EXPECT_FALSE(IBISpressHotspotIndex(root, "SUB", 2));
    EXPECT_FALSE(IBISpressHotspotIndex(root, "SUB", -1));
}

TEST_F(Hotspots, ThoseThatBlinkChangeTogether)
{
    VARE_PANEL* root = LoadHotspots("");
    ASSERT_TRUE(root);
    VARE_PANEL* panel = IBISfindPanel(root, "SUB");
    VARE_HOTSPOT &first = panel->hotspots[0], &second = panel->hotspots[1];
    IBISblinkHotspot(root, "SUB", "KEY", 3, 4);
    IBISblinkStep(panel, 0);
    EXPECT_EQ(first.group, 3);
    IBISblinkHotspot(root, "SUB", "OTHER", 5, 6);
    for (int a : { 0, 1, 0 }) {
        IBISblinkStep(panel, 1); // not in the frame of a press
        IBISblinkStep(panel, 0);
        EXPECT_EQ(first.group, 3 + a);
        EXPECT_EQ(second.group, 5 + a);
    }
    IBISstopBlinkHotspot(root, "SUB", "KEY");
    IBISblinkStep(panel, 0);
    EXPECT_EQ(first.group, 3);
    EXPECT_EQ(second.group, 6);
}

TEST_F(Hotspots, BlinkInEveryPanelEvenOfTheSameName)
{
    ASSERT_TRUE(LoadHotspots("")); // writes the file that both are read from
    VARE_PANEL* root = Load("@VARE:@RECT_001:@VARE_002\n@RECT_000:RED,RED,0,0,800,600\n"
                            "@VARE_000:sub.ibs,{SUB}0,0,50,40\n@VARE_001:sub.ibs,{SUB}60,0,50,40\n");
    ASSERT_TRUE(root);
    for (int action : { 2, 3 }) {
        IBIShotspotAction(nullptr, "KEY", action, 3, 4);
        for (auto& panel : root->subPanels)
            EXPECT_EQ(panel->hotspots[0].isBlinking, action == 2);
    }
}

TEST_F(Hotspots, MoveWithTheScaleOfTheirPanel)
{
    VARE_PANEL* root = LoadHotspots("@HOTS_000:{A}:N,10,20,50,30,@HR\n@HOTS_001:{B}:N,100,200,8,6,@HR\n");
    ASSERT_TRUE(root);
    root->scaleX = 1.25;
    root->scaleY = 2;
    VARE_HOTSPOT* a = IBISfindHotspot(root, "top", "A");
    VARE_HOTSPOT* b = IBISfindHotspot(root, "top", "B");
    RescaleHotspot(*a, *root);
    EXPECT_EQ(ToBox(a->rect.current), (Box { 13, 40, 62, 60 }));

    IBISsetHotspotRect("top", "A", 11, 21, 31, 41);
    EXPECT_EQ(ToBox(a->rect.current), (Box { 13, 42, 25, 40 }));
    IBISsetHotspotX("top", "A", 40);
    EXPECT_EQ(ToBox(a->rect.current), (Box { 50, 42, 25, 40 }));
    EXPECT_EQ(a->rect.design.right, 60);

    const POINT away { 5, 7 };
    IBISalignHotspot(root, "top", "A", "B", 0x400 | 0x200, &away);
    EXPECT_EQ(ToBox(b->rect.current), (Box { 80, 35, 8, 6 }));
    EXPECT_EQ(b->stylePosition.current.x, 75);
    EXPECT_EQ(b->rect.design.left, 64);

    // Without a slider the offset alone counts.
    IBISplaceHotspotOnSlider(root, "top", "B", nullptr, &away);
    EXPECT_EQ(ToBox(b->rect.current), (Box { 85, 42, 8, 6 }));
}
