#include "platform/gdi/scale.h"

#include <algorithm>
#include <cstdlib>
#include <pixman.h>
#include <wingdi.h>

namespace Layer {

Axis::Axis(int start, int length, int sourceStart, int sourceLength, int size, int lowest, int limit)
{
    bool isMirrored = (length < 0) != (sourceLength < 0);
    int left = length < 0 ? start + length + 1 : start;
    int sourceLeft = sourceLength < 0 ? sourceStart + sourceLength + 1 : sourceStart;
    int64_t count = std::abs(int64_t { length }), sourceCount = std::abs(int64_t { sourceLength });
    scale = double(sourceCount) / double(count) * (isMirrored ? -1 : 1);
    this->start = (isMirrored ? sourceLeft + double(sourceCount) : sourceLeft) - scale * left;
    for (int64_t at = std::max(left, lowest); at < std::min(left + count, int64_t { limit }); at++) {
        int64_t i = isMirrored ? left + count - 1 - at : at - left;
        int64_t from = sourceLeft + i * sourceCount / count;
        int64_t to = std::max(from + 1, sourceLeft + (i + 1) * sourceCount / count);
        if (from < 0 || from >= size)
            continue;
        if (parts.empty())
            first = int(at);
        parts.push_back({ int(from), int(std::min(to, int64_t { size })) });
    }
}

Axis::Part Axis::SourceRange() const
{
    const Part &one = parts.front(), &other = parts.back();
    return { std::min(one.from, other.from), std::max(one.to, other.to) };
}

Picture::Picture(int width, int height, int left, int top)
    : storage(size_t(width) * size_t(height))
    , left(left)
    , top(top)
{
    this->width = width;
    this->height = height;
    rowBytes = width * 4;
    bits = reinterpret_cast<uint8_t*>(storage.data());
}

static uint32_t Average(const Picture& source, Axis::Part columns, Axis::Part rows)
{
    uint32_t red = 0, green = 0, blue = 0;
    for (int y = rows.from; y < rows.to; y++) {
        for (int x = columns.from; x < columns.to; x++) {
            uint32_t color = source.Row32(y - source.top)[x - source.left];
            red += color >> 16 & 0xFF;
            green += color >> 8 & 0xFF;
            blue += color & 0xFF;
        }
    }
    uint32_t count = uint32_t(columns.to - columns.from) * uint32_t(rows.to - rows.from);
    return red / count << 16 | green / count << 8 | blue / count;
}

// The pixels that are dropped leave their dark or their bright bits in those that stay.
static uint32_t Merge(const Picture& source, Axis::Part columns, Axis::Part rows, bool keepsDark)
{
    uint32_t result = keepsDark ? 0xFFFFFF : 0;
    for (int y = rows.from; y < rows.to; y++) {
        for (int x = columns.from; x < columns.to; x++) {
            uint32_t color = source.Row32(y - source.top)[x - source.left];
            result = keepsDark ? result & color : result | color;
        }
    }
    return result;
}

void Shrink(const Picture& source, const Axis& columns, const Axis& rows, int mode, Picture& target)
{
    uint32_t* pixel = target.storage.data();
    for (Axis::Part row : rows.parts) {
        for (Axis::Part column : columns.parts)
            *pixel++ = mode == HALFTONE ? Average(source, column, row)
                                        : Merge(source, column, row, mode == BLACKONWHITE);
    }
}

void Interpolate(const Picture& source, const Axis& columns, const Axis& rows, Picture& target)
{
    auto image = [](const Picture& picture) {
        auto* bits = reinterpret_cast<uint32_t*>(picture.bits);
        return pixman_image_create_bits(
            PIXMAN_x8r8g8b8, picture.width, picture.height, bits, picture.rowBytes);
    };
    pixman_image_t *from = image(source), *to = image(target);
    double x = columns.scale * columns.first + columns.start - source.left;
    double y = rows.scale * rows.first + rows.start - source.top;
    pixman_f_transform exact = { { { columns.scale, 0, x }, { 0, rows.scale, y }, { 0, 0, 1 } } };
    pixman_transform transform;
    pixman_transform_from_pixman_f_transform(&transform, &exact);
    pixman_image_set_transform(from, &transform);
    pixman_image_set_filter(from, PIXMAN_FILTER_BILINEAR, nullptr, 0);
    pixman_image_set_repeat(from, PIXMAN_REPEAT_PAD);
    pixman_image_composite32(PIXMAN_OP_SRC, from, nullptr, to, 0, 0, 0, 0, 0, 0, target.width, target.height);
    pixman_image_unref(from);
    pixman_image_unref(to);
}

}
