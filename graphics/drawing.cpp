// Draws a picture in its window, over what the screen showed there before.
#include "graphics/image.h"
#include "kest/generic/include/toint32.h"

#include <algorithm>

SIZE ClientSize(HWND window)
{
    RECT client {};
    GetClientRect(window, &client);
    return { client.right, client.bottom };
}

static SIZE VirtualScreenSize()
{
    const int width = GetSystemMetrics(SM_CXVIRTUALSCREEN), height = GetSystemMetrics(SM_CYVIRTUALSCREEN);
    return { width ? width : GetSystemMetrics(SM_CXSCREEN), height ? height : GetSystemMetrics(SM_CYSCREEN) };
}

static SIZE AtMostTheScreen(SIZE size)
{
    const SIZE screen = VirtualScreenSize();
    return { std::min(size.cx, screen.cx), std::min(size.cy, screen.cy) };
}

static ARGB Shifted(COLORREF color, int64_t by)
{
    auto channel = [by](int value) { return ARGB(std::clamp<int64_t>(value + by, 0, 255)); };
    return 0xFF000000 | channel(GetRValue(color)) << 16 | channel(GetGValue(color)) << 8
        | channel(GetBValue(color));
}

Attributes MakeAttributes(const ColorKey& key, float opacity)
{
    Attributes attributes = Make<Attributes>(GdipCreateImageAttributes);
    const ColorMatrix matrix = { { { 1 }, { 0, 1 }, { 0, 0, 1 }, { 0, 0, 0, opacity }, { 0, 0, 0, 0, 1 } } };
    GdipSetImageAttributesColorMatrix(
        attributes.get(), ColorAdjustTypeBitmap, TRUE, &matrix, nullptr, ColorMatrixFlagsDefault);
    GdipSetImageAttributesColorKeys(attributes.get(), ColorAdjustTypeBitmap, key.isUsed,
        Shifted(key.color, -int64_t { key.tolerance }), Shifted(key.color, key.tolerance));
    return attributes;
}

void DrawPart(const Graphics& target, const Bitmap& bitmap, const Area& to, const Area& from,
    const Attributes& attributes)
{
    GdipDrawImageRectRectI(target.get(), bitmap.get(), to.x, to.y, to.width, to.height, from.x, from.y,
        from.width, from.height, UnitPixel, attributes.get(), nullptr, nullptr);
}

// The canvas keeps its pixels when it grows: each step of a fade is drawn over the one before.
void YLPE_GraphicsEvImage::GrowCanvas(SIZE wanted)
{
    const SIZE size
        = AtMostTheScreen({ std::max(wanted.cx, canvasSize.cx), std::max(wanted.cy, canvasSize.cy) });
    if (size.cx == canvasSize.cx && size.cy == canvasSize.cy)
        return;
    Bitmap larger
        = Make<Bitmap>(GdipCreateBitmapFromScan0, size.cx, size.cy, 0, PixelFormat32bppARGB, nullptr);
    canvasGraphics = Make<Graphics>(GdipGetImageGraphicsContext, larger.get());
    GdipDrawImageRectI(canvasGraphics.get(), canvas.get(), 0, 0, canvasSize.cx, canvasSize.cy);
    canvas = std::move(larger);
    canvasSize = size;
}

void YLPE_GraphicsEvImage::ShowCanvas(SIZE part) const
{
    const Area area = { 0, 0, part.cx, part.cy };
    DrawPart(windowGraphics, canvas, area, area);
}

void* YLPE_GraphicsEvCreateGraphics(HWND window, YLPE_GraphicsEvImage* image, COLORREF key, int masked)
{
    if (!image)
        return nullptr;
    image->window = window;
    image->windowGraphics = Make<Graphics>(GdipCreateFromHWND, window);
    image->GrowCanvas(ClientSize(window));
    const Picture& picture = image->picture;
    if (LOBYTE(masked) && !image->mask)
        image->mask.emplace(picture.bitmap.get(), SIZE { picture.width, picture.height }, key);
    return image->windowGraphics.get();
}

// Copies from the window itself, where there is one: the screen would also show an editor that covers it, and
// nothing of what lies on another monitor.
static void Capture(const Sheet& sheet, HWND window, const RECT& whole, const RECT& onScreen)
{
    const RECT& part = window ? whole : onScreen;
    if (IsRectEmpty(&part))
        return;
    POINT corner = { part.left, part.top };
    MapWindowPoints(nullptr, window, &corner, 1);
    const HDC source = GetDC(window);
    BitBlt(sheet.dc, part.left - whole.left, part.top - whole.top, part.right - part.left,
        part.bottom - part.top, source, corner.x, corner.y, SRCCOPY);
    ReleaseDC(window, source);
}

int YLPE_GraphicsEvCreateBackgroundImage(YLPE_GraphicsEvImage* image, RECT* onScreen)
{
    if (!image || image->background)
        return image != nullptr;
    const RECT whole = *onScreen;
    const SIZE size = AtMostTheScreen({ whole.right - whole.left, whole.bottom - whole.top });
    const SIZE limit = VirtualScreenSize();
    *onScreen = { std::max(whole.left, 0), std::max(whole.top, 0), std::min(whole.right, limit.cx),
        std::min(whole.bottom, limit.cy) };
    const Sheet capture(size);
    Capture(capture, image->window, whole, *onScreen);

    image->GrowCanvas(size);
    GpGraphics* const canvas = image->canvasGraphics.get();
    image->background = Make<Bitmap>(GdipCreateBitmapFromHBITMAP, capture.bitmap, nullptr);
    image->cachedBackground = Make<CachedBitmap>(GdipCreateCachedBitmap, image->background.get(), canvas);
    GdipDrawCachedBitmap(canvas, image->cachedBackground.get(), 0, 0);
    if (image->mask)
        image->mask->SetBackground(image->canvas.get(), size);
    return 1;
}

int YLPE_GraphicsEvUpdateImage(int masked, COLORREF key, int tolerance, YLPE_GraphicsEvImage* image, HDC,
    int x, int y, const RECT* source, int dimension, int frame)
{
    if (!image)
        return 0;
    const Picture& picture = image->picture;
    const RECT part = source ? *source
                             : RECT { 0, 0, ToInt32(picture.width * image->scaleX + 0.5),
                                   ToInt32(picture.height * image->scaleY + 0.5) };
    const Area to = { x, y, part.right - part.left, part.bottom - part.top };
    const Area from
        = { part.left, part.top, ToInt32(to.width / image->scaleX), ToInt32(to.height / image->scaleY) };
    YLPE_GraphicsEvSetImageActiveFrame(image, dimension, frame);
    picture.SelectFrame(dimension, image->activeFrame);

    const SIZE client = ClientSize(image->window);
    if (masked && tolerance <= 0 && picture.FrameCount(dimension) <= 1 && image->mask
        && image->mask->IsReady()) {
        image->mask->Draw(image->window, client, to, from);
        return 1;
    }
    GdipDrawCachedBitmap(image->canvasGraphics.get(), image->cachedBackground.get(), 0, 0);
    DrawPart(
        image->canvasGraphics, picture.bitmap, to, from, MakeAttributes({ masked != 0, key, tolerance }));
    image->ShowCanvas(client);
    return 1;
}
