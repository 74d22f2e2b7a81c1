// Small picture files, written as rows of letters: r, g, b, w and k (black) are colours, R is nearly red, and
// in a GIF a blank is transparent.
#pragma once

#include <string>
#include <vector>
#include <windows.h>

using Rows = std::vector<std::string>;

constexpr std::string_view colorLetters = "rgbwkR ";
constexpr COLORREF letterColors[8]
    = { RGB(255, 0, 0), RGB(0, 255, 0), RGB(0, 0, 255), RGB(255, 255, 255), RGB(0, 0, 0), RGB(245, 10, 10) };

constexpr COLORREF ColorOf(char letter) { return letterColors[colorLetters.find(letter)]; }

// What the screen or a context shows, in the same letters; '?' for any other colour.
inline Rows ReadLetters(POINT corner, SIZE size, const auto& colorAt)
{
    Rows rows(size.cy, std::string(size.cx, '?'));
    for (int y = 0; y < size.cy; y++) {
        for (int x = 0; x < size.cx; x++) {
            for (const char letter : colorLetters.substr(0, 6))
                rows[y][x] = colorAt(corner.x + x, corner.y + y) == ColorOf(letter) ? letter : rows[y][x];
        }
    }
    return rows;
}

inline std::string BmpFile(const Rows& rows)
{
    const LONG width = LONG(rows[0].size()), height = LONG(rows.size());
    const BITMAPFILEHEADER file = { .bfType = 0x4D42, .bfOffBits = sizeof file + sizeof(BITMAPINFOHEADER) };
    const BITMAPINFOHEADER header = { sizeof header, width, height, 1, 24 };
    std::string bytes(reinterpret_cast<const char*>(&file), sizeof file);
    bytes.append(reinterpret_cast<const char*>(&header), sizeof header);
    for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
        for (const char letter : *row) {
            const COLORREF color = ColorOf(letter);
            bytes += { char(GetBValue(color)), char(GetGValue(color)), char(GetRValue(color)) };
        }
        bytes.append(width % 4, '\0');
    }
    return bytes;
}

struct GifFrame {
    enum Disposal { stays = 1, isCleared, isTakenBack };

    Rows rows;
    Disposal disposal = stays;
    int left = 0, top = 0;
    bool isInterlaced = false; // the rows are given in the file's order
};

// As large as its first frame. Each pixel is a code of one byte: the table is cleared before they grow
// longer.
inline std::string GifFile(const std::vector<GifFrame>& frames)
{
    auto word = [](size_t value) { return std::string { char(value), char(value >> 8) }; };
    auto sizeOf = [&](const Rows& rows) { return word(rows[0].size()) + word(rows.size()); };
    std::string bytes = "GIF89a" + sizeOf(frames[0].rows) + std::string { char(0x82), 0, 0 };
    for (const COLORREF color : letterColors)
        bytes += { char(GetRValue(color)), char(GetGValue(color)), char(GetBValue(color)) };
    for (const GifFrame& frame : frames) {
        bytes += { '!', char(0xF9), 4, char(frame.disposal << 2 | 1), 0, 0, char(colorLetters.find(' ')), 0 };
        bytes += ',' + word(frame.left) + word(frame.top) + sizeOf(frame.rows);
        bytes += { char(frame.isInterlaced ? 0x40 : 0), 7 };
        for (const std::string& row : frame.rows) {
            bytes += { char(row.size() + 1), char(0x80) };
            for (const char letter : row)
                bytes += char(colorLetters.find(letter));
        }
        bytes += { 1, char(0x81), 0 };
    }
    return bytes + ';';
}
