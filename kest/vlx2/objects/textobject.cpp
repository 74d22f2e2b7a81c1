#include "kest/vlx2/objects/objects.h"
#include "kest/vlx2/text/text.h"

#include <algorithm>

void VLXText::CopyFrom(const VLXText& other)
{
    if (this == &other)
        return;
    *this = other;
    position = other.position;
    scale = other.scale;
    angle = other.angle;
}

void VLXText::SetAll(const VLXpoint& point, int font, int pen, int size, double turn, int lateralAlignment,
    int verticalAlignment, bool isVertical, const char* text, bool isAlternate)
{
    anchor = point;
    fontIndex = font;
    SetColorIndex(pen);
    sizeClass = size;
    textAngle = turn;
    latAlign = lateralAlignment;
    vertAlign = verticalAlignment;
    vertical = isVertical;
    SetString(text);
    alternate = isAlternate;
}

void VLXText::DrawShape(const Placement& place) const
{
    if (!VLXisSizeClass(sizeClass))
        return;
    if (fontIndex != -1)
        VLXsetCurrentFont(fontIndex);
    const auto draw = vertical ? VLXtextVertical : alternate ? VLXtextAlternate : VLXtext;
    draw(place.TurnedFirst(anchor), sizeClass, place.angle + textAngle, VLXhorizontal(latAlign),
        VLXvertical(vertAlign), GetString());
}

// By the size class alone, whatever widths the glyphs have. A row counts a space behind its last character.
VLXrect VLXText::GetBounds() const
{
    if (!string || string->empty())
        return {};
    double width = 0, height = 0, space = 0;
    VLXgetFontSize(fontIndex == -1 ? 0 : fontIndex, sizeClass, &width, &height, &space);
    const double count = double(string->size());
    if (vertical)
        height = count * (height + space) - space;
    else
        width = count * (width + space);

    auto extent
        = [](int alignment, double size) { return alignment >= vlxLeft && alignment <= vlxRight ? size : 0; };
    const VLXpoint shift { -VLXalignmentShift(latAlign, width), -VLXalignmentShift(vertAlign, height) };
    auto corners = VLXcornersOf(VLXrect { 0, 0, extent(latAlign, width), extent(vertAlign, height) } + shift);
    VLXrotatePointArray(corners.data(), 4, textAngle);
    return VLXboundsOf(corners.data(), 4) + anchor;
}
