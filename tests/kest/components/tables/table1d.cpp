#include "kest/components/tables/table1d.h"

#include <gtest/gtest.h>

static const Table1D rising = { { 0, 0 }, { 1, 2 }, { 2, 3 } };
static const Table1D falling = { { 0, 10 }, { 1, 5 }, { 2, 0 } };

TEST(Table1D, BothWays)
{
    struct {
        const Table1D& table;
        float x, y;
    } cases[] = {
        { rising, 0.5, 1 },
        { rising, 1, 2 },
        { rising, 1.5, 2.5 },
        { rising, 3, 4 },
        { rising, -1, -2 },
        { falling, 0.5, 7.5 },
        { falling, -0.4f, 12 },
        { falling, 3, -5 },
    };
    for (const auto& c : cases) {
        EXPECT_FLOAT_EQ(c.table.Lookup(c.x), c.y);
        EXPECT_FLOAT_EQ(c.table.InverseLookup(c.y), c.x);
    }
}

TEST(Table1D, WithoutALineItStaysLevel)
{
    EXPECT_EQ(Table1D().Lookup(7), 0);
    EXPECT_EQ(Table1D({ { 3, 5 } }).Lookup(7), 5);
    EXPECT_EQ(Table1D({ { 3, 5 } }).InverseLookup(7), 0);
}

TEST(Table1D, FurtherInputsBlendTables)
{
    Table2D sheet = { { 0, rising }, { 10, falling }, { 20, rising } };
    EXPECT_FLOAT_EQ(sheet.Lookup(0.5, 2.5), 0.75 * 1 + 0.25 * 7.5);
    EXPECT_FLOAT_EQ(sheet.Lookup(0.5, 10), 7.5);
    EXPECT_FLOAT_EQ(sheet.Lookup(0.5, 20), 1);
    // Beyond the range the two that answered last reach on.
    EXPECT_FLOAT_EQ(sheet.Lookup(0.5, -5), 7.5 + (1 - 7.5) * -1.5);
    EXPECT_FLOAT_EQ(sheet.Lookup(0.5, 0), 1);
    EXPECT_FLOAT_EQ(sheet.Lookup(0.5, -10), 1 - 6.5);

    Table3D box = { { 0, sheet }, { 1, { { 0, falling }, { 10, falling } } } };
    EXPECT_FLOAT_EQ(box.Lookup(0.5, 0, 0.5), (1 + 7.5) / 2);
}

TEST(Table1D, BeyondALevelEndTheInverseIsThatEnd)
{
    Table1D table = { { 0, 0 }, { 1, 2 }, { 2, 3 }, { 3, 4 }, { 5, 4 } };
    EXPECT_EQ(table.InverseLookup(9), 5);
    EXPECT_EQ(table.Lookup(4), 4);
    table.Init({ { 0, 0 }, { 1, 1 } }); // shorter than the line that answered last
    EXPECT_EQ(table.Lookup(0.5), 0.5);
}
