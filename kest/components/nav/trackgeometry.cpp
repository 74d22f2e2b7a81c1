#include "kest/components/nav/trackgeometry.h"

#include "kest/components/nav/airdata.h"
#include "kest/components/nav/angles.h"
#include "kest/components/nav/greatcircle.h"

#include <numbers>

constexpr double feetPerMile = 6080;
constexpr float quarterCircle = 5400; // nm
constexpr double sineOfParallels = 0.0001;

template <typename Value> static void Give(Value* output, double value)
{
    if (output)
        *output = Value(value);
}

static double Tan(double angle) { return tan(angle * radiansPerDegree); }

static double AngleOffLine(double lat1, double lon1, double lat2, double lon2, float course)
{
    return WrapTurn(InitialCourse(lat2, lon2, lat1, lon1) - NormalizeCourse(course));
}

void CrossTrackDistance(double lat1, double lon1, double lat2, double lon2, float course, float* crossTrack)
{
    Give(crossTrack,
        Sin(AngleOffLine(lat1, lon1, lat2, lon2, course)) * GreatCircleDistance(lat1, lon1, lat2, lon2));
}

bool CrossTrackOnRadial(double lat1, double lon1, double lat2, double lon2, float course, float* crossTrack)
{
    constexpr double abeam = 90.01; // not 90: over a mile or so, courses are up to 0.01 off
    if (std::abs(AngleOffLine(lat1, lon1, lat2, lon2, course)) > abeam)
        return false;
    CrossTrackDistance(lat1, lon1, lat2, lon2, course, crossTrack);
    return true;
}

// Solves the triangle over the leg from point 1 to point 2, whose courses at its ends are initial and final.
static bool Meet(
    double distance, double initial, double final, double course1, double course2, float* d1, float* d2)
{
    course1 = NormalizeCourse(course1);
    course2 = NormalizeCourse(course2);
    const double side1 = Sin(initial - course1), side2 = Sin(final - course2);
    const double angle1 = std::abs(WrapTurn(initial - course1));
    const double angle2 = std::abs(WrapTurn(NormalizeCourse(final + 180) - course2));
    const double sine = std::abs(Sin(180 - angle1 - angle2));
    if (sine < sineOfParallels) {
        const bool isOneLine = std::abs(side1) < sineOfParallels || distance == 0;
        const bool leadApart = angle1 > 90 && angle2 > 90;
        if (!isOneLine || leadApart)
            return false;
        Give(d1, 0);
        Give(d2, distance);
        return true;
    }
    if (side1 * side2 < 0 || angle1 + angle2 > 180)
        return false;
    Give(d1, Sin(angle2) * distance / sine);
    Give(d2, Sin(angle1) * distance / sine);
    return true;
}

bool RadialIntersection(
    double lat1, double lon1, float course1, double lat2, double lon2, float course2, float* d1, float* d2)
{
    float initial, final;
    const float distance = DistanceAndCourses(lat1, lon1, lat2, lon2, &initial, &final);
    return Meet(distance, initial, final, course1, course2, d1, d2);
}

bool RadialIntersectionD(
    double lat1, double lon1, double course1, double lat2, double lon2, double course2, float* d1, float* d2)
{
    double initial, final;
    const double distance = DistanceAndCoursesD(lat1, lon1, lat2, lon2, &initial, &final);
    return Meet(distance, initial, final, course1, course2, d1, d2);
}

bool AbeamPoint(double lat1, double lon1, float course, double lat2, double lon2, float& crossTrack,
    float& courseToTrack, float& alongTrack)
{
    float initial;
    const double distance = DistanceAndCourses(lat1, lon1, lat2, lon2, &initial, nullptr) / milesPerRadian;
    const double aside = asin(sin(distance) * Sin(CourseDifference(course, initial)));
    crossTrack = float(aside);
    if (float(aside * degreesPerRadian) == 90)
        return false;
    alongTrack = float(acos(Limited(cos(distance) / cos(aside), 1)));
    MovePositionD(course, float(alongTrack * milesPerRadian), &lat1, &lon1);
    DistanceAndCourses(lat2, lon2, lat1, lon1, &courseToTrack, nullptr);
    return true;
}

bool AlongTrackPosition(double lat1, double lon1, float course, double lat2, double lon2, float* alongTrack,
    float* courseToTrack, float* crossTrack)
{
    return AlongTrackPositionD(
        lat1, lon1, course, lat2, lon2, alongTrack, courseToTrack, crossTrack, nullptr, nullptr);
}

