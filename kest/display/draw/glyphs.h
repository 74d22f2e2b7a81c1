// The metrics of the two fonts, whatever a font file says. tools/displayart paints the font files to fit.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

// In ems, from the pen on the baseline.
struct GlyphBox {
    float top, bottom, left, right;
};

// In texels of the font's image.
struct GlyphCell {
    float top, bottom, left, right;
};

struct GlyphTables {
    static constexpr int descent = 3; // texels of a cell below the baseline
    static constexpr int overhang = 2; // texels drawn below the cell, for the letters' tails

    int em; // texels
    std::array<bool, 256> defined;
    std::array<GlyphBox, 256> boxes;
    std::array<GlyphCell, 256> cells;
};

namespace glyphs {

// In the order in which their cells are placed.
inline constexpr std::string_view characters
    = " ABCDEFGHIJKLMNOPQRSTUVWXYZ1234567890abcdefghijmklnopqrstuvwxyz?.,!*:\"'/+-@#%()_°><";

constexpr GlyphTables Place(int cellHeight, const std::array<uint8_t, 83>& cellWidths)
{
    constexpr int margin = 6, gap = 7, lastColumn = 245;
    GlyphTables tables { .em = cellHeight - 1 };
    const float em = tables.em;
    float x = margin, y = margin;
    for (size_t i = 0; i < characters.size(); i++) {
        const uint8_t code = characters[i];
        const float width = cellWidths[i];
        if (x + width > lastColumn) {
            x = margin;
            y += cellHeight + gap;
        }
        tables.defined[code] = true;
        tables.boxes[code] = { (em - tables.descent) / em, -tables.descent / em, 0, (width - 1) / em };
        tables.cells[code] = { y + cellHeight, y, x, x + width };
        x += width + gap;
    }
    return tables;
}

inline constexpr GlyphTables regular = Place(20,
    {
        8, 14, 14, 14, 16, 13, 12, 16, 15, 9, 10, 14, // space, A to K
        12, 17, 15, 16, 12, 16, 14, 14, 13, 15, 14, 20, // L to W
        14, 13, 14, 13, 13, 13, 13, 13, 13, 13, 13, 13, // X to 9
        13, 12, 13, 11, 13, 12, 8, 13, 13, 7, 8, 19, // 0, a to j, m
        12, 7, 13, 13, 13, 13, 9, 11, 8, 13, 12, 17, // k to w
        12, 12, 11, 11, 8, 8, 8, 13, 10, 10, 6, 10, // x to /
        17, 10, 20, 17, 21, 10, 10, 13, 11, 17, 17, // + to <
    });

inline constexpr GlyphTables bold = Place(21,
    {
        7, 15, 15, 14, 16, 13, 13, 16, 16, 11, 11, 15, // space, A to K
        12, 19, 16, 16, 14, 16, 16, 14, 13, 16, 15, 22, // L to W
        15, 14, 13, 14, 14, 14, 14, 14, 14, 14, 14, 14, // X to 9
        14, 13, 14, 12, 14, 13, 9, 14, 14, 7, 8, 20, // 0, a to j, m
        13, 7, 14, 13, 14, 14, 10, 11, 9, 14, 13, 19, // k to w
        13, 13, 12, 12, 7, 7, 8, 14, 8, 11, 7, 13, // x to /
        17, 10, 19, 17, 25, 10, 10, 14, 11, 17, 17, // + to <
    });

}
