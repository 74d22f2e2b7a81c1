#include "platform/gdi/systemicons.h"

#include <algorithm>
#include <winuser.h>

namespace Layer {

constexpr int size = 32, fineness = 4; // drawn larger, then averaged
constexpr COLORREF transparent = RGB(255, 0, 255), white = RGB(255, 255, 255);

class Drawing {
public:
    Drawing()
        : dc(CreateCompatibleDC(nullptr))
        , bitmap(CreateBitmap(size * fineness, size * fineness, 1, 32, nullptr))
        , previous(SelectObject(dc, bitmap))
    {
        Fill(transparent);
        PatBlt(dc, 0, 0, size * fineness, size * fineness, PATCOPY);
        SelectObject(dc, GetStockObject(NULL_PEN));
        SetBkMode(dc, TRANSPARENT);
    }

    ~Drawing()
    {
        SelectObject(dc, previous);
        DeleteObject(bitmap);
        SelectObject(dc, GetStockObject(WHITE_BRUSH));
        DeleteObject(brush);
        DeleteDC(dc);
    }

    void Disc(COLORREF color, int margin)
    {
        Fill(color);
        int low = margin * fineness, high = (size - margin) * fineness;
        Ellipse(dc, low, low, high + 1, high + 1);
    }

    void Shape(COLORREF color, std::initializer_list<POINT> corners)
    {
        Fill(color);
        std::vector<POINT> fine;
        for (POINT corner : corners)
            fine.push_back({ corner.x * fineness, corner.y * fineness });
        Polygon(dc, fine.data(), int(fine.size()));
    }

    void Letter(char letter, COLORREF color)
    {
        HFONT font = CreateFontA(-22 * fineness, 0, 0, 0, FW_BOLD, 0, 0, 0, 0, 0, 0, 0, 0, "Times New Roman");
        HGDIOBJ before = SelectObject(dc, font);
        SetTextColor(dc, color);
        SetTextAlign(dc, TA_CENTER | TA_BASELINE);
        TextOutA(dc, size * fineness / 2, 24 * fineness, &letter, 1);
        SelectObject(dc, before);
        DeleteObject(font);
    }

    // How much of a pixel was painted becomes its opacity.
    Sprite Finish() const
    {
        Sprite sprite = { size, size };
        for (int i = 0; i < size * size; i++) {
            uint32_t red = 0, green = 0, blue = 0, painted = 0;
            for (int k = 0; k < fineness * fineness; k++) {
                COLORREF color
                    = GetPixel(dc, i % size * fineness + k % fineness, i / size * fineness + k / fineness);
                if (color == transparent)
                    continue;
                red += GetRValue(color);
                green += GetGValue(color);
                blue += GetBValue(color);
                painted++;
            }
            uint32_t opacity = painted * 255 / (fineness * fineness);
            sprite.pixels.push_back(
                painted ? opacity << 24 | red / painted << 16 | green / painted << 8 | blue / painted : 0);
        }
        return sprite;
    }

private:
    void Fill(COLORREF color)
    {
        HBRUSH next = CreateSolidBrush(color);
        SelectObject(dc, next);
        DeleteObject(brush);
        brush = next;
    }

    HDC dc;
    HBITMAP bitmap;
    HGDIOBJ previous;
    HBRUSH brush = nullptr;
};

static void DrawWindow(Drawing& drawing)
{
    drawing.Shape(RGB(64, 64, 64), { { 3, 5 }, { 29, 5 }, { 29, 27 }, { 3, 27 } });
    drawing.Shape(RGB(10, 36, 106), { { 4, 6 }, { 28, 6 }, { 28, 11 }, { 4, 11 } });
    drawing.Shape(white, { { 4, 12 }, { 28, 12 }, { 28, 26 }, { 4, 26 } });
}

static void DrawStop(Drawing& drawing)
{
    drawing.Disc(RGB(128, 0, 0), 1);
    drawing.Disc(RGB(230, 20, 20), 2);
    drawing.Shape(white, { { 9, 12 }, { 12, 9 }, { 23, 20 }, { 20, 23 } });
    drawing.Shape(white, { { 20, 9 }, { 23, 12 }, { 12, 23 }, { 9, 20 } });
}

static void DrawWarning(Drawing& drawing)
{
    drawing.Shape(RGB(0, 0, 0), { { 16, 1 }, { 31, 29 }, { 1, 29 } });
    drawing.Shape(RGB(255, 220, 0), { { 16, 4 }, { 29, 28 }, { 3, 28 } });
    drawing.Letter('!', RGB(0, 0, 0));
}

static void DrawNote(Drawing& drawing, char letter)
{
    drawing.Disc(RGB(0, 0, 128), 1);
    drawing.Disc(white, 2);
    drawing.Letter(letter, RGB(0, 0, 200));
}

static bool Draw(Drawing& drawing, int number)
{
    switch (number) {
    case 32512:
        DrawWindow(drawing);
        return true;
    case 32513:
        DrawStop(drawing);
        return true;
    case 32514:
        DrawNote(drawing, '?');
        return true;
    case 32515:
        DrawWarning(drawing);
        return true;
    case 32516:
        DrawNote(drawing, 'i');
        return true;
    }
    return false;
}

static bool IsSystemCursor(int number)
{
    static constexpr int numbers[]
        = { 32512, 32513, 32514, 32515, 32642, 32643, 32644, 32645, 32646, 32648, 32649 };
    return std::ranges::count(numbers, number) > 0;
}

HICON MakeSystemIcon(int number, UINT kind)
{
    auto icon = std::make_shared<Icon>();
    if (kind == IMAGE_CURSOR) {
        if (!IsSystemCursor(number))
            return nullptr;
        icon->systemNumber = number;
    } else {
        Drawing drawing;
        if (!Draw(drawing, number))
            return nullptr;
        icon->sprite = drawing.Finish();
    }
    return HICON(AddGraphic(std::move(icon)));
}

}
