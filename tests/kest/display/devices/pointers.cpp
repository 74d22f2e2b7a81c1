// The HSI's pointers, texts and heading marks, in real pixels.
#include "kest/display/common/maths.h"
#include "kest/display/devices/navigation/headingwidgets.h"
#include "kest/display/draw/layout.h"
#include "kest/display/instruments/models/headingbugmodel.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/maintenance/bezel/bezeltask.h"
#include "tests/kest/display/devices/navfixture.h"
#include "tests/kest/display/draw/glass.h"

constexpr COLORREF green = RGB(0, 255, 0), yellow = RGB(255, 255, 0), cyan = RGB(0, 255, 255),
                   magenta = RGB(255, 0, 255), red = RGB(255, 0, 0);

struct Pointers : NavFixture {
    void Show()
    {
        SetDisplayGeometry(279, 87, 0, 713);
        for (NavSource* source : navSources.all)
            source->LayoutTextBlock();
        for (Widget* widget :
            std::initializer_list<Widget*> { &cdiNavStyle, &bearingNavStyle, &figures, &bug })
            widget->Layout();
        glass.Frame([&] {
            bug.Draw();
            figures.Draw();
            NavSelection* selections[] = { &cdiNavSelection, &brg1NavSelection, &brg2NavSelection };
            for (NavSelection* selection : selections)
                selection->Draw();
            for (NavSelection* selection : selections)
                selection->DrawTextBlock();
        });
    }

    // Whether the colour is found near a point, given in radii of the card: along a direction from the nose,
    // and to the right of it.
    bool Has(COLORREF colour, double direction, double along, double right = 0) const
    {
        Vector3 centre = GetGraphicsContext().TransformPoint({ 0, 0, 1 });
        double x = centre.x + GetLayoutUnitY() * (along * SinDeg(direction) + right * CosDeg(direction));
        double y
            = 600 - centre.y + GetLayoutUnitY() * (along * CosDeg(direction) - right * SinDeg(direction));
        return Count(colour, { float(x - 2), float(x + 2), float(y - 2), float(y + 2) }) > 0;
    }

    int Count(COLORREF colour, const Edges& area) const
    {
        auto bright = [](COLORREF pixel) { return pixel & 0x808080; };
        int count = 0;
        for (float y = area.bottom; y <= area.top; y++) {
            for (float x = area.left; x <= area.right; x++)
                count += bright(glass.At(x, y)) == bright(colour);
        }
        return count;
    }

    Glass glass;
    DigitalHeading figures;
    HeadingBug bug;
};

TEST_F(Pointers, TheBarStandsOnItsDotsAndIsPinnedBeyondThem)
{
    attitude.heading = 40;
    cdiNavSelection.Next();
    navSources.vhf1.SetCrs(70);
    vhf.horizontalDeviation = 1;
    Show();
    EXPECT_TRUE(Has(green, 30, 0.9));
    EXPECT_TRUE(Has(green, 30, 0.5, 0.6));
    EXPECT_TRUE(Has(green, 30, 0.33));
    EXPECT_FALSE(Has(green, 30, -0.33));

    vhf.horizontalDeviation = -1.2;
    vhf.flags.toFrom = FlagFrom;
    navSources.vhf1.SetCrs(100); // the knob is ahead of the receiver
    Show();
    EXPECT_TRUE(Has(yellow, 30, 0.5, -0.66));
    EXPECT_TRUE(Has(green, 30, -0.33));
    EXPECT_TRUE(Has(green, 60, 0.9) && Has(green, 30, 0.7));

    vhf.horizontalDeviationStatus = StatusFailed;
    Show();
    EXPECT_FALSE(Has(yellow, 30, 0.5, -0.66));
    EXPECT_TRUE(Has(green, 60, 0.9));
}

TEST_F(Pointers, OnlyTheFirstBearingHasAPointerAndNoneOnALocalizer)
{
    brg1NavSelection.SelectByIndex(SourceVhf1);
    brg2NavSelection.SelectByIndex(SourceGps1);
    gps.bearing = 300;
    Show();
    EXPECT_TRUE(Has(cyan, 75, 0.88));
    EXPECT_FALSE(Has(RGB(166, 166, 166), 300, 0.88));
    EXPECT_GT(Count(green, { 90, 190, 215, 275 }), 100);
    EXPECT_GT(Count(cyan, { 90, 190, 145, 205 }), 100);
    EXPECT_GT(Count(RGB(166, 166, 166), { 90, 190, 75, 135 }), 100);

    vhf.flags.localizer = 1;
    Show();
    EXPECT_FALSE(Has(cyan, 75, 0.88));
}

TEST_F(Pointers, TheCourseLineIsLitWhileTheKnobIsTurned)
{
    Edges courseLine { 105, 185, 247, 257 };
    Show();
    int plain = Count(green, courseLine);
    bezelTask.SetPeriod(50);
    bezelTask.StartCourseTimeout();
    Show();
    EXPECT_GT(Count(green, courseLine), 2 * plain);
}

TEST_F(Pointers, TheBugIsPinnedToTheEdgeOfTheArcAtWhichItLeft)
{
    auto bugAt = [&](double direction, double right) { return Has(magenta, direction, 1.03, right); };
    headingBugModel.SetHeading(90);
    Show();
    EXPECT_TRUE(bugAt(90, 0.12) && bugAt(90, -0.12));

    hsiViewMode.SetMode(HsiViewMode::arc);
    for (auto [selected, edge] : { std::pair { 90, 60 }, { 183, 60 }, { 190, -60 } }) {
        headingBugModel.SetHeading(selected);
        Show();
        double inside = edge > 0 ? -0.075 : 0.075;
        EXPECT_TRUE(bugAt(edge, inside)) << selected;
        EXPECT_FALSE(bugAt(edge, -inside)) << selected;
    }
}

TEST_F(Pointers, WithoutAHeadingOnlyTheCrossAndTheTextsAreLeft)
{
    attitude.headingStatus = StatusFailed;
    Show();
    Edges card { 250, 550, 0, 279 };
    EXPECT_TRUE(Has(red, 0, 1.245));
    EXPECT_EQ(Count(green, card) + Count(magenta, card), 0);
    EXPECT_GT(Count(green, { 90, 190, 215, 275 }), 100);
}
