// Lines, fills and clip regions. Lines wait in a batch until something else is drawn or the pen changes.
#include "vlxgdi/view.h"

#include <algorithm>
#include <span>

static std::vector<POINT> batchPoints;
static std::vector<DWORD> batchCounts;

static VLXpoint Translated(double x, double y)
{
    const DrawingLevel level = currentView ? currentView->levels[0] : DrawingLevel {};
    return { x + level.x, y + level.y };
}

// Clamped far outside any surface: the conversion would put a larger number on the wrong side.
static int Pixel(double value)
{
    constexpr double farthest = 1 << 27;
    return ToInt32(std::fmax(-farthest, std::fmin(value, farthest)));
}

void VGDIpolyCache(const VLXpoint* points, int count, int closed)
{
    if (count <= 0)
        return;
    const int total = count + (closed == 1);
    for (int i = 0; i < total; i++) {
        const VLXpoint point = Translated(points[i % count].x, points[i % count].y);
        batchPoints.push_back({ Pixel(std::round(point.x)), Pixel(std::round(point.y)) });
    }
    batchCounts.push_back(total);
}

void VGDIpolyFlush()
{
    if (HDC surface = DrawingSurface(); surface && !batchCounts.empty()) {
        PolyPolyline(surface, batchPoints.data(), batchCounts.data(), DWORD(batchCounts.size()));
        // GDI leaves each line's last pixel out.
        for (size_t end = 0; DWORD count : batchCounts) {
            end += count;
            SetPixelV(surface, batchPoints[end - 1].x, batchPoints[end - 1].y, drawnView->surfacePen.color);
        }
    }
    batchPoints.clear();
    batchCounts.clear();
}

void VGDIpoly(const VLXpoint* points, int count, int closed) { VGDIpolyCache(points, count, closed); }

void VGDIpolypolyline(const VLXpoint* points, const int* counts, int lines)
{
    for (int i = 0; i < lines; points += std::max(counts[i++], 0))
        VGDIpolyCache(points, counts[i], 0);
}

// The corners of areas are truncated to whole pixels, those of lines rounded.
static POINT Corner(double x, double y)
{
    const VLXpoint point = Translated(x, y);
    return { Pixel(point.x), Pixel(point.y) };
}

// Good until the next call.
static const POINT* Corners(const VLXpoint* points, int count)
{
    static std::vector<POINT> corners;
    corners.clear();
    for (const VLXpoint& point : std::span(points, count))
        corners.push_back(Corner(point.x, point.y));
    return corners.data();
}

void VGDIpolyFill(const VLXpoint* points, int count)
{
    VGDIpolyFlush();
    HDC surface = DrawingSurface();
    if (!surface || count <= 0)
        return;
    if (currentView)
        SelectObject(surface, currentView->selected.brush);
    Polygon(surface, Corners(points, count), count);
    SelectObject(surface, GetStockObject(NULL_BRUSH));
}

void FillSurface(const RECT& rect)
{
    VGDIpolyFlush();
    if (currentView && DrawingSurface())
        FillRect(DrawingSurface(), &rect, currentView->selected.brush);
}

void VGDIrectFill(double x1, double y1, double x2, double y2)
{
    const POINT first = Corner(x1, y1), second = Corner(x2, y2);
    FillSurface({ first.x, first.y, second.x, second.y });
}

// A stack of clip regions: 1 to depth are started, and the next is being built. Only the innermost clips.
constexpr int deepest = 50;
static HRGN regions[deepest + 2];
static int depth;
static bool subtracts;

static void AddShape(HRGN shape)
{
    HRGN& built = regions[depth + 1];
    if (!built) {
        built = shape;
        return;
    }
    CombineRgn(built, built, shape, subtracts ? RGN_DIFF : RGN_OR);
    DeleteObject(shape);
}

void VGDIpolyRgn(const VLXpoint* points, int count)
{
    if (currentView && count > 0)
        AddShape(CreatePolygonRgn(Corners(points, count), count, ALTERNATE));
}

void VGDIrectRgn(double x1, double y1, double x2, double y2)
{
    const POINT first = Corner(x1 + 0.5, y1 + 0.5), second = Corner(x2 + 0.5, y2 + 0.5);
    if (currentView)
        AddShape(CreateRectRgn(first.x, first.y, second.x, second.y));
}

void VGDIrgnSubtract(int on) { subtracts = on == 1; }

void VGDIrgnStart()
{
    VGDIpolyFlush();
    if (depth == deepest)
        return;
    if (regions[++depth])
        SelectClipRgn(DrawingSurface(), regions[depth]);
}

void VGDIrgnStop()
{
    VGDIpolyFlush();
    depth = std::max(depth - 1, 0);
    if (HRGN closed = std::exchange(regions[depth + 1], nullptr))
        DeleteObject(closed);
    SelectClipRgn(DrawingSurface(), regions[depth]);
}

void CloseRegions()
{
    while (depth > 0)
        VGDIrgnStop();
}

void FreeRegions()
{
    for (HRGN& region : regions) {
        if (region)
            DeleteObject(std::exchange(region, nullptr));
    }
    depth = 0;
}
