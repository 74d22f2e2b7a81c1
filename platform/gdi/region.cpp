#include "platform/gdi/region.h"

#include <algorithm>
#include <vector>

namespace Layer {

Region::Region() { pixman_region32_init(&region); }

Region::Region(const RECT& rect)
    : Region()
{
    pixman_box32_t box { rect.left, rect.top, rect.right, rect.bottom };
    if (rect.left < rect.right && rect.top < rect.bottom)
        pixman_region32_reset(&region, &box);
}

Region::Region(std::span<const RECT> rects)
{
    std::vector<pixman_box32_t> boxes;
    boxes.reserve(rects.size());
    for (const RECT& rect : rects) {
        if (rect.left < rect.right && rect.top < rect.bottom)
            boxes.push_back({ rect.left, rect.top, rect.right, rect.bottom });
    }
    pixman_region32_init_rects(&region, boxes.data(), int(boxes.size()));
}

Region::Region(const Region& other)
    : Region()
{
    *this = other;
}

Region& Region::operator=(const Region& other)
{
    pixman_region32_copy(&region, &other.region);
    return *this;
}

Region::~Region() { pixman_region32_fini(&region); }

bool Region::IsEmpty() const { return !pixman_region32_not_empty(&region); }

RECT Region::Bounds() const
{
    if (IsEmpty())
        return {};
    const pixman_box32_t* box = pixman_region32_extents(&region);
    return { box->x1, box->y1, box->x2, box->y2 };
}

bool Region::Contains(int x, int y) const { return pixman_region32_contains_point(&region, x, y, nullptr); }

std::span<const pixman_box32_t> Region::Boxes() const
{
    int count = 0;
    const pixman_box32_t* boxes = pixman_region32_rectangles(&region, &count);
    return { boxes, size_t(count) };
}

std::span<const pixman_box32_t> Region::BoxesFrom(int y) const
{
    auto boxes = Boxes();
    auto first = std::ranges::partition_point(boxes, [y](const pixman_box32_t& box) { return box.y2 <= y; });
    return { first, boxes.end() };
}

Region& Region::Unite(const Region& other)
{
    pixman_region32_union(&region, &region, &other.region);
    return *this;
}

Region& Region::Intersect(const Region& other)
{
    pixman_region32_intersect(&region, &region, &other.region);
    return *this;
}

Region& Region::Subtract(const Region& other)
{
    pixman_region32_subtract(&region, &region, &other.region);
    return *this;
}

Region& Region::Move(int x, int y)
{
    pixman_region32_translate(&region, x, y);
    return *this;
}

bool Region::operator==(const Region& other) const { return pixman_region32_equal(&region, &other.region); }

}
