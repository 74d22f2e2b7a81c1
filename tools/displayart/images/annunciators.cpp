// The autopilot's lamps, the legends of the boxed readouts, and the percent-power gauge.
#include <algorithm>

#include "tools/displayart/images/images.h"

static void DrawLamps(Canvas& canvas)
{
    const std::pair<Cell, const char*> lamps[] = {
        { cells::lampAp, "AP" },
        { cells::lampMan, "MAN" },
        { cells::lampOk, "OK" },
        { cells::lampTrk, "TRK" },
        { cells::lampAppr, "APPR" },
        { cells::lampGs, "GS" },
        { cells::lampFault, "FAULT" },
        { cells::lampAlt, "ALT" },
        { cells::lampNav, "NAV" },
        { cells::lampVs, "VS" },
        { cells::lampFd, "FD" },
        { cells::lampOff, "OFF" },
        { cells::lampTrim, "TRIM" },
        { cells::lampBc, "BC" },
        { cells::lampHdg, "HDG" },
        { cells::lampArm, "ARM" },
        { cells::lampGps, "GPS" },
    };
    for (const auto& [cell, text] : lamps) {
        // Cells of less height stand higher on the screen, where all words share one line.
        const double raised = cell.Height() < cells::lampNav.Height() ? 1 : 0, width = cell.Width();
        Pen pen = canvas.InTexels(cell);
        pen.Fill(Box(1.2, width - 1.2, 2 - raised, 17.6 - raised, 2), Color::Black);
        pen.Fill(Lettering { Face::Bold, 11, Align::Centre, width - 7 }.At(width / 2, 4.3 - raised, text));
    }
}

struct LegendRow {
    const char *name, *unit;
};

// Names and units of the readouts, in rows 16 apart. The program writes the values between them.
static void DrawLegend(
    Canvas& canvas, const Cell& cell, double unitsAt, std::initializer_list<LegendRow> fromBelow)
{
    constexpr Lettering lettering { Face::Bold, 10, Align::Left, 35 };
    Pen pen = canvas.InTexels(cell);
    double baseline = 1;
    for (const auto& [name, unit] : fromBelow) {
        pen.Fill(lettering.At(1.2, baseline, name) + lettering.At(unitsAt, baseline, unit));
        baseline += 16;
    }
}

static void DrawPercentPower(Canvas& canvas)
{
    const Edges &face = cells::percentPowerFace.screen, &fill = cells::percentPowerFill.screen;
    constexpr double trackLeft = 77, trackRight = 90;
    constexpr Lettering numerals { Face::Regular, 8, Align::Right, 18.5 };
    Pen pen = canvas.On(cells::percentPowerFace);
    pen.Fill(Box(face.left + 0.5, face.right - 0.5, face.bottom + 0.5, face.top + 1, 3), gaugeGround);
    pen.Fill(Box(trackLeft, trackRight, fill.bottom, fill.top + 1), Grey(0.22f));
    for (int percent = 0; percent <= 100; percent += 10) {
        const double y = std::min<double>(fill.bottom + fill.Height() * percent / 100, fill.top - 0.8);
        const bool isNumbered = percent % 20 == 0;
        pen.Stroke(Line({ { isNumbered ? 72.5 : 74.0, y }, { trackLeft, y } }), isNumbered ? 1.6 : 1.2);
        if (isNumbered)
            pen.Fill(numerals.Around({ 71, std::min<double>(y, fill.top - 6) }, std::to_string(percent)));
    }
    pen.Fill(Lettering { Face::Bold, 9 }.At(face.CentreX(), face.bottom + 4, "PWR"), gaugeLabel);

    canvas.On(cells::percentPowerFill).Fill(Box(trackLeft, trackRight, fill.bottom - 15, fill.top + 15));
}

static void DrawBusLabel(Canvas& canvas)
{
    constexpr Lettering lettering { Face::Bold, 9, Align::Left };
    canvas.On(cells::busLabel)
        .FillWithRim(lettering.At(1.5, 16, "BUS 1") + lettering.At(89, 16, "V")
                + lettering.At(1.5, 1.3, "BUS 2") + lettering.At(89, 1.3, "V"),
            0.9);
}

void DrawPpAndApAnnunImage(Canvas& canvas)
{
    DrawLamps(canvas);
    DrawLegend(canvas, cells::airDataLegend, 82, { { "OAT", "°C" }, { "GS", "KT" }, { "TAS", "KT" } });
    DrawLegend(canvas, cells::engineLegend, 95,
        { { "OIL", "PSI" }, { "FF", "GPH" }, { "MAP", "IN" }, { "RPM", "" } });
    DrawPercentPower(canvas);
    DrawBusLabel(canvas);
}
