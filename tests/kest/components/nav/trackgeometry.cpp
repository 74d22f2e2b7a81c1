#include "kest/components/nav/trackgeometry.h"

#include "kest/components/nav/angles.h"
#include "kest/components/nav/greatcircle.h"

#include <gtest/gtest.h>

struct Place {
    float lat, lon;

    Place Moved(float course, float distance) const
    {
        Place to = *this;
        MovePosition(course, distance, &to.lat, &to.lon);
        return to;
    }
    float To(Place other) const { return GreatCircleDistance(lat, lon, other.lat, other.lon); }
    float OffLine(Place through, float course) const
    {
        float distance;
        CrossTrackDistance(lat, lon, through.lat, through.lon, course, &distance);
        return distance;
    }
};
constexpr Place home = { 37.7f, -121.8f };

TEST(TrackGeometry, ATurnsRadiusHasTheSignOfTheBank)
{
    EXPECT_NEAR(TurnRadius(30, 120), 0.363, 0.0005);
    EXPECT_NEAR(TurnRadius(-30, 120), -0.363, 0.0005);
    EXPECT_EQ(TurnRadius(0, 120), -1);
    EXPECT_EQ(TurnRadius(30, 0), -1);
}

TEST(TrackGeometry, APointIsMeasuredAlongAndAcrossATrack)
{
    const Place north = home.Moved(0, 1);
    float along, across, course;
    EXPECT_NEAR(north.OffLine(home, 90), -1, 0.002);
    EXPECT_TRUE(CrossTrackOnRadial(north.lat, north.lon, home.lat, home.lon, 270, &across));
    EXPECT_NEAR(across, 1, 0.002);
    EXPECT_FALSE(CrossTrackOnRadial(north.lat, north.lon, home.lat, home.lon, 200, &across));

    for (float side : { 90, 270 }) {
        const Place point = home.Moved(0, 10).Moved(side, 2);
        ASSERT_TRUE(
            AlongTrackPosition(home.lat, home.lon, 0, point.lat, point.lon, &along, &course, &across));
        EXPECT_NEAR(along, 10, 0.01);
        EXPECT_NEAR(across, 2, 0.01);
        EXPECT_NEAR(course, 360 - side, 0.1);
        ASSERT_TRUE(AbeamPoint(home.lat, home.lon, 0, point.lat, point.lon, across, course, along));
        EXPECT_NEAR(along * milesPerRadian, 10, 0.01);
        EXPECT_NEAR(across * milesPerRadian, 2, 0.01);
        EXPECT_FALSE(
            AlongTrackPosition(home.lat, home.lon, 180, point.lat, point.lon, &along, &course, nullptr));
        EXPECT_EQ(course, noValue);
    }
}

TEST(TrackGeometry, LinesMeetOnlyAhead)
{
    const Place east = home.Moved(90, 10);
    float d1, d2;
    ASSERT_TRUE(RadialIntersection(home.lat, home.lon, 40, east.lat, east.lon, 340, &d1, &d2));
    EXPECT_LT(home.Moved(40, d1).To(east.Moved(340, d2)), 0.01);
    EXPECT_FALSE(RadialIntersection(home.lat, home.lon, 340, east.lat, east.lon, 40, &d1, &d2));
    EXPECT_FALSE(RadialIntersection(home.lat, home.lon, 40, east.lat, east.lon, 200, &d1, &d2));
    EXPECT_FALSE(RadialIntersectionD(0, 0, 0, 0, 0.1, 0, &d1, &d2)) << "parallel";
    ASSERT_TRUE(RadialIntersectionD(0, 0, 90, 0, 0.1, 270, &d1, &d2));
    EXPECT_EQ(d1, 0);
    EXPECT_NEAR(d2, 6, 0.001);
}

