#include "kest/lessons/engine/pictures.h"

#include "kest/components/print.h"
#include "kest/generic/include/text.h"
#include "kest/generic/include/toint32.h"
#include "kest/lessons/engine/engine.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/paths.h"

#include <cstring>
#include <numeric>

PhotoreadLibrary photoread;

void LoadedImage::Free()
{
    GlobalFree(dib);
    static_cast<YLPE_BitmapImage&>(*this) = {};
}

std::string YLPE_FileBaseName(const std::string& path)
{
    const std::string name = NameOf(path);
    return name.substr(0, name.rfind('.'));
}

static bool HasPalette(const YLPE_BitmapImage& image) { return image.bitsPerPixel <= 8; }

// Where the rows of pixels begin, from the start of the header.
static size_t RowsOffset(const BITMAPINFOHEADER& header, const YLPE_BitmapImage& image)
{
    const bool hasMasks = header.biCompression == BI_BITFIELDS && header.biSize == sizeof header;
    return size_t(header.biSize) + (image.colorCount + (hasMasks ? 3 : 0)) * sizeof(RGBQUAD);
}

static bool ReadInfo(YLPE_BitmapImage& image, BITMAPINFOHEADER& header, std::string_view file)
{
    if (!file.starts_with("BM") || file.size() < sizeof(BITMAPFILEHEADER) + sizeof header)
        return false;
    file.remove_prefix(sizeof(BITMAPFILEHEADER));
    memcpy(&header, file.data(), sizeof header);
    if (header.biSize < sizeof header || header.biWidth < 1 || header.biWidth > UINT16_MAX
        || header.biHeight < 1 || header.biHeight > UINT16_MAX)
        return false;
    image.width = uint16_t(header.biWidth);
    image.height = uint16_t(header.biHeight);
    image.bitsPerPixel = header.biBitCount;
    image.colorCount = !HasPalette(image) ? 0 : header.biClrUsed ? header.biClrUsed : 1 << header.biBitCount;
    image.imageSize = uint32_t(image.width + 7) / 8 * image.bitsPerPixel * image.height;
    if (image.colorCount > std::size(image.palette) || RowsOffset(header, image) > file.size())
        return false;
    for (uint32_t index = 0; index < image.colorCount; index++) {
        const char* entry = file.data() + header.biSize + index * sizeof(RGBQUAD);
        image.palette[index] = { uint8_t(entry[2]), uint8_t(entry[1]), uint8_t(entry[0]) };
    }
    return true;
}

static void NameImage(YLPE_BitmapImage& image, const std::string& path)
{
    SetText(image.name, YLPE_FileBaseName(path) + ".BMP");
}

bool YLPE_ReadBmpInfo(YLPE_BitmapImage& image, const std::string& path)
{
    NameImage(image, path);
    BITMAPINFOHEADER header;
    return ReadInfo(image, header, ReadLessonFile(MediaFile(path)).value_or(""));
}

static bool HasRuns(const BITMAPINFOHEADER& header)
{
    return header.biCompression == BI_RLE4 || header.biCompression == BI_RLE8;
}

static bool IsDrawable(const BITMAPINFOHEADER& header)
{
    constexpr int largestOfRuns = 8192; // pixels each way: a few compressed bytes can claim any size
    const int bits = header.biBitCount;
    if (HasRuns(header)) {
        return bits == (header.biCompression == BI_RLE4 ? 4 : 8)
            && std::max(header.biWidth, header.biHeight) <= largestOfRuns;
    }
    if (header.biCompression == BI_BITFIELDS)
        return bits == 16;
    return header.biCompression == BI_RGB
        && (bits == 1 || bits == 4 || bits == 8 || bits == 16 || bits == 24);
}

// Some programs leave room between the colours and the rows.
static size_t GapBefore(size_t rows, const BITMAPFILEHEADER& start, size_t rowsSize)
{
    const size_t gap = std::max<size_t>(start.bfOffBits, rows) - rows;
    return rows + gap + rowsSize <= start.bfSize ? gap : 0;
}

static bool LoadBitmapFile(const std::string& path, YLPE_BitmapImage& image)
{
    NameImage(image, path);
    const std::string file = ReadLessonFile(MediaFile(path)).value_or("");
    BITMAPINFOHEADER header;
    if (!ReadInfo(image, header, file) || !IsDrawable(header))
        return false;
    BITMAPFILEHEADER start;
    memcpy(&start, file.data(), sizeof start);
    const size_t rowSize = (size_t(image.width) * image.bitsPerPixel + 31) / 32 * 4;
    const size_t rowsSize = HasRuns(header) ? header.biSizeImage : rowSize * image.height;
    const size_t rowsOffset = RowsOffset(header, image), size = rowsOffset + rowsSize;
    if (rowsSize == 0 || start.bfSize > file.size() || sizeof start + size > start.bfSize)
        return false;
    image.dib = static_cast<BITMAPINFO*>(GlobalAlloc(GMEM_FIXED, size));
    if (!image.dib)
        return false;
    const char* const content = file.data() + sizeof start;
    const size_t gap = GapBefore(sizeof start + rowsOffset, start, rowsSize);
    memcpy(image.dib, content, rowsOffset);
    memcpy(reinterpret_cast<char*>(image.dib) + rowsOffset, content + rowsOffset + gap, rowsSize);
    return true;
}

