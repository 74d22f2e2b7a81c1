#include "platform/desk/stretched.h"

#include <cmath>
#include <pixman.h>

#include "platform/user/places.h"

namespace Layer {

Stretched::Stretched(const Surface& surface, double scale, const RECT& part)
{
    if (scale == 1) {
        pixels = surface.Row32(part.top) + part.left;
        rowBytes = surface.rowBytes;
        return;
    }
    const int width = WidthOf(part), height = HeightOf(part);
    storage.resize(size_t(width) * size_t(height));
    pixels = storage.data();
    rowBytes = width * 4;

    auto* bits = reinterpret_cast<uint32_t*>(surface.bits);
    pixman_image_t* from
        = pixman_image_create_bits(PIXMAN_x8r8g8b8, surface.width, surface.height, bits, surface.rowBytes);
    pixman_image_t* to = pixman_image_create_bits(PIXMAN_x8r8g8b8, width, height, storage.data(), rowBytes);
    pixman_transform transform;
    pixman_transform_init_scale(
        &transform, pixman_double_to_fixed(1 / scale), pixman_double_to_fixed(1 / scale));
    pixman_image_set_transform(from, &transform);
    const bool isWhole = scale == std::floor(scale);
    pixman_image_set_filter(from, isWhole ? PIXMAN_FILTER_NEAREST : PIXMAN_FILTER_BILINEAR, nullptr, 0);
    pixman_image_set_repeat(from, PIXMAN_REPEAT_PAD);
    pixman_image_composite32(
        PIXMAN_OP_SRC, from, nullptr, to, part.left, part.top, 0, 0, 0, 0, width, height);
    pixman_image_unref(from);
    pixman_image_unref(to);
}

}
