// Bitmaps in memory, and copies between contexts.
#include <algorithm>
#include <cstring>
#include <winbase.h>

#include "platform/desk/desk.h"
#include "platform/gdi/copy.h"

namespace Layer {

HBITMAP AddBitmap(std::shared_ptr<Surface> surface, bool isSection)
{
    if (!surface) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return nullptr;
    }
    auto bitmap = std::make_shared<Bitmap>();
    bitmap->surface = std::move(surface);
    bitmap->isSection = isSection;
    return HBITMAP(AddGraphic(std::move(bitmap)));
}

static bool IsDepth(UINT bitsPerPixel)
{
    for (UINT depth : { 1, 4, 8, 24, 32 }) {
        if (depth == bitsPerPixel)
            return true;
    }
    return false;
}

// What a copy reads: the context's surface, where its 0,0 lies, and its back colour.
struct SourceContext {
    std::shared_ptr<Surface> surface;
    POINT at = {};
    COLORREF backColor = 0;
    bool isScreen = false;

    SourceContext(HDC dc, int x, int y)
    {
        LockedContext context(dc);
        if (!context)
            return;
        surface = context->surface;
        at = context->At(x, y);
        backColor = context->state.backColor;
        isScreen = context->IsScreen();
    }

    // Negative lengths run backwards from their start.
    void TakeFromDesktop(int width, int height)
    {
        const POINT corner = { at.x + std::min(width + 1, 0), at.y + std::min(height + 1, 0) };
        surface = DesktopPicture(corner, { std::abs(width), std::abs(height) });
        at = { at.x - corner.x, at.y - corner.y };
    }
};

}

using namespace Layer;

HBITMAP CreateCompatibleBitmap(HDC dc, int width, int height)
{
    int bits = GetDeviceCaps(dc, BITSPIXEL);
    return bits ? AddBitmap(MakeSurface(width, height, bits)) : nullptr;
}

HBITMAP CreateBitmap(int width, int height, UINT planes, UINT bitsPerPixel, LPCVOID bits)
{
    bool isKnown = planes == 1 && IsDepth(bitsPerPixel);
    HBITMAP bitmap = AddBitmap(isKnown ? MakeSurface(width, height, int(bitsPerPixel)) : nullptr);
    if (bitmap && bits)
        SetBitmapBits(bitmap, DWORD(RowBytes(width, int(bitsPerPixel), 2)) * DWORD(height), bits);
    return bitmap;
}

// The bits come in rows of whole 16-bit words.
LONG SetBitmapBits(HBITMAP handle, DWORD size, LPCVOID bits)
{
    auto bitmap = Find<Bitmap>(handle);
    if (!bitmap || !bits)
        return 0;
    Surface& surface = *bitmap->surface;
    std::lock_guard guard(surface.lock);
    int rowBytes = RowBytes(surface.width, surface.bitsPerPixel, 2);
    int rows = std::min(int(size) / rowBytes, surface.height);
    for (int y = 0; y < rows; y++)
        memcpy(surface.Row(y), static_cast<const uint8_t*>(bits) + y * rowBytes, size_t(rowBytes));
    return rows * rowBytes;
}

BOOL PatBlt(HDC dc, int x, int y, int width, int height, DWORD code)
{
    int operation = OperationByte(code);
    Canvas canvas(dc);
    if (!canvas || UsesSource(operation))
        return FALSE;
    Ink ink = canvas.InkOf(*canvas->state.brush, PatternTable(operation));
    ink.isNothing = ink.isNothing && UsesPattern(operation);
    canvas.Paint(canvas->At(x, y, x + width, y + height), ink);
    return TRUE;
}

BOOL BitBlt(HDC dc, int x, int y, int width, int height, HDC source, int sourceX, int sourceY, DWORD code)
{
    return StretchBlt(dc, x, y, width, height, source, sourceX, sourceY, width, height, code);
}

BOOL StretchBlt(HDC dc, int x, int y, int width, int height, HDC source, int sourceX, int sourceY,
    int sourceWidth, int sourceHeight, DWORD code)
{
    int operation = OperationByte(code);
    if (!UsesSource(operation))
        return PatBlt(dc, x, y, width, height, code);
    SourceContext from(source, sourceX, sourceY);
    if (from.isScreen)
        from.TakeFromDesktop(sourceWidth, sourceHeight);
    if (!from.surface)
        return FALSE;
    Canvas canvas(dc, from.surface.get());
    if (!canvas)
        return FALSE;
    POINT to = canvas->At(x, y);
    CopyPixels(canvas, { to.x, to.y, width, height }, { *from.surface, from.backColor },
        { from.at.x, from.at.y, sourceWidth, sourceHeight }, operation);
    return TRUE;
}