// Where the perpendicular from point 2 meets the track through point 1.
struct Foot {
    float lat, lon;
    float towards, aside; // the way there from point 2
};

// The perpendicular leads towards the pole of the track's great circle, or away from it.
static Foot FootOn(double lat1, double lon1, float course, double lat2, double lon2)
{
    double poleLat = lat1, poleLon = lon1;
    MovePositionD(NormalizeCourse(course - 90), quarterCircle, &poleLat, &poleLon);
    float towards;
    const float toTheRight
        = DistanceAndCourses(lat2, lon2, poleLat, poleLon, &towards, nullptr) - quarterCircle;
    if (toTheRight < 0)
        towards = NormalizeCourse(towards + 180);
    Foot foot { float(lat2), float(lon2), towards, std::abs(toTheRight) };
    MovePosition(foot.towards, foot.aside, &foot.lat, &foot.lon);
    return foot;
}

bool AlongTrackPositionD(double lat1, double lon1, float course, double lat2, double lon2, float* alongTrack,
    float* courseToTrack, float* crossTrack, double* footLat, double* footLon)
{
    course = NormalizeCourse(course);
    const Foot foot = FootOn(lat1, lon1, course, lat2, lon2);
    const bool isAhead = std::abs(WrapTurn(InitialCourse(lat1, lon1, foot.lat, foot.lon) - course)) <= 20;
    Give(alongTrack, isAhead ? GreatCircleDistance(lat1, lon1, foot.lat, foot.lon) : -1);
    Give(crossTrack, isAhead ? foot.aside : -1);
    Give(courseToTrack, isAhead ? foot.towards : noValue);
    Give(footLat, isAhead ? foot.lat : noValue);
    Give(footLon, isAhead ? foot.lon : noValue);
    return isAhead;
}

bool CourseArcIntersection(double lat1, double lon1, float course, double lat2, double lon2, float radius,
    float* d1, float* d2, float* radial1, float* radial2)
{
    Give(d1, -1);
    Give(d2, -1);
    const double circle = std::abs(radius), distance = GreatCircleDistance(lat1, lon1, lat2, lon2);
    const double bearing = InitialCourse(lat1, lon1, lat2, lon2);
    const double off = WrapTurn(bearing - NormalizeCourse(course));
    const double aside = Sin(off) * distance, abeam = Cos(off) * distance;
    if (circle == 0 || circle < (std::abs(off) > 90 ? distance : std::abs(aside)))
        return false;
    // At the crossings, the angle between the track and the radius.
    const double angle = asin(Limited(aside / circle, 1)) * degreesPerRadian;
    const double halfChord = Cos(angle) * circle;
    Give(d1, abeam + halfChord);
    Give(radial1, NormalizeCourse(bearing - off - angle));
    if (distance > circle && std::abs(aside) < circle) {
        Give(d2, abeam - halfChord);
        Give(radial2, NormalizeCourse(bearing - off + angle - 180));
    }
    return true;
}

bool ArcInterceptPoint(float stationLat, float stationLon, float radius, float fromRadial, float toRadial,
    float lat, float lon, float course, char direction, float* latOut, float* lonOut)
{
    Give(latOut, noValue);
    Give(lonOut, noValue);
    const float back = NormalizeCourse(course + 180);
    // From inside, the arc may be reached wherever the station lies, also abeam or straight below.
    const bool isInside = GreatCircleDistance(lat, lon, stationLat, stationLon) < radius;
    if (!isInside && !AlongTrackPosition(lat, lon, course, stationLat, stationLon, nullptr, nullptr, nullptr))
        return false;
    const Foot foot = FootOn(lat, lon, NormalizeCourse(course), stationLat, stationLon);
    if (foot.aside > radius)
        return false;
    for (float way : { back, course }) { // the nearer crossing first
        float crossingLat = foot.lat, crossingLon = foot.lon;
        MovePosition(way, std::sqrt(radius * radius - foot.aside * foot.aside), &crossingLat, &crossingLon);
        const bool isAhead
            = std::abs(WrapTurn(back - InitialCourse(crossingLat, crossingLon, lat, lon))) <= 90;
        const float radial = InitialCourse(stationLat, stationLon, crossingLat, crossingLon);
        if (isAhead && CourseWithinArc(radial, fromRadial, toRadial, direction == 'R')) {
            Give(latOut, crossingLat);
            Give(lonOut, crossingLon);
            return true;
        }
    }
    return false;
}

