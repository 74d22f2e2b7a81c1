#include "kest/display/draw/clipping.h"

namespace clipping {

struct Boundary {
    float Vertex::*axis;
    float at;
    bool isMinimum;

    bool Keeps(const Vertex& vertex) const { return isMinimum ? vertex.*axis >= at : vertex.*axis <= at; }

    Vertex Crossing(const Vertex& a, const Vertex& b) const
    {
        const float t = (at - a.*axis) / (b.*axis - a.*axis);
        Vertex crossing
            = { a.x + t * (b.x - a.x), a.y + t * (b.y - a.y), a.u + t * (b.u - a.u), a.v + t * (b.v - a.v) };
        crossing.*axis = at;
        return crossing;
    }
};

static std::array<Boundary, 4> BoundariesOf(const Box& box)
{
    return { {
        { &Vertex::y, box.minY, true },
        { &Vertex::x, box.minX, true },
        { &Vertex::y, box.maxY, false },
        { &Vertex::x, box.maxX, false },
    } };
}

static Polygon Cut(const Polygon& polygon, const Boundary& boundary)
{
    Polygon rest;
    auto add = [&](const Vertex& corner) {
        if (rest.count < int(rest.corners.size())) // numbers that aren't finite can cross anywhere
            rest.corners[rest.count++] = corner;
    };
    for (int i = 0; i < polygon.count; i++) {
        const Vertex &a = polygon.corners[i], &b = polygon.corners[(i + 1) % polygon.count];
        if (boundary.Keeps(a) != boundary.Keeps(b))
            add(boundary.Crossing(a, b));
        if (boundary.Keeps(b))
            add(b);
    }
    return rest;
}

Polygon ClipTriangle(const std::array<Vertex, 3>& triangle, const Box& box)
{
    Polygon polygon = { { triangle[0], triangle[1], triangle[2] }, 3 };
    for (const Boundary& boundary : BoundariesOf(box)) {
        if (polygon.count < 3)
            return {};
        polygon = Cut(polygon, boundary);
    }
    return polygon;
}

bool ClipLine(Vertex& from, Vertex& to, const Box& box)
{
    for (const Boundary& boundary : BoundariesOf(box)) {
        const bool keepsFrom = boundary.Keeps(from), keepsTo = boundary.Keeps(to);
        if (!keepsFrom && !keepsTo)
            return false;
        if (keepsFrom != keepsTo)
            (keepsFrom ? to : from) = boundary.Crossing(from, to);
    }
    return true;
}

}
