// Reads bitmap (BMP) files, plain or enciphered in blocks of 8 bytes (TEA).
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <optional>
#include <string>
#include <string_view>
#include <vector>
#include <windows.h>

using BitmapKey = std::array<uint32_t, 4>;

// The key is an environment variable of 32 hexadecimal digits, so that every library of the program reads the
// same. Without it enciphered bitmaps are refused.
constexpr const char* bitmapKeySetting = "BITMAP_KEY";

inline std::optional<BitmapKey> ReadBitmapKey()
{
    char digits[40];
    if (GetEnvironmentVariableA(bitmapKeySetting, digits, sizeof digits) != 32)
        return {};
    BitmapKey key {};
    for (int i = 0; i < 32; i++) {
        const char* all = "0123456789abcdef0123456789ABCDEF";
        const char* digit = strchr(all, digits[i]);
        if (!digit)
            return {};
        key[i / 8] = key[i / 8] << 4 | uint32_t(digit - all) % 16;
    }
    return key;
}

inline void IBISteaDecipher(char* bytes, const BitmapKey& key)
{
    constexpr uint32_t step = 0x9E3779B9;
    uint32_t y, z;
    memcpy(&y, bytes, 4);
    memcpy(&z, bytes + 4, 4);
    for (uint32_t sum = step * 32; sum != 0; sum -= step) {
        z -= ((y << 4) + key[2]) ^ (y + sum) ^ ((y >> 5) + key[3]);
        y -= ((z << 4) + key[0]) ^ (z + sum) ^ ((z >> 5) + key[1]);
    }
    memcpy(bytes, &y, 4);
    memcpy(bytes + 4, &z, 4);
}

inline uint32_t NumberAt(std::string_view bytes, size_t position)
{
    uint32_t number = 0;
    if (position + sizeof number <= bytes.size())
        memcpy(&number, bytes.data() + position, sizeof number);
    return number;
}

// Deciphers a file where it has to. False when it is no bitmap, or when the key is missing or wrong.
inline bool IBISdecipherBitmap(std::string& file)
{
    if (file.starts_with("BM"))
        return true;
    std::optional<BitmapKey> key = ReadBitmapKey();
    if (!key || file.size() < 8)
        return false;
    IBISteaDecipher(file.data(), *key);
    if (!file.starts_with("BM"))
        return false;
    // The last 1 to 8 bytes are stored plain.
    size_t size = std::min<size_t>(NumberAt(file, offsetof(BITMAPFILEHEADER, bfSize)), file.size());
    for (size_t at = 8; at + 8 < size; at += 8)
        IBISteaDecipher(file.data() + at, *key);
    return true;
}

// Where the parts of a plain file lie.
struct BitmapParts {
    BITMAPINFOHEADER info {}; // as a bitmap in memory has it: 40 bytes, rows from the bottom up
    bool isTopDown = false; // the file's rows
    size_t colorsAt = 0, colorBytes = 0, pixelsAt = 0, rowBytes = 0;
};

// From a file's first bytes and its length. Nothing when something is missing or the kind isn't supported.
inline std::optional<BitmapParts> FindBitmapParts(std::string_view head, size_t fileSize)
{
    constexpr size_t fileHeader = sizeof(BITMAPFILEHEADER);
    BitmapParts parts;
    BITMAPINFOHEADER& info = parts.info;
    if (!head.starts_with("BM") || head.size() < fileHeader + sizeof info)
        return {};
    memcpy(&info, head.data() + fileHeader, sizeof info);
    parts.isTopDown = info.biHeight < 0;
    const int64_t height = std::abs(int64_t(info.biHeight));
    bool isKnown = info.biBitCount == 1 || info.biBitCount == 4 || info.biBitCount == 8
        || info.biBitCount == 16 || info.biBitCount == 24 || info.biBitCount == 32;
    if (!isKnown || info.biCompression != BI_RGB || info.biWidth < 1 || height < 1 || info.biWidth > INT16_MAX
        || height > INT16_MAX || info.biSize < sizeof info)
        return {};

    const uint32_t mostColors = info.biBitCount <= 8 ? 1u << info.biBitCount : 0;
    const uint32_t colors = info.biClrUsed && info.biBitCount <= 8 ? info.biClrUsed : mostColors;
    parts.colorsAt = fileHeader + info.biSize;
    parts.colorBytes = colors * sizeof(RGBQUAD);
    parts.rowBytes = (size_t(info.biWidth) * info.biBitCount + 31) / 32 * 4;
    parts.pixelsAt = std::max<size_t>(
        NumberAt(head, offsetof(BITMAPFILEHEADER, bfOffBits)), parts.colorsAt + parts.colorBytes);
    const size_t pixelBytes = parts.rowBytes * height;
    if (colors > mostColors || parts.pixelsAt > fileSize || pixelBytes > fileSize - parts.pixelsAt)
        return {};

    info.biSize = sizeof info;
    info.biHeight = LONG(height);
    info.biClrUsed = colors;
    info.biSizeImage = DWORD(pixelBytes);
    return parts;
}

// The bitmap of a plain file: a 40-byte info header, the colour table and the rows from the bottom up, all
// checked to be there. Empty when something is missing or the kind isn't supported.
inline std::vector<BYTE> AnyDibFromFile(std::string_view file)
{
    const std::optional<BitmapParts> parts = FindBitmapParts(file, file.size());
    if (!parts)
        return {};
    const BITMAPINFOHEADER& info = parts->info;
    std::vector<BYTE> dib;
    dib.reserve(sizeof info + parts->colorBytes + info.biSizeImage);
    auto append = [&](const void* part, size_t length) {
        const BYTE* bytes = static_cast<const BYTE*>(part);
        dib.insert(dib.end(), bytes, bytes + length);
    };
    append(&info, sizeof info);
    append(file.data() + parts->colorsAt, parts->colorBytes);
    const char* rows = file.data() + parts->pixelsAt;
    if (!parts->isTopDown) {
        append(rows, info.biSizeImage);
        return dib;
    }
    for (LONG row = info.biHeight - 1; row >= 0; row--)
        append(rows + row * parts->rowBytes, parts->rowBytes);
    return dib;
}

// Panels take neither 32 bits nor rows from the top down.
inline bool IsForPanels(const BitmapParts& parts) { return !parts.isTopDown && parts.info.biBitCount <= 24; }

inline std::vector<BYTE> DibFromFile(std::string_view file)
{
    const std::optional<BitmapParts> parts = FindBitmapParts(file, file.size());
    return parts && IsForPanels(*parts) ? AnyDibFromFile(file) : std::vector<BYTE>();
}
