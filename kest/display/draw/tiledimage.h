// The texture files: little-endian pixel words in tiles of 8 rows, each row of a tile 16 bytes.
#pragma once

#include <string>
#include <vector>

#include "kest/display/draw/images.h"

template <int pixelBytes> class TiledImage {
public:
    static constexpr int side = TextureImage::side;
    static constexpr size_t fileSize = side * side * pixelBytes;

    explicit TiledImage(std::string file)
        : bytes(std::move(file))
    {
        bytes.resize(fileSize);
    }

    static constexpr size_t OffsetOf(int row, int column)
    {
        constexpr int tileRows = 8, tileColumns = 16 / pixelBytes;
        const int tileStart
            = row / tileRows * tileRows * side + column / tileColumns * tileColumns * tileRows;
        return (tileStart + row % tileRows * tileColumns + column % tileColumns) * pixelBytes;
    }

    uint32_t PixelAt(int row, int column) const
    {
        const size_t offset = OffsetOf(row, column);
        uint32_t pixel = 0;
        for (int byte = 0; byte < pixelBytes; byte++)
            pixel |= uint32_t(uint8_t(bytes[offset + byte])) << 8 * byte;
        return pixel;
    }

private:
    std::string bytes;
};

using TiledImage32 = TiledImage<4>;
using TiledImage16 = TiledImage<2>;
