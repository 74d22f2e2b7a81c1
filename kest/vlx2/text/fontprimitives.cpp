#include "kest/vlx2/draw/primitives.h"
#include "kest/vlx2/text/font.h"

#include <algorithm>

void VLXFontPrimitive::Draw(const VLXpoint& offset, double angle, double scaleX, double scaleY) const
{
    ApplyPen();
    DrawShape({ offset, { scaleX, scaleY }, angle });
}

void VLXFontLine::DrawShape(const Placement& place) const
{
    const VLXpoint ends[] = { place(start), place(end) };
    VLXpoly(ends, 2, 0);
}

void VLXFontRectangle::DrawShape(const Placement& place) const
{
    auto corners = VLXcornersOf(rect);
    std::ranges::transform(corners, corners.begin(), place);
    if (IsFilled())
        VLXpolyFill(corners.data(), 4);
    else
        VLXpoly(corners.data(), 4, 1);
}

void VLXFontPolygon::DrawShape(const Placement& place) const
{
    if (GetVertexCount() < 2)
        return;
    std::vector<VLXpoint>& points = PlacedVertices(place);
    if (IsFilled())
        return VLXpolyFill(points.data(), int(points.size()));
    if (closed)
        points.push_back(points.front());
    // An outline may have more vertices than one polyline takes.
    for (int first = 0, count = int(points.size()); first + 1 < count; first += vlxMostPoints - 1)
        VLXpoly(&points[first], std::min(count - first, vlxMostPoints), 0);
}

void VLXFontEllipse::DrawShape(const Placement& place) const
{
    (IsFilled() ? VLXfillEllipse : VLXellipse)(place(centre), radii * place.scale);
}

void VLXFontArc::DrawShape(const Placement& place) const
{
    const double start = startAngle + place.angle;
    (IsFilled() ? VLXfillArc : VLXdrawArc)(place(centre), radii * place.scale, start, start + sweepAngle);
}