// Turns the colour table into palette indices 0, 1, 2 ..., for DIB_PAL_COLORS. Done once, at loading:
// the simulation's thread and the editor's draw the same pictures of Pointer events.
static void IndexColors(YLPE_BitmapImage& image)
{
    WORD indexes[256];
    std::iota(std::begin(indexes), std::end(indexes), 0);
    char* table = reinterpret_cast<char*>(image.dib) + image.dib->bmiHeader.biSize;
    memcpy(table, indexes, image.colorCount * sizeof(WORD));
}

bool YLPE_LoadImageFile(std::string& path, LoadedImage& image)
{
    image.Free();
    if (!IsWebAddress(path))
        path = LowerCase(path);
    const std::string lower = LowerCase(path);
    const bool isJpeg = lower.find(".jpg") != path.npos || lower.ends_with(".jpeg");
    const bool isLoaded = isJpeg ? photoread.LoadJpegBitmap
            && photoread.LoadJpegBitmap(LocalLessonFile(MediaFile(path)).c_str(), &image)
                                 : LoadBitmapFile(path, image);
    if (isLoaded)
        IndexColors(image);
    else
        image.Free();
    return isLoaded;
}

bool LoadImageOrSay(std::string& path, LoadedImage& image)
{
    if (YLPE_LoadImageFile(path, image))
        return true;
    YLPE_ErrorBox(Printed("Can't load the file %s", path.c_str()));
    return false;
}

HPALETTE YLPE_RealizeImagePalette(HDC dc, const YLPE_BitmapImage& image, HPALETTE* previous)
{
    struct {
        WORD version = 0x300, count;
        PALETTEENTRY entries[256];
    } logical { .count = WORD(image.colorCount) };
    for (uint32_t index = 0; index < image.colorCount; index++) {
        const auto [red, green, blue] = image.palette[index];
        logical.entries[index] = { red, green, blue, 0 };
    }
    const HPALETTE palette = CreatePalette(reinterpret_cast<LOGPALETTE*>(&logical));
    if (palette) {
        *previous = SelectPalette(dc, palette, TRUE);
        RealizePalette(dc);
    }
    return palette;
}

static void ReportFailure(const char* routine)
{
    char reason[256] = "";
    if (const DWORD error = GetLastError()) {
        FormatMessageA(FORMAT_MESSAGE_FROM_SYSTEM, nullptr, error, 0, reason, sizeof reason, nullptr);
        YLPE_ErrorBox(Printed("%s(): %s", routine, reason));
    }
}

// The transfer gets the rows, and DIB_PAL_COLORS or DIB_RGB_COLORS.
template <typename Transfer>
static bool Draw(const char* routine, const YLPE_BitmapImage& image, HDC dc, const Transfer& transfer)
{
    if (!image.dib)
        return false;
    HPALETTE palette = nullptr, previous = nullptr;
    if (HasPalette(image) && !(palette = YLPE_RealizeImagePalette(dc, image, &previous))) {
        YLPE_ErrorBox("YLPE_DrawBitmap: Unable to realize palette");
        return false;
    }
    const char* rows = reinterpret_cast<char*>(image.dib) + RowsOffset(image.dib->bmiHeader, image);
    SetLastError(NO_ERROR);
    if (transfer(rows, palette ? DIB_PAL_COLORS : DIB_RGB_COLORS) <= 0)
        ReportFailure(routine);
    if (palette) {
        SelectPalette(dc, previous, TRUE);
        RealizePalette(dc);
        DeleteObject(palette);
    }
    return true;
}

static int Scaled(int length, float scale) { return ToInt32(length * scale + 0.5); }

SIZE ScaledSize(const YLPE_BitmapImage& image)
{
    const LessonScale scale = CurrentScale();
    return { Scaled(image.width, scale.x), Scaled(image.height, scale.y) };
}

bool YLPE_DrawBitmap(
    int x, int y, int width, int height, int xSrc, int ySrc, const YLPE_BitmapImage& image, HDC dc)
{
    if (const LessonScale scale = CurrentScale(); scale.x != 1 || scale.y != 1) {
        const int mode = SetStretchBltMode(dc, HALFTONE); // or lettering and thin lines fall apart
        const bool isDrawn = YLPE_StretchBitmap(x, y, Scaled(width, scale.x), Scaled(height, scale.y), xSrc,
            ySrc, width, height, image, dc, SRCCOPY);
        SetStretchBltMode(dc, mode);
        return isDrawn;
    }
    height = std::min<int>(height + std::min(y, 0), image.height);
    return Draw("YLPE_DrawBitmap", image, dc, [&](const void* rows, UINT colors) {
        return SetDIBitsToDevice(dc, x, std::max(y, 0), width, height, xSrc,
            image.height - std::max(ySrc, 0) - height, 0, image.height, rows, image.dib, colors);
    });
}

bool YLPE_StretchBitmap(int x, int y, int width, int height, int xSrc, int ySrc, int srcWidth, int srcHeight,
    const YLPE_BitmapImage& image, HDC dc, DWORD rop)
{
    return Draw("YLPE_StretchBitmap", image, dc, [&](const void* rows, UINT colors) {
        return StretchDIBits(dc, x, y, width, height, xSrc, image.height - ySrc - srcHeight, srcWidth,
            srcHeight, rows, image.dib, colors, rop);
    });
}
