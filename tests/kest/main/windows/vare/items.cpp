// The records of items that are drawn, or kept for others to draw.
#include "testpanels.h"

class Items : public PanelTest { };

TEST_F(Items, ElementsHaveFlagsAndStates)
{
    VARE_PANEL* panel
        = Load("@VARE:@RECT_002:@ELEM_003\n@RECT_000:RED,RED,0,0,9,9\n@RECT_001:RED,RED,0,0,9,9\n"
               "@ELEM_000:{ON}{Lamp}:I2RN,10,20,@RECT_001{lit, steady},@D,@N\n"
               "@ELEM_002:N,10,20,@RECT_001,@D,@HR,@RECT_007\n");
    ASSERT_TRUE(panel);
    const VARE_ELEMENT* on = FindByName(panel->elements, "on");
    ASSERT_TRUE(on);
    EXPECT_EQ(on->alias, "Lamp");
    EXPECT_EQ(on->state, 2);
    EXPECT_TRUE(on->flagR && !on->flagF);
    EXPECT_EQ(on->states[0].rect, &panel->rects[1]);
    const VARE_ELEMENT* unnamed = FindByName(panel->elements, "EL002");
    ASSERT_TRUE(unnamed);
    std::string kinds;
    for (const Picture& picture : unnamed->states)
        kinds += picture.kind;
    EXPECT_EQ(kinds, "RDNN");
}

TEST_F(Items, ShapesTakeCopiesOfTheirLooks)
{
    const std::string looks = "@COLR_002:1,2,3\n@POLYGONSTATE_000:LINE_DOT\n@POLYGONSTATE_001:3,RED,none\n"
                              "@POLYGONSTATE_002:LINE_NULL,2,7,8,9,COLR_002\n@POLYGONPOINTS_000:1,2,3,4,5\n";
    VARE_PANEL* panel = Load(
        "@VARE:@RECT_001:@POLYGONSTATE_003:@POLYGONPOINTS_001:@POLYGON_003:@ELLIPSE_001\n"
        "@RECT_000:RED,RED,0,0,9,9\n"
        + looks
        + "@POLYGON_000:{A}:C0A2F1N,5,6,45.5,@POLYGONPOINTS_000,@POLYGONSTATE_001{Off},@POLYGONSTATE_009\n"
          "@POLYGON_001:{B}:A2C0N,5,6,0,@POLYGONPOINTS_009\n"
          "@POLYGON_002:{C}:5,6,0,@POLYGONPOINTS_000\n"
          "@ELLIPSE_000:{E}{Ring, thin},1,2,30,40,@POLYGONSTATE_000,@POLYGONSTATE_002\n");
    ASSERT_TRUE(panel);
    const VARE_POLYGON &a = panel->polygons[0], &b = panel->polygons[1], &c = panel->polygons[2];
    EXPECT_TRUE(!a.isClosed && a.hasArrowAtStart && a.hasArrowAtEnd && a.isFilled);
    EXPECT_TRUE(!b.isClosed && !b.hasArrowAtStart && !b.hasArrowAtEnd); // still closed when the arrows came
    EXPECT_TRUE(c.isClosed);
    EXPECT_EQ(a.angle, 45.5);
    EXPECT_EQ(a.points.size(), 2u); // half a point is none
    EXPECT_TRUE(b.points.empty());
    EXPECT_EQ(c.centre.current.x, 5);
    ASSERT_EQ(a.states.size(), 1u);
    EXPECT_EQ(a.states[0].name, "Off");
    EXPECT_EQ(a.states[0].penWidth, 3);
    EXPECT_EQ(a.states[0].penColor, RGB(255, 0, 0));
    EXPECT_EQ(a.states[0].fillColor, notFilled);

    const VARE_ELLIPSE& ring = panel->ellipses[0];
    EXPECT_EQ(ring.caption, "Ring, thin");
    EXPECT_EQ(ToBox(ring.rect.current), (Box { 1, 2, 30, 40 }));
    ASSERT_EQ(ring.states.size(), 2u);
    EXPECT_EQ(ring.states[0].penStyle, PS_DOT);
    EXPECT_EQ(ring.states[0].penWidth, 1);
    EXPECT_EQ(ring.states[0].penColor, RGB(0, 0, 0));
    EXPECT_EQ(ring.states[1].penStyle, PS_NULL);
    EXPECT_EQ(ring.states[1].penColor, RGB(7, 8, 9));
    EXPECT_EQ(ring.states[1].fillColor, RGB(1, 2, 3)); // the panel's own colour
}

