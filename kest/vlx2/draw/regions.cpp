#include "kest/vlx2/draw/regions.h"

#include "kest/vlx2/draw/inside.h"
#include "kest/vlx2/views.h"

constexpr int add = 0, subtract = 1;

void VLXrgnStart()
{
    if (VLXview* view = VLXcurrentView()) {
        view->clipDepth++;
        VLXcall(VLXcurrentTable().rgnStart);
    }
}

void VLXrgnStop()
{
    if (VLXview* view = VLXcurrentView()) {
        view->clipDepth -= view->clipDepth > 0;
        VLXcall(VLXcurrentTable().rgnStop);
    }
}

// Adds or subtracts one shape; afterwards the back end adds again.
template <typename Operation, typename... Arguments>
static void Shape(int mode, Operation operation, Arguments... arguments)
{
    VLXcall(VLXcurrentTable().rgnSubtract, mode);
    VLXcall(operation, arguments...);
    VLXcall(VLXcurrentTable().rgnSubtract, add);
}

static void PolygonShape(int mode, const VLXpoint* points, int count, const VLXpoint& offset = {})
{
    static VLXpoint pixels[vlxMostPoints];
    if (!points || count < 1 || count > vlxMostPoints)
        return;
    for (int i = 0; i < count; i++)
        pixels[i] = points[i] + offset;
    VLXscalePoints(pixels, count);
    Shape(mode, VLXcurrentTable().polyRgn, pixels, count);
}

static void EllipseShape(int mode, const VLXpoint& centre, const VLXpoint& radii)
{
    const VLXarcBuffer ellipse(centre, radii, 0, 360);
    PolygonShape(mode, ellipse.points, ellipse.count);
}

static void PieShape(int mode, const VLXpoint& centre, const VLXpoint& radii, double start, double stop)
{
    VLXarcBuffer pie(centre, radii, start, stop);
    pie.CloseThrough(centre);
    PolygonShape(mode, pie.points, pie.count);
}

static void RectShape(int mode, const VLXrect& rect)
{
    const auto [x1, y1, x2, y2] = VLXrectInPixels(rect);
    Shape(mode, VLXcurrentTable().rectRgn, x1, y1, x2, y2);
}

static void RoundRectShape(int mode, const VLXrect& rect, const VLXpoint& radii)
{
    const VLXrect inner { rect.x1 + radii.x, rect.y1 + radii.y, rect.x2 - radii.x, rect.y2 - radii.y };
    PieShape(mode, { inner.x1, inner.y1 }, radii, 90, 180);
    PieShape(mode, { inner.x1, inner.y2 }, radii, 180, 270);
    PieShape(mode, { inner.x2, inner.y1 }, radii, 0, 90);
    PieShape(mode, { inner.x2, inner.y2 }, radii, 270, 360);
    RectShape(mode, { rect.x1, inner.y1, rect.x2, inner.y2 });
    RectShape(mode, { inner.x1, rect.y1, inner.x2, rect.y2 });
}

void VLXellipseRgn(const VLXpoint& centre, const VLXpoint& radii) { EllipseShape(add, centre, radii); }

void VLXellipseRgnSubtract(const VLXpoint& centre, const VLXpoint& radii)
{
    EllipseShape(subtract, centre, radii);
}

void VLXpieRgn(const VLXpoint& centre, const VLXpoint& radii, double start, double stop)
{
    PieShape(add, centre, radii, start, stop);
}

void VLXpieRgnSubtract(const VLXpoint& centre, const VLXpoint& radii, double start, double stop)
{
    PieShape(subtract, centre, radii, start, stop);
}

void VLXpolygonRgn(const VLXpoint* points, int count) { PolygonShape(add, points, count); }

void VLXpolygonRgnSubtract(const VLXpoint* points, int count) { PolygonShape(subtract, points, count); }

void VLXpolygonRgnOffset(const VLXpoint* points, const VLXpoint& offset, int count)
{
    PolygonShape(add, points, count, offset);
}

void VLXpolygonRgnOffsetSubtract(const VLXpoint* points, const VLXpoint& offset, int count)
{
    PolygonShape(subtract, points, count, offset);
}

void VLXrectRgn(const VLXrect& rect) { RectShape(add, rect); }

void VLXrectRgnSubtract(const VLXrect& rect) { RectShape(subtract, rect); }

void VLXrectRgnOffset(const VLXpoint& offset, const VLXrect& rect) { RectShape(add, rect + offset); }

void VLXrectRgnOffsetSubtract(const VLXpoint& offset, const VLXrect& rect)
{
    RectShape(subtract, rect + offset);
}

void VLXroundRectRgn(const VLXrect& rect, const VLXpoint& radii) { RoundRectShape(add, rect, radii); }

void VLXroundRectRgnSubtract(const VLXrect& rect, const VLXpoint& radii)
{
    RoundRectShape(subtract, rect, radii);
}

void VLXroundRectRgnOffset(const VLXpoint& offset, const VLXrect& rect, const VLXpoint& radii)
{
    RoundRectShape(add, rect + offset, radii);
}

void VLXroundRectRgnOffsetSubtract(const VLXpoint& offset, const VLXrect& rect, const VLXpoint& radii)
{
    RoundRectShape(subtract, rect + offset, radii);
}
