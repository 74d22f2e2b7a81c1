#include "outside/kr7300/pages/projection.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Mfd {

constexpr double radian = std::numbers::pi / 180;
constexpr Point centre = Projection::centre;
constexpr double ringRadius = Projection::ringRadius;

double Projection::Narrowing() const { return std::max(cos(aircraft.latitude * radian), 0.01); }

Point Projection::OfOffset(double north, double east) const
{
    const double unitsPerDegree = 60 * ringRadius / range;
    return centre.Towards(-up, north * unitsPerDegree).Towards(90 - up, east * Narrowing() * unitsPerDegree);
}

Point Projection::Of(Position position) const
{
    return OfOffset(
        position.latitude - aircraft.latitude, std::remainder(position.longitude - aircraft.longitude, 360));
}

bool Projection::IsOnGlass(Point point)
{
    return point.x > 0 && point.x < glassWidth && point.y > 0 && point.y < barTop;
}

static void DrawGraticule(Canvas& canvas, const Projection& map)
{
    constexpr double minutesApart[] = { 1, 2, 5, 10, 20, 30, 60 }; // by range
    const double step = minutesApart[std::ranges::find(ranges, map.range) - ranges] / 60;
    const double north = 2.2 * map.range / 60, east = north / map.Narrowing(); // to the glass's corners
    for (double at = -north - fmod(map.aircraft.latitude - north, step); at < north; at += step) {
        canvas.MoveTo(map.OfOffset(at, -east));
        canvas.LineTo(map.OfOffset(at, east));
    }
    const double wide = step * std::ceil(0.5 / map.Narrowing()); // meridians close up towards the poles
    for (double at = -east - fmod(map.aircraft.longitude - east, wide); at < east; at += wide) {
        canvas.MoveTo(map.OfOffset(-north, at));
        canvas.LineTo(map.OfOffset(north, at));
    }
    canvas.Stroke(faint);
}

static void DrawRings(Canvas& canvas, const Projection& map, Value variation)
{
    canvas.Arc(centre, ringRadius, 0, 360, white);
    canvas.Arc(centre, ringRadius / 2, 0, 360, grey);
    const Point label = centre.Towards(-45, ringRadius / 2);
    canvas.Fill({ label.x - 24, label.y - 8, 48, 16 }, black, 3);
    canvas.Print(label + Point { 0, 4.5 }, { cyan, 12, Style::middle, Style::bold }, "%g nm", map.range / 2);
    if (!variation)
        return;
    const double north = *variation - map.up;
    for (int mark = 0; mark < 360; mark += 10) {
        canvas.MoveTo(centre.Towards(north + mark, ringRadius));
        canvas.LineTo(centre.Towards(north + mark, ringRadius - (mark % 30 ? 5 : 9)));
    }
    canvas.Stroke(white, 1.3);
    constexpr const char* names[] = { "N", "3", "6", "E", "12", "15", "S", "21", "24", "W", "30", "33" };
    for (int i = 0; i < 12; i++)
        canvas.Text(centre.Towards(north + 30 * i, ringRadius - 20) + Point { 0, 4.5 }, names[i],
            { white, 13, Style::middle, Style::bold });
}

static void DrawRoute(Canvas& canvas, const Projection& map, const Navigator& gps)
{
    const std::span<const Waypoint> route = gps.Route();
    auto colorOf = [&](size_t index) {
        return index < gps.Active() ? grey : index == gps.Active() && index > 0 ? magenta : white;
    };
    for (size_t i = 1; i < route.size(); i++)
        canvas.Line(map.Of(route[i - 1].position), map.Of(route[i].position), colorOf(i),
            colorOf(i) == magenta ? 3 : 2);
    for (size_t i = 0; i < route.size(); i++) {
        const Point at = map.Of(route[i].position);
        if (!Projection::IsOnGlass(at))
            continue;
        canvas.Shape(
            { at.Towards(0, 6), at.Towards(90, 6), at.Towards(180, 6), at.Towards(270, 6) }, colorOf(i));
        // A dark edge, for the radar and the compass behind it.
        for (const Point shift : { Point { -1.5, -1.5 }, { 1.5, -1.5 }, { -1.5, 1.5 }, { 1.5, 1.5 }, {} })
            canvas.Text(at + Point { 9, -6 } + shift, route[i].name,
                { shift.x ? black : colorOf(i), 13, Style::left, Style::bold });
    }
}

