#include "kest/display/instruments/hsi/maplegs.h"

#include "kest/display/common/maths.h"
#include "kest/display/draw/layout.h"
#include "kest/display/instruments/hsi/mapprojection.h"

using std::numbers::pi;

constexpr int deepestSplit = 10, mostChords = 1 << deepestSplit;
constexpr double widestArc = 10800; // NM of radius: half way round the Earth

namespace {

// On the sphere of radius 1, and on the screen. Past a pole the two are different places.
struct LegPoint {
    double x, y, z;
    MapPoint shown;
};

}

// The extended course line may run over a pole and past the date line.
static bool IsPlace(double latitude, double longitude)
{
    return std::abs(latitude) <= 180 && std::abs(longitude) <= 3600;
}

static void DrawLine(MapPoint from, MapPoint to)
{
    GetGraphicsContext().DrawLine(float(from.x), float(from.y), float(to.x), float(to.y));
}

static LegPoint PointAt(double latitude, double longitude)
{
    double z = SinDeg(latitude), fromAxis = std::sqrt(1 - z * z);
    return { fromAxis * CosDeg(longitude), fromAxis * SinDeg(longitude), z,
        mapProjection.Project({ latitude, longitude }) };
}

static LegPoint Halfway(const LegPoint& from, const LegPoint& to)
{
    double x = from.x + to.x, y = from.y + to.y, z = from.z + to.z;
    double length = std::sqrt(x * x + y * y + z * z);
    if (length == 0) // antipodes have no shortest way
        return from;
    double latitude = std::asin(std::clamp(z / length, -1.0, 1.0));
    double longitude = x == 0 && y == 0 ? std::atan2(from.y, from.x) : std::atan2(y, x);
    return { x / length, y / length, z / length,
        mapProjection.Project({ RadToDeg(latitude), RadToDeg(longitude) }) };
}

// Halves the piece for as long as the projection bends it by a pixel.
static void DrawGreatCircleSegment(const LegPoint& from, const LegPoint& to, int depth)
{
    LegPoint middle = Halfway(from, to);
    double bend = std::hypot(
        middle.shown.x - (from.shown.x + to.shown.x) / 2, middle.shown.y - (from.shown.y + to.shown.y) / 2);
    if (depth < deepestSplit && bend >= 1) {
        DrawGreatCircleSegment(from, middle, depth + 1);
        DrawGreatCircleSegment(middle, to, depth + 1);
    } else {
        DrawLine(from.shown, middle.shown);
        DrawLine(middle.shown, to.shown);
    }
}

void DrawGreatCircleLeg(double lat1, double lon1, double lat2, double lon2)
{
    if (IsPlace(lat1, lon1) && IsPlace(lat2, lon2))
        DrawGreatCircleSegment(PointAt(lat1, lon1), PointAt(lat2, lon2), 0);
    GetGraphicsContext().SetLineWidth(1);
}

void DrawArcLeg(const RouteLeg& arc)
{
    if (!IsPlace(arc.startLatitude, arc.startLongitude) || !std::isfinite(arc.course)
        || !(std::abs(arc.radius) <= widestArc && std::abs(arc.angle) <= 360))
        return;

    double radius = DegToRad(arc.radius / 60), shownRadius = radius * mapProjection.GetScale();
    double turn = DegToRad(std::abs(arc.angle)), side = arc.angle < 0 ? -1 : 1;
    // The longest chord that stays within half a pixel of the circle.
    double step = shownRadius > 1 ? 2 * std::acos(1 - 0.5 / shownRadius) : pi;
    step = std::max(step, turn / mostChords);

    const MapPoint start = mapProjection.Project({ arc.startLatitude, arc.startLongitude });
    double firstCourse = DegToRad(Wrap360(mapProjection.GetMagVariation() + arc.course));
    auto after = [&](double turned) {
        double course = firstCourse + side * turned;
        MapPoint moved = mapProjection.Offset((std::cos(firstCourse) - std::cos(course)) * side * radius,
            (std::sin(course) - std::sin(firstCourse)) * side * radius);
        return MapPoint { start.x + moved.x, start.y + moved.y };
    };

    MapPoint last = start;
    for (double turned = step; turned < turn; turned += step) {
        MapPoint next = after(turned);
        DrawLine(last, next);
        last = next;
    }
    DrawLine(last, after(turn));
}
