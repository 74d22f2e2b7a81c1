// The turbine's bars with their scales, and the labels of its readouts.
#include "kest/display/draw/enginescales.h"
#include "tools/displayart/images/images.h"

using namespace enginescales;

static constexpr Lettering label { Face::Bold, 9.5 };

// Ticks and numerals left of the bar, the limits right of it.
static void DrawScale(
    Pen& pen, const Edges& bar, const BarScale& scale, int tickStep, int numeralStep, float yellow)
{
    for (int value = scale.bottom; value <= scale.top; value += tickStep) {
        const bool isNumbered = value % numeralStep == 0;
        const double y = scale.HeightOf(value);
        pen.Stroke(
            Line({ { bar.left - (isNumbered ? 5.5 : 3.5), y }, { bar.left, y } }), isNumbered ? 1.6 : 1.1);
        if (isNumbered) {
            constexpr Lettering numerals { Face::Regular, 8.5, Align::Right, 28 };
            pen.Fill(numerals.Around({ bar.left - 7.5, y }, std::to_string(value)));
        }
    }
    auto band = [&](float from, float to, Color color) {
        pen.Fill(Box(bar.right + 1.5, bar.right + 5.5, scale.HeightOf(from), scale.HeightOf(to)), color);
    };
    band(scale.bottom, yellow, gaugeGreen);
    band(yellow, scale.red, Color::Yellow);
    band(scale.red, scale.top, Color::Red);
}

static void DrawFace(Canvas& canvas)
{
    const Edges &face = cells::turbineFace.screen, &itt = cells::ittBarPlace,
                &inColumn = cells::torqueBarPlace;
    const Edges torqueBar = { inColumn.left - cells::ittGaugeOffset, inColumn.right - cells::ittGaugeOffset,
        inColumn.bottom, inColumn.top };

    Pen pen = canvas.On(cells::turbineFace);
    const Path plate = Box(face.left + 1, face.right - 1, face.bottom + 1, face.top - 1, 4);
    pen.Fill(plate, gaugeGround);
    pen.Stroke(plate, 1, Grey(0.6f));
    for (const Edges& bar : { torqueBar, itt })
        pen.Fill(Box(bar.left + 1, bar.right - 1, bar.bottom, bar.top), Grey(0.22f));
    DrawScale(pen, torqueBar, torque, 100, 500, torque.red);
    pen.Fill(label.At(36, 226, "TORQUE") + label.At(36, 68, "FT-LB") + label.At(113, 226, "ITT")
            + label.At(113, 68, "°C"),
        gaugeLabel);
}

static void DrawBars(Canvas& canvas)
{
    const std::pair<Cell, Color> bars[] = { { cells::whiteBar, Color::White },
        { cells::yellowBar, Color::Yellow }, { cells::redBar, Color::Red } };
    for (const auto& [cell, color] : bars)
        canvas.InTexels(cell).Fill(Box(1, cell.Width() - 1, -2, cell.Height() + 2), color);
}

static void DrawPanels(Canvas& canvas)
{
    constexpr Lettering words = label.Aligned(Align::Left);
    const Edges& place = cells::turbinePanel.screen;
    Pen panel = canvas.On(cells::turbinePanel);
    panel.Fill(Box(place.left + 1, place.right - 1, place.bottom + 0.5, place.top - 1, 3), gaugeGround);
    panel.Fill(words.At(7, 283.5, "NP") + words.At(110, 283.5, "RPM") + words.At(7, 269.5, "NG")
            + words.At(110, 269.5, "%") + words.At(7, 255.5, "OIL") + words.At(110, 255.5, "PSI"),
        gaugeLabel);

    constexpr Lettering units { Face::Bold, 8.5, Align::Left, 31 };
    canvas.On(cells::fuelInPounds)
        .Fill(units.At(113.5, 36, "LB/H") + units.At(113.5, 11.5, "LB"), gaugeLabel);
    canvas.On(cells::fuelInKilograms)
        .Fill(units.At(113.5, 36, "KG/H") + units.At(113.5, 11.5, "KG"), gaugeLabel);
}

void DrawFuelPlate(Canvas& canvas)
{
    constexpr Lettering words = label.Aligned(Align::Left);
    const Edges& place = cells::fuelPlate.screen;
    Pen pen = canvas.On(cells::fuelPlate);
    pen.Fill(Box(place.left + 1.5, place.right - 1.5, place.bottom + 1, place.top - 1, 3), gaugeGround);
    pen.Fill(words.At(7, 36, "FF") + words.At(7, 11, "FUEL"), gaugeLabel);
}

void DrawIttTorqueImage(Canvas& canvas)
{
    DrawFace(canvas);
    Pen normal = canvas.On(cells::ittNormalMarks), start = canvas.On(cells::ittStartMarks);
    DrawScale(normal, cells::ittBarPlace, ittNormal, 50, 200, ittYellow);
    DrawScale(start, cells::ittBarPlace, ittStart, 100, 400, ittYellow);
    DrawBars(canvas);
    DrawPanels(canvas);
}
