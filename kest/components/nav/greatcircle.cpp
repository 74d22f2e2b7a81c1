#include "kest/components/nav/greatcircle.h"

#include "kest/components/nav/angles.h"

#include <algorithm>
#include <cmath>
#include <numbers>

constexpr double radiansPerMile = 0.0002908882086;
constexpr double milesPerFoot = 0.0001644736842;
constexpr double feetPerSecondPerKnot = 1.6878279632952;
constexpr double degreesPerFoot = 2.74298e-6;

static double Colatitude(double lat) { return (90 - lat) * radiansPerDegree; }

static bool IsPole(double lat) { return std::abs(lat) == 90; }

// The spherical law of cosines, in radians.
static double AngularDistance(double lat1, double lon1, double lat2, double lon2)
{
    double span = WrapLongitude(lon1 - lon2) * radiansPerDegree;
    double difference = cos(Colatitude(lat1) - Colatitude(lat2));
    double sum = cos(Colatitude(lat1) + Colatitude(lat2));
    return acos(std::clamp(cos(span) * (difference - sum) / 2 + (difference + sum) / 2, -1.0, 1.0));
}

// In the triangle pole, near, far: the angle at the near point, in degrees.
static double AngleAt(double nearColatitude, double farColatitude, double distance)
{
    double denominator = sin(distance) * sin(nearColatitude);
    double cosine
        = denominator == 0 ? 0 : (cos(farColatitude) - cos(distance) * cos(nearColatitude)) / denominator;
    constexpr double limit = 0.999999999999;
    return acos(std::clamp(cosine, -limit, limit)) * degreesPerRadian;
}

float GreatCircleDistance(double lat1, double lon1, double lat2, double lon2)
{
    return AngularDistance(lat1, lon1, lat2, lon2) * milesPerRadian;
}

float SlantRange(double lat1, double lon1, float alt1, double lat2, double lon2, float alt2)
{
    return std::hypot(std::abs(alt1 - alt2) * milesPerFoot, GreatCircleDistance(lat1, lon1, lat2, lon2));
}

float InitialCourse(double lat1, double lon1, double lat2, double lon2)
{
    if (IsPole(lat1))
        return lat1 > 0 ? 180 : 0;
    if (IsPole(lat2))
        return lat2 > 0 ? 0 : 180;
    double angle = AngleAt(Colatitude(lat1), Colatitude(lat2), AngularDistance(lat1, lon1, lat2, lon2));
    return NormalizeCourse(float(WrapLongitude(lon2 - lon1) >= 0 ? angle : 360 - angle));
}

double DistanceAndCoursesD(
    double lat1, double lon1, double lat2, double lon2, double* initialCourse, double* finalCourse)
{
    double distance = AngularDistance(lat1, lon1, lat2, lon2);
    double initial = AngleAt(Colatitude(lat1), Colatitude(lat2), distance);
    double final = 180 - AngleAt(Colatitude(lat2), Colatitude(lat1), distance);
    bool eastwards = WrapLongitude(lon2 - lon1) >= 0;
    if (initialCourse)
        *initialCourse = NormalizeCourse(eastwards ? initial : 360 - initial);
    if (finalCourse)
        *finalCourse = NormalizeCourse(eastwards ? final : 360 - final);
    return distance * milesPerRadian;
}

float DistanceAndCourses(
    double lat1, double lon1, double lat2, double lon2, float* initialCourse, float* finalCourse)
{
    double initial, final;
    float distance = DistanceAndCoursesD(lat1, lon1, lat2, lon2, &initial, &final);
    // At a pole, the course that leads away from it.
    if (IsPole(lat1))
        initial = final = lat1 > 0 ? 180 : 0;
    else if (IsPole(lat2))
        initial = lat2 > 0 ? 0 : 180, final = 180 - initial;
    if (initialCourse)
        *initialCourse = NormalizeCourse(float(initial));
    if (finalCourse)
        *finalCourse = NormalizeCourse(float(final));
    return distance;
}

// The single-precision form keeps the constants and the new colatitude in single precision.
template <typename Real> static void Move(float course, float distance, Real* lat, Real* lon)
{
    if (distance == 0)
        return;
    course = NormalizeCourse(course);
    double colatitude = (90 - *lat) * Real(radiansPerDegree);
    double angle = distance * Real(radiansPerMile);

    double cosine
        = cos(colatitude) * cos(angle) + sin(colatitude) * sin(angle) * cos(course * Real(radiansPerDegree));
    Real newColatitude = acos(std::clamp(cosine, -1.0, 1.0));
    // The cosine alone can't resolve the few metres of one frame.
    double east = sin(angle) * Sin(course);
    double outwards = sin(colatitude) * cos(angle) - cos(colatitude) * sin(angle) * Cos(course);
    bool touchesPole = sin(colatitude) * sin(newColatitude) == 0;
    double span
        = touchesPole ? acos(std::clamp(cosine, -1.0, 1.0)) * (course > 180 ? -1 : 1) : atan2(east, outwards);

    *lat = 90 - newColatitude * Real(degreesPerRadian);
    *lon = WrapLongitude(Real(*lon + span * Real(degreesPerRadian)));
}

void MovePosition(float course, float distance, float* lat, float* lon) { Move(course, distance, lat, lon); }

void MovePositionD(float course, float distance, double* lat, double* lon)
{
    Move(course, distance, lat, lon);
}

