// The engine page: above, what the flight display tells; below, the engine monitor's sensors.
#include "outside/kr7300/pages/pages.h"

#include <algorithm>
#include <cmath>

namespace Mfd {

struct Gauge {
    const char *name, *caption; // the monitor's and the pilot's
    double lowest, highest;
    const char* format;

    double ShareOf(double value) const { return std::clamp((value - lowest) / (highest - lowest), 0.0, 1.0); }
};

constexpr Gauge power = { "", "Power %", 0, 100, "%.0f" };
constexpr Gauge dials[] = { { "RPM", "RPM", 0, 3000, "%.0f" }, { "MAP", "MAP inHg", 10, 35, "%.1f" } };
constexpr Gauge bars[] = {
    { "FF", "Fuel gal/h", 0, 30, "%.1f" },
    { "USED", "Used gal", 0, 100, "%.1f" },
    { "OILP", "Oil psi", 0, 100, "%.0f" },
    { "OILT", "Oil °F", 50, 250, "%.0f" },
    { "VDC1", "Bus 1 V", 20, 32, "%.1f" },
    { "VDC2", "Bus 2 V", 20, 32, "%.1f" },
    { "AMP1", "Alt 1 A", 0, 100, "%.0f" },
    { "AMP2", "Alt 2 A", 0, 100, "%.0f" },
    { "AMPB", "Battery A", -60, 60, "%.0f" },
};
constexpr Gauge cylinders[] = { { "C", "CHT °F", 100, 500, "%.0f" }, { "E", "EGT °F", 1000, 1700, "%.0f" } };

static void DrawDial(Canvas& canvas, Point centre, double radius, const Gauge& gauge, Value value)
{
    constexpr double start = -120, sweep = 240;
    canvas.Arc(centre, radius, start, start + sweep, faint, radius / 8);
    for (int mark = 0; mark <= 10; mark++) {
        canvas.MoveTo(centre.Towards(start + sweep * mark / 10, radius * 1.08));
        canvas.LineTo(centre.Towards(start + sweep * mark / 10, radius * (mark % 5 ? 1.14 : 1.2)));
    }
    canvas.Stroke(grey, 1.3);
    if (value) {
        const double angle = start + sweep * gauge.ShareOf(*value);
        canvas.Arc(centre, radius, start, angle, green, radius / 8);
        canvas.Shape({ centre.Towards(angle, radius * 0.93), centre.Towards(angle - 8, radius * 0.68),
                         centre.Towards(angle + 8, radius * 0.68) },
            white);
    }
    canvas.Text(centre + Point { 0, radius * 0.16 }, Figure(value, gauge.format),
        { white, radius * 0.45, Style::middle, Style::bold });
    canvas.Text(centre + Point { 0, radius * 0.55 + 10 }, gauge.caption, { cyan, 13, Style::middle });
}

static void DrawBar(Canvas& canvas, Point at, const Gauge& gauge, Value value)
{
    constexpr double length = 70;
    canvas.Text(at, gauge.caption, { cyan, 12 });
    canvas.Fill({ at.x + 70, at.y - 8, length, 7 }, faint);
    if (value)
        canvas.Fill({ at.x + 70, at.y - 8, length * gauge.ShareOf(*value), 7 }, green);
    canvas.Text(at + Point { 180, 0 }, Figure(value, gauge.format), { white, 13, Style::right, Style::bold });
}

// The cylinders' six columns, and the highest of their values.
template <typename Sensor>
static void DrawCylinders(Canvas& canvas, Point corner, const Gauge& gauge, const Sensor& sensor)
{
    constexpr double height = 52, pitch = 25;
    Value hottest;
    for (int i = 0; i < 6; i++) {
        const char name[] = { gauge.name[0], char('1' + i), 0 };
        const Value value = sensor(name);
        const double filled = value ? height * gauge.ShareOf(*value) : 0;
        canvas.Fill({ corner.x + pitch * i, corner.y, 16, height }, faint);
        canvas.Fill({ corner.x + pitch * i, corner.y + height - filled, 16, filled }, green);
        canvas.Text(corner + Point { pitch * i + 8, height + 14 }, name + 1, { grey, 12, Style::middle });
        hottest = std::max(hottest, value);
    }
    canvas.Text(corner + Point { 0, -6 }, gauge.caption, { cyan, 12 });
    canvas.Text(corner + Point { pitch * 5 + 16, -6 }, Figure(hottest, gauge.format),
        { white, 13, Style::right, Style::bold });
}

// Rounds a half up, as the flight display does; printf would round it to even.
static Value Whole(Value value) { return value ? Value(std::floor(*value + 0.5) + 0.0) : value; }

static void DrawAir(Canvas& canvas, const AirData& air)
{
    DrawDial(canvas, { 120, 92 }, 64, power, Whole(air.percentPower.Get()));
    const struct {
        const char *caption, *unit;
        Value value;
    } rows[] = {
        { "Air temperature", "°C", air.temperature.Get() },
        { "Pressure altitude", "ft", air.pressureAltitude.Get() },
        { "Density altitude", "ft", air.densityAltitude.Get() },
    };
    for (double baseline = 50; const auto& [caption, unit, value] : rows) {
        canvas.Text({ 260, baseline }, caption, { cyan, 15 });
        canvas.Text(
            { 500, baseline }, Figure(Whole(value), "%.0f"), { white, 22, Style::right, Style::bold });
        canvas.Text({ 506, baseline }, unit, { cyan, 13 });
        baseline += 38;
    }
}

static void DrawEngine(Canvas& canvas, Situation& now)
{
    DrawAir(canvas, now.air);
    canvas.Fill({ 10, 168, 540, 1 }, grey);
    const bool hasSensors = now.engine.HasSensors();
    if (!hasSensors)
        DrawNotice(canvas, { glassWidth / 2, 168 }, "NO ENGINE SENSOR DATA", amber);
    auto sensor = [&](const char* name) { return hasSensors ? now.engine.Get(name) : std::nullopt; };
    for (size_t i = 0; i < std::size(dials); i++)
        DrawDial(canvas, { 80, 244.0 + 104 * i }, 42, dials[i], sensor(dials[i].name));
    for (size_t i = 0; i < std::size(bars); i++)
        DrawBar(canvas, { 172, 210 + 21.5 * i }, bars[i], sensor(bars[i].name));
    for (size_t i = 0; i < std::size(cylinders); i++)
        DrawCylinders(canvas, { 396, 216.0 + 100 * i }, cylinders[i], sensor);
}

const Page enginePage = { "Engine", DrawEngine };

}
