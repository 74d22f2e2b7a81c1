// Shows a view on its side or upside down, unscaled.
#include "vlxgdi/view.h"

#include <algorithm>

void ShowTurned(const VGDIview& view, HDC window, int angle)
{
    static std::vector<uint32_t> upright, turned; // rows from the top down
    const auto [surfaceWidth, surfaceHeight] = view.surfaceSize;
    BITMAPINFO info { DibHeader(surfaceWidth, -surfaceHeight, 32) };
    upright.resize(size_t(surfaceWidth) * surfaceHeight);
    if (!GetDIBits(view.surface, view.bitmap, 0, surfaceHeight, upright.data(), &info, DIB_RGB_COLORS))
        return;

    // Where the upper left pixel goes, and how far its neighbours to the right and below are from it.
    const int width = angle == 180 ? view.width : view.height,
              height = angle == 180 ? view.height : view.width;
    const ptrdiff_t count = ptrdiff_t(width) * height;
    const ptrdiff_t first = angle == 90 ? width - 1 : angle == 180 ? count - 1 : count - width;
    const ptrdiff_t right = angle == 90 ? width : angle == 180 ? -1 : -width;
    const ptrdiff_t below = angle == 90 ? -1 : angle == 180 ? -width : 1;
    turned.assign(count, 0);
    for (int row = 0; row < std::min(view.height, surfaceHeight); row++) {
        for (int column = 0; column < std::min(view.width, surfaceWidth); column++)
            turned[first + row * below + column * right] = upright[size_t(row) * surfaceWidth + column];
    }
    info = { DibHeader(width, -height, 32) };
    SetDIBitsToDevice(
        window, view.x, view.y, width, height, 0, 0, 0, height, turned.data(), &info, DIB_RGB_COLORS);
}
