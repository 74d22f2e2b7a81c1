// Icons from shapes on a grid of 32 x 32: drawn larger, then averaged.
#pragma once

#include <initializer_list>

#include "platform/gdi/pictures.h"

namespace Layer {

class IconDrawing {
public:
    static constexpr int size = 32;

    IconDrawing();
    ~IconDrawing();
    IconDrawing(const IconDrawing&) = delete;

    void Disc(COLORREF color, int margin);
    void Shape(COLORREF color, std::initializer_list<POINT> corners);
    void Box(COLORREF color, const RECT& rect);
    void Letter(char letter, COLORREF color);

    // How much of a pixel was painted becomes its opacity.
    Sprite Finish(int side = size) const;

private:
    void Fill(COLORREF color);

    HDC dc;
    HBITMAP bitmap;
    HGDIOBJ previous;
    HBRUSH brush = nullptr;
};

}
