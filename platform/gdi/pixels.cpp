#include "platform/gdi/pixels.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

namespace Layer {

void ReadRow(const Pixels& pixels, int x, int y, int count, uint32_t* values)
{
    const uint8_t* row = pixels.Row(y);
    switch (pixels.bitsPerPixel) {
    case 1:
        for (int i = 0; i < count; i++, x++)
            values[i] = row[x >> 3] >> (7 - (x & 7)) & 1;
        break;
    case 4:
        for (int i = 0; i < count; i++, x++)
            values[i] = row[x >> 1] >> (x & 1 ? 0 : 4) & 15;
        break;
    case 8:
        std::copy_n(row + x, count, values);
        break;
    case 24:
        row += 3 * x;
        for (int i = 0; i < count; i++, row += 3)
            values[i] = uint32_t(row[0] | row[1] << 8 | row[2] << 16);
        break;
    default:
        memcpy(values, row + 4 * x, size_t(count) * 4);
    }
}

void WriteRow(const Pixels& pixels, int x, int y, int count, const uint32_t* values)
{
    uint8_t* row = pixels.Row(y);
    switch (pixels.bitsPerPixel) {
    case 1:
        for (int i = 0; i < count; i++, x++) {
            uint8_t bit = uint8_t(0x80 >> (x & 7));
            row[x >> 3] = uint8_t(values[i] & 1 ? row[x >> 3] | bit : row[x >> 3] & ~bit);
        }
        break;
    case 4:
        for (int i = 0; i < count; i++, x++) {
            uint8_t value = uint8_t(values[i] & 15), &pair = row[x >> 1];
            pair = uint8_t(x & 1 ? (pair & 0xF0) | value : (pair & 0x0F) | value << 4);
        }
        break;
    case 8:
        std::copy_n(values, count, row + x);
        break;
    case 24:
        row += 3 * x;
        for (int i = 0; i < count; i++, row += 3) {
            row[0] = uint8_t(values[i]);
            row[1] = uint8_t(values[i] >> 8);
            row[2] = uint8_t(values[i] >> 16);
        }
        break;
    default:
        memcpy(row + 4 * x, values, size_t(count) * 4);
    }
}

uint32_t ColorOf(const Pixels& pixels, uint32_t value)
{
    if (!pixels.HasColorTable())
        return value & 0xFFFFFF;
    return value < pixels.colors.size() ? pixels.colors[value] : 0;
}

static int Distance(uint32_t one, uint32_t other)
{
    int sum = 0;
    for (int shift : { 0, 8, 16 }) {
        int difference = int(one >> shift & 0xFF) - int(other >> shift & 0xFF);
        sum += difference * difference;
    }
    return sum;
}

uint32_t ValueOf(const Pixels& pixels, uint32_t color)
{
    if (!pixels.HasColorTable())
        return color;
    auto nearest = std::ranges::min_element(
        pixels.colors, {}, [color](uint32_t candidate) { return Distance(color, candidate); });
    return uint32_t(nearest - pixels.colors.begin());
}

static constexpr uint32_t sixteenColors[] = { 0x000000, 0x800000, 0x008000, 0x808000, 0x000080, 0x800080,
    0x008080, 0xC0C0C0, 0x808080, 0xFF0000, 0x00FF00, 0xFFFF00, 0x0000FF, 0xFF00FF, 0x00FFFF, 0xFFFFFF };

std::vector<uint32_t> DefaultColors(int bitsPerPixel)
{
    if (bitsPerPixel == 1)
        return { 0, 0xFFFFFF };
    if (bitsPerPixel > 8)
        return {};
    std::vector<uint32_t> colors(std::begin(sixteenColors), std::end(sixteenColors));
    if (bitsPerPixel == 4)
        return colors;
    // Between the dark and the bright eight of them: a cube of 6 x 6 x 6, then greys.
    for (uint32_t i = 0; i < 216; i++)
        colors.insert(colors.end() - 8, (i / 36 * 51) << 16 | (i / 6 % 6 * 51) << 8 | i % 6 * 51);
    for (uint32_t i = 1; i <= 24; i++)
        colors.insert(colors.end() - 8, i * 10 * 0x010101);
    return colors;
}

}
