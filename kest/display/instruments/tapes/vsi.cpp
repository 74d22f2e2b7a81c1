#include "kest/display/instruments/tapes/vsi.h"

#include "kest/display/common/maths.h"
#include "kest/display/instruments/shapes.h"
#include "kest/display/instruments/tasks/vsitask.h"

#include <algorithm>
#include <cmath>
#include <span>

GraphicsContext vsiContext;

constexpr float chordX = vsiSagitta - vsiRadius;
constexpr float labelSize = 16;
constexpr float highestReading = 4000; // ft/min

static const float fullAngle = float(RadToDeg(std::asin(vsiHalfChord / vsiRadius)));
static const float kneeAngle = 0.75f * fullAngle;
static float fullRate = 2000, kneeRate = 1000;

void VsiSetup()
{
    GraphicsContext::InitFonts();
    vsiContext.ResetTransform();
    vsiContext.Translate(vsiArea.CentreX() + vsiRadius - vsiSagitta / 2, vsiArea.CentreY());
}

void SetVsiRange(float fullScale, float knee)
{
    fullRate = fullScale;
    kneeRate = knee;
}

float VsiScaleAngle(float rate)
{
    float size = std::abs(rate);
    if (size < kneeRate)
        return rate * kneeAngle / kneeRate;
    float angle = fullAngle + 2;
    if (size <= fullRate)
        angle = kneeAngle + (fullAngle - kneeAngle) * (size - kneeRate) / (fullRate - kneeRate);
    return rate > 0 ? angle : -angle;
}

void DrawVsiFailCross() { DrawFailureCross(vsiContext, { -vsiRadius, chordX, -vsiHalfChord, vsiHalfChord }); }

static Corner OnArc(float angle, float offset = 0)
{
    return { -(vsiRadius + offset) * CosDegF(angle), (vsiRadius + offset) * SinDegF(angle) };
}

void VsiScale::Layout()
{
    constexpr int arcPieces = 15, smallTicks = 20;
    lineCount = labelCount = 0;
    halfLineHeight = int(TextOn(vsiContext, labelSize).GetLineHeight()) / 2;

    for (int i = 0; i < arcPieces; i++) {
        Corner from = OnArc(fullAngle * (1 - 2.0f * i / arcPieces));
        Corner to = OnArc(fullAngle * (1 - 2.0f * (i + 1) / arcPieces));
        lines[lineCount++] = { 3, from.x, from.y, to.x, to.y };
    }
    for (int i = 0; i < smallTicks; i++)
        AddTick(kneeAngle * (1 - 2.0f * i / smallTicks), 0, 7);

    for (float rate : { fullRate, kneeRate, kneeRate / 2, 0.0f, -kneeRate / 2, -kneeRate, -fullRate }) {
        bool thousands = rate != 0 && int(rate) % 1000 == 0;
        AddTick(VsiScaleAngle(rate), 5, thousands ? 15 : 10);
        AddLabel(rate);
    }
    for (float side : { -1, 1 })
        AddTick(VsiScaleAngle(side * (kneeRate + fullRate) / 2), 0, 7);
}

void VsiScale::AddTick(float angle, float outside, float inside)
{
    Corner from = OnArc(angle, outside), to = OnArc(angle, -inside);
    lines[lineCount++] = { 2, from.x, from.y, to.x, to.y };
}

void VsiScale::AddLabel(float rate)
{
    Corner place = OnArc(VsiScaleAngle(rate), 10);
    labels[labelCount++] = { place.x, place.y - halfLineHeight, int(rate / 100) };
}

void VsiScale::Draw()
{
    if (!vsiTask.IsVerticalSpeedValid()) {
        DrawVsiFailCross();
        return;
    }
    vsiContext.SetColor(Color::White);
    for (const Line& line : std::span(lines).first(lineCount)) {
        vsiContext.SetLineWidth(line.width);
        vsiContext.DrawLine(line.x0, line.y0, line.x1, line.y1);
    }
    TextRenderer text(vsiContext, GetBoldFont());
    text.GetFont().SetSize(labelSize);
    text.SetAlign(TextRenderer::Right);
    for (const Label& label : std::span(labels).first(labelCount))
        text.DrawTextAt(label.x, label.y, ShortText("%d", label.hundreds));
}

static Color ColourOf(float rate) { return std::abs(rate) <= highestReading ? Color::White : Color::Yellow; }

void VsiPointer::Draw()
{
    if (!vsiTask.IsVerticalSpeedValid())
        return;
    float rate = vsiTask.GetVerticalSpeed();
    MatrixScope frame(vsiContext);
    vsiContext.Rotate(-VsiScaleAngle(rate));
    vsiContext.SetColor(ColourOf(rate));
    cells::vsiNeedle.Draw(vsiContext, { 2 - vsiRadius, 50 - vsiRadius, -3, 3 });
}

void VsiReadout::Draw()
{
    float rate = vsiTask.GetVerticalSpeed();
    if (!vsiTask.IsVerticalSpeedValid() || std::abs(rate) <= fullRate)
        return;
    float reading = std::clamp(std::floor(rate / 10 + 0.5f) * 10, -highestReading, highestReading);
    float y = std::copysign(vsiArea.Height() / 2 - 4, rate); // clear of the last label
    vsiContext.SetColor(ColourOf(rate));
    TextOn(vsiContext, 17, TextRenderer::Centred)
        .DrawTextAt(chordX - vsiSagitta / 3, y, ShortText("%4d", int(reading)));
}