void DeadReckonStep(double heading, double speed, double* lat, double* lon, double northVelocity,
    double eastVelocity, double dt)
{
    double degreesPerKnot = feetPerSecondPerKnot * dt * degreesPerFoot;
    double north = Cos(heading) * speed + northVelocity;
    double east = Sin(heading) * speed + eastVelocity;

    *lat += north * degreesPerKnot;
    double cosine = Cos(*lat);
    if (std::abs(*lat) > 90) { // over the pole and down again
        *lat = std::copysign(180, *lat) - *lat;
        cosine = 0;
    }
    if (std::abs(*lat) > 90)
        *lat = 90;
    if (cosine > 0.0001)
        *lon = WrapTurn(*lon + east * degreesPerKnot / cosine);
    if (std::abs(*lon) > 180)
        *lon = 180;
}

// The normal of the plane in which the great circle lies.
struct Normal {
    double x, y, z;
};

static Normal PlaneThrough(double lat1, double lon1, double lat2, double lon2)
{
    double x1 = ExactCos(lat1) * ExactCos(lon1), x2 = ExactCos(lat2) * ExactCos(lon2);
    double y1 = ExactCos(lat1) * ExactSin(lon1), y2 = ExactCos(lat2) * ExactSin(lon2);
    double z1 = ExactSin(lat1), z2 = ExactSin(lat2);
    return { y1 * z2 - z1 * y2, z1 * x2 - x1 * z2, x1 * y2 - y1 * x2 };
}

double GreatCircleVertexLatitude(double lat1, double lon1, double lat2, double lon2)
{
    if (IsPole(lat1) || IsPole(lat2))
        return 90;
    if (lat1 == lat2 && lon1 == lon2)
        return std::abs(lat1); // eastwards from there, as for any course between coincident points
    Normal normal = PlaneThrough(lat1, lon1, lat2, lon2);
    return atan2(std::hypot(normal.x, normal.y), std::abs(normal.z)) * degreesPerRadian;
}

void GreatCircleLongitudesAtLatitude(
    double lat1, double lon1, double lat2, double lon2, double lat3, double* lonA, double* lonB)
{
    *lonA = *lonB = noValue;
    Normal normal = PlaneThrough(lat1, lon1, lat2, lon2);
    double cosine = -normal.z * tan(lat3 * radiansPerDegree) / std::hypot(normal.x, normal.y);
    constexpr double tolerance = 1.000000001; // a parallel that only just touches
    if (!(std::abs(cosine) <= tolerance))
        return;
    double middle = atan2(normal.y, normal.x) * degreesPerRadian;
    double span = acos(std::clamp(cosine, -1.0, 1.0)) * degreesPerRadian;
    *lonA = WrapTurn(middle + span);
    *lonB = WrapTurn(middle - span);
}

double GreatCircleLatitudeAtLongitude(double lat1, double lon1, double lat2, double lon2, double lon3)
{
    bool antipodal = lat1 == -lat2 && std::abs(lon1 - lon2) == 180;
    bool alongMeridian = fmod(lon1 - lon2, 180) == 0;
    if (antipodal || (alongMeridian && (lon3 == lon1 || lon3 == lon2)))
        return noValue; // any latitude would do
    if (alongMeridian)
        return 90;
    Normal normal = PlaneThrough(lat1, lon1, lat2, lon2);
    double slope = -(normal.x * ExactCos(lon3) + normal.y * ExactSin(lon3)) / normal.z;
    return atan(slope) * degreesPerRadian;
}

bool GreatCircleCrossing(double lat1, double lon1, double lat2, double lon2, float* lat, float* lon)
{
    if ((*lat == noValue) == (*lon == noValue))
        return false;
    if (*lat == noValue) {
        *lat = GreatCircleLatitudeAtLongitude(lat1, lon1, lat2, lon2, *lon);
        return *lat != noValue;
    }
    double lonA, lonB;
    GreatCircleLongitudesAtLatitude(lat1, lon1, lat2, lon2, *lat, &lonA, &lonB);
    if (lonA == noValue)
        return false;
    double west = WrapLongitude(lon2 - lon1) >= 0 ? lon1 : lon2;
    bool firstIsA = NormalizeCourse(lonA - west) <= NormalizeCourse(lonB - west);
    *lon = WrapLongitude(firstIsA ? lonA : lonB);
    return true;
}

float CourseDifference(float a, float b)
{
    constexpr float highest = 360.01f;
    if (std::abs(a) > highest || std::abs(b) > highest)
        return noValue;
    return std::abs(WrapTurn(WrapTurn(a - (b + 180))));
}

bool IsValidCourse(double course) { return course >= 0 && course <= 360; }

bool CourseWithinArc(double course, double from, double to, bool clockwise)
{
    if (!IsValidCourse(course) || !IsValidCourse(from) || !IsValidCourse(to))
        return false;
    if (from == to || course == from || course == to)
        return true;
    if (to < from) {
        if (course < from)
            course += 360;
        to += 360;
    }
    return (from < course && course < to) == clockwise;
}

bool PassedFix(double lat1, double lon1, double lat2, double lon2, double course)
{
    for (double input : { lat1, lon1, lat2, lon2, course }) {
        if (input == noValue)
            return false;
    }
    double fromFix = InitialCourse(lat2, lon2, lat1, lon1);
    return std::abs(WrapTurn(fromFix - NormalizeCourse(course + 180))) > 90;
}

double Log2(double x) { return log(x) / std::numbers::ln2; }
