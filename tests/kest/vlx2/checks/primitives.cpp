#include "kest/vlx2/draw/map.h"
#include "kest/vlx2/draw/regions.h"
#include "kest/vlx2/draw/symbols.h"
#include "kest/vlx2/draw/vlxisp.h"
#include "tests/kest/vlx2/checks/drawing.h"

#include <random>

using Lines = Drawing;
using Curves = Drawing;
using Symbols = Drawing;

constexpr const char* dashed = "\12\1\1\1\1\1\0\0\0\0\0";

// A line lights the pixels at both its ends.
TEST_F(Lines, FollowTheirPatterns)
{
    const VLXsegment line { { 0, 5 }, { 23, 5 } };
    auto row = [&](const Draw& draw) { return Row(5, 28, draw); };
    EXPECT_EQ(row([&] { VLXstippleLine(line, dashed); }), "######....######....####....");
    EXPECT_EQ(row([&] { VLXstippleLine(line, "\1\0"); }), "########################....");
    EXPECT_EQ(row([&] { VLXdashLine(line, 5, 5); }), "######....######....######..");
    EXPECT_EQ(row([&] { VLXdashDotLine(line, 5, 1, 3); }), "######..##..######..##......");
    VLXsetStippleUnit(3);
    VLXsetStippleUnit(0);
    EXPECT_EQ(row([&] { VLXstippleLine(line, "\3\1\0\1"); }), "####..####..####..####......")
        << "it toggles on";
}

TEST_F(Lines, KeepTheirRhythmRoundCorners)
{
    const VLXpoint corners[] = { { 0, 5 }, { 3, 5 }, { 47, 5 }, { 61, 5 }, { 150, 5 } };
    for (const char* pattern : { dashed, "\11\1\1\1\0\0\0\1\1\1", "\1\0" }) {
        EXPECT_TRUE(Alike([&] { VLXstipplePoly(corners, 5, 0, pattern); },
            [&] {
                VLXstippleLine({ corners[0], corners[4] }, pattern);
            }));
    }
}

TEST_F(Lines, EndWhateverTheyAreAskedFor)
{
    const VLXsegment line { { 0, 5 }, { 100, 5 } };
    const VLXpoint endless[] = { { 0, 5 }, { 1e150, 5 } }, centre { 100, 100 };
    EXPECT_EQ(Lit([&] {
        VLXdashLine(line, 0, 0);
        VLXdashDotLine(line, 1, 1, -1);
        VLXdashDotArc(centre, { 9, 9 }, 0, 90, 0, 0, 0);
        VLXdashEllipse(centre, {}, 3);
        VLXdashArc(centre, { 9, 9 }, NAN, 5, 3);
        VLXfillArc(centre, { 0, 9 }, 0, 90);
    }),
        0);
    EXPECT_GT(Lit([&] { VLXstipplePoly(endless, 2, 0, dashed); }), 100);
    EXPECT_GT(Lit([&] { VLXdashArc(centre, { 50, 50 }, -1e300, 0, 5); }), 100);
    EXPECT_GT(Lit([&] { VLXellipsePattern(centre, { -50, 50 }, dashed); }), 100);
}

// Whatever the origin, the units and the pen.
TEST_F(Lines, LookTheSameWhenTheirSurroundingsAreCulled)
{
    std::mt19937 random(1);
    auto draw = [&](const VLXpoint& origin, double units, bool isCulling) {
        return [&, origin, units, isCulling] {
            random.seed(1);
            auto anywhere = [&] {
                return VLXpoint { random() % 1200 - 600.0, random() % 1200 - 600.0 } * units;
            };
            VLXsetViewUnits(side * units, -side * units);
            VLXtranslate(origin.x / 2, origin.y / 2);
            VLXtranslate(origin.x / 2, origin.y / 2);
            VLXsetClipTest(isCulling);
            for (int i = 0; i < 60; i++) {
                const VLXpoint a = anywhere(), b = anywhere(), corners[] = { a, a + b * 0.1, a - b * 0.05 };
                VLXpenColor(1 + i % 15);
                VLXsetLineWidth(1 + i % 9);
                VLXline(a.x, a.y, b.x, b.y);
                VLXstippleLine({ b, a }, dashed);
                VLXdashLine({ a, b }, 7, 5);
                VLXstipplePoly(corners, 3, 1, dashed);
                VLXrectFill({ a.x, a.y, a.x + 20 * units, a.y + 20 * units });
                VLXpolyFill(corners, 3);
            }
            VLXsetClipTest(true);
        };
    };
    for (const VLXpoint& origin : { VLXpoint {}, { 100, 100 }, { 190, -30 }, { -250, 10 } }) {
        for (double units : { 1.0, 2.5 })
            EXPECT_TRUE(Alike(draw(origin, units, true), draw(origin, units, false)))
                << origin.x << ' ' << units;
    }
}

