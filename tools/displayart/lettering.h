// Texts as outlines. The faces are loaded by path, so that every machine draws the same texels.
#pragma once

#include <string_view>

#include "tools/displayart/path.h"

enum class Face { Regular, Bold, RegularSerifs, BoldSerifs }; // those with serifs are for I and J

struct Glyph {
    Path outline; // capitals are 1 high
    double advance;
};
Glyph GlyphOf(Face face, unsigned char character);

enum class Align { Left, Centre, Right };

struct Lettering {
    Face face;
    double capHeight;
    Align align = Align::Centre; // of the ink
    double widest = 1000; // a wider text is squeezed
    double stretch = 1;

    constexpr Lettering Aligned(Align to) const { return { face, capHeight, to, widest, stretch }; }
    constexpr Lettering Within(double width) const { return { face, capHeight, align, width, stretch }; }

    Path At(double x, double baseline, std::string_view text) const;
    Path Around(Point middle, std::string_view text) const
    {
        return At(middle.x, middle.y - capHeight / 2, text);
    }
};
