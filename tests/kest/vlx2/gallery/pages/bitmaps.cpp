#include "kest/vlx2/instruments/bitmaps.h"
#include "tests/kest/vlx2/gallery/sheet.h"
#include "tests/temporaryfolder.h"

#include <openfile.h>

// Sky over ground, with a sun at the upper left.
std::string MakeBitmapFile(int bitsPerPixel)
{
    constexpr int width = 48, height = 32;
    const RGBQUAD palette[] = { { 205, 91, 22 }, { 0, 79, 157 }, { 0, 255, 255 } };
    const size_t paletteSize = bitsPerPixel == 8 ? sizeof palette : 0;
    std::string rows;
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            const int index = std::hypot(x - 10, y - 23) < 6 ? 2 : y < 8 + x / 6;
            const RGBQUAD color = palette[index];
            rows += paletteSize ? std::string { char(index) }
                                : std::string { char(color.rgbBlue), char(color.rgbGreen),
                                      char(std::min(color.rgbRed + 4 * x, 255)) };
            rows.append(bitsPerPixel == 32, 0);
        }
    }
    const BITMAPINFOHEADER info { sizeof info, width, height, 1, WORD(bitsPerPixel), BI_RGB, 0, 0, 0,
        DWORD(paletteSize / 4) };
    const DWORD start = sizeof(BITMAPFILEHEADER) + sizeof info + paletteSize;
    const BITMAPFILEHEADER header { 'B' | 'M' << 8, DWORD(start + rows.size()), 0, 0, start };
    auto bytes
        = [](const void* from, size_t size) { return std::string(static_cast<const char*>(from), size); };
    return bytes(&header, sizeof header) + bytes(&info, sizeof info) + bytes(palette, paletteSize) + rows;
}

// Two storms, strongest in their middle.
static void Sweep(double from, double to)
{
    for (double angle = from; angle <= to; angle++) {
        BYTE samples[512];
        for (int range = 0; range < 512; range++) {
            const VLXpoint at = VLXrotated({ 0, double(-range) }, -angle);
            const double distance
                = std::min(VLXdistance(at, { -140, -300 }), 1.6 * VLXdistance(at, { 210, -200 }));
            samples[range] = BYTE(std::max(1.0, 6 - distance / 32));
        }
        VLXcurrentTable().wxAddScan(angle, 1.2, samples);
    }
}

void DrawBitmapsPage(Sheet&)
{
    const TemporaryFolder folder;
    for (double y = 16; int bits : { 8, 24 }) {
        const std::string file = folder + "/" + std::to_string(bits) + ".bmp";
        ReplaceWholeFile(file, MakeBitmapFile(bits));
        VLXaddBitmap(file.c_str(), 0, 0);
        Caption({ 20, y }, (std::to_string(bits) + " BITS: PLAIN / STRETCHED / DIMMED").c_str());
        VLXdrawBitmapScaled(file.c_str(), 20, y + 26);
        VLXdrawBitmap(file.c_str(), 100, y + 26, 6, 2);
        VLXdrawBitmapSized(file.c_str(), 420, y + 26, 4, 4);
        VLXsetViewLum("sheet", 0.5);
        VLXdrawBitmapSized(file.c_str(), 640, y + 26, 4, 4);
        VLXsetViewLum("sheet", 1);
        y += 180;
    }

    const BYTE colors[8][4]
        = { {}, { 20, 30, 50 }, { 0, 200, 0 }, { 255, 255, 0 }, { 255, 0, 0 }, { 255, 0, 255 } };
    const VLXpoint left { 260, 700 }, right { 764, 700 };
    Caption({ 20, 420 }, "RADAR: WHILE IT SWEEPS / ALL ROUND AT HALF THE GAIN");
    Sweep(-60, 35);
    VLXcurrentTable().wxDisplay(&left, 240, 0, 1, colors[0]);
    Sweep(-90, 90);
    VLXcurrentTable().wxDisplay(&right, 240, 0, 0.5, colors[0]);
    for (const VLXpoint& centre : { left, right }) {
        VLXdashArc(centre, { 120, 120 }, 0, 180, 6);
        VLXarc(centre, { 240, 240 }, 0, 180);
    }
}