TEST(Segments, AreCutToARectangle)
{
    const struct {
        VLXsegment given;
        std::optional<VLXsegment> left;
    } cases[] = {
        { { { 5, -10 }, { 5, 10 } }, { { { 5, 0 }, { 5, 10 } } } },
        { { { 150, 50 }, { -50, 0 } }, { { { 100, 37.5 }, { 0, 12.5 } } } },
        { { { 5, 5 }, { 5, 5 } }, { { { 5, 5 }, { 5, 5 } } } },
        { { { 5, -10 }, { 5, 0 } }, {} },
        { { { -20, 10 }, { 10, -20 } }, {} }, // past a corner
        { { { NAN, 10 }, { 10, 10 } }, {} },
    };
    for (auto [segment, left] : cases)
        EXPECT_EQ(VLXclipSegment(&segment, { 0, 0, 100, 100 }) ? std::optional(segment) : std::nullopt, left);
}

TEST_F(Curves, AreCutIntoDashesByTheirPerimeter)
{
    const VLXpoint centre { 100, 100 }, radii { 90, 90 };
    const double degree = M_PI / 2;
    auto arcs = [&](std::vector<VLXpoint> angles) {
        return [=] {
            for (auto [start, stop] : angles)
                VLXdrawArc(centre, radii, start, stop);
        };
    };
    EXPECT_TRUE(
        Alike([&] { VLXdashArc(centre, radii, 0, 100, 40 * degree); }, arcs({ { 0, 40 }, { 80, 100 } }), 4));
    EXPECT_TRUE(Alike(
        [&] { VLXdashArc(centre, radii, 90, 90, 100 * degree); }, arcs({ { 90, 190 }, { 290, 30 } }), 4));
    EXPECT_TRUE(Alike([&] { VLXdashDotArc(centre, radii, 0, 70, 25 * degree, 5 * degree, 10 * degree); },
        arcs({ { 0, 25 }, { 35, 40 }, { 50, 70 } }), 4));
    VLXsetStippleUnit(20 * degree);
    EXPECT_TRUE(Alike([&] { VLXstippleArcUpright(centre, radii, 300, 50, "\3\0\1\1"); },
        arcs({ { 320, 360 }, { 20, 50 } }), 4));
    EXPECT_EQ(Lit([&] { VLXstippleChord(centre, radii, 0, 90, "\1\0", 0); }), 0);
    EXPECT_TRUE(Alike([&] { VLXstippleChord(centre, radii, 0, 90, nullptr, 90); },
        [&] { VLXchord(centre, radii, 90, 180); }, 4));
    EXPECT_TRUE(Alike([&] { VLXfillChordBox(10, 10, 190, 190, 300, 100, 100, 0); },
        [&] { VLXfillChord(centre, radii, 0, 90); }, 4));
}

TEST_F(Drawing, ShowsOnlyInsideTheInnermostRegion)
{
    auto fill = [] {
        VLXrgnStart();
        VLXrectFill({ 0, 0, side, side });
    };
    EXPECT_EQ(Row(50, 22,
                  [&] {
                      VLXellipseRgn({ 10, 50 }, { 8, 30 });
                      VLXrectRgnOffsetSubtract({ 6, 0 }, { 0, 0, 8, 99 });
                      fill();
                  }),
        "..####........####....");
    EXPECT_EQ(VLXcurrentView()->clipDepth, 0) << "the end of the frame has stopped it";
    EXPECT_NEAR(Lit([&] {
        VLXrectRgn({ 0, 0, 5, 5 });
        VLXrgnStart();
        VLXroundRectRgn({ 20, 20, 120, 120 }, { 30, 30 });
        fill();
    }),
        10000 - 900 * (4 - M_PI), 40);
}

TEST_F(Symbols, AreScaledTurnedAndMoved)
{
    const double program[] = { 5, 0, 11, 0, 7, 72, 0, 10, 0, redPen, 0, 50, 0, 3, 0.7, 0, 0, 10, 0, 10, 5, 70,
        0, 5, 0, 20, 10, 0, 90 };
    const VLXpoint corners[] = { { 100, 100 }, { 100, 80 }, { 110, 80 } };
    auto polyline = [&] {
        VLXpenColor(redPen);
        VLXpoly(corners, 3, 0);
    };
    EXPECT_TRUE(Alike([&] { VLXdrawSymbol(program, 100, 100, 90, 2); },
        [&] {
            polyline();
            VLXdrawArc({ 100, 90 }, { 40, 20 }, 90, 180);
        }));
    EXPECT_TRUE(Alike(
        [&] {
            VLXdrawSymbol({ program, std::size(program) - 1 }, 100, 100, 90, 2);
        },
        polyline))
        << "a record that is cut isn't drawn";

    std::vector<double> tooLong { 2, 0, 50, 0, 501, 0 };
    tooLong.resize(tooLong.size() + 2 * 501, 30);
    tooLong.insert(tooLong.end(), { 60, 0, 0, 0, 5, 5 });
    EXPECT_TRUE(Alike([&] { VLXdrawSymbol(tooLong, 50, 50, 0, 1); }, [] { VLXcircle(50, 50, 5); }));
}

