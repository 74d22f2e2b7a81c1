// Lines, polygons, ellipses: the drawing calls, which also collect paths.
#include <algorithm>
#include <utility>
#include <winbase.h>

#include "platform/gdi/ellipse.h"
#include "platform/gdi/lines.h"
#include "platform/gdi/scan.h"
#include "platform/gdi/stroke.h"

namespace Layer {

static std::span<const POINT> OnSurface(const Canvas& canvas, const POINT* points, size_t count)
{
    static thread_local std::vector<POINT> corners;
    corners.resize(count);
    std::transform(
        points, points + count, corners.begin(), [&](POINT point) { return canvas->At(point.x, point.y); });
    return corners;
}

static void PaintInside(Canvas& canvas, const Outline& outline)
{
    auto extents = canvas.Extents();
    canvas.Paint(outline.Scan(ALTERNATE, extents.y1, extents.y2), canvas.BrushInk());
}

// Between BeginPath and EndPath nothing is painted.
static bool Collect(Canvas& canvas, std::span<const POINT> corners, bool isClosed, int scale = 16)
{
    if (!canvas->pathIsOpen)
        return false;
    Path::Figure& figure = canvas->path->figures.emplace_back();
    figure.isClosed = isClosed;
    for (POINT corner : corners)
        figure.points.push_back({ corner.x * scale, corner.y * scale });
    return true;
}

static void PaintPolygon(Canvas& canvas, std::span<const POINT> corners)
{
    if (canvas->state.brush->style != BS_NULL) {
        Outline& outline = EmptyOutline();
        for (POINT corner : corners)
            outline.AddPixel(corner);
        outline.Close();
        PaintInside(canvas, outline);
    }
    PaintPolyline(canvas, corners, true);
}

// Without an outline a shape is a pixel smaller; a wide pen of the inside-frame style moves it inwards.
static RECT BoxFor(const Canvas& canvas, int left, int top, int right, int bottom)
{
    RECT box = canvas->At(left, top, right, bottom);
    const Pen& pen = *canvas->state.pen;
    if (pen.style == PS_NULL)
        return { box.left, box.top, box.right - 1, box.bottom - 1 };
    if (pen.style == PS_INSIDEFRAME && pen.IsWide()) {
        int inside = pen.width / 2, outside = (pen.width - 1) / 2;
        box = { box.left + inside, box.top + inside, box.right - outside, box.bottom - outside };
    }
    return box;
}

// A shape given row by row, with a thin outline; of a pie or an arc only what the sector holds.
static void PaintRows(Canvas& canvas, const RECT& box, const std::vector<EllipseRow>& rows, bool isFilled,
    const Sector* sector = nullptr)
{
    std::vector<Run> outline, inside;
    auto add = [&](std::vector<Run>& runs, int y, int left, int right) {
        if (!sector && left < right)
            runs.push_back({ y, left, right });
        for (int x = left; sector && x < right; x++) {
            if (sector->Contains(x, y))
                runs.push_back({ y, x, x + 1 });
        }
    };
    int y = box.top;
    for (auto [outer, inner] : rows) {
        int left = box.left + outer, right = box.right - outer;
        int insideLeft = box.left + inner + 1, insideRight = box.right - inner - 1;
        if (insideLeft >= insideRight) {
            add(outline, y, left, right);
        } else {
            add(outline, y, left, insideLeft);
            add(inside, y, insideLeft, insideRight);
            add(outline, y, insideRight, right);
        }
        y++;
    }
    if (isFilled)
        canvas.Paint(inside, canvas.BrushInk());
    canvas.Paint(outline, canvas.PenInk());
}

// Paths, wide pens and dashed ones take a curve as many short lines, in sixteenths of a pixel.
static void DrawFigure(Canvas& canvas, std::vector<POINT> corners, bool isClosed)
{
    if (corners.empty() || Collect(canvas, corners, isClosed, 1))
        return;
    if (isClosed) {
        Outline& outline = EmptyOutline();
        for (POINT corner : corners)
            outline.Add(corner);
        outline.Close();
        PaintInside(canvas, outline);
    }
    if (canvas->state.pen->IsWide())
        return PaintStroke(canvas, corners, isClosed);
    for (POINT& corner : corners)
        corner = { (corner.x + 8) >> 4, (corner.y + 8) >> 4 };
    PaintPolyline(canvas, corners, isClosed);
}

static bool NeedsFigure(const Canvas& canvas)
{
    const Pen& pen = *canvas->state.pen;
    return canvas->pathIsOpen || pen.IsWide() || !pen.dashes.empty();
}

enum class ArcKind { Whole, Open, Pie };

static BOOL DrawArc(HDC dc, const RECT& given, POINT first, POINT last, ArcKind kind)
{
    Canvas canvas(dc);
    if (!canvas)
        return FALSE;
    RECT box = BoxFor(canvas, given.left, given.top, given.right, given.bottom);
    first = canvas->At(first.x, first.y);
    last = canvas->At(last.x, last.y);
    POINT centre = { box.left + box.right - 1, box.top + box.bottom - 1 }; // in half pixels
    if (NeedsFigure(canvas)) {
        auto corners = ArcCorners(box, first, last);
        if (kind == ArcKind::Pie)
            corners.push_back({ centre.x * 8, centre.y * 8 });
        DrawFigure(canvas, std::move(corners), kind != ArcKind::Open);
        return TRUE;
    }
    auto rows = EllipseRows(box.right - box.left, box.bottom - box.top);
    Sector sector(centre, { 2 * first.x, 2 * first.y }, { 2 * last.x, 2 * last.y });
    PaintRows(canvas, box, rows, kind != ArcKind::Open, kind == ArcKind::Whole ? nullptr : &sector);
    if (kind == ArcKind::Pie) {
        auto ends = ArcCorners(box, first, last);
        if (!ends.empty()) {
            POINT radials[] = { { (ends.front().x + 8) >> 4, (ends.front().y + 8) >> 4 },
                { centre.x / 2, centre.y / 2 }, { (ends.back().x + 8) >> 4, (ends.back().y + 8) >> 4 } };
            PaintPolyline(canvas, radials, false);
        }
    }
    return TRUE;
}

}

