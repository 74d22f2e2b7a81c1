#include "kest/display/devices/navigation/navstyles.h"

#include "kest/display/draw/cells.h"
#include "kest/display/draw/layout.h"

#include <cmath>

CDINavStyle cdiNavStyle;
BearingNavStyle bearingNavStyle;

// A picture along the pointer's axis, its lower edge at the first height.
static void DrawOnAxis(const Cell& picture, float halfWidth, float from, float to)
{
    picture.Draw(GetGraphicsContext(), { -halfWidth, halfWidth, from, to });
}

void CDINavStyle::Layout()
{
    float unit = GetLayoutUnit(), radius = GetLayoutUnitY();
    armTip = 0.975f * radius;
    armBase = armTip - 0.15f * unit;
    headWidth = 0.05f * unit;
    lineWidth = 0.015f * unit;
    dotSpacing = 0.3f * radius;
    dotWidth = 0.035f * unit;
    barLength = dots * dotSpacing;
    toFromOuter = 0.4f * unit;
    toFromInner = toFromOuter - 0.11f * unit;
    toFromWidth = 0.068f * unit;
}

void CDINavStyle::DrawSource(const NavSource& source) const
{
    DrawArrow(source);
    DrawOnAxis(cells::courseLine, lineWidth, barLength, armBase);
    DrawOnAxis(cells::courseLine, lineWidth, -armBase, -barLength);
    DrawToFrom(source);
    DrawDeviationBar(source);
}

// Head and tail follow the knob at once; the rest follows when the receiver has taken the course.
void CDINavStyle::DrawArrow(const NavSource& source) const
{
    MatrixScope scope(GetGraphicsContext());
    try {
        GetGraphicsContext().Rotate(float(source.GetCourse() - source.GetSelectedCourse()));
        DrawOnAxis(cells::courseHead, headWidth, armBase, armTip);
        DrawOnAxis(cells::courseTail, lineWidth, -armTip, -armBase);
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext("drawing course arrow in CDINavStyle::Draw");
    }
}

void CDINavStyle::DrawToFrom(const NavSource& source) const
{
    try {
        if (source.IsFrom())
            DrawOnAxis(cells::toFrom, toFromWidth, -toFromInner, -toFromOuter);
        else if (source.IsTo())
            DrawOnAxis(cells::toFrom, toFromWidth, toFromInner, toFromOuter);
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext("drawing to/from in CDINavStyle::Draw");
    }
}

void CDINavStyle::DrawDeviationBar(const NavSource& source) const
{
    uint8_t status = source.GetHorizontalDevPercentValid();
    if (status != StatusValid && status != StatusTest)
        return;

    GraphicsContext& context = GetGraphicsContext();
    float deviation = float(source.GetHorizontalDev());
    if (std::abs(deviation) > 1) {
        context.SetColor(Color::Yellow);
        deviation = std::copysign(1.1f, deviation);
    }
    float x = deviation * dots * dotSpacing;
    cells::courseLine.Draw(context, { x - lineWidth, x + lineWidth, -barLength, barLength });
}

void CDINavStyle::DrawScale() const
{
    for (int dot = -dots; dot <= dots; dot++) {
        float x = dot * dotSpacing;
        if (dot != 0)
            cells::deviationDot.Draw(
                GetGraphicsContext(), { x - dotWidth, x + dotWidth, -dotWidth, dotWidth });
    }
}

void BearingNavStyle::Layout()
{
    float unit = GetLayoutUnit(), radius = GetLayoutUnitY();
    tip = 0.975f * radius;
    base = tip - 0.12f * unit;
    shaftEnd = 0.6f * radius;
    headWidth = 0.07f * unit;
    shaftWidth = 0.6f * headWidth;
}

void BearingNavStyle::DrawSource(const NavSource& source) const
{
    if (source.IsLocalizer())
        return;
    DrawOnAxis(cells::bearingHead, headWidth, base, tip);
    DrawOnAxis(cells::bearingTail, shaftWidth, -tip, -base);
    DrawOnAxis(cells::bearingShaft, shaftWidth, shaftEnd, base);
    DrawOnAxis(cells::bearingShaft, shaftWidth, -base, -shaftEnd);
}
