#include "vlxgdi/view.h"

#include <cstdlib>

static void DrawDib(
    const BITMAPINFO& info, const BYTE* rows, SIZE size, POINT at, double scaleX, double scaleY)
{
    HDC surface = DrawingSurface();
    const int width = VGDIround(size.cx * scaleX), height = VGDIround(size.cy * scaleY);
    if (scaleX == 1 && scaleY == 1) {
        SetDIBitsToDevice(
            surface, at.x, at.y, size.cx, size.cy, 0, 0, 0, size.cy, rows, &info, DIB_RGB_COLORS);
    } else {
        SetStretchBltMode(surface, COLORONCOLOR);
        StretchDIBits(
            surface, at.x, at.y, width, height, 0, 0, size.cx, size.cy, rows, &info, DIB_RGB_COLORS, SRCCOPY);
    }
    const View& view = *currentView;
    if (DimDC && (view.luminance != 1 || view.shownLuminance != 1))
        DimDC(surface, at.x, at.y, width, height, int(100 - view.luminance * 100 + 0.5));
}

// Null unless header, colours and rows are all in the block.
static const BYTE* RowsOf(const BITMAPINFO* info, size_t blockSize)
{
    if (!info || blockSize < sizeof info->bmiHeader)
        return nullptr;
    const BITMAPINFOHEADER& header = info->bmiHeader;
    const int bits = header.biBitCount;
    if (header.biSize < sizeof header || header.biCompression != BI_RGB || header.biWidth < 1
        || header.biHeight == INT32_MIN || bits < 1 || bits > 32)
        return nullptr;
    const uint64_t colors = bits > 8 ? 0 : header.biClrUsed ? header.biClrUsed : 1 << bits;
    const uint64_t start = header.biSize + colors * sizeof(RGBQUAD);
    const uint64_t rowSize = (uint64_t(header.biWidth) * bits + 31) / 32 * 4;
    if (start > blockSize || uint64_t(std::abs(header.biHeight)) > (blockSize - start) / rowSize)
        return nullptr;
    return reinterpret_cast<const BYTE*>(info) + start;
}

void VGDIdrawBitmapData(HGLOBAL packedDib, int x, int y, double scaleX, double scaleY)
{
    VGDIpolyFlush();
    if (!VGDIcheckView("VLXdrawBitmap") || !DrawingSurface())
        return;
    const auto* info = static_cast<const BITMAPINFO*>(GlobalLock(packedDib));
    if (const BYTE* rows = RowsOf(info, GlobalSize(packedDib))) {
        const SIZE size { info->bmiHeader.biWidth, std::abs(info->bmiHeader.biHeight) };
        DrawDib(*info, rows, size, { x, y }, scaleX, scaleY);
    }
    GlobalUnlock(packedDib);
}
