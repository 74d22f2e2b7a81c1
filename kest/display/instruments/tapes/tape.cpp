#include "kest/display/instruments/tapes/tape.h"

#include <algorithm>

void Tape::Prepare(const Edges& area)
{
    GraphicsContext::InitFonts();
    context.ResetTransform();
    context.Translate(area.left, area.bottom);
}

void Tape::SetScale(float newRange, int newLabelStep, int newDivisions)
{
    range = newRange;
    labelStep = newLabelStep;
    divisions = newDivisions;
}

void Tape::DrawTickGroup(float y, float lineX, float labelTickEnd, float shortTickEnd)
{
    float length = labelStep * (top - bottom) / range;
    context.SetColor(Color::White);
    context.SetLineWidth(2);
    context.DrawLine(lineX, y, lineX, y + length);
    context.DrawLine(lineX, y, labelTickEnd, y);
    context.SetLineWidth(1);
    for (int i = 1; i < divisions; i++) {
        float tickY = y + i * length / divisions;
        context.DrawLine(lineX, tickY, shortTickEnd, tickY);
    }
}

// A bar to the expected value; when that lies off the scale, an arrow to the scale's end.
void Tape::DrawTrendVector(float present, float expected, float x, const Cell& bar)
{
    constexpr float barHalf = 4.5f, headHalf = 7.5f, headLength = 25, headRim = 3;
    float onward = expected > present ? 1 : -1;
    float wanted = Y(expected, present), tip = std::clamp(wanted, bottom, top);
    bool offScale = tip != wanted;
    float end = offScale ? tip - onward * headLength : tip;

    context.SetColor(Color::Black);
    cells::fill.Draw(context, { x - barHalf - 1, x + barHalf + 1, centre - onward, end + onward });
    context.SetColor(Color::Cyan);
    bar.Draw(context, { x - barHalf, x + barHalf, centre, end });
    if (!offScale)
        return;

    const Cell& fill = cells::fill;
    context.SetColor(Color::Black);
    context.SetTexture(fill.image);
    context.DrawTexturedTriangle(x, tip + onward * headRim, x - headHalf - headRim, end,
        x + headHalf + headRim, end, fill.left, fill.top, fill.left, fill.bottom, fill.right, fill.top);
    context.SetColor(Color::Cyan);
    cells::trendHead.Draw(context, { x - headHalf, x + headHalf, end, tip });
}
