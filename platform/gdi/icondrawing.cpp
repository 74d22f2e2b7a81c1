#include "platform/gdi/icondrawing.h"

namespace Layer {

constexpr int fineness = 4;
constexpr COLORREF transparent = RGB(255, 0, 255);

IconDrawing::IconDrawing()
    : dc(CreateCompatibleDC(nullptr))
    , bitmap(CreateBitmap(size * fineness, size * fineness, 1, 32, nullptr))
    , previous(SelectObject(dc, bitmap))
{
    Fill(transparent);
    PatBlt(dc, 0, 0, size * fineness, size * fineness, PATCOPY);
    SelectObject(dc, GetStockObject(NULL_PEN));
    SetBkMode(dc, TRANSPARENT);
}

IconDrawing::~IconDrawing()
{
    SelectObject(dc, previous);
    DeleteObject(bitmap);
    SelectObject(dc, GetStockObject(WHITE_BRUSH));
    DeleteObject(brush);
    DeleteDC(dc);
}

void IconDrawing::Disc(COLORREF color, int margin)
{
    Fill(color);
    int low = margin * fineness, high = (size - margin) * fineness;
    Ellipse(dc, low, low, high + 1, high + 1);
}

void IconDrawing::Shape(COLORREF color, std::initializer_list<POINT> corners)
{
    Fill(color);
    std::vector<POINT> fine;
    for (POINT corner : corners)
        fine.push_back({ corner.x * fineness, corner.y * fineness });
    Polygon(dc, fine.data(), int(fine.size()));
}

void IconDrawing::Letter(char letter, COLORREF color)
{
    constexpr int height = 22, baseline = 24;
    HFONT font = CreateFontA(-height * fineness, 0, 0, 0, FW_BOLD, 0, 0, 0, 0, 0, 0, 0, 0, "Times New Roman");
    HGDIOBJ before = SelectObject(dc, font);
    SetTextColor(dc, color);
    SetTextAlign(dc, TA_CENTER | TA_BASELINE);
    TextOutA(dc, size * fineness / 2, baseline * fineness, &letter, 1);
    SelectObject(dc, before);
    DeleteObject(font);
}

void IconDrawing::Box(COLORREF color, const RECT& rect)
{
    Shape(color,
        { { rect.left, rect.top }, { rect.right, rect.top }, { rect.right, rect.bottom },
            { rect.left, rect.bottom } });
}

Sprite IconDrawing::Finish(int side) const
{
    const int step = size * fineness / side;
    Sprite sprite = { side, side };
    for (int i = 0; i < side * side; i++) {
        uint32_t red = 0, green = 0, blue = 0, painted = 0;
        for (int k = 0; k < step * step; k++) {
            COLORREF color = GetPixel(dc, i % side * step + k % step, i / side * step + k / step);
            if (color == transparent)
                continue;
            red += GetRValue(color);
            green += GetGValue(color);
            blue += GetBValue(color);
            painted++;
        }
        uint32_t opacity = painted * 255 / (step * step);
        sprite.pixels.push_back(
            painted ? opacity << 24 | red / painted << 16 | green / painted << 8 | blue / painted : 0);
    }
    return sprite;
}

void IconDrawing::Fill(COLORREF color)
{
    HBRUSH next = CreateSolidBrush(color);
    SelectObject(dc, next);
    DeleteObject(brush);
    brush = next;
}

}
