// Copies of pixels from any depth to any other, at any size.
#pragma once

#include "platform/gdi/canvas.h"

namespace Layer {

struct CopySource {
    const Pixels& pixels;
    COLORREF backColor = RGB(255, 255, 255); // what becomes 1 in a black-and-white target
    bool isDib = false; // with a colour table of its own, also when black and white
};

// A position and how far it goes from there, to the left or upwards when negative.
struct Area {
    int x, y, width, height;
};

// Both in surface coordinates. Pixels that the source doesn't have stay as they are.
void CopyPixels(Canvas& canvas, const Area& to, const CopySource& source, const Area& from, int operation);

}