TEST(HitTests, FindWhatLiesInsideOrOnTheEdge)
{
    const VLXpoint notched[]
        = { { 0, 0 }, { 20, 0 }, { 10, 10 }, { 20, 20 }, { 0, 20 }, { 0, 8 }, { 5, 6 }, { 0, 4 } };
    const struct {
        VLXpoint point;
        bool isInside, isOnEdge;
    } cases[] = {
        { { 2, 15 }, true, false }, { { 15, 5.00000005 }, true, true }, { { 15, 5.001 }, false, false },
        { { 20, 10 }, false, false }, // between two tips
        { { 5, 15 }, true, false }, // below one
    };
    bool onEdge;
    for (const auto& [point, isInside, isOnEdge] : cases) {
        EXPECT_EQ(VLXpointInPolygon(notched, 8, point, &onEdge), isInside) << point.x << "," << point.y;
        EXPECT_EQ(onEdge, isOnEdge);
    }
    EXPECT_TRUE(VLXpointInEllipse({ 1, 1 }, { 10, 5 }, { 6, 4 }, &onEdge) && !onEdge);
    EXPECT_TRUE(VLXpointInEllipse({ 1, 1 }, { 10, 5 }, { 7, 5 }, &onEdge) && onEdge);
    EXPECT_FALSE(VLXpointInEllipse({ 1, 1 }, { 10, 5 }, { 1, 7 }, &onEdge));
    EXPECT_TRUE(!VLXpointInRect({ 0, 0, 10, 10 }, { 0, 50 }, &onEdge) && onEdge);
}

TEST(HitTests, MeasureAndCutSegments)
{
    const VLXsegment level { { 0, 0 }, { 10, 0 } };
    VLXpoint point;
    EXPECT_EQ(VLXdistanceToSegment(level, { 5, 3 }, &point), 3);
    EXPECT_EQ(point, (VLXpoint { 5, 0 }));
    EXPECT_EQ(VLXdistanceToSegment(level, level.end, &point), 0);
    EXPECT_EQ(VLXdistanceToSegment({}, { 3, 4 }, &point), 5);

    bool overlaps;
    VLXsegment piece;
    EXPECT_TRUE(
        VLXsegmentIntersection(level, { { 20, 0 }, { 5, 0 } }, &point, &overlaps, &piece) && overlaps);
    EXPECT_EQ(piece, (VLXsegment { { 5, 0 }, { 10, 0 } }));
    EXPECT_TRUE(
        VLXsegmentIntersection(level, { { 2, -1 }, { 4, 1 } }, &point, &overlaps, &piece) && !overlaps);
    EXPECT_EQ(point, (VLXpoint { 3, 0 }));
    EXPECT_FALSE(VLXsegmentIntersection(level, { { 11, -1 }, { 11, 1 } }, &point, &overlaps, &piece));

    piece = { { 0, 0 }, { 16, 0 } };
    VLXclipSegmentToEllipse(&piece, {}, { 4, 2 });
    EXPECT_EQ(piece, (VLXsegment { { 4, 0 }, { 0, 0 } }));
}

TEST(Maps, PlacePositionsAndTurns)
{
    auto isAt = [](const VLXpoint& point, double x, double y) {
        return VLXdistance(point, { x, y }) < 0.001;
    };
    VLXpoint point, centre, angles;
    VLXprojectPosition(0, 0, 0, 1, &point.x, &point.y, 100, { 50, 50 }, 200, 90);
    EXPECT_TRUE(isAt(point, 50, 20)) << "east is up";

    ASSERT_TRUE(VLXturnGeometry({}, { 10, -10 }, 10, 0, 'R', &centre, &angles, 0));
    EXPECT_TRUE(isAt(centre, 10, 0) && isAt(angles, 90, 180));
    point = {};
    ASSERT_TRUE(VLXturnAngles(&point, 10, 280, 10, 'L', &centre, &angles, 10));
    EXPECT_TRUE(isAt(centre, -10, 0) && isAt(point, -10, -10) && isAt(angles, 0, 90));
    EXPECT_FALSE(VLXturnAngles(&point, 10, 15, 10, 'R', &centre, &angles, 0));
}
