#include "kest/components/tables/lfi.h"

#include "kest/components/warning.h"

#include <cmath>
#include <gtest/gtest.h>

// y over x on three curves; the middle one rises and falls.
static const float hills[] = {
    3, //
    10, 3, 0, 0, 2, 20, 4, 30, //
    20, 4, 0, 0, 1, 10, 3, 10, 5, 40, //
    30, 4, 0, 0, 10, 100, 20, 0, 30, 50, //
};

struct LookUp {
    float x, z, y;
};

TEST(Lfi, ForwardLookUpsFollowTheLinesAndExtendThem)
{
    auto table = LFIinit(hills);
    ASSERT_TRUE(table);
    const LookUp lookUps[] = {
        { 1, 10, 10 }, { 3, 10, 25 }, { 2, 10, 20 }, //
        { -1, 10, -10 }, { 6, 10, 40 }, // before and after the curve
        { 1, 5, 10 }, { 2, 99, 20 }, // before the first curve and after the last
        { 3, 15, 17.5 }, { 5, 12.5, 36.25 }, // between curves
    };
    for (const LookUp& c : lookUps)
        EXPECT_FLOAT_EQ(LFIgety(table.get(), c.x, c.z), c.y) << c.x << ' ' << c.z;
}

TEST(Lfi, InverseLookUpsFindTheWayBack)
{
    auto table = LFIinit(hills);
    const LookUp lookUps[] = {
        { 3, 10, 25 },
        { -1, 10, -10 },
        { 6, 10, 40 }, //
        { 3, 15, 17.5 },
        { 5, 12.5, 36.25 },
        { 10, 15, 87.5 },
        { -2, 15, -20 },
    };
    for (const LookUp& c : lookUps)
        EXPECT_FLOAT_EQ(LFIgetx(table.get(), c.y, c.z), c.x) << c.y << ' ' << c.z;

    EXPECT_FLOAT_EQ(LFIgetx2(table.get(), 40, 30, 1), 4);
    EXPECT_FLOAT_EQ(LFIgetx2(table.get(), 40, 30, 2), 16);
    EXPECT_FLOAT_EQ(LFIgetx2(table.get(), 40, 30, 3), 28);
    EXPECT_FLOAT_EQ(LFIgetx2(table.get(), 40, 30, 4), 28); // no such crossing: the last line
    EXPECT_FLOAT_EQ(LFIgetx2(table.get(), 5, 15, 2), 0.5); // between curves: the last crossing that there is
    EXPECT_FLOAT_EQ(LFIgetx2(table.get(), 90, 15, 2), LFIgetx(table.get(), 90, 15));
}

TEST(Lfi, ALevelStretchAnswersWithAnEnd)
{
    const float plateau[] = { 1, 4, 0, 5, 6, 5, 9, 10, 20, 10 };
    auto table = LFIinit(plateau);
    EXPECT_EQ(LFIgetx(table.get(), 5, 0), 0);
    EXPECT_EQ(LFIgetx(table.get(), 4, 0), 0);
    EXPECT_EQ(LFIgetx(table.get(), 10, 0), 9);
    EXPECT_EQ(LFIgetx(table.get(), 12, 0), 9);
}

TEST(Lfi, DescendingCurvesWorkToo)
{
    const float falling[] = { 0, 3, 10, 0, 5, 10, 0, 40 };
    auto table = LFIinit(falling);
    EXPECT_FLOAT_EQ(LFIgety(table.get(), 7.5, 0), 5);
    EXPECT_FLOAT_EQ(LFIgety(table.get(), 2.5, 0), 25);
    EXPECT_FLOAT_EQ(LFIgety(table.get(), 11, 0), -2);
    EXPECT_FLOAT_EQ(LFIgetx(table.get(), 25, 0), 2.5);
}

TEST(Lfi, ZLookUpsFindTheCurve)
{
    auto table = LFIinit(hills);
    // At x = 4 the curves give 30, 25 and 40.
    struct {
        float y, z;
    } cases[] = { { 35, 10 }, { 27.5, 15 }, { 25, 20 }, { 20, 20 }, { 50, 10 } };
    for (const auto& c : cases)
        EXPECT_FLOAT_EQ(LFIgetz(table.get(), 4, c.y), c.z) << c.y;
    // At x = 2: 20, 10 and 20; what the first pair doesn't hold is looked for in the second.
    EXPECT_FLOAT_EQ(LFIgetz(table.get(), 2, 5), 20);
}

// Speed by fuel flow (x), climb rate (z) and altitude (w): more fuel gives more speed, more climb less.
static const float performance[] = {
    2, //
    0, 2, /**/ 0, 2, 100, 50, 200, 100, /**/ 1000, 3, 100, 20, 150, 45, 200, 70, //
    10000, 2, /**/ 0, 2, 100, 60, 200, 120, /**/ 500, 2, 100, 30, 200, 90, //
};

