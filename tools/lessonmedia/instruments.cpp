#include "tools/lessonmedia/instruments.h"

#include <algorithm>
#include <cmath>

Place Towards(Place from, double degrees, double distance)
{
    return { from.x + distance * std::sin(degrees * M_PI / 180),
        from.y - distance * std::cos(degrees * M_PI / 180) };
}

void DrawCard(Canvas& canvas, Place middle, double radius, double heading)
{
    constexpr const char* labels[] = { "N", "3", "6", "E", "12", "15", "S", "21", "24", "W", "30", "33" };
    for (int degrees = 0; degrees < 360; degrees += 5) {
        canvas.Turned(middle.x, middle.y, degrees - heading, [&] {
            canvas.Line(0, -radius, 0, -radius * (degrees % 10 ? 0.95 : 0.9), chalk, 1 + radius / 200);
        });
        const Place label = Towards(middle, degrees - heading, radius * 0.77);
        if (degrees % 30 == 0)
            canvas.Text(labels[degrees / 30], label.x, label.y, 6 + radius * 0.07, chalk);
    }
}

void DrawNeedle(Canvas& canvas, Place middle, double radius, const Situation& situation)
{
    constexpr double degreesPerDot = 5, lastDot = 2;
    const double aside = std::remainder(situation.bearing - situation.course, 360);
    const bool leadsTo = std::abs(aside) < 90;
    const double dots = (leadsTo ? aside : std::remainder(180 - aside, 360)) / degreesPerDot;
    const double dot = radius * 0.28, half = radius * 0.56, width = 1.5 + radius / 70;

    DrawCard(canvas, middle, radius, situation.heading);
    canvas.Triangle(middle.x, middle.y - radius - 7, 7, 90, chalk);
    canvas.Turned(middle.x, middle.y, situation.course - situation.heading, [&] {
        for (int place : { -2, -1, 1, 2 })
            canvas.Arc(place * dot, 0, radius / 32, 0, 360, green, 1.5);
        canvas.Line(0, -half - 4, 0, -radius * 0.85, green, width);
        canvas.Triangle(0, -radius * 0.86, radius / 12, -90, green);
        canvas.Line(0, half + 4, 0, radius * 0.94, green, width);
        canvas.Triangle(0, radius * (leadsTo ? -0.34 : 0.34), radius / 11, leadsTo ? -90 : 90, green);
        const double bar = std::clamp(dots, -lastDot, lastDot) * dot;
        canvas.Line(bar, -half, bar, half, std::abs(dots) > lastDot ? yellow : green, width);
    });
    DrawAircraft(canvas, middle, radius * 0.3, 0, chalk);
}

void DrawAircraft(Canvas& canvas, Place middle, double span, double heading, Color color)
{
    const double u = span / 20;
    canvas.Turned(middle.x, middle.y, heading, [&] {
        for (double side : { -u, u }) {
            canvas.Polygon({ { -side / 4, -7 * u }, { side * 1.2, -5 * u }, { side * 1.2, -2.6 * u },
                               { side * 10, -1.8 * u }, { side * 10, 0.4 * u }, { side * 1.2, 1.2 * u },
                               { side * 0.6, 6 * u }, { side * 3.8, 6.6 * u }, { side * 3.8, 8 * u },
                               { -side / 4, 8.2 * u } },
                color);
        }
    });
}

void DrawAircraftSide(Canvas& canvas, Place middle, double noseDown)
{
    canvas.Turned(middle.x, middle.y, noseDown, [&] {
        canvas.Polygon({ { 22, 0 }, { 20, -3 }, { 10, -4 }, { 5, -9 }, { -4, -9 }, { -10, -5 }, { -19, -3 },
                           { -24, -13 }, { -28, -13 }, { -26, 0 }, { -4, 4 }, { 18, 4 } },
            chalk);
        canvas.Polygon({ { 8, -4 }, { 4, -7.5 }, { -3, -7.5 }, { -3, -4 } }, night);
        canvas.Line(23, -7, 23, 7, dim, 1.5);
    });
}

void DrawStation(Canvas& canvas, Place middle, double radius)
{
    for (int side = 0; side < 6; side++) {
        const Place from = Towards(middle, 30 + side * 60, radius),
                    to = Towards(middle, 90 + side * 60, radius);
        canvas.Line(from.x, from.y, to.x, to.y, cyan, 2);
    }
    canvas.Circle(middle.x, middle.y, radius / 5, cyan);
}

void DrawDashes(Canvas& canvas, Place from, Place to, Color color)
{
    constexpr double dash = 6;
    const double length = std::hypot(to.x - from.x, to.y - from.y);
    canvas.Turned(from.x, from.y, std::atan2(to.y - from.y, to.x - from.x) * 180 / M_PI, [&] {
        for (double at = 0; at < length; at += 2 * dash)
            canvas.Line(at, 0, std::min(at + dash, length), 0, color, 1.5);
    });
}

void CutRound(Canvas& canvas)
{
    const double radius = canvas.Width() / 2;
    for (double y = 0; y < canvas.Height(); y++) {
        const double gap = std::round(radius - std::sqrt(radius * radius - std::pow(y + 0.5 - radius, 2)));
        canvas.Fill({ 0, y, gap, 1 }, 0, Gray(1));
        canvas.Fill({ 2 * radius - gap, y, gap, 1 }, 0, Gray(1));
    }
}
