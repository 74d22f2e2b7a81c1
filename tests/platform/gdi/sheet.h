// A small bitmap to draw on, and to read back as text.
#pragma once

#include <string>
#include <windows.h>

class Sheet {
public:
    Sheet(int width, int height, int bitsPerPixel = 32)
        : width(width)
        , height(height)
        , dc(CreateCompatibleDC(nullptr))
        , bitmap(CreateBitmap(width, height, 1, UINT(bitsPerPixel), nullptr))
        , previous(SelectObject(dc, bitmap))
    {
    }
    ~Sheet()
    {
        SelectObject(dc, previous);
        DeleteDC(dc);
        DeleteObject(bitmap);
    }
    Sheet(const Sheet&) = delete;

    operator HDC() const { return dc; }

    // '.' black, '#' white, 'r' 'g' 'b' the pure colours, '?' anything else.
    std::string Show() const
    {
        std::string picture;
        for (int y = 0; y < height; y++) {
            for (int x = 0; x < width; x++)
                picture += Letter(GetPixel(dc, x, y));
            picture += '\n';
        }
        return picture;
    }

    const int width, height;
    const HDC dc;
    const HBITMAP bitmap;

private:
    static char Letter(COLORREF color)
    {
        switch (color) {
        case RGB(0, 0, 0):
            return '.';
        case RGB(255, 255, 255):
            return '#';
        case RGB(255, 0, 0):
            return 'r';
        case RGB(0, 255, 0):
            return 'g';
        case RGB(0, 0, 255):
            return 'b';
        }
        return '?';
    }

    const HGDIOBJ previous;
};

// Selects a new object into a context and deletes it at the end.
class Selected {
public:
    Selected(HDC dc, HGDIOBJ object)
        : dc(dc)
        , object(object)
        , previous(SelectObject(dc, object))
    {
    }
    ~Selected()
    {
        SelectObject(dc, previous);
        DeleteObject(object);
    }
    Selected(const Selected&) = delete;

private:
    HDC dc;
    HGDIOBJ object, previous;
};

constexpr COLORREF white = RGB(255, 255, 255), red = RGB(255, 0, 0), green = RGB(0, 255, 0),
                   blue = RGB(0, 0, 255);
