// The calls that take device-independent bitmaps.
#include <algorithm>
#include <cstring>
#include <winbase.h>

#include "platform/gdi/converter.h"
#include "platform/gdi/dib.h"

namespace Layer {

static std::shared_ptr<Palette> PaletteFor(HDC dc, UINT usage)
{
    if (usage != DIB_PAL_COLORS)
        return nullptr;
    LockedContext context(dc);
    return context ? context->state.palette : nullptr;
}

static std::optional<Dib> OpenFor(HDC dc, const BITMAPINFO* info, const DibBits& bits, UINT usage)
{
    auto palette = PaletteFor(dc, usage);
    auto dib = OpenDib(info, bits, usage, palette.get());
    if (!dib)
        SetLastError(ERROR_INVALID_PARAMETER);
    return dib;
}

// Owners of bottom-up pictures count rows from the lowest one.
static int RowFromTop(const Dib& dib, int y, int height)
{
    if (!dib.isBottomUp)
        return y;
    return height > 0 ? dib.height - y - height : dib.height - y - height - 2;
}

static int ClampedCount(UINT count) { return int(std::min<UINT>(count, INT32_MAX)); }

static void CopyRows(const Pixels& from, const Pixels& to, int firstFrom, int firstTo, int rows)
{
    Converter converter({ from, RGB(255, 255, 255), true }, to);
    std::vector<uint32_t> values(size_t(std::min(from.width, to.width)));
    for (int i = 0; i < rows; i++) {
        converter.Read(0, firstFrom + i, int(values.size()), values.data());
        WriteRow(to, 0, firstTo + i, int(values.size()), values.data());
    }
}

// Fills in what a caller wants to know of a bitmap before he asks for its bits.
static void Describe(const Surface& surface, BITMAPINFO& info)
{
    BITMAPINFOHEADER& header = info.bmiHeader;
    header.biWidth = surface.width;
    header.biHeight = surface.height;
    header.biPlanes = 1;
    if (!header.biBitCount)
        header.biBitCount = WORD(surface.bitsPerPixel);
    header.biCompression = BI_RGB;
    header.biSizeImage = DWORD(RowBytes(surface.width, header.biBitCount) * surface.height);
}

static void WriteColors(const Surface& surface, BITMAPINFO& info)
{
    int bits = info.bmiHeader.biBitCount;
    if (bits > 8)
        return;
    auto colors = bits == surface.bitsPerPixel ? surface.colors : DefaultColors(bits);
    colors.resize(size_t { 1 } << bits);
    info.bmiHeader.biClrUsed = 0;
    memcpy(info.bmiColors, colors.data(), colors.size() * sizeof(RGBQUAD));
}

// The lines that a caller asks for, as rows counted from the top of both pictures.
struct Lines {
    int surfaceRow, dibRow, count;

    Lines(const Surface& surface, bool isBottomUp, UINT start, UINT wanted)
    {
        int first = int(std::min<UINT>(start, UINT(surface.height)));
        count = int(std::min<UINT>(wanted, UINT(surface.height - first)));
        surfaceRow = isBottomUp ? surface.height - first - count : first;
        dibRow = isBottomUp ? int(wanted) - count : 0;
    }
};

}

using namespace Layer;

int StretchDIBits(HDC dc, int x, int y, int width, int height, int sourceX, int sourceY, int sourceWidth,
    int sourceHeight, LPCVOID bits, const BITMAPINFO* info, UINT usage, DWORD code)
{
    auto dib = OpenFor(dc, info, { bits }, usage);
    Canvas canvas(dc);
    if (!dib || !canvas)
        return 0;
    POINT to = canvas->At(x, y);
    Area from = { sourceX, RowFromTop(*dib, sourceY, sourceHeight), sourceWidth, sourceHeight };
    CopyPixels(canvas, { to.x, to.y, width, height }, { *dib, canvas->state.backColor, true }, from,
        OperationByte(code));
    return dib->height;
}

