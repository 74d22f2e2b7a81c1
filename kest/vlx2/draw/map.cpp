#include "kest/vlx2/draw/map.h"

#include "kest/components/nav/angles.h"
#include "kest/components/nav/greatcircle.h"
#include "kest/vlx2/draw/geometry.h"

// A unit vector on the screen.
static VLXpoint Towards(double bearing) { return { Sin(bearing), -Cos(bearing) }; }

double VLXgreatCircleDistance(double lat1, double lon1, double lat2, double lon2)
{
    return VLXgreatCircleCourse(lat1, lon1, lat2, lon2, nullptr, nullptr);
}

double VLXgreatCircleCourse(
    double lat1, double lon1, double lat2, double lon2, double* initialCourse, double* finalCourse)
{
    return DistanceAndCoursesD(lat1, lon1, lat2, lon2, initialCourse, finalCourse);
}

void VLXprojectPosition(double lat1, double lon1, double lat2, double lon2, double* x, double* y,
    double pixels, const VLXpoint& origin, double miles, double mapRotation)
{
    double course;
    const double length = VLXgreatCircleCourse(lat1, lon1, lat2, lon2, &course, nullptr) * pixels / miles;
    // A pole has no courses: the meridian of lon1 points down from the north pole, up from the south pole.
    const double angle = lat1 == 90 ? lon2 - lon1 + 270
        : lat1 == -90               ? lon1 - lon2 + 90
                                    : 90 - course + mapRotation;
    *x = origin.x + Cos(angle) * length;
    *y = origin.y - Sin(angle) * length;
}

int VLXturnGeometry(const VLXpoint& start, const VLXpoint& end, double radius, double course, char direction,
    VLXpoint* centre, VLXpoint* angles, double mapRotation)
{
    if (start == end)
        return 0;
    const bool isRight = direction == 'R';
    const double toCentre = course - mapRotation + (isRight ? 90 : -90);
    const double toEnd = std::atan2(end.x - start.x, start.y - end.y) * degreesPerRadian;
    const double sweep
        = 2 * std::asin(std::min(VLXdistance(start, end) / (2 * radius), 1.0)) * degreesPerRadian;
    *centre = start + Towards(toCentre) * radius;

    // As seen from the centre.
    const double startBearing = toCentre + 180;
    const double endBearing
        = startBearing + (WrapTurn(VLXwithinOneTurn(toCentre - toEnd)) > 0 ? sweep : -sweep);
    const double first = VLXwithinOneTurn(90 - startBearing), last = VLXwithinOneTurn(90 - endBearing);
    *angles = isRight ? VLXpoint { last, first } : VLXpoint { first, last };
    return 1;
}

int VLXturnAngles(VLXpoint* point, double inboundCourse, double outboundCourse, double radius, char direction,
    VLXpoint* centre, VLXpoint* angles, double mapRotation)
{
    constexpr double slightest = 5;
    const bool isRight = direction == 'R';
    const double in = WrapTurn(inboundCourse - mapRotation), out = WrapTurn(outboundCourse - mapRotation);
    double turn = isRight ? out - in : in - out;
    if (std::abs(turn) > 180)
        turn = NormalizeCourse(turn);
    if (turn <= slightest)
        return 0;
    const double side = isRight ? 90 : -90, first = isRight ? 180 - out : -in;
    *centre = *point + Towards(in + side) * radius;
    *point = *centre - Towards(out + side) * radius;
    *angles = { first, first + turn };
    return 1;
}