static void DrawAircraft(Canvas& canvas, double direction)
{
    auto at = [&](double right, double ahead) {
        return centre.Towards(direction, ahead).Towards(direction + 90, right);
    };
    canvas.Shape({ at(0, 11), at(2, 8), at(2, 4), at(13, 2), at(13, -1), at(2, -2), at(1.3, -9), at(5.5, -11),
                     at(5.5, -13), at(-5.5, -13), at(-5.5, -11), at(-1.3, -9), at(-2, -2), at(-13, -1),
                     at(-13, 2), at(-2, 4), at(-2, 8) },
        white);
}

static void DrawField(
    Canvas& canvas, Point at, const char* caption, std::string_view value, const char* unit = "")
{
    canvas.Text(at, caption, { cyan, 12 });
    canvas.Text(at + Point { 72, 0 }, value, { white, 15, Style::right, Style::bold });
    canvas.Text(at + Point { 75, 0 }, unit, { cyan, 12 });
}

static void DrawCorners(Canvas& canvas, const Navigator& gps)
{
    canvas.Fill({ 0, 0, 104, 44 }, black);
    DrawField(canvas, { 6, 18 }, "GS", Figure(gps.groundSpeed.Get(), "%.0f"), "kt");
    DrawField(canvas, { 6, 37 }, "TRK", Figure::Direction(gps.track.Get(), gps));

    const std::span<const Waypoint> route = gps.Route();
    const bool isActive = gps.Active() > 0 && gps.Active() < route.size();
    canvas.Fill({ 454, 0, 106, 82 }, black);
    canvas.Text(
        { 460, 18 }, isActive ? route[gps.Active()].name : "---", { magenta, 15, Style::left, Style::bold });
    DrawField(canvas, { 460, 37 }, "BRG", Figure::Direction(gps.bearing.Get(), gps));
    DrawField(canvas, { 460, 56 }, "DIS", Figure::Distance(gps.distance.Get()), "nm");
    DrawField(canvas, { 460, 75 }, "ETE", Figure::Time(gps.distance.Get(), gps.groundSpeed.Get()));

    const Value aside = gps.crossTrack.Get();
    const Value miles = aside ? Value(std::abs(*aside)) : aside;
    canvas.Fill({ 0, barTop - 44, 118, 44 }, black);
    DrawField(canvas, { 6, barTop - 26 }, "DTK", Figure::Direction(gps.desiredTrack.Get(), gps));
    DrawField(canvas, { 6, barTop - 7 }, "XTK", Figure(miles, miles < 10 ? "%.2f" : "%.1f"),
        miles < 0.005   ? "nm"
            : aside > 0 ? "nm R"
                        : "nm L");
}

static void DrawMap(Canvas& canvas, Situation& now)
{
    const Navigator& gps = now.Gps();
    if (const std::optional<Position> place = gps.Place()) {
        const Value track = gps.track.Get();
        const Projection map
            = { *place, now.settings.northUp ? 0 : track.value_or(0), ranges[now.settings.range] };
        DrawGraticule(canvas, map);
        DrawWeather(canvas, now, map);
        DrawRings(canvas, map, gps.variation.Get());
        if (track)
            canvas.Line(
                centre.Towards(*track - map.up, 18), centre.Towards(*track - map.up, ringRadius - 32), grey);
        DrawRoute(canvas, map, gps);
        DrawAircraft(canvas, track.value_or(0) - map.up);
        DrawRadarLegend(canvas, now);
        canvas.Print({ centre.x, centre.y - ringRadius - 8 }, { cyan, 13, Style::middle, Style::bold },
            "%g nm", map.range);
    } else {
        DrawNotice(canvas, centre, "NO POSITION", amber);
    }
    DrawCorners(canvas, gps);
}

constexpr const char* orientations[] = { "Track up", "North up" };
constexpr const char* offOn[] = { "Off", "On" };
constexpr const char* windLevels[] = { "Off", "3000", "6000", "9000", "12000", "15000", "18000", "FL210",
    "FL240", "FL270", "FL300", "FL330", "FL360", "FL390", "FL420" };

constexpr Key keys[] = {
    { 0, "Map", &Settings::northUp, orientations },
    { 1, "Radar", &Settings::radar, offOn },
    { 2, "Storms", &Settings::storms, offOn },
    { 6, "Warnings", &Settings::areas, offOn },
    { 7, "Wind", &Settings::windLevel, windLevels },
};

const Page mapPage = { "Map", DrawMap, keys };

}