using namespace Layer;

BOOL MoveToEx(HDC dc, int x, int y, POINT* previous)
{
    LockedContext context(dc);
    if (!context)
        return FALSE;
    if (previous)
        *previous = context->state.position;
    context->state.position = { x, y };
    return TRUE;
}

BOOL LineTo(HDC dc, int x, int y)
{
    Canvas canvas(dc);
    if (!canvas)
        return FALSE;
    POINT ends[] = { std::exchange(canvas->state.position, { x, y }), { x, y } };
    auto corners = OnSurface(canvas, ends, 2);
    if (!canvas->pathIsOpen) {
        PaintPolyline(canvas, corners, false);
        return TRUE;
    }
    // Goes on where the last line of the path ended.
    auto& figures = canvas->path->figures;
    POINT from = { corners[0].x * 16, corners[0].y * 16 }, to = { corners[1].x * 16, corners[1].y * 16 };
    bool goesOn = !figures.empty() && !figures.back().isClosed && figures.back().points.back().x == from.x
        && figures.back().points.back().y == from.y;
    if (goesOn)
        figures.back().points.push_back(to);
    else
        figures.push_back({ { from, to } });
    return TRUE;
}

BOOL Polyline(HDC dc, const POINT* points, int count)
{
    DWORD corners = DWORD(count);
    return count >= 2 && PolyPolyline(dc, points, &corners, 1);
}

BOOL PolyPolyline(HDC dc, const POINT* points, const DWORD* counts, DWORD lines)
{
    Canvas canvas(dc);
    if (!canvas)
        return FALSE;
    for (DWORD i = 0; i < lines; points += counts[i++]) {
        auto corners = OnSurface(canvas, points, counts[i]);
        if (!corners.empty() && !Collect(canvas, corners, false))
            PaintPolyline(canvas, corners, false);
    }
    return TRUE;
}

