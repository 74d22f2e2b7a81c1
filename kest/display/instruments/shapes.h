// Strokes that many instruments share.
#pragma once

#include "kest/display/draw/cells.h"
#include "kest/display/draw/text.h"

#include <initializer_list>

struct Corner {
    float x, y;
};

// Of the given half width and half height, around the origin.
constexpr Edges Around(float halfWidth, float halfHeight)
{
    return { -halfWidth, halfWidth, -halfHeight, halfHeight };
}

void FillFan(GraphicsContext& context, std::initializer_list<Corner> corners); // three or more
void DrawPath(GraphicsContext& context, std::initializer_list<Corner> corners); // two or more
void DrawOutline(GraphicsContext& context, std::initializer_list<Corner> corners); // back to the first

// For a root context, whose colour it leaves red and whose line width it leaves 1.
void DrawFailureCross(GraphicsContext& context, const Edges& area);

// Which texels of a turned cell lie at which edge of the screen's rectangle.
struct Turned {
    float leftRow, rightRow, bottomColumn, topColumn;
};
void DrawTurned(
    GraphicsContext& context, const TextureImage* image, const Turned& texels, const Edges& screen);

// Where a sector's corners go.
struct SectorPlace {
    Corner startOuter, startInner, endOuter, endInner;
};
void DrawOn(GraphicsContext& context, const Sector& sector, const SectorPlace& place);

// Between two fractions of the way from start to end, along the straight edges.
Sector PartOf(const Sector& sector, float from, float to);
SectorPlace PartOf(const SectorPlace& place, float from, float to);

// Clips to an area of the context's present frame until the result goes. The frame must not be rotated.
[[nodiscard]] ClipScope ClipTo(GraphicsContext& context, const Edges& area);
// The same for an area of the screen, whatever the frame of this root context.
[[nodiscard]] ClipScope ClipToScreen(GraphicsContext& context, const Edges& area);

// In the regular font, whose size it sets; the text takes the colour of the context.
TextRenderer TextOn(GraphicsContext& context, float size, int align = TextRenderer::Left);

// A few characters by the rules of printf, without the heap.
class ShortText {
public:
    [[gnu::format(printf, 2, 3)]] explicit ShortText(const char* format, ...);
    operator const char*() const { return characters; }

private:
    char characters[32];
};