TEST(Lfi, FourDimensionsInAllDirections)
{
    auto table = LFIinit4D(performance);
    ASSERT_TRUE(table);
    struct {
        float x, y, z, w;
    } cases[] = {
        { 150, 75, 0, 0 }, { 150, 90, 0, 10000 }, { 150, 82.5, 0, 5000 }, { 150, 60, 500, 0 },
        { 150, 60, 500, 5000 }, // 60 in both blocks
        { 250, 125, 0, -2000 }, // below the first block
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.x << ' ' << c.z << ' ' << c.w);
        EXPECT_FLOAT_EQ(LFI4Dgety(table.get(), c.x, c.z, c.w), c.y);
        EXPECT_NEAR(LFI4Dgetx(table.get(), c.y, c.z, c.w), c.x, 0.001);
        EXPECT_NEAR(LFI4Dgetz(table.get(), c.x, c.y, c.w), c.z, 0.01);
    }
    // Between the blocks a climb rate may lie beyond the table; on a block it stays inside.
    EXPECT_GT(LFI4Dgetz(table.get(), 150, 20, 5000), 1000);
    EXPECT_EQ(LFI4Dgetz(table.get(), 150, 20, 0), 1000);
}

TEST(Lfi, RangesAtZ)
{
    auto table = LFIinit(hills);
    EXPECT_FLOAT_EQ(LFIgetMaxY(table.get(), 15), 35);
    EXPECT_FLOAT_EQ(LFIgetMinY(table.get(), 15), 0);
    EXPECT_FLOAT_EQ(LFIgetMaxX(table.get(), 25), 17.5);
    EXPECT_FLOAT_EQ(LFIgetMinX(table.get(), 99), 0);
    EXPECT_EQ(LFIgetMaxY(nullptr, 15), 0);

    float upper = 0, lower = 0, fraction = 0;
    LFIbracketZ(table.get(), 12.5, &upper, &lower, &fraction);
    EXPECT_EQ(upper, 20);
    EXPECT_EQ(lower, 10);
    EXPECT_EQ(fraction, 0.25f);
    LFIbracketZ(table.get(), 31, &upper, &lower, &fraction);
    EXPECT_EQ(upper, 20);
    LFIbracketZ(table.get(), 20, &upper, &lower, &fraction);
    EXPECT_EQ(lower, 20);
    EXPECT_EQ(fraction, 0);
}

TEST(Lfi, RefusesWhatIsNoTable)
{
    struct {
        std::vector<float> source;
        const char* warning;
    } cases[] = {
        { {}, "LFIinit Called with a NULL pointer" },
        { { 1, 3, 0, 0, 5, 1, 5, 2 }, "LFI : Cannot have two X coordinates the same (curve 1, point 1)" },
        { { 2, 0, 2, 0, 0, 1, 1, 5, 2, 3, 0, 3, 1 },
            "LFI : Cannot have two X coordinates the same (curve 1, point 0)" },
        { { 1, 1, 0, 0 }, "LFI : A curve needs two points or more, all of them numbers (curve 1)" },
        { { 1, 3, 0, 0, 5, 1 }, "LFI : A curve needs two points or more, all of them numbers (curve 1)" },
        { { 1, 2, 0, 0, 5, NAN }, "LFI : A curve needs two points or more, all of them numbers (curve 1)" },
        { { 1e9, 0, 2, 0, 0, 1, 1 }, "LFI : A family needs two curves or more" },
    };
    for (const auto& c : cases) {
        EXPECT_FALSE(LFIinit(c.source));
        EXPECT_EQ(LastWarning(), c.warning);
    }
    const float lonelyCurve[] = { 1, 0, 1, 0, 2, 0, 0, 1, 1 };
    EXPECT_FALSE(LFIinit4D(lonelyCurve));
    EXPECT_EQ(LFIgety(nullptr, 1, 1), 0);
    EXPECT_EQ(LastWarning(), "LFIgety Called with a NULL pointer");
}

TEST(Lfi, WholeCurvesAreCutOutOfAFamily)
{
    auto table = LFIinit(hills);
    Table1D work;
    LFIblend(table.get(), &work, 15);
    EXPECT_EQ(work.Points().size(), 6u); // x 0 to 5, from both neighbours
    EXPECT_FLOAT_EQ(work.Lookup(3), 17.5);
    LFIblend(table.get(), &work, 99);
    EXPECT_FLOAT_EQ(work.Lookup(10), 100);

    LFIcreateZY(table.get(), &work, 3);
    EXPECT_FLOAT_EQ(work.Lookup(10), 25);
    EXPECT_FLOAT_EQ(work.Lookup(25), 20);

    const float line[] = { 1, 2, 0, 0, 1, 1 };
    LFIcreateZY(LFIinit(line).get(), &work, 0);
    EXPECT_EQ(LastWarning(), "LFIcreateZY Called for a 2D LFI");
    LFIcreateZY(nullptr, &work, 0);
    EXPECT_EQ(LastWarning(), "LFIcreateZY Called with a NULL pointer");
    EXPECT_FLOAT_EQ(work.Lookup(25), 20); // left as it was
}