TEST(TrackGeometry, CrossingsLieOnTheArc)
{
    struct {
        float distance, course, nearest; // the station lies to the north
        int crossings;
    } cases[] = { { 15, 0, 5, 2 }, { 15, 330, 6.38, 2 }, { 15, 60, 0, 0 }, { 15, 180, 0, 0 }, { 4, 0, 14, 1 },
        { 4, 180, 6, 1 }, { 4, 120, 7.38, 1 } };
    for (auto [distance, course, nearest, crossings] : cases) {
        SCOPED_TRACE(course);
        const Place station = home.Moved(0, distance);
        float d[2], radial[2];
        EXPECT_EQ(CourseArcIntersection(home.lat, home.lon, course, station.lat, station.lon, 10, &d[0],
                      &d[1], &radial[0], &radial[1]),
            crossings > 0);
        EXPECT_EQ((d[0] > 0) + (d[1] > 0), crossings);
        for (int i = 0; i < crossings; i++)
            EXPECT_LT(home.Moved(course, d[i]).To(station.Moved(radial[i], 10)), 0.03);
        Place first;
        ASSERT_EQ(ArcInterceptPoint(station.lat, station.lon, 10, 7, 7, home.lat, home.lon, course, 'R',
                      &first.lat, &first.lon),
            crossings > 0);
        EXPECT_TRUE(!crossings || first.To(home.Moved(course, nearest)) < 0.04);
    }
    const Place station = home.Moved(0, 15);
    Place far;
    ASSERT_TRUE(ArcInterceptPoint(
        station.lat, station.lon, 10, 300, 60, home.lat, home.lon, 0, 'R', &far.lat, &far.lon));
    EXPECT_NEAR(home.To(far), 25, 0.01) << "the nearer crossing isn't on the arc";

    const float courses[] = { 0, 90, 200 };
    for (float aside : { 0.0f, 3.0f, 9.0f }) { // overhead the station, and exactly abeam of it
        for (float course : courses) {
            SCOPED_TRACE(course);
            const Place abeam = home.Moved(course + 90, aside);
            Place crossing;
            ASSERT_TRUE(ArcInterceptPoint(abeam.lat, abeam.lon, 10, 0, 359, home.lat, home.lon, course, 'R',
                &crossing.lat, &crossing.lon));
            EXPECT_LT(crossing.To(home.Moved(course, std::sqrt(100 - aside * aside))), 0.03);
        }
    }
}

TEST(TrackGeometry, TurnsEndOnTheirCircle)
{
    struct {
        float in, out;
        char direction;
        float turn;
    } cases[] = { { 350, 10, 'E', 20 }, { 350, 10, 'L', -340 }, { 0, 180, 'R', 180 }, { 10, 280, 'R', 270 } };
    for (auto [in, out, direction, turn] : cases) {
        SCOPED_TRACE(turn);
        const float side = turn > 0 ? 90 : -90;
        const Place expected = home.Moved(in + side, 2).Moved(out - side, 2);
        Place end = home, other = home;
        const float length = TurnArc(in, out, 2, direction, &end.lat, &end.lon);
        EXPECT_NEAR(length, std::abs(turn) * radiansPerDegree * 2, 0.001);
        EXPECT_NEAR(ArcLengthDirected(out, in, 2, direction), length, 0.001);
        MoveAlongArc(in, length, 2, turn > 0 ? 'R' : 'L', &other.lat, &other.lon);
        EXPECT_LT(end.To(expected), 0.01);
        EXPECT_LT(other.To(expected), 0.01);
    }
    EXPECT_EQ(TurnArc(10, 12, 2, 'E', nullptr, nullptr), 0);
}

TEST(TrackGeometry, AnInterceptRollsOutOnTheLineWhereverItsPointLies)
{
    for (float course : { 60, 130, 290 }) {
        for (float along : { -8, 2, 20 }) {
            const Place through = home.Moved(0, 5).Moved(along < 0 ? course + 180 : course, std::abs(along));
            Place end;
            float radius;
            ASSERT_TRUE(InterceptTurn(
                home.lat, home.lon, 0, through.lat, through.lon, course, &radius, &end.lat, &end.lon));
            EXPECT_NEAR(end.OffLine(through, course), 0, 0.1) << course << " " << along;
            EXPECT_NEAR(home.Moved(course < 180 ? 90 : 270, radius).To(end), radius, 0.02);
            EXPECT_FALSE(InterceptTurn(
                home.lat, home.lon, 180, through.lat, through.lon, course, &radius, nullptr, nullptr));
        }
    }
}

TEST(TrackGeometry, VerticalPathsMeetOnBoth)
{
    for (float way : { 1, -1 }) { // down, and up
        float altitude, before;
        VerticalPathIntersection(10000 + way * 4000, -way * 6, 10000, -way * 3, 10, altitude, before);
        EXPECT_NEAR(altitude, 10000 + way * before * 6080 * tan(3 * radiansPerDegree), 1);
        EXPECT_NEAR(altitude, 10000 + way * (4000 - (10 - before) * 6080 * tan(6 * radiansPerDegree)), 1);
        for (float angle : { 95, 3, 0 }) {
            VerticalPathIntersection(14000, angle, 10000, 3, 10, altitude, before);
            EXPECT_EQ(altitude, noAltitude) << angle;
        }
    }
}
