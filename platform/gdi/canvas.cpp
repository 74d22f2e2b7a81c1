#include "platform/gdi/canvas.h"

#include <algorithm>
#include <winuser.h>

namespace Layer {

Canvas::Canvas(HDC dc, Surface* source)
    : LockedContext(dc)
{
    if (!context)
        return;
    surfaceGuard = std::unique_lock(context->surface->lock, std::defer_lock);
    if (source && source != context->surface.get()) {
        sourceGuard = std::unique_lock(source->lock, std::defer_lock);
        std::lock(surfaceGuard, sourceGuard);
    } else {
        surfaceGuard.lock();
    }
}

Canvas::~Canvas()
{
    if (!context || !context->surface->drawn)
        return;
    RECT drawn = context->drawable.Bounds();
    if (IntersectRect(&drawn, &drawn, &changed))
        context->surface->drawn(drawn);
}

pixman_box32_t Canvas::Extents() const
{
    RECT bounds = context->drawable.Bounds();
    return { bounds.left, bounds.top, bounds.right, bounds.bottom };
}

void Canvas::Touch(int left, int top, int right, int bottom)
{
    changed.left = std::min(changed.left, left);
    changed.top = std::min(changed.top, top);
    changed.right = std::max(changed.right, right);
    changed.bottom = std::max(changed.bottom, bottom);
}

static int Wrap(int position, int size)
{
    int rest = position % size;
    return rest < 0 ? rest + size : rest;
}

void Ink::ReadRow(int x, int y, int count, uint32_t* values) const
{
    if (!pattern) {
        std::fill_n(values, count, value);
        return;
    }
    const uint32_t* row
        = &pattern->values[size_t(Wrap(y - pattern->anchor.y, pattern->height)) * size_t(pattern->width)];
    int column = Wrap(x - pattern->anchor.x, pattern->width);
    for (int i = 0; i < count; i++) {
        values[i] = row[column];
        if (++column == pattern->width)
            column = 0;
    }
}

// Any depth, any pattern, a piece of the row at a time.
static void PaintPieces(Pixels& target, int y, int left, int right, const Ink& ink)
{
    constexpr int step = 256;
    uint32_t inks[step], values[step];
    for (int x = left; x < right; x += step) {
        int count = std::min(step, right - x);
        ink.ReadRow(x, y, count, inks);
        if (ink.table != copyTable)
            ReadRow(target, x, y, count, values);
        CombineRow(ink.table, values, inks, count);
        WriteRow(target, x, y, count, values);
    }
}

inline void Canvas::PaintRun(int y, int left, int right, const Ink& ink)
{
    Pixels& target = *context->surface;
    if (target.bitsPerPixel == 32 && !ink.pattern) {
        uint32_t* pixels = target.Row32(y) + left;
        if (ink.table == copyTable)
            std::fill_n(pixels, right - left, ink.value);
        else
            CombineValue(ink.table, pixels, ink.value, right - left);
    } else {
        PaintPieces(target, y, left, right, ink);
    }
}

void Canvas::Paint(std::span<const Run> runs, const Ink& ink)
{
    auto boxes = context->drawable.Boxes();
    if (ink.isNothing || boxes.empty())
        return;
    RECT hit = { INT32_MAX, INT32_MAX, INT32_MIN, INT32_MIN };
    auto paint = [&](const Run& run, const pixman_box32_t& box) {
        int left = std::max(run.left, box.x1), right = std::min(run.right, box.x2);
        if (left >= right || run.y < box.y1 || run.y >= box.y2)
            return;
        PaintRun(run.y, left, right, ink);
        hit.left = std::min(hit.left, left);
        hit.top = std::min(hit.top, run.y);
        hit.right = std::max(hit.right, right);
        hit.bottom = std::max(hit.bottom, run.y + 1);
    };
    if (boxes.size() == 1) {
        for (const Run& run : runs)
            paint(run, boxes.front());
    } else {
        // Runs mostly come from top to bottom: the search goes on where the last one ended.
        auto band = boxes.begin();
        int row = INT32_MIN;
        for (const Run& run : runs) {
            if (run.y < row)
                band = boxes.begin() + (boxes.size() - BoxesFrom(run.y).size());
            while (band != boxes.end() && band->y2 <= run.y)
                ++band;
            row = run.y;
            for (auto box = band; box != boxes.end() && box->y1 <= run.y; ++box)
                paint(run, *box);
        }
    }
    Touch(hit.left, hit.top, hit.right, hit.bottom);
}

void Canvas::Paint(const RECT& rect, const Ink& ink)
{
    if (ink.isNothing)
        return;
    for (const pixman_box32_t& box : BoxesFrom(rect.top)) {
        if (box.y1 >= rect.bottom)
            break;
        int left = std::max(rect.left, box.x1), right = std::min(rect.right, box.x2);
        int top = std::max(rect.top, box.y1), bottom = std::min(rect.bottom, box.y2);
        if (left >= right || top >= bottom)
            continue;
        for (int y = top; y < bottom; y++)
            PaintRun(y, left, right, ink);
        Touch(left, top, right, bottom);
    }
}

static void Combine(
    uint32_t* target, const uint32_t* values, int count, int operation, const uint32_t* pattern)
{
    if (pattern)
        CombineRows(operation, target, values, pattern, count);
    else
        CombineRow(operation & 15, target, values, count);
}

void Canvas::PaintValues(int y, int left, int right, const uint32_t* values, int operation, const Ink& brush)
{
    Pixels& target = *context->surface;
    static thread_local std::vector<uint32_t> pattern, row;
    for (const pixman_box32_t& box : BoxesFrom(y)) {
        if (box.y1 > y)
            break;
        int from = std::max(left, box.x1), to = std::min(right, box.x2), count = to - from;
        if (count <= 0)
            continue;
        const uint32_t* inks = nullptr;
        if (UsesPattern(operation)) {
            pattern.resize(size_t(count));
            brush.ReadRow(from, y, count, pattern.data());
            inks = pattern.data();
        }
        if (target.bitsPerPixel == 32) {
            Combine(target.Row32(y) + from, values + from - left, count, operation, inks);
        } else {
            row.resize(size_t(count));
            ReadRow(target, from, y, count, row.data());
            Combine(row.data(), values + from - left, count, operation, inks);
            WriteRow(target, from, y, count, row.data());
        }
        Touch(from, y, to, y + 1);
    }
}

Ink Canvas::PenInk() const
{
    const ContextState& state = context->state;
    Ink ink = InkOf(state.pen->color, state.rop2 - 1);
    ink.isNothing = state.pen->style == PS_NULL;
    return ink;
}

Ink Canvas::BrushInk() const { return InkOf(*context->state.brush, context->state.rop2 - 1); }

Ink Canvas::InkOf(const Brush& brush, int table) const
{
    Ink ink = InkOf(brush.color, table);
    ink.isNothing = brush.style == BS_NULL;
    return ink;
}

}