TEST_F(Items, KnobsAndRollDigitsAreKept)
{
    VARE_PANEL* panel = Load("@VARE:@RECT_001:@KNOB_003:@ROLLDIGIT_001:@SLDR_001\n@RECT_000:RED,RED,0,0,9,9\n"
                             "@KNOB_000:{RANGE}{VAR}:1,2,3,t,-90,90,0,100,50\n"
                             "@KNOB_001:{STEPS}:1,2,3,S,3,10,20,30,40\n"
                             "@KNOB_002:{MANY}:1,2,3,S,12,0,1,2,3,4,5,6,7,8,9,10,11\n"
                             "@ROLLDIGIT_000:{ALT}{feet}:1,2,3,4\n"
                             "@SLDR_000:VN,1,2,100,0.5,50\n");
    ASSERT_TRUE(panel);
    for (bool isReadBack : { false, true }) {
        const VARE_KNOB& range = panel->knobs[0];
        EXPECT_EQ(range.variable, "VAR") << isReadBack;
        EXPECT_EQ(range.startAngle, -90);
        EXPECT_EQ(range.initialValue, 50);
        EXPECT_EQ(panel->knobs[1].stepAngles, (std::vector<int> { 10, 20, 30 }));
        EXPECT_EQ(panel->knobs[2].stepAngles.size(), 10u);
        EXPECT_EQ(panel->rollDigits[0].text, "feet");
        EXPECT_EQ(panel->rollDigits[0].fourth, 4);
        const VARE_SLIDER* slider = IBISfindSlider(panel, "top", "sr000");
        ASSERT_TRUE(slider);
        EXPECT_EQ(slider->direction, 'V');
        EXPECT_EQ(slider->value, 0.5f);
        std::string written = PanelFileText(*panel);
        panel = Load(written.substr(written.find('\n') + 1));
        ASSERT_TRUE(panel);
    }
}

TEST_F(Items, DrawRegionsAreFoundInTheFirstPanelThatExists)
{
    Write("one.ibs",
        "@QXVIBISv1.0\n@VARE:@RECT_001:@DRAWREGION_002\n@RECT_000:RED,RED,0,0,9,9\n"
        "@DRAWREGION_000:{R1}:10,20,100,50\n@DRAWREGION_001:x:1,2,3,4\n");
    Load("@VARE:@RECT_001:@VARE_001\n@RECT_000:RED,RED,0,0,9,9\n@VARE_000:one.ibs,{ONE}0,0,9,9\n");
    RECT rect;
    POINT offset { 7, 7 };
    EXPECT_TRUE(IBISgetDrawRegion("nowhere,ONE", "r1", &rect, &offset));
    EXPECT_EQ(ToBox(rect), (Box { 10, 20, 100, 50 }));
    EXPECT_EQ(offset.x, 0);
    EXPECT_TRUE(IBISgetDrawRegion("ONE", "DRAWREGION001", &rect, nullptr));
    EXPECT_EQ(ToBox(rect), (Box { 1, 2, 3, 4 }));
    EXPECT_FALSE(IBISgetDrawRegion("TOP,ONE", "R1", &rect, nullptr)); // the first has none
    EXPECT_FALSE(IBISgetDrawRegion("nowhere", "R1", &rect, nullptr));
}
