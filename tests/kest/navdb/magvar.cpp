#include "kest/navdb/magvar.h"

#include "tests/kest/navdb/fixture.h"

class MagVar : public Navdb {
protected:
    ~MagVar() override { NDBfreeMagVar(); }

    static std::string Point(int longitude, int latitude, float variation, float change)
    {
        char line[80];
        snprintf(line, sizeof line, "%9d%8d%8.2f  %7.3f\n", longitude, latitude, variation, change);
        return line;
    }
};

TEST_F(MagVar, LiesBetweenTheFourPointsAround)
{
    Write("magvar.ndb",
        "@QXVMAGVARv1_0 2025.0\n" + Point(-122, 36, 10, 0) + Point(-120, 36, 12, 0) + Point(-122, 38, 14, 0)
            + Point(-120, 38, 20, 0) + Point(200, 38, 99, 0) + Point(-122, -92, 99, 0));
    NDBloadMagVar("magvar.ndb");

    EXPECT_FLOAT_EQ(NDBmagVar(36, -122), 10);
    EXPECT_FLOAT_EQ(NDBmagVar(38, -120), 20);
    EXPECT_FLOAT_EQ(NDBmagVar(37, -122), 12);
    EXPECT_FLOAT_EQ(NDBmagVar(37, -121), 14);
    for (float outside : { 90.0f, 91.0f, noValue })
        EXPECT_EQ(NDBmagVar(outside, 0), 0);
}

TEST_F(MagVar, GrowsByTheYearlyChangeOfACurrentTable)
{
    std::string point = Point(10, 50, 3, 0.1f);
    Write("magvar.ndb", "@QXVMAGVARv1_0 2010.0\n" + point);
    NDBloadMagVar("magvar.ndb");
    EXPECT_FLOAT_EQ(NDBmagVar(50, 10), 4);
    NDBloadMagVarDated("magvar.ndb", 2012, 12, 1);
    EXPECT_NEAR(NDBmagVar(50, 10), 3.3, 0.01);
    NDBloadMagVarDated("magvar.ndb", 2021, 1, 1);
    EXPECT_GT(NDBmagVar(50, 10), 3.3) << "counts from today";

    Write("magvar.ndb", "some other table\n" + point);
    NDBloadMagVar("magvar.ndb");
    EXPECT_FLOAT_EQ(NDBmagVar(50, 10), 3);
    EXPECT_EQ(LastWarning(), "Magnetic variation table is out of date\n loading anyway");
}

TEST_F(MagVar, IsZeroWithoutATable)
{
    NDBloadMagVar("magvar.ndb");
    EXPECT_EQ(NDBmagVar(50, 10), 0);
    EXPECT_TRUE(LastWarning().starts_with("Error: Unable to open magvar file ["));
}
