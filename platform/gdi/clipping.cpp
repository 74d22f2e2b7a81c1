// Regions as objects, and as the clip region of a context.
#include <algorithm>
#include <cstring>
#include <winbase.h>

#include "platform/gdi/ellipse.h"
#include "platform/gdi/scan.h"

namespace Layer {

static HRGN AddRegion(const Region& region)
{
    auto object = std::make_shared<RegionObject>();
    object->region = region;
    return HRGN(AddGraphic(std::move(object)));
}

static int Complexity(const Region& region)
{
    size_t boxes = region.Boxes().size();
    return boxes == 0 ? NULLREGION : boxes == 1 ? SIMPLEREGION : COMPLEXREGION;
}

static int Replace(HRGN handle, const Region& region)
{
    auto object = std::make_shared<RegionObject>();
    object->region = region;
    ReplaceGraphic(handle, std::move(object));
    return Complexity(region);
}

static RECT Ordered(int left, int top, int right, int bottom)
{
    return { std::min(left, right), std::min(top, bottom), std::max(left, right), std::max(top, bottom) };
}

static Region Combined(const Region& first, const Region& second, int mode)
{
    Region result = first;
    switch (mode) {
    case RGN_AND:
        return result.Intersect(second);
    case RGN_OR:
        return result.Unite(second);
    case RGN_DIFF:
        return result.Subtract(second);
    case RGN_XOR:
        return result.Subtract(second).Unite(Region(second).Subtract(first));
    }
    return result;
}

static Region RowsRegion(int left, int top, int width, const std::vector<EllipseRow>& rows)
{
    std::vector<RECT> rects;
    for (auto [outer, inner] : rows) {
        rects.push_back({ left + outer, top, left + width - outer, top + 1 });
        top++;
    }
    return Region(rects);
}

// Without a clip region of its own a context has the whole surface.
static int Clip(Context& context, const Region& region, int mode)
{
    ContextState& state = context.state;
    Region whole(Region(RECT { 0, 0, context.surface->width, context.surface->height })
                     .Move(-context.origin.x, -context.origin.y));
    state.clip = mode == RGN_COPY ? region : Combined(state.clip.value_or(whole), region, mode);
    context.UpdateDrawable();
    return Complexity(context.drawable);
}

static RECT OnDevice(const Context& context, int left, int top, int right, int bottom)
{
    RECT rect = context.At(left, top, right, bottom);
    POINT origin = context.origin;
    return { rect.left - origin.x, rect.top - origin.y, rect.right - origin.x, rect.bottom - origin.y };
}

}

using namespace Layer;

HRGN CreateRectRgn(int left, int top, int right, int bottom)
{
    return AddRegion(Region(Ordered(left, top, right, bottom)));
}

HRGN CreateRectRgnIndirect(const RECT* rect)
{
    return CreateRectRgn(rect->left, rect->top, rect->right, rect->bottom);
}

HRGN CreateEllipticRgn(int left, int top, int right, int bottom)
{
    return CreateRoundRectRgn(left, top, right, bottom, std::abs(right - left), std::abs(bottom - top));
}

// Like a shape without an outline it is a pixel smaller than its box.
HRGN CreateRoundRectRgn(int left, int top, int right, int bottom, int width, int height)
{
    RECT box = Ordered(left, top, right, bottom);
    int boxWidth = box.right - box.left - 1, boxHeight = box.bottom - box.top - 1;
    if (boxWidth <= 0 || boxHeight <= 0)
        return AddRegion(Region());
    return AddRegion(
        RowsRegion(box.left, box.top, boxWidth, RoundRectRows(boxWidth, boxHeight, width, height)));
}

HRGN CreatePolygonRgn(const POINT* points, int count, int fillMode)
{
    return CreatePolyPolygonRgn(points, &count, 1, fillMode);
}

HRGN CreatePolyPolygonRgn(const POINT* points, const INT* counts, int polygons, int fillMode)
{
    constexpr LONG farthest = 1 << 26;
    Outline& outline = EmptyOutline();
    for (int i = 0; i < polygons; i++) {
        if (counts[i] < 2) {
            SetLastError(ERROR_INVALID_PARAMETER);
            return nullptr;
        }
        for (int k = 0; k < counts[i]; k++, points++)
            outline.AddPixel(
                { std::clamp(points->x, -farthest, farthest), std::clamp(points->y, -farthest, farthest) });
        outline.Close();
    }
    std::vector<RECT> rects;
    for (const Run& run : outline.Scan(fillMode, INT16_MIN, INT16_MAX))
        rects.push_back({ run.left, run.y, run.right, run.y + 1 });
    return AddRegion(Region(rects));
}

int CombineRgn(HRGN result, HRGN first, HRGN second, int mode)
{
    auto one = Find<RegionObject>(first);
    auto other = mode == RGN_COPY ? one : Find<RegionObject>(second);
    if (!one || !other || !Find<RegionObject>(result))
        return ERROR_REGION;
    return Replace(result, Combined(one->region, other->region, mode));
}

int OffsetRgn(HRGN region, int x, int y)
{
    auto object = Find<RegionObject>(region);
    return object ? Replace(region, Region(object->region).Move(x, y)) : ERROR_REGION;
}

