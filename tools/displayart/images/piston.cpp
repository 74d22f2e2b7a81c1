// The four images of piston engines: their dials, and what stands beside these.
#include "kest/display/draw/enginescales.h"
#include "tools/displayart/images/images.h"

using namespace enginescales;

static constexpr Point hub = { dialCentreX, dialCentreY };
static constexpr double none = 1e6;

struct Dial {
    std::function<double(double)> angleOf; // clockwise from the left
    int lowest, highest, tickStep, numeralStep, numeralUnit;
    double yellowFrom, redLine;
};

static void DrawDial(Pen pen, const Dial& dial)
{
    constexpr double faceRadius = 69.5, bandRadius = 64.5, bandWidth = 4.5, tickEnd = 62.3;
    constexpr double faceBottom = 8.5; // the readout stands below
    auto degrees = [&](double value) { return 180 - dial.angleOf(std::min<double>(value, dial.highest)); };

    const Path face = Circle(hub, faceRadius).Mapped([=](Point point) {
        return Point { point.x, std::max(point.y, faceBottom) };
    });
    pen.Fill(face, gaugeGround);
    pen.Stroke(face, 1, Grey(0.6f));

    auto band = [&](double from, double to, Color color) {
        pen.Stroke(Arc(hub, bandRadius, degrees(from), degrees(to)), bandWidth, color);
    };
    band(dial.lowest, dial.highest, Grey(0.45f));
    band(dial.lowest, std::min(dial.yellowFrom, dial.redLine), gaugeGreen);
    if (dial.yellowFrom != none)
        band(dial.yellowFrom, dial.redLine, Color::Yellow);

    for (int value = dial.lowest; value <= dial.highest; value += dial.tickStep) {
        const bool isNumbered = value % dial.numeralStep == 0;
        pen.Stroke(Spoke(hub, isNumbered ? 55 : 58.5, tickEnd, degrees(value)), isNumbered ? 1.9 : 1.1);
        if (isNumbered) {
            const std::string numeral = std::to_string(value / dial.numeralUnit);
            pen.Fill(Lettering { Face::Regular, 9.5 }.Around(Polar(hub, 44.5, degrees(value)), numeral));
        }
    }
    if (dial.redLine <= dial.highest)
        pen.Stroke(Spoke(hub, 55, faceRadius - 1, degrees(dial.redLine)), 3, Color::Red);
    pen.Fill(Circle(hub, 6.5), Grey(0.3f));
    pen.Stroke(Circle(hub, 6.5), 1.2, Grey(0.75f));
}

struct Limits {
    int rpmRedLine;
    int manifoldFullScale; // as in dials.cpp, whose needles go by it
    double manifoldYellow, manifoldRed;
};

static void DrawDials(Canvas& canvas, const Limits& limits)
{
    DrawDial(canvas.On(cells::RpmFace(canvas.image)),
        { .angleOf = RpmAngle,
            .lowest = 500,
            .highest = 3000,
            .tickStep = 100,
            .numeralStep = 500,
            .numeralUnit = 100,
            .yellowFrom = none,
            .redLine = double(limits.rpmRedLine) });
    DrawDial(canvas.On(cells::ManifoldFace(canvas.image)),
        { .angleOf = [&](double inches) { return ManifoldAngle(inches, limits.manifoldFullScale); },
            .lowest = 10,
            .highest = limits.manifoldFullScale,
            .tickStep = 1,
            .numeralStep = 5,
            .numeralUnit = 1,
            .yellowFrom = limits.manifoldYellow,
            .redLine = limits.manifoldRed });
}

// Each piece of a row gets the whole picture, cut a little beyond its own ends.
static void DrawStripRow(Canvas& canvas, const cells::StripRow& row, const Path& words)
{
    const double bottom = row.front().screen.bottom;
    const Path plate = Box(1, row.back().screen.right - 1, bottom + 0.5, bottom + 19.5, 3);
    for (const Sprite& piece : row) {
        Pen pen = canvas.On(piece);
        pen.KeepWithin(Box(piece.screen.left - 1, piece.screen.right + 1, bottom, piece.screen.top));
        pen.Fill(plate, gaugeGround);
        pen.Fill(words.Moved(0, bottom + 5), gaugeLabel);
    }
}

void DrawEngineImage(Canvas& canvas)
{
    DrawDials(
        canvas, { .rpmRedLine = 2700, .manifoldFullScale = 45, .manifoldYellow = none, .manifoldRed = 42 });

    constexpr Lettering words { Face::Bold, 10, Align::Left };
    DrawStripRow(canvas, cells::fuelFlowRow, words.At(12, 0, "FF") + words.At(105, 0, "GPH"));
    DrawStripRow(canvas, cells::oilPressureRow, words.At(12, 0, "OIL") + words.At(105, 0, "PSI"));
}

void DrawTurboGaugeImage(Canvas& canvas)
{
    DrawDials(
        canvas, { .rpmRedLine = 2500, .manifoldFullScale = 40, .manifoldYellow = none, .manifoldRed = 38 });
    DrawFuelPlate(canvas);
}

void DrawPa28GaugeImage(Canvas& canvas)
{
    DrawDials(
        canvas, { .rpmRedLine = 2700, .manifoldFullScale = 35, .manifoldYellow = none, .manifoldRed = none });
    DrawWarningFrames(canvas);
}

// The letter on a needle, upright while the needle points up.
static void DrawNeedleTag(Canvas& canvas, Sprite tag, const char* letter)
{
    tag.screen = Centred(14, 14);
    Pen pen = canvas.On(tag, Top::AtFirstColumn);
    pen.Fill(Circle({ 0, 0 }, 6.6));
    pen.Fill(Lettering { Face::Bold, 9 }.Around({ 0.3, 0 }, letter), Color::Black);
}

void DrawTwinEngineImage(Canvas& canvas)
{
    DrawDials(
        canvas, { .rpmRedLine = 2600, .manifoldFullScale = 35, .manifoldYellow = 29, .manifoldRed = 31 });

    constexpr Lettering words { Face::Bold, 9, Align::Centre, 42 };
    DrawStripRow(canvas, cells::twinFuelFlowRow, words.At(77, 0.5, "FF GPH"));
    DrawStripRow(canvas, cells::twinOilPressureRow, words.At(77, 0.5, "OIL PSI"));
    canvas.On(cells::rpmLabel).Fill(words.Within(68).At(hub.x, 13, "RPM x100"), gaugeLabel);
    canvas.On(cells::manifoldLabel).Fill(words.Within(68).At(hub.x, 13, "MAN in Hg"), gaugeLabel);

    canvas.On(cells::dialReadoutPlate).Fill(Box(1.5, 141, -10.5, 8, 3), gaugeGround);

    canvas.On(cells::needle)
        .Fill(Polygon({ { -58.7, 0 }, { -49, 1.7 }, { -6, 1.9 }, { -6, -1.9 }, { -49, -1.7 } }));
    DrawNeedleTag(canvas, cells::leftNeedleTag, "L");
    DrawNeedleTag(canvas, cells::rightNeedleTag, "R");
}
