// What a state of a hotspot or an element, or a part of a slider, shows.
#pragma once

#include <string>
#include <string_view>
#include <windows.h>

struct VARE_PANEL;
struct VARE_BITMAPSET;
struct VARE_RECT;
struct VARE_ANIMATION;
class BitmapTable;

struct Picture {
    // 'B' bitmaps, 'R' rectangle, 'A' animation, 'I' sub-panel, 'H' filled, 'C' ellipse, 'D' the panel's own
    // background, 'N' nothing
    char kind = 'N';

    // What the kind refers to; null when the file names something that isn't there.
    VARE_BITMAPSET* bitmaps = nullptr;
    VARE_RECT* rect = nullptr;
    VARE_ANIMATION* animation = nullptr;
    VARE_PANEL* panel = nullptr;

    bool HasTarget() const { return bitmaps || rect || animation || panel; }
};

// From a field such as "@BMAP_012", "@RECT_003" or "@D".
Picture ReadPicture(std::string_view field, VARE_PANEL& panel);

// Back to the field.
std::string PictureField(const Picture& picture, const VARE_PANEL& panel, const BitmapTable& bitmaps);

// Bitmaps are drawn at a place, rectangles are moved by it; the other kinds are for their owner to draw.
void DrawPicture(const Picture& picture, POINT at, const VARE_PANEL& panel, HDC dc);
RECT PictureArea(const Picture& picture, POINT at);