// The bits may be only some of the picture's lines; the rest of the target then stays as it is.
int SetDIBitsToDevice(HDC dc, int x, int y, DWORD width, DWORD height, int sourceX, int sourceY,
    UINT startScan, UINT scanLines, LPCVOID bits, const BITMAPINFO* info, UINT usage)
{
    auto dib = OpenFor(dc, info, { bits, unknownSize, ClampedCount(scanLines) }, usage);
    Canvas canvas(dc);
    if (!dib || !canvas)
        return 0;
    POINT to = canvas->At(x, y);
    int row = RowFromTop(*dib, sourceY - int(startScan), int(height));
    CopyPixels(canvas, { to.x, to.y, int(width), int(height) }, { *dib, canvas->state.backColor, true },
        { sourceX, row, int(width), int(height) }, OperationByte(SRCCOPY));
    return dib->height;
}

int SetDIBits(
    HDC dc, HBITMAP handle, UINT start, UINT lines, LPCVOID bits, const BITMAPINFO* info, UINT usage)
{
    auto bitmap = Find<Bitmap>(handle);
    auto dib = OpenFor(dc, info, { bits, unknownSize, ClampedCount(lines) }, usage);
    if (!bitmap || !dib)
        return 0;
    Surface& surface = *bitmap->surface;
    std::lock_guard guard(surface.lock);
    Lines part(surface, dib->isBottomUp, start, UINT(dib->height));
    CopyRows(*dib, surface, part.dibRow, part.surfaceRow, part.count);
    return part.count;
}

int GetDIBits(HDC, HBITMAP handle, UINT start, UINT lines, LPVOID bits, BITMAPINFO* info, UINT)
{
    auto bitmap = Find<Bitmap>(handle);
    if (!bitmap || !info || info->bmiHeader.biSize < sizeof(BITMAPINFOHEADER)) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return 0;
    }
    Surface& surface = *bitmap->surface;
    std::lock_guard guard(surface.lock);
    if (!bits) {
        bool wantsColors = info->bmiHeader.biBitCount != 0;
        Describe(surface, *info);
        if (wantsColors)
            WriteColors(surface, *info);
        return surface.height;
    }
    WriteColors(surface, *info);
    auto dib = OpenDib(info, { bits, unknownSize, int(std::min<UINT>(lines, UINT(surface.height))) });
    if (!dib || !dib->unpacked.empty()) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return 0;
    }
    Lines part(surface, dib->isBottomUp, start, UINT(dib->height));
    CopyRows(surface, *dib, part.surfaceRow, part.dibRow, part.count);
    return part.count;
}

// The bitmap gets the screen's depth, whatever the header says.
HBITMAP CreateDIBitmap(
    HDC dc, const BITMAPINFOHEADER* header, DWORD init, LPCVOID bits, const BITMAPINFO* info, UINT usage)
{
    const bool hasSize = header && header->biHeight != INT32_MIN;
    const int height = hasSize ? std::abs(header->biHeight) : 0;
    HBITMAP bitmap = AddBitmap(hasSize ? MakeSurface(header->biWidth, height, 32) : nullptr);
    if (!bitmap || !(init & CBM_INIT) || SetDIBits(dc, bitmap, 0, UINT(height), bits, info, usage))
        return bitmap;
    DeleteObject(bitmap);
    return nullptr;
}

// A bitmap whose memory the caller reads and writes himself, in the row order of his header.
HBITMAP CreateDIBSection(HDC dc, const BITMAPINFO* info, UINT usage, LPVOID* bits, HANDLE section, DWORD)
{
    const BITMAPINFOHEADER* header = info ? &info->bmiHeader : nullptr;
    bool isPlain = header && DibHeaderBytes(info) && header->biBitCount != 16
        && (header->biCompression == BI_RGB || header->biCompression == BI_BITFIELDS);
    if (!isPlain || section) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return nullptr;
    }
    auto surface = MakeSurface(header->biWidth, std::abs(header->biHeight), header->biBitCount);
    if (!surface) {
        SetLastError(ERROR_NOT_ENOUGH_MEMORY);
        return nullptr;
    }
    if (bits)
        *bits = surface->bits;
    if (header->biHeight > 0)
        KeepBottomUp(*surface);
    if (surface->HasColorTable())
        surface->colors = DibColors(info, usage, PaletteFor(dc, usage).get());
    return AddBitmap(std::move(surface), true);
}