BOOL Polygon(HDC dc, const POINT* points, int count)
{
    Canvas canvas(dc);
    if (!canvas)
        return FALSE;
    if (count < 2) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return FALSE;
    }
    auto corners = OnSurface(canvas, points, size_t(count));
    if (!Collect(canvas, corners, true))
        PaintPolygon(canvas, corners);
    return TRUE;
}

BOOL Rectangle(HDC dc, int left, int top, int right, int bottom)
{
    Canvas canvas(dc);
    if (!canvas)
        return FALSE;
    RECT box = BoxFor(canvas, left, top, right, bottom);
    if (box.left >= box.right || box.top >= box.bottom)
        return TRUE;
    const POINT corners[] = { { box.left, box.top }, { box.right - 1, box.top },
        { box.right - 1, box.bottom - 1 }, { box.left, box.bottom - 1 } };
    if (Collect(canvas, corners, true))
        return TRUE;
    const Pen& pen = *canvas->state.pen;
    int frame = pen.style == PS_NULL || pen.IsWide() ? 0 : 1;
    RECT inside = { box.left + frame, box.top + frame, box.right - frame, box.bottom - frame };
    canvas.Paint(inside, canvas.BrushInk());
    PaintPolyline(canvas, corners, true);
    return TRUE;
}

BOOL Ellipse(HDC dc, int left, int top, int right, int bottom)
{
    POINT side = { right, (top + bottom) / 2 };
    return DrawArc(dc, { left, top, right, bottom }, side, side, ArcKind::Whole);
}

BOOL Arc(HDC dc, int left, int top, int right, int bottom, int x1, int y1, int x2, int y2)
{
    return DrawArc(dc, { left, top, right, bottom }, { x1, y1 }, { x2, y2 }, ArcKind::Open);
}

BOOL Pie(HDC dc, int left, int top, int right, int bottom, int x1, int y1, int x2, int y2)
{
    return DrawArc(dc, { left, top, right, bottom }, { x1, y1 }, { x2, y2 }, ArcKind::Pie);
}

BOOL BeginPath(HDC dc)
{
    LockedContext context(dc);
    if (!context)
        return FALSE;
    context->path.emplace();
    context->pathIsOpen = true;
    return TRUE;
}

BOOL EndPath(HDC dc)
{
    LockedContext context(dc);
    return context && std::exchange(context->pathIsOpen, false);
}

BOOL StrokeAndFillPath(HDC dc)
{
    Canvas canvas(dc);
    if (!canvas || !canvas->path || canvas->pathIsOpen) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return FALSE;
    }
    Path path = std::move(*canvas->path);
    canvas->path.reset();
    Outline& outline = EmptyOutline();
    for (const Path::Figure& figure : path.figures) {
        for (POINT corner : figure.points)
            outline.Add(corner);
        outline.Close();
    }
    PaintInside(canvas, outline);
    PaintStrokes(canvas, path);
    return TRUE;
}

COLORREF GetPixel(HDC dc, int x, int y)
{
    Canvas canvas(dc);
    if (!canvas)
        return CLR_INVALID;
    POINT at = canvas->At(x, y);
    if (!canvas->drawable.Contains(at.x, at.y))
        return CLR_INVALID;
    uint32_t value;
    ReadRow(*canvas->surface, at.x, at.y, 1, &value);
    return SwapRedAndBlue(ColorOf(*canvas->surface, value));
}

// Answers the colour that the surface could show.
COLORREF SetPixel(HDC dc, int x, int y, COLORREF color)
{
    Canvas canvas(dc);
    if (!canvas)
        return CLR_INVALID;
    POINT at = canvas->At(x, y);
    if (!canvas->drawable.Contains(at.x, at.y))
        return CLR_INVALID;
    uint32_t value = canvas->ValueFor(color);
    WriteRow(*canvas->surface, at.x, at.y, 1, &value);
    canvas.Touch(at.x, at.y, at.x + 1, at.y + 1);
    return SwapRedAndBlue(ColorOf(*canvas->surface, value));
}

BOOL SetPixelV(HDC dc, int x, int y, COLORREF color) { return SetPixel(dc, x, y, color) != CLR_INVALID; }
