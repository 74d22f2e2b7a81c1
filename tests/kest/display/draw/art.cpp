// What the widgets rely on in the generated files.
#include <gtest/gtest.h>

#include <openfile.h>
#include <utility>

#include "kest/display/draw/cells.h"
#include "kest/display/draw/fontfile.h"
#include "kest/display/draw/tiledimage.h"

static std::string FileOf(std::string_view name)
{
    return ReadWholeFile(PROGRAM_FOLDER "/data/display/" + std::string(name)).value();
}

// The lowest and the highest alpha of the texels that the area touches.
static std::pair<int, int> AlphasIn(const TextureImage& image, const Edges& area)
{
    const TiledImage32 file(FileOf(image.name));
    std::pair<int, int> range = { 255, 0 };
    for (int row = std::max(area.bottom, 0.0f); row < std::min(area.top, 256.0f); row++) {
        for (int column = std::max(area.left, 0.0f); column < std::min(area.right, 256.0f); column++) {
            const uint32_t texel = file.PixelAt(row, column);
            const int alpha = image.kind == TextureImage::Rgba ? texel >> 24 : texel & 0xFF;
            range = { std::min(range.first, alpha), std::max(range.second, alpha) };
        }
    }
    return range;
}

static Edges Grown(const Edges& area, float by)
{
    return { area.left - by, area.right + by, area.bottom - by, area.top + by };
}

TEST(Art, FillsAreSolidAndBlanksClearAsFarAsTheFilterReaches)
{
    EXPECT_EQ(AlphasIn(AdiImage, Grown(cells::fill, 0.5f)).first, 255);
    EXPECT_EQ(AlphasIn(TopHalfImage, cells::airspeedTrendBar).first, 255);
    for (const Cell& blank : { cells::blankRung, cells::noHint })
        EXPECT_EQ(AlphasIn(*blank.image, Grown(blank, 0.5f)).second, 0) << blank.image->name;
}

TEST(Art, NoInkCrossesAnEdgeThatCutsThroughAnotherPicture)
{
    using namespace cells;
    for (const Cell& cell : { viewCaption, shortAirDataLegend, deviationDot, sourceGpsH90, sourceDmeLeft,
             sourceDmeRight, turnDh, turnBaro, pushView, pushStd, sourceGps2, sourceVloc1, centredPointer }) {
        const Edges edges[] = { cell.Columns(cell.left, cell.left), cell.Columns(cell.right, cell.right),
            cell.Rows(cell.bottom, cell.bottom), cell.Rows(cell.top, cell.top) };
        for (const Edges& edge : edges)
            EXPECT_LT(AlphasIn(*cell.image, Grown(edge, 0.5f)).second, 128)
                << edge.left << "," << edge.bottom;
        EXPECT_GT(AlphasIn(*cell.image, cell).second, 200) << cell.left << "," << cell.bottom;
    }
}

TEST(Art, EveryGlyphHasItsInkInsideItsCell)
{
    for (const auto& [name, tables] :
        { std::pair(regularFontFile, &glyphs::regular), std::pair(boldFontFile, &glyphs::bold) }) {
        const std::string file = FileOf(name);
        std::string rest(ReadFontFile(file).value().coverage);
        for (const uint8_t code : glyphs::characters) {
            const GlyphCell& cell = tables->cells[code];
            int ink = 0;
            for (int row = cell.bottom - GlyphTables::overhang; row < cell.top; row++) {
                for (int column = cell.left; column < cell.right; column++)
                    ink += uint8_t(std::exchange(rest[row * 256 + column], 0));
            }
            EXPECT_EQ(ink > 4 * 255, code != ' ') << name << " " << code;
        }
        EXPECT_EQ(rest, std::string(256 * 256, 0)) << name;
    }
}
