#include "platform/imaging/compose.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <pixman.h>

namespace Imaging {

using Image
    = std::unique_ptr<pixman_image_t, decltype([](pixman_image_t* image) { pixman_image_unref(image); })>;

static Image ImageOn(const uint32_t* pixels, const RECT& rect, int rowPixels)
{
    return Image(pixman_image_create_bits(PIXMAN_a8r8g8b8, rect.right - rect.left, rect.bottom - rect.top,
        const_cast<uint32_t*>(pixels), rowPixels * int(sizeof *pixels)));
}

// What the picture has of the wanted part.
static RECT SourceOf(const Overlay& overlay)
{
    const auto [x, y, width, height] = overlay.from;
    auto within = [](int64_t at, int size) { return LONG(std::clamp<int64_t>(at, 0, size)); };
    const int right = overlay.picture.width, bottom = overlay.picture.height;
    return { within(x, right), within(y, bottom), within(int64_t { x } + width, right),
        within(int64_t { y } + height, bottom) };
}

RECT Overlay::Reach(const RECT& limits) const
{
    const RECT source = SourceOf(*this);
    if (IsRectEmpty(&source) || to.width <= 0 || to.height <= 0)
        return {};
    auto column = [&](double x) {
        const double at = std::round(to.x + (x - from.x) * to.width / from.width);
        return LONG(std::clamp<double>(at, limits.left, limits.right));
    };
    auto row = [&](double y) {
        const double at = std::round(to.y + (y - from.y) * to.height / from.height);
        return LONG(std::clamp<double>(at, limits.top, limits.bottom));
    };
    const RECT reach = { column(source.left), row(source.top), column(source.right), row(source.bottom) };
    return IsRectEmpty(&reach) ? RECT {} : reach;
}

static bool IsKey(uint32_t pixel, GpImageAttributes::KeyRange keys)
{
    const uint32_t alpha = pixel >> 24;
    auto isWithin = [&](int shift) {
        uint32_t channel = pixel >> shift & 0xFF;
        if (alpha != 255)
            channel = (channel * 255 + alpha / 2) / alpha;
        return channel >= (keys.low >> shift & 0xFF) && channel <= (keys.high >> shift & 0xFF);
    };
    return alpha == 0 || (isWithin(16) && isWithin(8) && isWithin(0));
}

// The keys go before the stretching, or their colour would tint the edges.
static Pixmap WithoutKeys(const Pixmap& picture, const RECT& part, GpImageAttributes::KeyRange keys)
{
    Pixmap rest(part.right - part.left, part.bottom - part.top);
    for (int y = 0; y < rest.height; y++) {
        const uint32_t* row = picture.Row(part.top + y) + part.left;
        std::transform(row, row + rest.width, rest.Row(y),
            [keys](uint32_t pixel) { return IsKey(pixel, keys) ? 0 : pixel; });
    }
    return rest;
}

// Mixing neighbours would skip pixels: each one of the target gets the mean of all that fall on it.
static void Average(pixman_image_t* image, double stepX, double stepY)
{
    constexpr double widest = 64;
    int count = 0;
    pixman_fixed_t* weights = pixman_filter_create_separable_convolution(&count,
        pixman_double_to_fixed(std::clamp(stepX, 1.0, widest)),
        pixman_double_to_fixed(std::clamp(stepY, 1.0, widest)), PIXMAN_KERNEL_BOX, PIXMAN_KERNEL_BOX,
        PIXMAN_KERNEL_BOX, PIXMAN_KERNEL_BOX, 1, 1);
    pixman_image_set_filter(image, PIXMAN_FILTER_SEPARABLE_CONVOLUTION, weights, count);
    free(weights);
}

// Afterwards the image's 0,0 is what falls on the corner of the reach.
static bool Stretch(pixman_image_t* image, const Overlay& overlay, const RECT& source, const RECT& reach)
{
    const Area &from = overlay.from, &to = overlay.to;
    const double stepX = double(from.width) / to.width, stepY = double(from.height) / to.height;
    const double x = double(from.x) - source.left + (double(reach.left) - to.x) * stepX;
    const double y = double(from.y) - source.top + (double(reach.top) - to.y) * stepY;
    const pixman_f_transform exact = { { { stepX, 0, x }, { 0, stepY, y }, { 0, 0, 1 } } };
    pixman_transform transform;
    if (!pixman_transform_from_pixman_f_transform(&transform, &exact))
        return false;
    pixman_image_set_transform(image, &transform);
    pixman_image_set_repeat(image, PIXMAN_REPEAT_PAD);
    if (stepX > 2 || stepY > 2)
        Average(image, stepX, stepY);
    else
        pixman_image_set_filter(image, PIXMAN_FILTER_BILINEAR, nullptr, 0);
    return true;
}

void Compose(const Overlay& overlay, uint32_t* pixels, const RECT& place)
{
    const RECT reach = overlay.Reach(place), part = SourceOf(overlay);
    const auto& [keys, opacity] = overlay.attributes;
    if (IsRectEmpty(&reach) || !(opacity > 0))
        return;
    const Pixmap keyed = keys ? WithoutKeys(overlay.picture, part, *keys) : Pixmap();
    const Image source = keys
        ? ImageOn(keyed.Row(0), part, keyed.width)
        : ImageOn(overlay.picture.Row(part.top) + part.left, part, overlay.picture.width);
    const Image target = ImageOn(pixels, place, place.right - place.left);
    const pixman_color_t veil = { .alpha = uint16_t(std::lround(std::min(opacity, 1.f) * 255) * 0x101) };
    const Image mask(opacity < 1 ? pixman_image_create_solid_fill(&veil) : nullptr);

    POINT start = {};
    if (overlay.from.width == overlay.to.width && overlay.from.height == overlay.to.height) {
        start = { reach.left - overlay.to.x + overlay.from.x - part.left,
            reach.top - overlay.to.y + overlay.from.y - part.top };
    } else if (!Stretch(source.get(), overlay, part, reach)) {
        return;
    }
    pixman_image_composite32(PIXMAN_OP_OVER, source.get(), mask.get(), target.get(), start.x, start.y, 0, 0,
        reach.left - place.left, reach.top - place.top, reach.right - reach.left, reach.bottom - reach.top);
}

}
