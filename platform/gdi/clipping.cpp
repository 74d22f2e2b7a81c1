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

int Complexity(const Region& region)
{
    size_t boxes = region.Boxes().size();
    return boxes == 0 ? NULLREGION : boxes == 1 ? SIMPLEREGION : COMPLEXREGION;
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

}

using namespace Layer;

HRGN CreateRectRgn(int left, int top, int right, int bottom)
{
    return AddRegion(Region(Ordered(left, top, right, bottom)));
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
    Outline& outline = EmptyOutline();
    for (int i = 0; i < polygons; i++) {
        if (counts[i] < 2) {
            SetLastError(ERROR_INVALID_PARAMETER);
            return nullptr;
        }
        for (int k = 0; k < counts[i]; k++, points++)
            outline.AddPixel({ std::clamp(points->x, -farthestCoordinate, farthestCoordinate),
                std::clamp(points->y, -farthestCoordinate, farthestCoordinate) });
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
    auto object = std::make_shared<RegionObject>();
    object->region = Combined(one->region, other->region, mode);
    int complexity = Complexity(object->region);
    ReplaceGraphic(result, std::move(object));
    return complexity;
}

HRGN ExtCreateRegion(const void* transform, DWORD size, const RGNDATA* data)
{
    constexpr size_t header = sizeof(RGNDATAHEADER);
    if (transform || !data || size < header || data->rdh.nCount > (size - header) / sizeof(RECT)) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return nullptr;
    }
    return AddRegion(Region({ reinterpret_cast<const RECT*>(data->Buffer), data->rdh.nCount }));
}

BOOL PtInRegion(HRGN region, int x, int y)
{
    auto object = Find<RegionObject>(region);
    return object && object->region.Contains(x, y);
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

int GetClipBox(HDC dc, RECT* box)
{
    LockedContext context(dc);
    if (!context)
        return ERROR_REGION;
    *box = {};
    if (!context->drawable.IsEmpty()) {
        RECT bounds = context->drawable.Bounds();
        POINT zero = context->At(0, 0);
        *box = { bounds.left - zero.x, bounds.top - zero.y, bounds.right - zero.x, bounds.bottom - zero.y };
    }
    return Complexity(context->drawable);
}

int IntersectClipRect(HDC dc, int left, int top, int right, int bottom)
{
    LockedContext context(dc);
    if (!context)
        return ERROR_REGION;
    RECT rect = context->At(left, top, right, bottom);
    Region onDevice = Region(rect).Move(-context->origin.x, -context->origin.y);
    return Clip(*context, onDevice, RGN_AND);
}
