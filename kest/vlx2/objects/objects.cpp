#include "kest/vlx2/objects/objects.h"

#include "kest/vlx2/draw/pens.h"
#include "kest/vlx2/draw/primitives.h"
#include "kest/vlx2/draw/vlxisp.h"

VLXTransform& VLXTransform::operator=(const VLXTransform&)
{
    position = {};
    scale = { 1, 1 };
    angle = 0;
    return *this;
}

void VLXObject::ApplyPen() const
{
    ApplyWidth();
    if (colorIndex != -1)
        VLXpenColor(colorIndex);
}

void VLXObject::Draw(const VLXpoint& offset) const
{
    ApplyPen();
    DrawShape({ Placement::moved, offset, position, scale, angle });
}

void VLXObject::Draw(const VLXpoint& offset, double turn) const
{
    ApplyPen();
    DrawShape({ Placement::turned, offset, position, scale, angle + turn });
}

void VLXObject::Draw(const VLXpoint& offset, double turn, double factorX, double factorY) const
{
    ApplyPen();
    DrawShape({ Placement::scaled, offset, position, scale * VLXpoint { factorX, factorY }, angle + turn });
}

// The line style begins anew at each corner.
void VLXObject::DrawSides(const VLXpoint* points, int count, bool isClosed) const
{
    const char* pattern = vectorIndex < 0 ? nullptr : VLXgetLineStyle(vectorIndex);
    for (int i = 1; i < count + isClosed; i++)
        VLXstippleLine({ points[i - 1], points[i % count] }, pattern);
}

void VLXLine::Translate(const VLXpoint& offset)
{
    start = start + offset;
    end = end + offset;
}

VLXrect VLXLine::GetBounds() const
{
    const VLXpoint ends[] = { start, end };
    return VLXboundsOf(ends, 2);
}

bool VLXLine::IsOnLine(const VLXpoint& point) const
{
    constexpr double reach = 2;
    VLXpoint nearest;
    if (start.x != end.x && start.y != end.y)
        return VLXdistanceToSegment({ start, end }, point, &nearest) < reach;
    const VLXrect box = GetBounds();
    return point.x > box.x1 - reach && point.x < box.x2 + reach && point.y > box.y1 - reach
        && point.y < box.y2 + reach;
}

// A line's own scale counts only when the caller scales too, and never for its position.
void VLXLine::DrawShape(const Placement& place) const
{
    auto placed = [&](const VLXpoint& point) {
        if (place.form == Placement::scaled)
            return VLXrotated(point * place.scale + position, place.angle) + place.offset;
        return VLXrotated(point, place.angle) + position + place.offset;
    };
    const VLXpoint ends[] = { placed(start), placed(end) };
    DrawSides(ends, 2, false);
}

void VLXRectangle::DrawShape(const Placement& place) const
{
    auto corners = VLXcornersOf(rect);
    for (VLXpoint& corner : corners)
        corner = place.form == Placement::moved ? place.TurnedFirst(corner) : place.TurnedLast(corner);
    if (IsFilled())
        VLXpolyFill(corners.data(), 4);
    else
        DrawSides(corners.data(), 4, true);
}

void VLXPolygon::Translate(const VLXpoint& offset)
{
    for (VLXpoint& vertex : vertices)
        vertex = vertex + offset;
}

void VLXPolygon::ScaleVertices(double x, double y)
{
    for (VLXpoint& vertex : vertices)
        vertex = vertex * VLXpoint { x, y };
}

void VLXPolygon::RotateVertices(double turn)
{
    for (VLXpoint& vertex : vertices)
        VLXrotatePoint(&vertex, turn);
}

VLXrect VLXPolygon::GetBounds() const
{
    VLXrect bounds { 99999, 99999, -99999, -99999 };
    for (const auto& [x, y] : vertices)
        bounds = VLXrectUnion(bounds, { x, y, x, y });
    return bounds;
}

void VLXPolygon::Reset()
{
    SetKind(vlxPolygon);
    SetPenAlpha(1);
    SetPenWidth(1);
    SetRotatable(true);
    SetFilled(false);
    SetColorIndex(-1);
    SetVectorIndex(-1);
    SetClosed(false);
    ClearVertices();
}

void VLXPolygon::DrawShape(const Placement& place) const
{
    const int count = GetVertexCount();
    if (count < 2)
        return;
    const VLXpoint* points
        = PlacedVertices([&](const VLXpoint& vertex) { return place.TurnedLast(vertex); }).data();
    if (IsFilled())
        VLXpolyFill(points, count);
    else
        DrawSides(points, count, closed);
}

VLXrect VLXEllipse::GetBounds() const
{
    return VLXrect { -radius.x, -radius.y, radius.x, radius.y } + center;
}

void VLXEllipse::DrawShape(const Placement& place) const
{
    DrawCurve(place.TurnedFirst(center), radius * place.scale, IsRotatable() ? place.angle : 0);
}

void VLXEllipse::DrawCurve(const VLXpoint& centre, const VLXpoint& radii, double rotation) const
{
    if (IsFilled())
        VLXfillEllipseRotated(centre, radii, rotation);
    else if (GetVectorIndex() < 0)
        VLXellipseRotated(centre, radii, rotation);
    else
        VLXellipseLineStyleRotated(centre, radii, GetVectorIndex(), rotation);
}

void VLXArc::DrawCurve(const VLXpoint& centre, const VLXpoint& radii, double rotation) const
{
    const double stopAngle = startAngle + sweepAngle;
    if (IsFilled())
        VLXfillArcRotated(centre, radii, startAngle, stopAngle, rotation);
    else if (GetVectorIndex() < 0)
        VLXdrawArcRotated(centre, radii, startAngle, stopAngle, rotation);
    else
        VLXstippleArcLineStyle(centre, radii, startAngle, stopAngle, GetVectorIndex(), rotation);
}

void VLXChord::DrawCurve(const VLXpoint& centre, const VLXpoint& radii, double rotation) const
{
    const double stopAngle = startAngle + sweepAngle;
    if (IsFilled())
        VLXfillChordRotated(centre, radii, startAngle, stopAngle, rotation);
    else if (GetVectorIndex() < 0)
        VLXchordRotated(centre, radii, startAngle, stopAngle, rotation);
    else
        VLXstippleChordLineStyle(centre, radii, startAngle, stopAngle, GetVectorIndex(), rotation);
}
