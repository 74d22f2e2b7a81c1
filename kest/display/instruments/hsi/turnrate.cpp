#include "kest/display/instruments/hsi/turnrate.h"

#include "kest/display/common/maths.h"
#include "kest/display/draw/layout.h"
#include "kest/display/instruments/hsi/inputs.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/instruments/shapes.h"
#include "kest/display/instruments/tasks/navdisplaytask.h"

#include <algorithm>

// Degrees a second. Beyond the highest rate the band jumps to its full scale, where it has an arrowhead.
constexpr float standardRate = 3, highestRate = 4.3f, fullScale = 4.875f;
constexpr float wildestRate = 360; // so that the filter soon forgets a wild value
constexpr float gap = 5; // degrees to either side of the top, for the pointer of the heading's box

void TurnRate::Layout()
{
    float unit = GetLayoutUnit(), radius = GetLayoutUnitY();
    enlarged = hsiViewMode.IsEnlarged();
    scale = enlarged ? 5 : 8;
    chordSlope = (CosDegF(fullScale * scale) - 1) / SinDegF(fullScale * scale);
    innerRadius = radius + 0.1f * unit;
    outerRadius = radius + 0.42f * unit;

    float top = radius + 0.23f * unit + 2, width = SinDegF(standardRate * scale) * top;
    leftMarks = { -width, 0, top - 0.4667f * width, top };
    rightMarks = { 0, width, leftMarks.bottom, top };
}

double TurnRate::Filter(double rate)
{
    double seconds = navDisplayTask.GetPeriod() * 0.001;
    return seconds > 0 ? filter.Step(rate, seconds) : filter.estimate;
}

void TurnRate::Draw()
{
    try {
        float measured = std::clamp(Finite(navClients.ahrs1.GetTurnRate()), -wildestRate, wildestRate);
        float rate = float(Filter(measured));
        DrawBand(std::abs(rate) > highestRate ? std::copysign(fullScale, rate) : rate);
        DrawMarks();
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext("in TurnRate::Draw");
        DrawFailureCross(GetGraphicsContext(), leftMarks);
        DrawFailureCross(GetGraphicsContext(), rightMarks);
    }
}

void TurnRate::DrawBand(float rate) const
{
    float angle = std::abs(rate * scale) < 0.1f ? 0.1f : rate * scale;
    float side = std::copysign(1.0f, angle);

    // Where the ray at that angle meets the chord, on a circle of radius 1.
    float cotangent = CosDegF(angle) / SinDegF(angle);
    float x = 1 / (cotangent - side * chordSlope), y = cotangent * x;

    GraphicsContext& context = GetGraphicsContext();
    MatrixScope scope(context);
    context.Rotate(-side * gap);
    context.SetColor(Color::Cyan);
    const Sector& band = enlarged ? cells::turnBandArc : cells::turnBandFullRose;
    DrawOn(context, PartOf(band, 0, std::abs(angle) / (fullScale * scale)),
        { { 0, outerRadius }, { 0, innerRadius }, { x * outerRadius, y * outerRadius },
            { x * innerRadius, y * innerRadius } });
}

void TurnRate::DrawMarks() const
{
    GraphicsContext& context = GetGraphicsContext();
    MatrixScope scope(context);
    context.SetColor(Color::White);
    const Cell& marks = enlarged ? cells::rateMarksArc : cells::rateMarksFullRose;
    context.Rotate(gap);
    marks.Draw(context, leftMarks);
    context.Rotate(-2 * gap);
    marks.Columns(marks.right, marks.left).Draw(context, rightMarks);
}
