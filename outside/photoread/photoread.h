// What photoread.dll exports, and the record of a picture that it shares with the lessons.
#pragma once

#include <cstdint>
#include <windows.h>

struct YLPE_BitmapImage {
    struct Color {
        uint8_t red, green, blue;
    };

    BITMAPINFO* dib = nullptr; // from GlobalAlloc: header, colour table, rows from the bottom up
    char name[255] = "";
    uint16_t width = 0, height = 0, bitsPerPixel = 0;
    uint32_t colorCount = 0; // 0 above 8 bits
    uint32_t imageSize = 0;
    Color palette[256] = {};
};

using LoadJpegBitmapFunction = int(const char* path, YLPE_BitmapImage* image); // 0 on failure
