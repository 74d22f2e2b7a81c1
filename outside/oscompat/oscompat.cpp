// Darkens what has been drawn.
#include <algorithm>
#include <span>
#include <windows.h>

EXPORTED void DimDC(HDC dc, int x, int y, int width, int height, int percent)
{
    if (width <= 0 || height <= 0 || percent <= 0)
        return;
    BITMAPINFO info {};
    info.bmiHeader = { .biSize = sizeof info.bmiHeader, .biWidth = width, .biHeight = height };
    info.bmiHeader.biPlanes = 1;
    info.bmiHeader.biBitCount = 32;
    void* bits = nullptr;
    HBITMAP bitmap = CreateDIBSection(dc, &info, DIB_RGB_COLORS, &bits, nullptr, 0);
    if (!bitmap)
        return;
    HDC copy = CreateCompatibleDC(dc);
    HGDIOBJ previous = SelectObject(copy, bitmap);

    BitBlt(copy, 0, 0, width, height, dc, x, y, SRCCOPY);
    const int left = 100 - std::min(percent, 100);
    for (BYTE& channel : std::span(static_cast<BYTE*>(bits), size_t(width) * height * sizeof(RGBQUAD)))
        channel = BYTE((channel * left + 50) / 100);
    BitBlt(dc, x, y, width, height, copy, 0, 0, SRCCOPY);

    SelectObject(copy, previous);
    DeleteDC(copy);
    DeleteObject(bitmap);
}
