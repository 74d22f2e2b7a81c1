// Scales a picture in memory by bilinear interpolation.
#include "kest/components/warning.h"
#include "kest/main/windows/vare/bitmaps/scaled.h"
#include "kest/main/windows/vare/bitmaps/sets.h"

#include <algorithm>
#include <cstring>
#include <span>

constexpr int whole = 100'000; // one pixel in fixed-point coordinates

static size_t RowLength(int width, int bitCount) { return (size_t(width) * bitCount + 31) / 32 * 4; }

static std::span<const RGBQUAD> ColorsOf(const VARE_BITMAP& bitmap)
{
    return { reinterpret_cast<const RGBQUAD*>(bitmap.dib->Bytes().data() + sizeof(BITMAPINFOHEADER)),
        size_t(bitmap.colorCount) };
}

// Rows count from the top. Beyond the right and lower edges the last pixels repeat.
static RGBQUAD PixelOf(const VARE_BITMAP& bitmap, int x, int y)
{
    int bits = bitmap.bitCount, fromBottom = bitmap.height - 1 - std::min(y, bitmap.height - 1);
    size_t bit = size_t(std::min(x, bitmap.width - 1)) * bits;
    const BYTE* pixel = bitmap.Pixels() + fromBottom * RowLength(bitmap.width, bits) + bit / 8;
    if (bits == 24)
        return { pixel[0], pixel[1], pixel[2], 0 };
    if (bits == 16) {
        auto channel = [&](int shift) { return BYTE(((pixel[0] | pixel[1] << 8) >> shift & 31) * 255 / 31); };
        return { channel(0), channel(5), channel(10), 0 };
    }
    int index = *pixel >> (8 - bits - bit % 8) & ((1 << bits) - 1);
    return index < bitmap.colorCount ? ColorsOf(bitmap)[index] : RGBQUAD {};
}

static RGBQUAD Blend(RGBQUAD a, RGBQUAD b, int fraction)
{
    auto blend = [=](int from, int to) { return BYTE(from + (to - from) * fraction / whole); };
    return { blend(a.rgbBlue, b.rgbBlue), blend(a.rgbGreen, b.rgbGreen), blend(a.rgbRed, b.rgbRed), 0 };
}

// The place is in fixed-point coordinates.
static RGBQUAD Sample(const VARE_BITMAP& bitmap, int64_t across, int64_t down)
{
    int x = int(across / whole), y = int(down / whole);
    auto inRow = [&](int row) {
        return Blend(PixelOf(bitmap, x, row), PixelOf(bitmap, x + 1, row), int(across % whole));
    };
    return Blend(inRow(y), inRow(y + 1), int(down % whole));
}

static BYTE NearestIndex(std::span<const RGBQUAD> colors, RGBQUAD wanted)
{
    auto distance = [&](const RGBQUAD& color) {
        int red = color.rgbRed - wanted.rgbRed, green = color.rgbGreen - wanted.rgbGreen,
            blue = color.rgbBlue - wanted.rgbBlue;
        return red * red + green * green + blue * blue;
    };
    return BYTE(std::ranges::min_element(colors, {}, distance) - colors.begin());
}

static std::vector<BYTE> Blended(const VARE_BITMAP& from, const Box& part, int width, int height)
{
    std::span colors = ColorsOf(from);
    BITMAPINFOHEADER header { .biSize = sizeof header, .biWidth = width, .biHeight = height, .biPlanes = 1 };
    header.biBitCount = colors.empty() ? 24 : 8;
    header.biClrUsed = DWORD(colors.size());
    size_t rowLength = RowLength(width, header.biBitCount), firstRow = sizeof header + colors.size_bytes();
    std::vector<BYTE> dib(firstRow + rowLength * height);
    memcpy(dib.data(), &header, sizeof header);
    memcpy(dib.data() + sizeof header, colors.data(), colors.size_bytes());
    for (int y = 0; y < height; y++) {
        BYTE* row = dib.data() + firstRow + (height - 1 - y) * rowLength;
        for (int x = 0; x < width; x++) {
            RGBQUAD color = Sample(from, (int64_t(part.x) * width + int64_t(x) * part.width) * whole / width,
                (int64_t(part.y) * height + int64_t(y) * part.height) * whole / height);
            if (colors.empty())
                memcpy(row + 3 * x, &color, 3);
            else
                row[x] = NearestIndex(colors, color);
        }
    }
    return dib;
}

int IBISbmpScaleBitmapInMemory(
    int width, int height, int sourceX, int sourceY, int sourceWidth, int sourceHeight, VARE_BITMAPSET* set)
{
    const VARE_BITMAP& from = set->bitmap;
    auto isWithin
        = [](int start, int length, int all) { return start >= 0 && length > 0 && length <= all - start; };
    if (!from.CanBeDrawn() || !isWithin(sourceX, sourceWidth, from.width)
        || !isWithin(sourceY, sourceHeight, from.height))
        return 0;
    if (!CanBeCopiedIn({ width, height })) {
        ShowMessage("ERROR Message",
            "IBISbmpScaleBitmapInMemory(): Unable to allocate memory for the scaled bitmap data");
        return 0;
    }
    set->scaledCopy = { .name = from.name };
    IBISbmpReadInfo(
        &set->scaledCopy, Blended(from, { sourceX, sourceY, sourceWidth, sourceHeight }, width, height));
    set->scaledCopyX = set->scaledCopyY = 0; // it belongs to no scale of the panel
    return 1;
}
