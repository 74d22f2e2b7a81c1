#include "platform/gdi/pictures.h"

#include <algorithm>
#include <cstring>
#include <png.h>

#include "platform/gdi/dib.h"

namespace Layer {

template <typename Type> static std::optional<Type> ReadAt(std::span<const uint8_t> data, size_t offset)
{
    Type value;
    if (offset > data.size() || data.size() - offset < sizeof value)
        return {};
    memcpy(&value, data.data() + offset, sizeof value);
    return value;
}

static std::span<const uint8_t> From(std::span<const uint8_t> data, size_t offset)
{
    return data.subspan(std::min(offset, data.size()));
}

static bool IsPng(std::span<const uint8_t> data)
{
    static constexpr uint8_t signature[] = { 0x89, 'P', 'N', 'G', '\r', '\n', 0x1A, '\n' };
    return data.size() > sizeof signature && std::ranges::equal(data.first(sizeof signature), signature);
}

static std::optional<Sprite> ReadPng(std::span<const uint8_t> data)
{
    constexpr uint32_t longest = 1 << 14;
    png_image image = { .version = PNG_IMAGE_VERSION };
    if (!png_image_begin_read_from_memory(&image, data.data(), data.size()))
        return {};
    Sprite sprite = { int(image.width), int(image.height) };
    image.format = PNG_FORMAT_BGRA;
    bool isRead = image.width <= longest && image.height <= longest;
    if (isRead) {
        sprite.pixels.resize(size_t { image.width } * image.height);
        isRead = png_image_finish_read(&image, nullptr, sprite.pixels.data(), 0, nullptr);
    }
    png_image_free(&image);
    return isRead ? std::optional(std::move(sprite)) : std::nullopt;
}

static std::optional<Dib> ReadBmp(std::span<const uint8_t> data)
{
    auto file = ReadAt<BITMAPFILEHEADER>(data, 0);
    if (!file || file->bfType != 0x4D42) // "BM"
        return {};
    auto info = From(data, sizeof *file), bits = From(data, file->bfOffBits);
    if (!DibHeaderBytes(info.data(), info.size()))
        return {};
    return OpenDib(info.data(), { bits.data(), bits.size() });
}

std::shared_ptr<Surface> ReadBitmapPicture(std::span<const uint8_t> file)
{
    if (IsPng(file)) {
        auto sprite = ReadPng(file);
        auto surface = sprite ? MakeSurface(sprite->width, sprite->height, 32) : nullptr;
        if (surface)
            memcpy(surface->bits, sprite->pixels.data(), surface->storage.size());
        return surface;
    }
    auto dib = ReadBmp(file);
    auto surface = dib ? MakeSurface(dib->width, dib->height, dib->bitsPerPixel) : nullptr;
    if (!surface)
        return nullptr;
    if (dib->HasColorTable())
        surface->colors = dib->colors;
    for (int y = 0; y < dib->height; y++)
        memcpy(surface->Row(y), dib->Row(y), size_t(RowBytes(dib->width, dib->bitsPerPixel, 1)));
    return surface;
}

static Sprite SpriteOf(const Dib& dib)
{
    Sprite sprite = { dib.width, dib.height };
    sprite.pixels.resize(size_t(dib.width) * size_t(dib.height));
    for (int y = 0; y < dib.height; y++) {
        uint32_t* row = &sprite.pixels[size_t(y) * size_t(dib.width)];
        ReadRow(dib, 0, y, dib.width, row);
        for (int x = 0; x < dib.width; x++) {
            if (dib.bitsPerPixel != 32)
                row[x] = ColorOf(dib, row[x]) | 0xFF000000;
        }
    }
    return sprite;
}

// A picture of an ICO file: a DIB whose height counts twice, for a black-and-white mask follows its colours.
static std::optional<Sprite> ReadMaskedDib(std::span<const uint8_t> data)
{
    auto header = ReadAt<BITMAPINFOHEADER>(data, 0);
    size_t headerBytes = header ? DibHeaderBytes(data.data(), data.size()) : 0;
    if (!headerBytes || header->biHeight < 2 || header->biCompression != BI_RGB)
        return {};
    int width = header->biWidth, height = header->biHeight / 2;
    auto bits = From(data, headerBytes);
    auto dib = OpenDib(data.data(), { bits.data(), bits.size(), height });
    if (!dib)
        return {};
    Sprite sprite = SpriteOf(*dib);
    bool hasAlpha = std::ranges::any_of(sprite.pixels, [](uint32_t pixel) { return pixel >> 24; });
    if (dib->bitsPerPixel == 32 && hasAlpha)
        return sprite;

    Pixels mask = { width, height, 1, -RowBytes(width, 1) };
    auto maskBits = From(bits, size_t(RowBytes(width, header->biBitCount)) * size_t(height));
    if (maskBits.size() < size_t(RowBytes(width, 1)) * size_t(height))
        return {};
    mask.bits = const_cast<uint8_t*>(maskBits.data()) + ptrdiff_t(RowBytes(width, 1)) * (height - 1);
    std::vector<uint32_t> hidden(static_cast<size_t>(width));
    for (int y = 0; y < height; y++) {
        ReadRow(mask, 0, y, width, hidden.data());
        for (int x = 0; x < width; x++) {
            uint32_t& pixel = sprite.pixels[size_t(y) * size_t(width) + size_t(x)];
            pixel = hidden[size_t(x)] ? 0 : pixel | 0xFF000000;
        }
    }
    return sprite;
}

constexpr WORD icons = 1, cursors = 2; // types

struct __attribute__((packed)) IconDirectory {
    WORD reserved, type, count;
};

struct __attribute__((packed)) IconEntry {
    BYTE width, height, colors, reserved; // 0 means 256
    WORD hotSpotX, hotSpotY; // of a cursor
    DWORD bytes, offset;
};

static std::optional<Sprite> ReadIconFile(std::span<const uint8_t> data, int wantedWidth)
{
    auto directory = ReadAt<IconDirectory>(data, 0);
    if (!directory || directory->reserved || directory->type < icons || directory->type > cursors)
        return {};
    std::optional<IconEntry> best;
    auto distance
        = [&](const IconEntry& entry) { return std::abs((entry.width ? entry.width : 256) - wantedWidth); };
    for (int i = 0; i < directory->count; i++) {
        auto entry = ReadAt<IconEntry>(data, sizeof *directory + size_t(i) * sizeof(IconEntry));
        if (!entry)
            return {};
        if (!best || distance(*entry) < distance(*best))
            best = entry;
    }
    if (!best)
        return {};
    auto picture = From(data, best->offset);
    auto sprite = IsPng(picture) ? ReadPng(picture) : ReadMaskedDib(picture);
    if (sprite && directory->type == cursors)
        sprite->hotSpot = { best->hotSpotX, best->hotSpotY };
    return sprite;
}

std::optional<Sprite> ReadSprite(std::span<const uint8_t> file, int wantedWidth)
{
    if (IsPng(file))
        return ReadPng(file);
    if (auto dib = ReadBmp(file)) {
        Sprite sprite = SpriteOf(*dib);
        for (uint32_t& pixel : sprite.pixels)
            pixel |= 0xFF000000;
        return sprite;
    }
    return ReadIconFile(file, wantedWidth);
}

}
