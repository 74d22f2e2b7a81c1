#include "kest/components/nav/greatcircle.h"

#include "kest/components/nav/angles.h"

#include <gtest/gtest.h>

struct Leg {
    double lat1, lon1, lat2, lon2;
    float distance, initialCourse, finalCourse;
};

// Worked out from quarter and eighth turns of the sphere; a degree is 60 miles.
static const Leg legs[] = {
    { 0, 0, 0, 10, 600, 90, 90 }, { 0, 179, 0, -179, 120, 90, 90 }, // across the date line
    { 0, -179, 0, 179, 120, 270, 270 }, { 10, 20, 40, 20, 1800, 0, 0 }, { 40, 20, 10, 20, 1800, 180, 180 },
    { 0, 0, 45, 90, 5400, 45, 90 }, // a great circle at 45 degrees, as far as its highest point
    { 45, 90, 0, 0, 5400, 270, 225 }, { 90, 0, 30, 50, 3600, 180, 180 }, { 30, 50, 90, 0, 3600, 0, 180 },
    { -90, 0, -30, 50, 3600, 0, 0 }, { -30, 50, -90, 0, 3600, 180, 0 },
    { 51, 7, 51, 7, 0, 90, 90 }, // nowhere to go: eastwards
    { 20, 30, -20, -150, 10800, 90, 90 }, // the other side of the Earth
};

TEST(GreatCircle, DistanceAndCoursesOfALeg)
{
    for (const Leg& leg : legs) {
        SCOPED_TRACE(
            testing::Message() << leg.lat1 << '/' << leg.lon1 << " to " << leg.lat2 << '/' << leg.lon2);
        float initial, final;
        EXPECT_NEAR(DistanceAndCourses(leg.lat1, leg.lon1, leg.lat2, leg.lon2, &initial, &final),
            leg.distance, 0.001);
        EXPECT_NEAR(GreatCircleDistance(leg.lat1, leg.lon1, leg.lat2, leg.lon2), leg.distance, 0.001);
        if (leg.distance == 10800)
            continue; // every course leads there
        EXPECT_NEAR(InitialCourse(leg.lat1, leg.lon1, leg.lat2, leg.lon2), leg.initialCourse, 0.001);
        EXPECT_NEAR(initial, leg.initialCourse, 0.001);
        EXPECT_NEAR(final, leg.finalCourse, 0.001);
    }
}

TEST(GreatCircle, SlantRangeIsTheLongSideOfHeightAndDistance)
{
    EXPECT_NEAR(SlantRange(0, 0, 6080 * 4, 0, 3 / 60.0, 6080 * 8), 5, 0.001);
}

TEST(GreatCircle, MovingArrivesWhereTheLegEnds)
{
    for (const Leg& leg : legs) {
        if (leg.distance == 10800 || leg.lat1 == 90 || leg.lat1 == -90)
            continue; // from a pole every course is the same one
        SCOPED_TRACE(
            testing::Message() << leg.lat1 << '/' << leg.lon1 << " to " << leg.lat2 << '/' << leg.lon2);
        float lat = leg.lat1, lon = leg.lon1;
        double latD = leg.lat1, lonD = leg.lon1;
        MovePosition(leg.initialCourse, leg.distance, &lat, &lon);
        MovePositionD(leg.initialCourse, leg.distance, &latD, &lonD);
        EXPECT_NEAR(lat, leg.lat2, 0.001);
        EXPECT_NEAR(latD, leg.lat2, 0.00001);
        if (leg.lat2 == 90 || leg.lat2 == -90)
            continue;
        EXPECT_NEAR(lon, leg.lon2, 0.04); // single precision is coarse where the parallel is touched
        EXPECT_NEAR(lonD, leg.lon2, 0.00001);
    }
}

TEST(GreatCircle, CoursesBelowZeroLeadWest)
{
    double lat = 0, lon = -179.5;
    MovePositionD(-90, 60, &lat, &lon);
    EXPECT_NEAR(lon, 179.5, 0.00001);
}

TEST(GreatCircle, AStepOfFlightAddsSpeedAndWind)
{
    double lat = 60, lon = 179.99;
    for (int second = 0; second < 360; second++)
        DeadReckonStep(90, 100, &lat, &lon, 20, 50, 1);
    EXPECT_NEAR(lat, 60 + 2 / 60.0, 0.0001);
    EXPECT_NEAR(lon, -180 + 15 / 60.0 / 0.49971 - 0.01, 0.0005); // at 60 degrees a minute is half a mile
}

