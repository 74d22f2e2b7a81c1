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

    // Row after row.
    std::vector<uint32_t> Untile() const
    {
        std::vector<uint32_t> pixels(side * side);
        for (int i = 0; i < side * side; i++) {
            const size_t offset = OffsetOf(i / side, i % side);
            for (int byte = 0; byte < pixelBytes; byte++)
                pixels[i] |= uint32_t(uint8_t(bytes[offset + byte])) << 8 * byte;
        }
        return pixels;
    }

private:
    std::string bytes;
};

using TiledImage32 = TiledImage<4>;
using TiledImage16 = TiledImage<2>;
