// Double buffering: the bitmap in which a part of a menu's window is drawn, before it is shown in one piece.
#pragma once

#include <cstdint>
#include <span>
#include <windows.h>

// In the menu's client coordinates. All four edges belong to it.
struct MenuRect {
    static MenuRect Of(const RECT& rect) { return { rect.left, rect.top, rect.right - 1, rect.bottom - 1 }; }

    int Width() const { return right - left + 1; }
    int Height() const { return bottom - top + 1; }
    bool IsEmpty() const { return right < left || bottom < top; }
    bool Contains(POINT point) const
    {
        return point.x >= left && point.x <= right && point.y >= top && point.y <= bottom;
    }
    MenuRect Inset(int by) const { return { left + by, top + by, right - by, bottom - by }; }
    bool operator==(const MenuRect&) const = default;

    int left = 0, top = 0, right = -1, bottom = -1;
};

class MenuCanvas {
public:
    explicit MenuCanvas(const MenuRect& part); // grey all over
    MenuCanvas(const MenuCanvas&) = delete;
    ~MenuCanvas();

    const MenuRect& Part() const { return part; }
    MenuRect Clipped(const MenuRect& rect) const;
    bool Meets(const MenuRect& rect) const { return !Clipped(rect).IsEmpty(); }

    // The pixels, as 0xRRGGBB, of one row of a rectangle that has been clipped.
    std::span<uint32_t> Row(const MenuRect& clipped, int y) const;
    void Fill(const MenuRect& rect, COLORREF color);
    void Repeat(const MenuRect& clipped, SIZE period); // the tile at its top left corner
    void ShowOn(HDC window) const;

    const HDC dc; // takes the menu's coordinates too

private:
    MenuRect part;
    HBITMAP picture = nullptr;
    uint32_t* pixels = nullptr;
};

struct Hsv {
    double hue, saturation, value; // degrees, -1 for a grey; 0 to 1; 0 to 1
};
struct Channels {
    double first, second, third; // 0 to 1
};
Hsv YLPE_RgbToHsv(const Channels& color);
Channels YLPE_HsvToRgb(const Hsv& color);

// Adds the amount to the brightness of each pixel.
void YLPE_ShadeRect(MenuCanvas& canvas, const MenuRect& rect, double amount);
