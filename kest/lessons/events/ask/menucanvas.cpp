#include "kest/lessons/events/ask/menucanvas.h"

#include "kest/lessons/events/ask/menu.h"

#include <algorithm>

MenuCanvas::MenuCanvas(const MenuRect& wanted)
    : dc(CreateCompatibleDC(nullptr))
{
    const BITMAPINFO description
        = { { sizeof(BITMAPINFOHEADER), wanted.Width(), -wanted.Height(), 1, 32, BI_RGB } };
    void* bits = nullptr;
    if (wanted.IsEmpty()
        || !(picture = CreateDIBSection(dc, &description, DIB_RGB_COLORS, &bits, nullptr, 0)))
        return;
    part = wanted;
    pixels = static_cast<uint32_t*>(bits);
    SelectObject(dc, picture);
    SetViewportOrgEx(dc, -part.left, -part.top, nullptr);
    Fill(part, menuGrey);
}

MenuCanvas::~MenuCanvas()
{
    DeleteDC(dc);
    DeleteObject(picture);
}

MenuRect MenuCanvas::Clipped(const MenuRect& rect) const
{
    const MenuRect shared = { std::max(rect.left, part.left), std::max(rect.top, part.top),
        std::min(rect.right, part.right), std::min(rect.bottom, part.bottom) };
    return shared.IsEmpty() ? MenuRect() : shared;
}

std::span<uint32_t> MenuCanvas::Row(const MenuRect& clipped, int y) const
{
    return { pixels + size_t(y - part.top) * part.Width() + (clipped.left - part.left),
        size_t(clipped.Width()) };
}

void MenuCanvas::Fill(const MenuRect& rect, COLORREF color)
{
    const uint32_t pixel = GetRValue(color) << 16 | GetGValue(color) << 8 | GetBValue(color);
    const MenuRect clipped = Clipped(rect);
    for (int y = clipped.top; y <= clipped.bottom; y++)
        std::ranges::fill(Row(clipped, y), pixel);
}

void MenuCanvas::Repeat(const MenuRect& clipped, SIZE period)
{
    for (int y = clipped.top; y <= clipped.bottom; y++) {
        const std::span<uint32_t> row = Row(clipped, y);
        if (y - period.cy >= clipped.top) {
            std::ranges::copy(Row(clipped, y - period.cy), row.begin());
            continue;
        }
        for (size_t x = period.cx; x < row.size(); x++)
            row[x] = row[x - period.cx];
    }
}

void MenuCanvas::ShowOn(HDC window) const
{
    BitBlt(window, part.left, part.top, part.Width(), part.Height(), dc, part.left, part.top, SRCCOPY);
}

Hsv YLPE_RgbToHsv(const Channels& color)
{
    const auto [first, second, third] = color;
    const double largest = std::max({ first, second, third });
    const double spread = largest - std::min({ first, second, third });
    if (spread == 0)
        return { -1, 0, largest };
    const double sector = first == largest ? (second - third) / spread
        : second == largest                ? 2 + (third - first) / spread
                                           : 4 + (first - second) / spread;
    return { sector * 60 + (sector < 0 ? 360 : 0), spread / largest, largest };
}

Channels YLPE_HsvToRgb(const Hsv& color)
{
    const auto [hue, saturation, value] = color;
    if (hue < 0)
        return { value, value, value };
    const int sector = int(hue / 60);
    const double within = hue / 60 - sector, least = value * (1 - saturation);
    const double falling = value * (1 - saturation * within),
                 rising = value * (1 - saturation * (1 - within));
    const Channels sectors[] = {
        { value, rising, least },
        { falling, value, least },
        { least, value, rising },
        { least, falling, value },
        { rising, least, value },
        { value, least, falling },
    };
    return sectors[sector % 6];
}

static uint32_t Shaded(uint32_t pixel, double amount)
{
    auto channel = [&](int shift) { return (pixel >> shift & 255) / 255.0; };
    auto byte = [](double share, int shift) { return uint32_t(share * 255 + 0.5) << shift; };
    Hsv color = YLPE_RgbToHsv({ channel(0), channel(8), channel(16) });
    color.value = std::clamp(color.value + amount, 0.0, 1.0);
    const auto [first, second, third] = YLPE_HsvToRgb(color);
    return byte(first, 0) | byte(second, 8) | byte(third, 16);
}

// A run of equal pixels is worked out once.
void YLPE_ShadeRect(MenuCanvas& canvas, const MenuRect& rect, double amount)
{
    const MenuRect clipped = canvas.Clipped(rect);
    if (clipped.IsEmpty() || GetDeviceCaps(canvas.dc, BITSPIXEL) <= 8)
        return;
    uint32_t last = 0, shaded = Shaded(last, amount);
    for (int y = clipped.top; y <= clipped.bottom; y++) {
        for (uint32_t& pixel : canvas.Row(clipped, y)) {
            if (pixel != last)
                shaded = Shaded(last = pixel, amount);
            pixel = shaded;
        }
    }
}
