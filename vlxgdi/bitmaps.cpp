#include "kest/generic/include/bmpcodec.h"
#include "vlxgdi/view.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <openfile.h>

struct VGDIbitmap {
    std::string fileName;
    SIZE size {}; // of the piece that is drawn, from its lower left corner
    std::vector<BYTE> dib; // empty until it is loaded
};

static std::map<std::string, VGDIbitmap, std::less<>> bitmaps;

BITMAPINFOHEADER DibHeader(int width, int height, WORD bitsPerPixel)
{
    return { .biSize = sizeof(BITMAPINFOHEADER),
        .biWidth = width,
        .biHeight = height,
        .biPlanes = 1,
        .biBitCount = bitsPerPixel };
}

void FreeBitmaps() { bitmaps.clear(); }

int VGDIaddBitmap(const char* name) { return name && !bitmaps.try_emplace(name).second; }

static std::optional<std::string> VGDIreadBmpFile(const std::string& file)
{
    std::optional<std::string> bytes = ReadWholeFile(file);
    std::string fault;
    if (!bytes)
        fault = "Unable to open the file " + file + ". The file does not exist.";
    else if (!IBISdecipherBitmap(*bytes)) // unreadable: no size to allocate
        fault = "Cannot Allocate Memory for the bitmap.";
    else if (NumberAt(*bytes, offsetof(BITMAPFILEHEADER, bfSize)) > bytes->size())
        fault = "Cannot Fill Memory for the bitmap data.";
    if (fault.empty())
        return bytes;
    MessageBoxA(nullptr, fault.c_str(), "TorvaneLoadBitmap Error!", MB_OK);
    return {};
}

// Empty when the user has been told why not.
static std::vector<BYTE> VGDIreadBitmapFile(const char* file)
{
    if (!file || !*file) {
        MessageBoxA(nullptr, "No Filename Specified", "VLX ERROR!", MB_OK);
        return {};
    }
    const std::optional<std::string> bytes = VGDIreadBmpFile(file);
    if (!bytes)
        return {};
    std::vector<BYTE> dib = AnyDibFromFile(*bytes);
    if (dib.empty())
        MessageBoxA(nullptr, "Cannot Allocate Memory", "VLX ERROR!", MB_OK);
    return dib;
}

static const BITMAPINFO* InfoOf(const VGDIbitmap& bitmap)
{
    return reinterpret_cast<const BITMAPINFO*>(bitmap.dib.data());
}

int VGDIloadBitmap(const char* name, const char* file, double maxWidth, double maxHeight)
{
    if (!name || !bitmaps.contains(name))
        return 0;
    std::vector<BYTE> dib = VGDIreadBitmapFile(file);
    if (dib.empty()) {
        bitmaps.erase(name);
        return 0;
    }
    VGDIbitmap& bitmap = bitmaps[name] = { file, {}, std::move(dib) };
    const bool isLimited = maxWidth != 0 || maxHeight != 0;
    auto limited = [&](LONG whole, double limit) {
        return isLimited && limit < whole ? std::max(ToInt32(limit), 0) : whole;
    };
    const BITMAPINFOHEADER& header = InfoOf(bitmap)->bmiHeader;
    bitmap.size = { limited(header.biWidth, maxWidth), limited(header.biHeight, maxHeight) };
    return 1;
}

static void DrawDib(
    const BITMAPINFO& info, const BYTE* rows, SIZE size, POINT at, double scaleX, double scaleY)
{
    HDC surface = DrawingSurface();
    const int width = VGDIround(size.cx * scaleX), height = VGDIround(size.cy * scaleY);
    if (scaleX == 1 && scaleY == 1) {
        SetDIBitsToDevice(
            surface, at.x, at.y, size.cx, size.cy, 0, 0, 0, size.cy, rows, &info, DIB_RGB_COLORS);
    } else {
        SetStretchBltMode(surface, COLORONCOLOR);
        StretchDIBits(
            surface, at.x, at.y, width, height, 0, 0, size.cx, size.cy, rows, &info, DIB_RGB_COLORS, SRCCOPY);
    }
    const VGDIview& view = *currentView;
    if (DimDC && (view.luminance != 1 || view.shownLuminance != 1))
        DimDC(surface, at.x, at.y, width, height, int(100 - view.luminance * 100 + 0.5));
}

// Null unless header, colours and rows are all in the block.
static const BYTE* RowsOf(const BITMAPINFO* info, size_t blockSize)
{
    if (!info || blockSize < sizeof info->bmiHeader)
        return nullptr;
    const BITMAPINFOHEADER& header = info->bmiHeader;
    const int bits = header.biBitCount;
    if (header.biSize < sizeof header || header.biCompression != BI_RGB || header.biWidth < 1
        || header.biHeight == INT32_MIN || bits < 1 || bits > 32)
        return nullptr;
    const uint64_t colors = bits > 8 ? 0 : header.biClrUsed ? header.biClrUsed : 1 << bits;
    const uint64_t start = header.biSize + colors * sizeof(RGBQUAD);
    const uint64_t rowSize = (uint64_t(header.biWidth) * bits + 31) / 32 * 4;
    if (start > blockSize || uint64_t(std::abs(header.biHeight)) > (blockSize - start) / rowSize)
        return nullptr;
    return reinterpret_cast<const BYTE*>(info) + start;
}

void VGDIdrawBitmap(const char* name, int x, int y, double scaleX, double scaleY)
{
    VGDIpolyFlush();
    const auto found = name ? bitmaps.find(name) : bitmaps.end();
    if (!VGDIcheckView("VLXdrawBitmap") || !DrawingSurface() || found == bitmaps.end())
        return;
    const VGDIbitmap& bitmap = found->second;
    if (const BYTE* rows = RowsOf(InfoOf(bitmap), bitmap.dib.size()))
        DrawDib(*InfoOf(bitmap), rows, bitmap.size, { x, y }, scaleX, scaleY);
}

void VGDIdrawBitmapData(HGLOBAL packedDib, int x, int y, double scaleX, double scaleY)
{
    VGDIpolyFlush();
    if (!VGDIcheckView("VLXdrawBitmap") || !DrawingSurface())
        return;
    const auto* info = static_cast<const BITMAPINFO*>(GlobalLock(packedDib));
    if (const BYTE* rows = RowsOf(info, GlobalSize(packedDib))) {
        const SIZE size { info->bmiHeader.biWidth, std::abs(info->bmiHeader.biHeight) };
        DrawDib(*info, rows, size, { x, y }, scaleX, scaleY);
    }
    GlobalUnlock(packedDib);
}
