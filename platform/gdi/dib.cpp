#include "platform/gdi/dib.h"

#include <algorithm>
#include <bit>
#include <cstring>

namespace Layer {

static BITMAPINFOHEADER HeaderOf(const void* info)
{
    BITMAPINFOHEADER header;
    memcpy(&header, info, sizeof header); // in files it lies at odd places
    return header;
}

constexpr size_t maskBytes = 3 * sizeof(uint32_t);

// The masks follow the short header; longer ones hold them.
static size_t MaskBytes(const BITMAPINFOHEADER& header)
{
    return header.biCompression == BI_BITFIELDS && header.biSize == sizeof header ? maskBytes : 0;
}

static size_t ColorCount(const BITMAPINFOHEADER& header)
{
    if (header.biBitCount > 8)
        return 0;
    size_t most = size_t { 1 } << header.biBitCount;
    return header.biClrUsed ? std::min<size_t>(header.biClrUsed, most) : most;
}

static bool IsSound(const BITMAPINFOHEADER& header)
{
    constexpr int64_t mostPixels = 1 << 28;
    static constexpr struct {
        WORD bits;
        DWORD compression;
    } forms[] = { { 1, BI_RGB }, { 4, BI_RGB }, { 8, BI_RGB }, { 16, BI_RGB }, { 24, BI_RGB }, { 32, BI_RGB },
        { 4, BI_RLE4 }, { 8, BI_RLE8 }, { 16, BI_BITFIELDS }, { 32, BI_BITFIELDS } };
    bool isKnown = std::ranges::any_of(forms, [&](auto form) {
        return form.bits == header.biBitCount && form.compression == header.biCompression;
    });
    bool hasMasks = header.biSize == sizeof header || header.biSize >= sizeof header + maskBytes;
    int64_t rows = std::abs(int64_t { header.biHeight });
    return isKnown && header.biSize >= sizeof header && header.biSize < 1000 && header.biPlanes == 1
        && (hasMasks || header.biCompression != BI_BITFIELDS) && header.biWidth > 0 && rows > 0
        && header.biWidth * rows <= mostPixels;
}

size_t DibHeaderBytes(const void* info, size_t size)
{
    if (size < sizeof(BITMAPINFOHEADER))
        return 0;
    BITMAPINFOHEADER header = HeaderOf(info);
    if (!IsSound(header))
        return 0;
    // Entries beyond what the pixels can name are there all the same.
    size_t colors
        = header.biBitCount > 8 ? header.biClrUsed : std::max<size_t>(ColorCount(header), header.biClrUsed);
    size_t bytes = header.biSize + MaskBytes(header) + colors * sizeof(RGBQUAD);
    return bytes <= size ? bytes : 0;
}

std::vector<uint32_t> DibColors(const void* info, UINT usage, Palette* palette)
{
    BITMAPINFOHEADER header = HeaderOf(info);
    auto* entries = static_cast<const uint8_t*>(info) + header.biSize + MaskBytes(header);
    std::vector<uint32_t> colors(ColorCount(header));
    if (usage != DIB_PAL_COLORS) {
        for (uint32_t& color : colors) {
            memcpy(&color, entries, sizeof color);
            color &= 0xFFFFFF;
            entries += sizeof color;
        }
        return colors;
    }
    if (!palette)
        return colors;
    std::lock_guard guard(palette->lock);
    for (size_t i = 0; i < colors.size(); i++) {
        WORD index;
        memcpy(&index, entries + i * sizeof index, sizeof index);
        if (index >= palette->entries.size())
            continue;
        PALETTEENTRY entry = palette->entries[index];
        colors[i] = uint32_t(entry.peRed << 16 | entry.peGreen << 8 | entry.peBlue);
    }
    return colors;
}

// One colour part of a pixel, spread over eight bits.
static uint32_t Part(uint32_t pixel, uint32_t mask)
{
    if (!mask)
        return 0;
    int shift = std::countr_zero(mask);
    return uint32_t(uint64_t { (pixel & mask) >> shift } * 255 / (mask >> shift));
}

static void UnpackMasked(Dib& dib, const uint8_t* bits, int bytesPerPixel, const uint32_t (&masks)[3])
{
    int rowBytes = RowBytes(dib.width, bytesPerPixel * 8);
    for (int y = 0; y < dib.height; y++) {
        for (int x = 0; x < dib.width; x++) {
            uint32_t pixel = 0;
            memcpy(&pixel, bits + ptrdiff_t(y) * rowBytes + x * bytesPerPixel, size_t(bytesPerPixel));
            uint32_t color = Part(pixel, masks[0]) << 16 | Part(pixel, masks[1]) << 8 | Part(pixel, masks[2]);
            memcpy(&dib.unpacked[(size_t(y) * size_t(dib.width) + size_t(x)) * 4], &color, 4);
        }
    }
}

// Runs of equal pixels, between them pixels as they are; a zero length leads an escape. What lies beyond the
// picture or the data is left out.
static void UnpackRuns(Dib& dib, const uint8_t* at, const uint8_t* end, bool hasPairs)
{
    constexpr int endOfRow = 0, endOfPicture = 1, move = 2; // escapes
    int x = 0, y = 0;
    auto put = [&](int value) {
        if (x < dib.width && y < dib.height)
            dib.unpacked[size_t(y) * size_t(dib.rowBytes) + size_t(x)] = uint8_t(value);
        x++;
    };
    auto half = [](int pair, int i) { return i % 2 ? pair & 15 : pair >> 4; };
    while (end - at >= 2 && y < dib.height) {
        int count = *at++, value = *at++;
        if (count) {
            for (int i = 0; i < count; i++)
                put(hasPairs ? half(value, i) : value);
        } else if (value == endOfRow) {
            x = 0;
            y++;
        } else if (value == endOfPicture) {
            return;
        } else if (value == move) {
            if (end - at < 2)
                return;
            x += *at++;
            y += *at++;
        } else {
            int bytes = hasPairs ? (value + 1) / 2 : value;
            if (end - at < bytes)
                return;
            for (int i = 0; i < value; i++)
                put(hasPairs ? half(at[i / 2], i) : at[i]);
            at += std::min<ptrdiff_t>(bytes + bytes % 2, end - at);
        }
    }
}

static void MakeRoom(Dib& dib, int bitsPerPixel)
{
    dib.bitsPerPixel = bitsPerPixel;
    dib.rowBytes = RowBytes(dib.width, bitsPerPixel);
    dib.unpacked.resize(size_t(dib.rowBytes) * size_t(dib.height));
    dib.bits = dib.unpacked.data();
}

std::optional<Dib> OpenDib(const void* info, const DibBits& given, UINT usage, Palette* palette)
{
    if (!info || !given.bits || !DibHeaderBytes(info))
        return {};
    BITMAPINFOHEADER header = HeaderOf(info);
    auto* bits = static_cast<const uint8_t*>(given.bits);
    Dib dib;
    dib.width = header.biWidth;
    dib.height = std::min(given.lines, std::abs(header.biHeight));
    dib.isBottomUp = header.biHeight > 0;
    dib.colors = DibColors(info, usage, palette);
    if (header.biCompression == BI_RLE8 || header.biCompression == BI_RLE4) {
        size_t size = std::min<size_t>(given.size, header.biSizeImage ? header.biSizeImage : given.size);
        if (size == unknownSize)
            return {};
        MakeRoom(dib, 8);
        UnpackRuns(dib, bits, bits + size, header.biCompression == BI_RLE4);
    } else {
        int rowBytes = RowBytes(dib.width, header.biBitCount);
        if (given.size / size_t(rowBytes) < size_t(dib.height))
            return {};
        uint32_t masks[3] = { 0xFF0000, 0xFF00, 0xFF };
        if (header.biBitCount == 16)
            std::ranges::copy(std::initializer_list<uint32_t> { 0x7C00, 0x3E0, 0x1F }, masks);
        if (header.biCompression == BI_BITFIELDS)
            memcpy(masks, static_cast<const uint8_t*>(info) + sizeof header, sizeof masks);
        if (header.biBitCount == 16 || masks[0] != 0xFF0000 || masks[1] != 0xFF00 || masks[2] != 0xFF) {
            MakeRoom(dib, 32);
            UnpackMasked(dib, bits, header.biBitCount / 8, masks);
        } else {
            dib.bitsPerPixel = header.biBitCount;
            dib.rowBytes = rowBytes;
            dib.bits = const_cast<uint8_t*>(bits);
        }
    }
    if (dib.isBottomUp) {
        dib.bits += ptrdiff_t(dib.height - 1) * dib.rowBytes;
        dib.rowBytes = -dib.rowBytes;
    }
    return dib;
}

}
