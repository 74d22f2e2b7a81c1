#include "tools/lessonmedia/scenes.h"

#include "tools/lessonmedia/instruments.h"

#include <algorithm>
#include <cmath>

constexpr double heading = 256, radial = 79, bearing = 259;
constexpr Box glass = { 0, 0, 560, 420 };

static Canvas Ground(double width, double height, double scale = 1)
{
    Canvas canvas(int(width), int(height), scale);
    canvas.Fill({ 0, 0, width, height }, 0, night);
    return canvas;
}

static Canvas Titled(const char* title, double scale = 1)
{
    Canvas canvas = Ground(glass.w, glass.h, scale);
    canvas.TextFrom(title, 24, 30, 21, chalk);
    canvas.Line(24, 52.5, glass.w - 24, 52.5, cyan);
    return canvas;
}

Canvas StationCard()
{
    constexpr Place middle = { 200, 200 };
    Canvas canvas = Ground(400, 400);
    canvas.Arc(middle.x, middle.y, 198, 0, 360, cyan, 5);
    DrawCard(canvas, middle, 186, 0);
    DrawDashes(canvas, Towards(middle, radial, 16), Towards(middle, radial, 166), green);
    DrawStation(canvas, middle, 14);
    canvas.Text("radial 079", 266, 152, 15, green);
    canvas.Text("OAKLAND", middle.x, 244, 17, cyan);
    canvas.Text("116.80  OAK", middle.x, 266, 15, cyan);
    CutRound(canvas);
    return canvas;
}

Canvas AircraftBadge()
{
    Canvas canvas = Ground(44, 44);
    canvas.Arc(22, 22, 21, 0, 360, yellow, 3);
    DrawAircraft(canvas, { 22, 22 }, 30, bearing, yellow);
    CutRound(canvas);
    return canvas;
}

Canvas TurningNeedle(double phase)
{
    const double course = bearing + 9 * std::sin(2 * M_PI * phase);
    Canvas canvas = Ground(400, 400);
    canvas.Arc(200, 200, 198, 0, 360, cyan, 5);
    DrawNeedle(canvas, { 200, 192 }, 156, { heading, course, bearing });
    canvas.Text("CRS " + std::to_string(std::lround(course)), 200, 371, 18, green);
    CutRound(canvas);
    return canvas;
}

// The foot stays free for the reel's texts.
Canvas Passage(double progress)
{
    constexpr Place station = { 110, 215 };
    constexpr double reach = 120;
    Canvas canvas = Titled("Passing the station");
    DrawDashes(canvas, Towards(station, 180, reach + 20), Towards(station, 0, reach + 20), green);
    DrawStation(canvas, station, 14);
    canvas.TextFrom("OAK", station.x + 30, station.y, 15, cyan);
    DrawAircraft(canvas, Towards(station, 0, reach * (2 * progress - 1)), 44, 0, yellow);
    DrawNeedle(canvas, { 370, 220 }, 134, { bearing, bearing, progress < 0.5 ? bearing : radial });
    return canvas;
}

Canvas Approach(double progress)
{
    constexpr double ground = 340;
    constexpr struct Leg {
        Place from;
        const char* advice;
    } legs[] = {
        { { 40, 120 }, "Hold your altitude as far as the station." },
        { { 150, 120 }, "TO turns into FROM: descend at a rate of your own." },
        { { 320, 260 }, "Level off at the minimum altitude." },
        { { 390, 260 }, "With the runway in sight, land." },
        { { 470, ground - 6 }, "With the runway in sight, land." },
        { { 505, ground - 6 } },
    };
    Canvas canvas = Titled("A VOR approach, from the side", 640 / glass.w);
    canvas.Fill({ 0, ground, glass.w, glass.h - ground }, 0, { 0.2, 0.15, 0.08 }, night);
    canvas.Fill({ 450, ground - 1, 90, 5 }, 0, dim);
    canvas.Polygon({ { 150, ground }, { 138, 80 }, { 162, 80 } }, cyan.Faded(0.25));
    DrawStation(canvas, { 150, ground - 10 }, 11);
    canvas.Text("VOR", 150, ground + 16, 14, cyan);
    canvas.Text("Runway", 495, ground + 18, 14, dim);
    canvas.Line(230, 274, 400, 274, yellow);
    canvas.Text("minimum altitude", 315, 288, 14, yellow);
    for (size_t leg = 0; leg + 1 < std::size(legs); leg++)
        DrawDashes(canvas, legs[leg].from, legs[leg + 1].from, green);

    auto heightAt = [&](double x) {
        const Leg* next = std::ranges::find_if(
            legs + 1, std::end(legs) - 1, [&](const Leg& leg) { return leg.from.x > x; });
        const Place from = next[-1].from, to = next->from;
        return std::pair(std::lerp(from.y, to.y, (x - from.x) / (to.x - from.x)), next[-1].advice);
    };
    const double x = std::lerp(legs[0].from.x, std::end(legs)[-1].from.x, progress);
    const auto [y, advice] = heightAt(x);
    const double sink = heightAt(x + 12).first - heightAt(x - 12).first;
    DrawAircraftSide(canvas, { x, y }, sink * 0.7);
    canvas.Text(advice, glass.MiddleX(), 392, 18, chalk);
    return canvas;
}

static void DrawLines(Canvas& canvas, std::initializer_list<const char*> lines)
{
    double y = 316;
    for (const char* line : lines)
        canvas.Text(line, glass.MiddleX(), y += 26, 17, chalk);
}

Canvas TuningSlide()
{
    Canvas canvas = Titled("1  Tune and identify");
    canvas.Fill({ 190, 90, 180, 52 }, 6, chalk);
    canvas.Text("116.80", 280, 116, 34, night);
    double x = 106;
    for (auto [letter, code] : { std::pair("O", "---"), { "A", ".-" }, { "K", "-.-" } }) {
        const double start = x;
        for (const char sign : std::string_view(code)) {
            const double length = sign == '-' ? 36 : 12;
            canvas.Fill({ x, 250, length, 12 }, 6, cyan);
            x += length + 8;
        }
        canvas.Text(letter, (start + x - 8) / 2, 212, 40, cyan);
        x += 22;
    }
    DrawLines(canvas,
        { "Type the frequency at the control head and press Enter.",
            "Trust a station only when its Morse code is right." });
    return canvas;
}

Canvas CourseSlide()
{
    Canvas canvas = Titled("2  Choose the source and the course");
    DrawNeedle(canvas, { 280, 196 }, 116, { heading, bearing, bearing });
    DrawLines(canvas,
        { "Step the Nav key to VLOC 1.", "Turn the left knob to a course,",
            "or push it for the course to the station." });
    return canvas;
}

Canvas FlyingSlide()
{
    Canvas canvas = Titled("3  Fly towards the bar");
    DrawNeedle(canvas, { 145, 180 }, 100, { bearing, bearing, bearing - 5 });
    DrawNeedle(canvas, { 415, 180 }, 100, { bearing, bearing, bearing + 5 });
    canvas.Text("Turn left", 145, 302, 17, green);
    canvas.Text("Turn right", 415, 302, 17, green);
    DrawLines(canvas,
        { "The bar is the course; each dot is five degrees.",
            "NAV SOURCE lights PFD SOURCE: the aircraft follows it." });
    return canvas;
}
