#include "platform/gdi/surface.h"

namespace Layer {

constexpr int64_t mostPixels = 1 << 28;

std::shared_ptr<Surface> MakeSurface(int width, int height, int bitsPerPixel)
{
    if (width <= 0 || height <= 0 || int64_t { width } * height > mostPixels)
        return nullptr;
    auto surface = std::make_shared<Surface>();
    surface->width = width;
    surface->height = height;
    surface->bitsPerPixel = bitsPerPixel;
    surface->rowBytes = RowBytes(width, bitsPerPixel);
    surface->storage.resize(size_t(surface->rowBytes) * size_t(height));
    surface->bits = surface->storage.data();
    surface->colors = DefaultColors(bitsPerPixel);
    return surface;
}

void KeepBottomUp(Surface& surface)
{
    surface.bits += ptrdiff_t(surface.height - 1) * surface.rowBytes;
    surface.rowBytes = -surface.rowBytes;
}

}