TEST(GreatCircle, AStepOverThePoleComesDownAgain)
{
    double lat = 89.5, lon = 40;
    DeadReckonStep(0, 60, &lat, &lon, 0, 0, 3600);
    EXPECT_NEAR(lat, 89.5, 0.001);
    EXPECT_EQ(lon, 40);
}

TEST(GreatCircle, PointsOnTheCircleThroughTwoPoints)
{
    // Crosses the equator at 0 degrees east, reaches 45 degrees north at 90 and 45 degrees south at -90.
    EXPECT_NEAR(GreatCircleVertexLatitude(0, 0, 45, 90), 45, 0.00001);
    EXPECT_NEAR(GreatCircleLatitudeAtLongitude(0, 0, 45, 90, 30), 26.5651, 0.0001); // tan = sin 30
    EXPECT_NEAR(GreatCircleLatitudeAtLongitude(0, 0, 45, 90, -30), -26.5651, 0.0001);

    double a, b;
    GreatCircleLongitudesAtLatitude(0, 0, 45, 90, 26.56505, &a, &b);
    EXPECT_NEAR(std::min(a, b), 30, 0.0001);
    EXPECT_NEAR(std::max(a, b), 150, 0.0001);
    GreatCircleLongitudesAtLatitude(0, 0, 45, 90, 45, &a, &b);
    EXPECT_NEAR(a, 90, 0.01);
    GreatCircleLongitudesAtLatitude(0, 0, 45, 90, 46, &a, &b);
    EXPECT_EQ(a, -999);
    EXPECT_EQ(b, -999);

    EXPECT_EQ(GreatCircleLatitudeAtLongitude(10, 20, 40, 20, 20), -999); // a meridian: any latitude
    EXPECT_EQ(GreatCircleLatitudeAtLongitude(10, 20, 40, 20, 21), 90);
}

TEST(GreatCircle, CrossingCompletesTheMissingCoordinate)
{
    float lat = -999, lon = -30;
    EXPECT_TRUE(GreatCircleCrossing(0, 0, 45, 90, &lat, &lon));
    EXPECT_NEAR(lat, -26.5651, 0.001);

    lat = 26.56505f, lon = -999;
    EXPECT_TRUE(GreatCircleCrossing(45, 90, 0, 0, &lat, &lon)); // from the western point, whatever the order
    EXPECT_NEAR(lon, 30, 0.001);

    lat = 50, lon = -999;
    EXPECT_FALSE(GreatCircleCrossing(0, 0, 45, 90, &lat, &lon)); // the circle doesn't reach it
    lat = 50, lon = 10;
    EXPECT_FALSE(GreatCircleCrossing(0, 0, 45, 90, &lat, &lon));
    EXPECT_EQ(lat, 50);
    EXPECT_EQ(lon, 10);
}

TEST(GreatCircle, CourseDifferenceIsMeasuredFromTheReciprocal)
{
    EXPECT_EQ(CourseDifference(90, 270), 0);
    EXPECT_EQ(CourseDifference(90, 90), 180);
    EXPECT_EQ(CourseDifference(350, 180), 10);
    EXPECT_EQ(CourseDifference(-999, 10), -999);
}

TEST(GreatCircle, CourseWithinArc)
{
    struct {
        double course, from, to;
        bool clockwise, inside;
    } cases[] = {
        { 10, 350, 20, true, true },
        { 355, 350, 20, true, true },
        { 10, 350, 20, false, false },
        { 100, 350, 20, false, true },
        { 100, 350, 20, true, false },
        { 20, 350, 20, false, true }, // an end belongs to both arcs
        { -999, 350, 20, false, false },
    };
    for (const auto& c : cases)
        EXPECT_EQ(CourseWithinArc(c.course, c.from, c.to, c.clockwise), c.inside) << c.course << c.clockwise;
}

TEST(GreatCircle, AFixIsPassedWhenItLiesBehind)
{
    EXPECT_FALSE(PassedFix(50, 8, 50.1, 8, 360));
    EXPECT_TRUE(PassedFix(50, 8, 50.1, 8, 180));
    EXPECT_FALSE(PassedFix(50, 8, 50.1, 8, 80)); // still a little ahead
    EXPECT_FALSE(PassedFix(-999, 8, 50.1, 8, 180));
}

TEST(GreatCircle, SmallStepsKeepTheirCourse)
{
    for (float course : { 0.0f, 0.3f, 180.0f, 359.7f }) {
        double lat = 37.7, lon = -121.8;
        for (int frame = 0; frame < 6000; frame++)
            MovePositionD(course, 15.0f / 36000, &lat, &lon); // 15 kt
        EXPECT_NEAR(WrapTurn(InitialCourse(37.7, -121.8, lat, lon) - course), 0, 0.01) << course;
    }
}
