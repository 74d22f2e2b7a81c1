// The pitch ladder, the deviation scales and the wing symbol.
#include <cstdlib>

#include "tools/displayart/images/images.h"

static constexpr float degree = 4.9f; // of pitch, on the screen: AdiWidget::pixelsPerDegree
static constexpr float numeralWidth = 2.743f * degree; // of the program's font, which sizes the rungs
static constexpr double rim = 0.8;
static constexpr Lettering numerals { Face::Bold, 10.6, Align::Centre, 23 };

static void DrawRungs(Canvas& canvas)
{
    constexpr double halfLine = cells::rungHalfWidth * degree, numeralAt = halfLine + 14;
    for (const auto& [pitch, cell] : cells::rungs) {
        const std::string text = std::to_string(std::abs(pitch));
        Pen pen = canvas.On(cell, Centred(2 * (3 * numeralWidth + halfLine), numeralWidth));
        pen.Fill(Box(-halfLine, halfLine, -1.05, 1.05));
        // A texel here is larger than a pixel: more rim would turn the white grey.
        pen.FillWithRim(
            numerals.Around({ -numeralAt, 0 }, text) + numerals.Around({ numeralAt, 0 }, text), rim / 3);
    }

    constexpr double markAt = 2.5 * degree - 1.15;
    Pen pen = canvas.On(cells::fiveDegreeRung, Centred(cells::rungHalfWidth * degree, 5 * degree));
    pen.Fill(Box(-18, 18, -0.77, 0.77));
    for (const double y : { -markAt, markAt })
        pen.Fill(Box(-8, 8, y - 0.65, y + 0.65));
}

static void DrawExtremes(Canvas& canvas)
{
    canvas.On(cells::chevron, Centred(2 * cells::rungHalfWidth * degree, 8 * degree), Top::AtLastColumn)
        .FillWithRim(Symmetric({ { 0, 17 }, { 36, -17 }, { 23, -17 }, { 0, 4.5 } }), rim);

    Pen zenith = canvas.On(cells::zenithMark, Centred(4 * degree, 4 * degree));
    zenith.Stroke(Circle({ 0, 0 }, 7), 2 + 2 * rim, Grey(0, 0.6f));
    zenith.Stroke(Circle({ 0, 0 }, 7), 2);
    canvas.On(cells::zenithNumber, Centred(2 * numeralWidth, numeralWidth), Top::AtLastColumn)
        .FillWithRim(numerals.Around({ 0, 0 }, "90"), rim);
}

static void DrawDeviationScale(Canvas& canvas)
{
    canvas.InTexels(cells::fill).Fill(Box(-1, cells::fill.Width() + 1, -1, cells::fill.Height() + 1));

    // In texels, from the middle.
    Pen marks
        = canvas.On(cells::lateralMarks, Centred(cells::lateralMarks.Width(), cells::lateralMarks.Height()));
    for (int i = -2; i <= 2; i++) {
        const double halfHeight = i == 0 ? 6.5 : 4;
        marks.Fill(Box(36 * i - 1.3, 36 * i + 1.3, -halfHeight, halfHeight));
    }
    canvas.On(cells::edgePointer, Centred(14, 18)).Fill(Symmetric({ { 0, -8.7 }, { 6.3, 8 } }));
    canvas.On(cells::centredPointer, Centred(23, 23))
        .Fill(Symmetric({ { 0, 10.7 }, { 10.7, 0 }, { 0, -10.7 } }));

    constexpr float width = 23, height = 9.8f;
    constexpr Lettering labels { Face::Bold, 7.8, Align::Left, width - 2 };
    canvas.On(cells::locLabel, { 0, width, 0, height }).FillWithRim(labels.At(1, 1, "LOC"), rim);
    canvas.On(cells::ilsLabel, { 0, width, 0, height }).FillWithRim(labels.At(1.5, 1.4, "ILS"), rim / 2);
    canvas.On(cells::backCourseLabel, { 0, width * 4 / 3, 0, height })
        .FillWithRim(labels.At(1.5, 1, "BC"), rim);
}

// The right half, in quarter degrees from the aircraft's middle.
static void DrawWingSymbol(Canvas& canvas)
{
    const Path middle = Box(-3.2, 3.2, -3.2, 3.2), bar = Box(37, 76, -5.2, 1.2);
    const Path vee = Line({ { -2, -2 }, { 0, 0 }, { 19.5, -20.5 }, { 39, -1.5 } });
    for (const auto& [cell, added] :
        { std::pair(cells::wingSymbolRim, 2.0), std::pair(cells::wingSymbol, 0.0) }) {
        Pen pen = canvas.On(cell, { 0, 77.5f, -26, 4 }, Top::AtLastColumn);
        pen.KeepWithin(Box(-1.5, 77.5, -26, 4));
        pen.Fill(middle + bar);
        pen.Stroke(middle + bar, added);
        pen.Stroke(vee, 4.4 + added);
    }
    canvas.InTexels(cells::wingBarInlay).Fill(Box(0.8, 3.2, 2.5, 36.5));
    canvas.InTexels(cells::wingCentreInlay).Fill(Box(1.5, 6.5, 1.5, 6.5));
}

void DrawAdiImage(Canvas& canvas)
{
    DrawRungs(canvas);
    DrawExtremes(canvas);
    DrawDeviationScale(canvas);
    DrawWingSymbol(canvas);
}
