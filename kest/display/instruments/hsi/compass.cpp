#include "kest/display/instruments/hsi/compass.h"

#include "kest/display/common/maths.h"
#include "kest/display/devices/navigation/headingwidgets.h"
#include "kest/display/draw/layout.h"
#include "kest/display/instruments/hsi/inputs.h"

constexpr float halfArc = HeadingBug::GetPinAngle();

static Corner AtBearing(float bearing, float radius)
{
    return { radius * SinDegF(bearing), radius * CosDegF(bearing) };
}

void Compass::Layout()
{
    float radius = GetLayoutUnitY();
    for (int sector = 0; sector <= sectors; sector++) {
        outer[sector] = AtBearing(SectorStart(sector % sectors), radius / CosDegF(30));
        inner[sector] = AtBearing(SectorStart(sector % sectors), 0.887f * radius);
    }
    for (size_t i = 0; i < labels.size(); i++)
        labels[i] = AtBearing(float(labelStep * i), 0.8f * radius);
    labelSize = 0.144f * GetLayoutUnit();
    diagonalMarkInner = 0.742f * radius;
    diagonalMarkOuter = 0.782f * radius;
    axisMarkInner = 1.05f * radius;
    axisMarkOuter = 1.106f * radius;
}

void Compass::Draw()
{
    DrawFixedMarks();
    try {
        float heading = MagneticHeading();
        DrawCard(heading);
        DrawLabels(heading);
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext("in Compass::Draw");
        DrawCard(0);

        // Through the centre, and in the arc view no further down than the full rose reaches.
        GraphicsContext& context = GetGraphicsContext();
        float top = GetLayoutUnitY(), bottom = top - 2 * GetLayoutUnit();
        context.SetColor(Color::Red);
        context.SetLineWidth(3);
        context.DrawLine(-top, top, -bottom, bottom);
        context.DrawLine(top, top, bottom, bottom);
        context.SetLineWidth(1);
    }
}

void Compass::DrawLabels(float heading) const
{
    TextRenderer& text = GetBoldTextRenderer();
    text.GetFont().SetSize(labelSize);
    text.SetCentered(true);
    text.SetBoxStyle(false, Color::LightGray, Color::Black);
    for (int bearing = 0; bearing < 360; bearing += labelStep) {
        if (!IsLabelVisible(bearing))
            continue;
        MatrixScope scope(text);
        const Corner& place = labels[bearing / labelStep];
        text.Rotate(heading);
        text.Translate(place.x, place.y);
        text.Rotate(-heading);

        constexpr const char* cardinals[] = { "N", "E", "S", "W" };
        if (bearing % 90 == 0)
            text.DrawText(cardinals[bearing / 90]);
        else
            text.DrawTextInt("%d", bearing / 10);
    }
}

void Compass::DrawSector(int sector, float from, float to) const
{
    GetGraphicsContext().SetColor(Color::White);
    const SectorPlace place { outer[sector], inner[sector], outer[sector + 1], inner[sector + 1] };
    DrawOn(GetGraphicsContext(), PartOf(cells::compassCard, from, to), PartOf(place, from, to));
}

void Compass::DrawDiagonalMarks() const
{
    GraphicsContext& context = GetGraphicsContext();
    context.SetColor(Color::White);
    for (float x : { -1, 1 }) {
        for (float y : { -1, 1 })
            context.DrawLine(
                x * diagonalMarkInner, y * diagonalMarkInner, x * diagonalMarkOuter, y * diagonalMarkOuter);
    }
}

void FullRoseCompass::DrawCard(float heading) const
{
    MatrixScope scope(GetGraphicsContext());
    GetGraphicsContext().Rotate(heading);
    for (int sector = 0; sector < sectors; sector++)
        DrawSector(sector);
}

void FullRoseCompass::DrawFixedMarks() const
{
    DrawDiagonalMarks();
    GraphicsContext& context = GetGraphicsContext();
    context.DrawLine(axisMarkInner, 0, axisMarkOuter, 0);
    context.DrawLine(0, -axisMarkInner, 0, -axisMarkOuter);
    context.DrawLine(-axisMarkInner, 0, -axisMarkOuter, 0);
}

// Clockwise, 0 to 360 degrees.
static double FromLeftEdge(float bearing, float heading) { return Wrap360(halfArc + bearing - heading); }

// Where a ray at this angle from a sector's start cuts its outer edge, 0 to 1: the triangle is equilateral.
static float EdgeFraction(double angle) { return float(SinDeg(angle) / SinDeg(60 + angle)); }

bool ArcCompass::IsLabelVisible(int bearing) const
{
    double place = FromLeftEdge(float(bearing), MagneticHeading());
    return place <= 2 * halfArc || place == 360; // which is the left edge too
}

void ArcCompass::DrawCard(float heading) const
{
    MatrixScope scope(GetGraphicsContext());
    GetGraphicsContext().Rotate(heading);
    for (int sector = 0; sector < sectors; sector++) {
        double start = FromLeftEdge(SectorStart(sector), heading);
        if (start <= halfArc)
            DrawSector(sector);
        else if (start < 2 * halfArc)
            DrawSector(sector, 0, EdgeFraction(2 * halfArc - start));
        else if (start > 360 - halfArc)
            DrawSector(sector, EdgeFraction(360 - start), 1);
    }
}

void AircraftSymbol::Layout()
{
    float unit = GetLayoutUnit();
    screen = { -0.19f * unit, 0.19f * unit, -0.17f * unit, 0.1f * unit };
    texture = cells::aircraft;
}
