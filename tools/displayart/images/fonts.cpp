// Each glyph, fitted into the cell that the program's tables give it.
#include <algorithm>

#include "tools/displayart/images/images.h"

static constexpr double margin = 0.6; // texels: the glyph's rectangle ends sharply at the cell's edge

// The tables leave I and J the room of letters with serifs.
static Glyph GlyphFor(bool isBold, uint8_t code)
{
    if (code == 'I' || code == 'J')
        return GlyphOf(isBold ? Face::BoldSerifs : Face::RegularSerifs, code);
    return GlyphOf(isBold ? Face::Bold : Face::Regular, code);
}

// What hangs too low or stands too tall is squeezed; what lies between baseline and capitals' top stays.
static Path FitHeight(const Path& ink, double capHeight, double roomAbove)
{
    constexpr double lowest = margin / 2 - GlyphTables::descent - GlyphTables::overhang;
    const Edges bounds = ink.Bounds();
    const double below = bounds.bottom < lowest ? lowest / bounds.bottom : 1;
    const double highest = roomAbove - margin;
    const double above = bounds.top > highest ? (highest - capHeight) / (bounds.top - capHeight) : 1;
    return ink.Mapped([&](Point point) {
        if (point.y < 0)
            point.y *= below;
        else if (point.y > capHeight)
            point.y = capHeight + (point.y - capHeight) * above;
        return point;
    });
}

void DrawFont(Canvas& canvas)
{
    const GlyphTables& tables = *canvas.image.glyphs;
    const bool isBold = &canvas.image == &TahomaImage;
    const double capHeight = tables.em - 4; // texels
    const double stretch = isBold ? 1.08 : 1.04; // the tables' advances are generous

    for (const uint8_t code : glyphs::characters) {
        const GlyphCell& place = tables.cells[code];
        const Cell cell(canvas.image, place.left, place.right, place.bottom, place.top);
        const Glyph glyph = GlyphFor(isBold, code);
        const Edges bounds = glyph.outline.Bounds();

        // A cell is one texel wider and higher than the box that it is drawn in.
        const double evenScale = capHeight * cell.Width() / (cell.Width() - 1) * tables.em / cell.Height();
        const double room = cell.Width() - 2 * margin;
        const double scale = std::min(evenScale * stretch, room / std::max(bounds.Width(), 0.1f));
        const double slack = std::max(room - bounds.Width() * scale, 0.0) / 2;
        const double offCentre = std::clamp((bounds.CentreX() - glyph.advance / 2) * scale, -slack, slack);

        const Path ink = glyph.outline.Moved(-bounds.CentreX(), 0).Scaled(scale, capHeight);
        canvas.InTexels(cell).Fill(FitHeight(ink, capHeight, cell.Height() - tables.descent)
                                       .Moved(cell.Width() / 2 + offCentre, tables.descent));
    }
}
