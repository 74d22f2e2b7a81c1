#include "tools/displayart/files.h"

#include <algorithm>

#include "kest/display/common/crc.h"
#include "kest/display/draw/fontfile.h"
#include "kest/display/draw/tiledimage.h"

static constexpr int side = Canvas::side;

static void Put(std::string& file, size_t offset, int bytes, uint32_t value)
{
    file.resize(std::max(file.size(), offset + bytes));
    for (int i = 0; i < bytes; i++)
        file[offset + i] = char(value >> 8 * i);
}

static void Append(std::string& file, int bytes, uint32_t value) { Put(file, file.size(), bytes, value); }

static uint32_t LuminanceAndAlpha(const Canvas& canvas, int row, int column)
{
    const uint32_t texel = canvas.At(row, column);
    return (texel & 0xFF00) | texel >> 24; // the display reads only the lower two of four bytes
}

static uint32_t Rgb565(const Canvas& canvas, int row, int column)
{
    const uint32_t texel = canvas.At(row, column);
    auto rounded = [&](int shift, int bits) {
        const int dropped = 8 - bits;
        return std::min(((texel >> shift & 0xFF) + (1 << dropped) / 2) >> dropped, (1u << bits) - 1);
    };
    return rounded(16, 5) << 11 | rounded(8, 6) << 5 | rounded(0, 5);
}

// ARGB, not premultiplied. A clear texel takes its neighbours' colour, or the filter would darken the edges.
static uint32_t PlainArgb(const Canvas& canvas, int row, int column)
{
    const uint32_t ownAlpha = canvas.At(row, column) >> 24;
    const int reach = ownAlpha ? 0 : 1;
    uint32_t alpha = 0, red = 0, green = 0, blue = 0;
    for (int v = std::max(row - reach, 0); v <= std::min(row + reach, side - 1); v++) {
        for (int u = std::max(column - reach, 0); u <= std::min(column + reach, side - 1); u++) {
            const uint32_t texel = canvas.At(v, u);
            alpha += texel >> 24;
            red += texel >> 16 & 0xFF;
            green += texel >> 8 & 0xFF;
            blue += texel & 0xFF;
        }
    }
    auto plain = [&](uint32_t sum) { return alpha ? std::min((sum * 255 + alpha / 2) / alpha, 255u) : 0; };
    return ownAlpha << 24 | plain(red) << 16 | plain(green) << 8 | plain(blue);
}

template <int pixelBytes>
static std::string Tiled(const Canvas& canvas, uint32_t wordAt(const Canvas&, int, int))
{
    std::string file;
    for (int row = 0; row < side; row++) {
        for (int column = 0; column < side; column++)
            Put(file, TiledImage<pixelBytes>::OffsetOf(row, column), pixelBytes, wordAt(canvas, row, column));
    }
    return file;
}

std::string TextureFile(const Canvas& canvas)
{
    if (canvas.image.kind == TextureImage::Rgb)
        return Tiled<2>(canvas, Rgb565);
    return Tiled<4>(canvas, canvas.image.kind == TextureImage::Rgba ? PlainArgb : LuminanceAndAlpha);
}

std::string FontFile(const Canvas& canvas)
{
    const GlyphTables& tables = *canvas.image.glyphs;
    std::string file(fontfile::magic);
    Put(file, fontfile::markAt, 4, fontfile::littleEndianMark);
    Put(file, fontfile::widthAt, 2, side);
    Put(file, fontfile::heightAt, 2, side);
    Put(file, fontfile::emAt, 2, tables.em);
    Put(file, fontfile::glyphCountAt, 2, glyphs::characters.size());
    for (const uint8_t code : glyphs::characters) { // glyphRecordSize bytes for each
        const GlyphCell& cell = tables.cells[code];
        Append(file, 2, code);
        Append(file, 1, cell.right - cell.left);
        Append(file, 1, cell.top - cell.bottom);
        Append(file, 1, 0); // left edge, from the pen
        Append(file, 1, -tables.descent); // lower edge, from the baseline
        Append(file, 2, 0);
        Append(file, 2, cell.left);
        Append(file, 2, cell.bottom);
    }
    for (int i = 0; i < side * side; i++)
        Append(file, 1, canvas.At(i / side, i % side) >> 24);
    Append(file, fontfile::checksumSize, CrcUpdate(0, file.data(), file.size()));
    return file;
}
