#include "platform/user/picture.h"

#include <algorithm>
#include <cstring>

#include "platform/desk/desk.h"
#include "platform/user/contexts.h"
#include "platform/user/paint.h"
#include "platform/user/places.h"

namespace Layer {

Appearance::Appearance(Window& window)
    : topLevel(TopLevelOf(window).handle)
    , parent(window.parent ? window.parent->handle : nullptr)
    , frame(FrameOnSurface(window))
    , client(ClientOnSurface(window))
    , visible(VisibleFrame(window))
    , uncovered(UncoveredFrame(window))
{
}

void MovePixels(Surface& surface, const Region& target, int x, int y)
{
    if (target.IsEmpty() || (x == 0 && y == 0))
        return;
    const RECT bounds = target.Bounds();
    std::lock_guard lock(surface.lock);
    // Source and target overlap in any direction: a copy in between saves thinking about the order.
    std::vector<uint32_t> copy(size_t(WidthOf(bounds)) * size_t(HeightOf(bounds)));
    auto copied = [&](int column, int row) {
        return copy.begin() + ptrdiff_t(row - bounds.top) * WidthOf(bounds) + column - bounds.left;
    };
    const RECT whole = { 0, 0, surface.width, surface.height };
    Region source = Region(target).Move(-x, -y).Intersect(Region(whole));
    for (const auto& box : source.Boxes()) {
        for (int row = box.y1; row < box.y2; row++)
            std::copy_n(surface.Row32(row) + box.x1, box.x2 - box.x1, copied(box.x1 + x, row + y));
    }
    for (const auto& box : source.Move(x, y).Intersect(Region(whole)).Boxes()) {
        for (int row = box.y1; row < box.y2; row++)
            std::copy_n(copied(box.x1, row), box.x2 - box.x1, surface.Row32(row) + box.x1);
    }
    if (surface.drawn)
        surface.drawn(bounds);
}

// Gives a top-level window a surface of its size, with what it showed so far; a hidden one needs none.
static void FitSurface(Window& topLevel)
{
    if (!IsShown(topLevel)) {
        topLevel.surface.reset();
        return;
    }
    const int width = WidthOf(topLevel.frame), height = HeightOf(topLevel.frame);
    std::shared_ptr<Surface> old = topLevel.surface;
    if (old && old->width == width && old->height == height)
        return;
    topLevel.surface = MakeSurface(width, height, 32);
    if (!old || !topLevel.surface)
        return;
    std::lock_guard lock(old->lock);
    const size_t bytes = std::min(width, old->width) * sizeof(uint32_t);
    for (int row = 0; row < std::min(height, old->height); row++)
        memcpy(topLevel.surface->Row(row), old->Row(row), bytes);
}

static bool IsSameSize(const RECT& first, const RECT& second)
{
    return WidthOf(first) == WidthOf(second) && HeightOf(first) == HeightOf(second);
}

// Moves the pixels that are still right to where the window is now, and tells which those are.
static Region KeepPixels(Window& window, const Appearance& before, const Appearance& after)
{
    const auto& surface = TopLevelOf(window).surface;
    if (!surface || before.topLevel != after.topLevel)
        return {};
    Region kept = before.uncovered;
    int x = after.frame.left - before.frame.left, y = after.frame.top - before.frame.top;
    if (!IsSameSize(before.frame, after.frame) || !IsSameSize(before.client, after.client)) {
        const UINT style = window.windowClass->description.style;
        if ((style & CS_HREDRAW && WidthOf(before.client) != WidthOf(after.client))
            || (style & CS_VREDRAW && HeightOf(before.client) != HeightOf(after.client)))
            return {};
        kept.Intersect(Region(before.client));
        x = after.client.left - before.client.left;
        y = after.client.top - before.client.top;
        kept.Move(x, y).Intersect(Region(after.client));
    } else {
        kept.Move(x, y);
    }
    kept.Intersect(after.uncovered);
    MovePixels(*surface, kept, x, y);
    return kept;
}

void Repair(Window& window, const Appearance& before, Redraw redraw)
{
    Window& topLevel = TopLevelOf(window);
    const bool hadPixels = topLevel.surface != nullptr;
    FitSurface(topLevel);
    if (&window == &topLevel)
        DesktopChanged();
    const Appearance after(window);
    const bool keeps = hadPixels && redraw == Redraw::WhatChanged;
    const Region kept = keeps ? KeepPixels(window, before, after) : Region();

    RetargetContexts(topLevel);
    if (Window* other = before.topLevel != after.topLevel ? Lookup(before.topLevel) : nullptr)
        RetargetContexts(*other);
    if (redraw == Redraw::Nothing)
        return;

    constexpr UINT everything = RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN;
    Window* parent = before.parent ? Lookup(before.parent) : nullptr;
    if (parent && parent->parent) {
        Region left = before.visible;
        if (before.topLevel == after.topLevel)
            left.Subtract(after.visible);
        Invalidate(*parent, left, everything);
    }
    Invalidate(window, Region(after.visible).Subtract(kept), everything);
}

}
