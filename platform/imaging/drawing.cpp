// Drawing pictures into canvases, device contexts and windows.
#include <algorithm>
#include <span>

#include "platform/imaging/compose.h"
#include "platform/imaging/image.h"

using namespace Imaging;

// What is drawn into: one of the three.
struct GpGraphics {
    GpImage* canvas = nullptr;
    HDC dc = nullptr;
    HWND window = nullptr;
};

struct GpCachedBitmap {
    Pixmap pixmap;
};

// A bitmap of the layer, whose pixels have no alpha channel.
struct Section {
    Section(LONG width, LONG height, bool isBottomUp = false)
    {
        const BITMAPINFO info = { { sizeof(BITMAPINFOHEADER), width, isBottomUp ? height : -height, 1, 32 } };
        void* bits = nullptr;
        bitmap = CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, &bits, nullptr, 0);
        pixels = { static_cast<uint32_t*>(bits), bitmap ? size_t(width) * size_t(height) : 0 };
    }

    HBITMAP bitmap;
    std::span<uint32_t> pixels;
};

static void DropAlpha(std::span<uint32_t> pixels)
{
    for (uint32_t& pixel : pixels)
        pixel &= ~opaque;
}

static GpStatus DrawIntoContext(HDC dc, const Overlay& overlay)
{
    RECT visible;
    if (GetClipBox(dc, &visible) == ERROR_REGION)
        return InvalidParameter;
    const RECT reach = overlay.Reach(visible);
    if (IsRectEmpty(&reach))
        return Ok;
    const LONG width = reach.right - reach.left, height = reach.bottom - reach.top;
    const Section copy(width, height);
    if (!copy.bitmap)
        return OutOfMemory;
    const HDC memory = CreateCompatibleDC(dc);
    SelectObject(memory, copy.bitmap);
    BitBlt(memory, 0, 0, width, height, dc, reach.left, reach.top, SRCCOPY);
    Compose(overlay, copy.pixels.data(), reach);
    DropAlpha(copy.pixels);
    BitBlt(dc, reach.left, reach.top, width, height, memory, 0, 0, SRCCOPY);
    DeleteDC(memory);
    DeleteObject(copy.bitmap);
    return Ok;
}

static GpStatus Draw(GpGraphics* graphics, const Overlay& overlay)
{
    if (!graphics)
        return InvalidParameter;
    if (graphics->canvas) {
        Pixmap& canvas = graphics->canvas->pixmap;
        Compose(overlay, canvas.Row(0), { 0, 0, canvas.width, canvas.height });
        return Ok;
    }
    if (graphics->dc)
        return DrawIntoContext(graphics->dc, overlay);
    const HDC dc = GetDC(graphics->window);
    const GpStatus status = DrawIntoContext(dc, overlay);
    ReleaseDC(graphics->window, dc);
    return status;
}

GpStatus GdipGetImageGraphicsContext(GpImage* image, GpGraphics** graphics)
{
    return image ? Give({ .canvas = image }, graphics) : Refuse(InvalidParameter, graphics);
}

GpStatus GdipCreateFromHDC(HDC dc, GpGraphics** graphics)
{
    return dc ? Give({ .dc = dc }, graphics) : Refuse(InvalidParameter, graphics);
}

GpStatus GdipCreateFromHWND(HWND window, GpGraphics** graphics)
{
    return IsWindow(window) ? Give({ .window = window }, graphics) : Refuse(InvalidParameter, graphics);
}

GpStatus GdipDeleteGraphics(GpGraphics* graphics) { return Delete(graphics); }

static Area WholeOf(const Pixmap& picture) { return { 0, 0, picture.width, picture.height }; }

GpStatus GdipDrawImageRectI(GpGraphics* graphics, GpImage* image, INT x, INT y, INT width, INT height)
{
    if (!image)
        return InvalidParameter;
    return Draw(graphics, { image->pixmap, WholeOf(image->pixmap), { x, y, width, height } });
}

GpStatus GdipDrawImageRectRectI(GpGraphics* graphics, GpImage* image, INT x, INT y, INT width, INT height,
    INT sourceX, INT sourceY, INT sourceWidth, INT sourceHeight, GpUnit, const GpImageAttributes* attributes,
    void*, void*)
{
    if (!image)
        return InvalidParameter;
    return Draw(graphics,
        { image->pixmap, { sourceX, sourceY, sourceWidth, sourceHeight }, { x, y, width, height },
            attributes ? *attributes : GpImageAttributes() });
}

GpStatus GdipCreateHBITMAPFromBitmap(GpBitmap* bitmap, HBITMAP* result, ARGB background)
{
    if (!bitmap || !result)
        return Refuse(InvalidParameter, result);
    const Pixmap& picture = bitmap->pixmap;
    const Section section(picture.width, picture.height, true);
    if (!section.bitmap)
        return Refuse(OutOfMemory, result);
    Pixmap flat(picture.width, picture.height);
    std::ranges::fill(flat.pixels, background | opaque);
    Compose({ picture, WholeOf(picture), WholeOf(picture) }, flat.Row(0), { 0, 0, flat.width, flat.height });
    DropAlpha(flat.pixels);
    uint32_t* next = section.pixels.data();
    for (int y = flat.height - 1; y >= 0; y--)
        next = std::copy_n(flat.Row(y), flat.width, next);
    *result = section.bitmap;
    return Ok;
}

GpStatus GdipCreateCachedBitmap(GpBitmap* bitmap, GpGraphics* graphics, GpCachedBitmap** cached)
{
    return bitmap && graphics ? Give({ bitmap->pixmap }, cached) : Refuse(InvalidParameter, cached);
}

GpStatus GdipDrawCachedBitmap(GpGraphics* graphics, GpCachedBitmap* cached, INT x, INT y)
{
    if (!cached)
        return InvalidParameter;
    const Pixmap& picture = cached->pixmap;
    return Draw(graphics, { picture, WholeOf(picture), { x, y, picture.width, picture.height } });
}

GpStatus GdipDeleteCachedBitmap(GpCachedBitmap* cached) { return Delete(cached); }

GpStatus GdipCreateImageAttributes(GpImageAttributes** attributes) { return Give({}, attributes); }

GpStatus GdipDisposeImageAttributes(GpImageAttributes* attributes) { return Delete(attributes); }

GpStatus GdipSetImageAttributesColorKeys(
    GpImageAttributes* attributes, ColorAdjustType, BOOL isEnabled, ARGB low, ARGB high)
{
    if (!attributes)
        return InvalidParameter;
    attributes->keys = isEnabled ? std::optional(GpImageAttributes::KeyRange { low, high }) : std::nullopt;
    return Ok;
}

GpStatus GdipSetImageAttributesColorMatrix(GpImageAttributes* attributes, ColorAdjustType, BOOL isEnabled,
    const ColorMatrix* colors, const ColorMatrix*, ColorMatrixFlags)
{
    if (!attributes || (isEnabled && !colors))
        return InvalidParameter;
    attributes->opacity = isEnabled ? colors->m[3][3] : 1;
    return Ok;
}
