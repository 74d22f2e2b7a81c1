// Pictures as text: a letter for each pixel, a line for each row.
#pragma once

#include "testpanels.h"

#include "kest/main/windows/vare/draw/paint.h"

struct Ink {
    char letter;
    COLORREF color;
};

constexpr Ink inks[] = { { '.', RGB(0, 0, 0) }, { 'w', RGB(255, 255, 255) }, { 'r', RGB(255, 0, 0) },
    { 'g', RGB(0, 255, 0) }, { 'b', RGB(0, 0, 255) }, { 'y', RGB(255, 255, 0) } };

inline COLORREF ColorOf(char letter)
{
    for (const Ink& ink : inks) {
        if (ink.letter == letter)
            return ink.color;
    }
    return RGB(1, 2, 3);
}

inline char LetterOf(COLORREF color)
{
    for (const Ink& ink : inks) {
        if (ink.color == color)
            return ink.letter;
    }
    return '?';
}

// A bitmap file with 24 bits a pixel.
inline std::string PictureFile(const std::vector<std::string>& rows)
{
    int width = int(rows[0].size()), height = int(rows.size());
    std::string file = BitmapFile(width, height, 0);
    size_t rowBytes = size_t(width * 3 + 3) & ~size_t { 3 }, pixels = file.size() - rowBytes * height;
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            COLORREF color = ColorOf(rows[height - 1 - y][x]);
            char* pixel = &file[pixels + y * rowBytes + x * 3];
            pixel[0] = char(GetBValue(color));
            pixel[1] = char(GetGValue(color));
            pixel[2] = char(GetRValue(color));
        }
    }
    return file;
}

// Memory to draw on.
class Sheet {
public:
    Sheet(int width, int height)
        : width(width)
        , height(height)
        , bitmap(CreateBitmap(width, height, 1, 32, nullptr))
        , old(SelectObject(dc, bitmap))
    {
        PatBlt(dc, 0, 0, width, height, BLACKNESS);
    }
    ~Sheet()
    {
        SelectObject(dc, old);
        DeleteObject(bitmap);
        DeleteDC(dc);
    }

    std::vector<std::string> Rows() const
    {
        std::vector<std::string> rows(height);
        for (int y = 0; y < height; y++) {
            for (int x = 0; x < width; x++)
                rows[y] += LetterOf(GetPixel(dc, x, y));
        }
        return rows;
    }

    int width, height;
    HDC dc = CreateCompatibleDC(nullptr);

private:
    HBITMAP bitmap;
    HGDIOBJ old;
};

inline std::vector<std::string> Drawn(const VARE_PANEL& panel, int width, int height)
{
    Sheet sheet(width, height);
    DrawPanel(panel, sheet.dc);
    return sheet.Rows();
}