int GetRgnBox(HRGN region, RECT* box)
{
    auto object = Find<RegionObject>(region);
    if (!object)
        return ERROR_REGION;
    *box = object->region.Bounds();
    return Complexity(object->region);
}

BOOL SetRectRgn(HRGN region, int left, int top, int right, int bottom)
{
    if (!Find<RegionObject>(region))
        return FALSE;
    Replace(region, Region(Ordered(left, top, right, bottom)));
    return TRUE;
}

BOOL PtInRegion(HRGN region, int x, int y)
{
    auto object = Find<RegionObject>(region);
    return object && object->region.Contains(x, y);
}

BOOL RectInRegion(HRGN region, const RECT* rect)
{
    auto object = Find<RegionObject>(region);
    return object && !Region(object->region).Intersect(Region(*rect)).IsEmpty();
}

BOOL EqualRgn(HRGN first, HRGN second)
{
    auto one = Find<RegionObject>(first), other = Find<RegionObject>(second);
    return one && other && one->region == other->region;
}

// Answers the bytes that the data take; writes them only when there is room for all.
DWORD GetRegionData(HRGN region, DWORD size, RGNDATA* data)
{
    auto object = Find<RegionObject>(region);
    if (!object)
        return 0;
    auto boxes = object->region.Boxes();
    DWORD boxBytes = DWORD(boxes.size() * sizeof(RECT)), needed = sizeof(RGNDATAHEADER) + boxBytes;
    if (!data)
        return needed;
    if (size < needed) {
        SetLastError(ERROR_INSUFFICIENT_BUFFER);
        return 0;
    }
    data->rdh
        = { sizeof(RGNDATAHEADER), RDH_RECTANGLES, DWORD(boxes.size()), boxBytes, object->region.Bounds() };
    static_assert(sizeof(pixman_box32_t) == sizeof(RECT)); // and in the same order
    if (boxBytes)
        memcpy(data->Buffer, boxes.data(), boxBytes);
    return needed;
}

// Without a brush, the selected one.
static BOOL Fill(HDC dc, HRGN region, const Brush* brush)
{
    auto shape = Find<RegionObject>(region);
    Canvas canvas(dc);
    if (!shape || !canvas)
        return FALSE;
    Ink ink = brush ? canvas.InkOf(*brush) : canvas.BrushInk();
    for (const pixman_box32_t& box : shape->region.Boxes())
        canvas.Paint(canvas->At(box.x1, box.y1, box.x2, box.y2), ink);
    return TRUE;
}

BOOL FillRgn(HDC dc, HRGN region, HBRUSH brush)
{
    auto paint = FindBrush(brush);
    return paint && Fill(dc, region, paint.get());
}

BOOL PaintRgn(HDC dc, HRGN region) { return Fill(dc, region, nullptr); }

int SelectClipRgn(HDC dc, HRGN region) { return ExtSelectClipRgn(dc, region, RGN_COPY); }

// The region is copied as it stands, in device coordinates: the viewport origin doesn't move it.
int ExtSelectClipRgn(HDC dc, HRGN region, int mode)
{
    auto object = region ? Find<RegionObject>(region) : nullptr;
    LockedContext context(dc);
    if (!context || (region && !object))
        return ERROR_REGION;
    if (object)
        return Clip(*context, object->region, mode);
    context->state.clip.reset();
    context->UpdateDrawable();
    return Complexity(context->drawable);
}

int GetClipRgn(HDC dc, HRGN region)
{
    std::optional<Region> clip;
    {
        LockedContext context(dc);
        if (!context || !Find<RegionObject>(region))
            return -1;
        clip = context->state.clip;
    }
    if (!clip)
        return 0;
    Replace(region, *clip);
    return 1;
}

int GetClipBox(HDC dc, RECT* box)
{
    LockedContext context(dc);
    if (!context)
        return ERROR_REGION;
    RECT bounds = context->drawable.Bounds();
    POINT zero = context->At(0, 0);
    *box = { bounds.left - zero.x, bounds.top - zero.y, bounds.right - zero.x, bounds.bottom - zero.y };
    return Complexity(context->drawable);
}

static int ClipRect(HDC dc, int left, int top, int right, int bottom, int mode)
{
    LockedContext context(dc);
    if (!context)
        return ERROR_REGION;
    return Clip(*context, Region(OnDevice(*context, left, top, right, bottom)), mode);
}

int IntersectClipRect(HDC dc, int left, int top, int right, int bottom)
{
    return ClipRect(dc, left, top, right, bottom, RGN_AND);
}

int ExcludeClipRect(HDC dc, int left, int top, int right, int bottom)
{
    return ClipRect(dc, left, top, right, bottom, RGN_DIFF);
}

BOOL PtVisible(HDC dc, int x, int y)
{
    LockedContext context(dc);
    if (!context)
        return FALSE;
    POINT at = context->At(x, y);
    return context->drawable.Contains(at.x, at.y);
}

BOOL RectVisible(HDC dc, const RECT* rect)
{
    LockedContext context(dc);
    if (!context)
        return FALSE;
    Region part(context->At(rect->left, rect->top, rect->right, rect->bottom));
    return !part.Intersect(context->drawable).IsEmpty();
}