double TurnRadius(double bank, double speed)
{
    if (bank == 0 || speed == 0)
        return -1;
    return speed * speed / (Tan(bank) * turnConstant);
}

// The short turn, or the long way round when the short one has the other direction. Positive to the right.
static double Directed(double turn, char direction)
{
    if (turn > 0 && direction != 'R')
        return turn - 360;
    return turn < 0 && direction != 'L' ? turn + 360 : turn;
}

static double LengthOf(double turn, double radius)
{
    return std::abs(turn) / 360 * radius * 2 * std::numbers::pi;
}

// Moves from the start of a turn to its end, along the chord.
static void MoveThrough(double turn, float course, float radius, float* lat, float* lon)
{
    if (lat && lon)
        MovePosition(NormalizeCourse(float(fmod(course + turn / 2, 360))),
            float(std::abs(2 * radius * Sin(turn / 2))), lat, lon);
}

float TurnArc(float courseIn, float courseOut, float radius, char direction, float* lat, float* lon)
{
    double turn = WrapTurn(courseOut - courseIn);
    if (radius == 0 || radius == -1 || std::abs(turn) < 5)
        return 0;
    if (direction != 'E')
        turn = Directed(turn, direction);
    MoveThrough(turn, courseIn, radius, lat, lon);
    return float(LengthOf(turn, radius));
}

float ArcLength(float a, float b, float radius) { return float(ArcLengthDirected(a, b, radius, 'E')); }

double ArcLengthDirected(double to, double from, double radius, char direction)
{
    const double turn = WrapTurn(NormalizeCourse(to) - NormalizeCourse(from));
    return LengthOf(direction == 'L' || direction == 'R' ? Directed(turn, direction) : turn, radius);
}

void MoveAlongArc(float course, float length, float radius, char direction, float* lat, float* lon)
{
    if (radius == 0)
        return;
    const double turn = fmod(length / radius * degreesPerRadian, 360);
    MoveThrough(direction == 'R' ? turn : -turn, course, radius, lat, lon);
}

bool InterceptTurn(float lat1, float lon1, float course1, float lat2, float lon2, float course2,
    float* radius, float* lat, float* lon)
{
    for (float input : { lat1, lon1, course1, lat2, lon2, course2 }) {
        if (input == noValue)
            return false;
    }
    const double turn = WrapTurn(course2 - course1), halfSine = ExactSin(std::abs(turn) / 2);
    const double bearing = InitialCourse(lat1, lon1, lat2, lon2);
    // How far to the right of point 1 the line lies, looking along it. A right turn needs it on the left.
    const double aside = ExactSin(bearing - course2) * GreatCircleDistance(lat1, lon1, lat2, lon2);
    const bool isHalfCircle = turn == 180; // may go either way
    if (halfSine == 0 || (aside * turn > 0 && !isHalfCircle))
        return false;
    const double chord = std::abs(aside) / halfSine;
    if (radius && (*radius = float(chord / 2 / halfSine)) == 0)
        return false;
    if (lat && lon) {
        *lat = lat1;
        *lon = lon1;
        MovePosition(float(course1 + (aside * turn > 0 ? -turn : turn) / 2), float(chord), lat, lon);
    }
    return true;
}

void VerticalPathIntersection(float altitude1, float angle1, float altitude2, float angle2, float distance,
    float& altitude, float& distanceBeforeEnd)
{
    altitude = noAltitude;
    distanceBeforeEnd = -1;
    if (std::abs(angle1) > 90 || std::abs(angle2) > 90 || angle1 == 0 || angle1 == angle2
        || angle1 * angle2 < 0)
        return;
    const double height = altitude1 - altitude2, way = distance * feetPerMile;
    const double wayOfFirst = std::abs(height / Tan(angle1));
    if (way < wayOfFirst || std::abs(height) < std::abs(Tan(angle2) * way))
        return;
    const double second = std::abs(angle2), between = std::abs(angle1 - angle2);
    const double alongSecond = Sin(180 - second - between) * (way - wayOfFirst) / Sin(between);
    altitude = float(altitude2 + std::copysign(Sin(second) * alongSecond, height));
    distanceBeforeEnd = float(Cos(second) * alongSecond / feetPerMile);
}
