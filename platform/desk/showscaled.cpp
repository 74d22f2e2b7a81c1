#include "platform/desk/showscaled.h"

#include <SDL2/SDL.h>
#include <cmath>
#include <pixman.h>
#include <vector>

#include "platform/user/places.h"

namespace Layer {

static void Stretch(const Surface& surface, double scale, const RECT& part, uint32_t* pixels, int rowBytes)
{
    pixman_image_t* source = pixman_image_create_bits(PIXMAN_x8r8g8b8, surface.width, surface.height,
        reinterpret_cast<uint32_t*>(surface.bits), surface.rowBytes);
    pixman_image_t* target
        = pixman_image_create_bits(PIXMAN_x8r8g8b8, WidthOf(part), HeightOf(part), pixels, rowBytes);
    pixman_transform transform;
    pixman_transform_init_scale(
        &transform, pixman_double_to_fixed(1 / scale), pixman_double_to_fixed(1 / scale));
    pixman_image_set_transform(source, &transform);
    const bool isWhole = scale == std::floor(scale);
    pixman_image_set_filter(source, isWhole ? PIXMAN_FILTER_NEAREST : PIXMAN_FILTER_BILINEAR, nullptr, 0);
    pixman_image_set_repeat(source, PIXMAN_REPEAT_PAD);
    pixman_image_composite32(PIXMAN_OP_SRC, source, nullptr, target, part.left, part.top, 0, 0, 0, 0,
        WidthOf(part), HeightOf(part));
    pixman_image_unref(source);
    pixman_image_unref(target);
}

void ShowScaled(const Surface& surface, double scale, const RECT& part, SDL_Surface& target)
{
    const uint32_t format = target.format->format;
    uint8_t* to = static_cast<uint8_t*>(target.pixels) + part.top * target.pitch
        + part.left * target.format->BytesPerPixel;
    auto convert = [&](const uint32_t* from, int rowBytes) {
        SDL_ConvertPixels(
            WidthOf(part), HeightOf(part), SDL_PIXELFORMAT_RGB888, from, rowBytes, format, to, target.pitch);
    };
    if (scale == 1)
        return convert(surface.Row32(part.top) + part.left, surface.rowBytes);
    if (format == SDL_PIXELFORMAT_RGB888)
        return Stretch(surface, scale, part, reinterpret_cast<uint32_t*>(to), target.pitch);
    std::vector<uint32_t> pixels(size_t(WidthOf(part)) * size_t(HeightOf(part)));
    Stretch(surface, scale, part, pixels.data(), WidthOf(part) * 4);
    convert(pixels.data(), WidthOf(part) * 4);
}

}
