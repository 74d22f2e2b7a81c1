#include "kest/main/windows/vare/bitmaps/draw.h"

#include "kest/components/warning.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/draw/colors.h"

static bool isDimmingEnabled = false;

void IBISenableBitmapDimming(bool enable) { isDimmingEnabled = enable; }

// Tells the lessons before and after a picture reaches its target.
class CopyNotice {
public:
    CopyNotice(HDC target, const Box& place)
        : target(target)
        , rect(ToRect(place))
    {
        Notify(0);
    }
    ~CopyNotice() { Notify(1); }
    CopyNotice(const CopyNotice&) = delete;

private:
    void Notify(char phase) const
    {
        IBISnotifyInputHook(phase, target, rect.left, rect.top, rect.right, rect.bottom);
    }

    HDC target;
    RECT rect;
};

// Memory in which a picture is darkened before it is shown.
class DarkRoom {
public:
    explicit DarkRoom(SIZE size)
        : count(size_t(size.cx) * size.cy)
    {
        BITMAPINFO info {};
        info.bmiHeader = { .biSize = sizeof info.bmiHeader, .biWidth = size.cx, .biHeight = size.cy };
        info.bmiHeader.biPlanes = 1;
        info.bmiHeader.biBitCount = 32;
        void* bits = nullptr;
        bitmap = CreateDIBSection(dc, &info, DIB_RGB_COLORS, &bits, nullptr, 0);
        pixels = static_cast<RGBQUAD*>(bits);
        old = SelectObject(dc, bitmap);
    }
    ~DarkRoom()
    {
        SelectObject(dc, old);
        DeleteObject(bitmap);
        DeleteDC(dc);
    }
    DarkRoom(const DarkRoom&) = delete;

    void Darken(int percent)
    {
        BYTE dimmed[256];
        for (int i = 0; i < 256; i++) {
            COLORREF gray = RGB(i, i, i);
            IBISdimColor(&gray, percent);
            dimmed[i] = BYTE(gray);
        }
        for (size_t i = 0; pixels && i < count; i++) {
            RGBQUAD& pixel = pixels[i];
            pixel = { dimmed[pixel.rgbBlue], dimmed[pixel.rgbGreen], dimmed[pixel.rgbRed], 0 };
        }
    }

    HDC dc = CreateCompatibleDC(nullptr);

private:
    HBITMAP bitmap;
    HGDIOBJ old;
    RGBQUAD* pixels;
    size_t count;
};

static void Copy(const VARE_BITMAP& bitmap, POINT from, const Box& to, HDC target, DWORD operation)
{
    int rowFromBottom = bitmap.height - from.y - to.height;
    StretchDIBits(target, to.x, to.y, to.width, to.height, from.x, rowFromBottom, to.width, to.height,
        bitmap.Pixels(), bitmap.Info(), DIB_RGB_COLORS, operation);
}

// Where the background shows through, the picture is black and its mask white; elsewhere their colours agree.
static void DrawDimmed(
    const VARE_BITMAP& bitmap, const VARE_BITMAP* mask, POINT from, const Box& to, HDC target, int dimPercent)
{
    constexpr DWORD maskWithoutPicture = 0x00220326;
    DarkRoom room({ to.width, to.height });
    Box whole { 0, 0, to.width, to.height };
    if (mask) {
        Copy(*mask, from, whole, room.dc, SRCCOPY);
        Copy(bitmap, from, whole, room.dc, maskWithoutPicture);
        BitBlt(target, to.x, to.y, to.width, to.height, room.dc, 0, 0, SRCAND);
    }
    Copy(bitmap, from, whole, room.dc, SRCCOPY);
    if (mask)
        Copy(*mask, from, whole, room.dc, SRCAND);
    if (bitmap.bitCount > 8 && lessonHooks.DimDC && isDimmingEnabled)
        lessonHooks.DimDC(room.dc, 0, 0, to.width, to.height, dimPercent);
    else
        room.Darken(dimPercent);
    BitBlt(target, to.x, to.y, to.width, to.height, room.dc, 0, 0, mask ? SRCPAINT : SRCCOPY);
}

// Only what the target can show of it is copied.
static void DrawPart(
    const VARE_BITMAP& bitmap, const VARE_BITMAP* mask, const Box& part, POINT at, HDC target, int dimPercent)
{
    RECT place = ToRect({ at.x, at.y, part.width, part.height }), seen;
    GetClipBox(target, &seen);
    if (!IntersectRect(&seen, &place, &seen) || !bitmap.CanBeDrawn())
        return;
    if (mask && !mask->CanBeDrawn())
        mask = nullptr;
    POINT from { part.x + seen.left - at.x, part.y + seen.top - at.y };
    Box to = ToBox(seen);
    CopyNotice notice(target, to);
    if (dimPercent > 0) {
        DrawDimmed(bitmap, mask, from, to, target, dimPercent);
        return;
    }
    Copy(bitmap, from, to, target, mask ? SRCPAINT : SRCCOPY);
    if (mask)
        Copy(*mask, from, to, target, SRCAND);
}

static const VARE_BITMAP* MaskOf(const VARE_BITMAPSET& set)
{
    return set.mask && set.mask->bitmap ? &set.mask->bitmap : nullptr;
}

void VARE_Draw(const VARE_BITMAPSET& set, POINT at, HDC target, int dimPercent)
{
    SIZE size = set.DrawnSize();
    const Box& source = set.source.current;
    DrawPart(set.bitmap, MaskOf(set), { source.x, source.y, size.cx, size.cy }, at, target, dimPercent);
}

static Box CutTo(const VARE_BITMAP& bitmap, const Box& part)
{
    return { part.x, part.y, std::min(part.width, bitmap.width - part.x),
        std::min(part.height, bitmap.height - part.y) };
}

static POINT InTarget(int x, int y) { return { std::max(x, 0), std::max(y, 0) }; }

int VARE_Draw(
    int x, int y, int width, int height, int sourceX, int sourceY, const VARE_BITMAP& bitmap, HDC target)
{
    DrawPart(bitmap, nullptr, CutTo(bitmap, { sourceX, sourceY, width, height }), InTarget(x, y), target, 0);
    return bool(bitmap);
}

int VARE_Draw(
    int x, int y, int width, int height, int sourceX, int sourceY, const VARE_BITMAPSET* set, HDC target)
{
    if (!set)
        return 0;
    DrawPart(set->bitmap, MaskOf(*set), CutTo(set->bitmap, { sourceX, sourceY, width, height }),
        InTarget(x, y), target, 0);
    return bool(set->bitmap);
}

int IBISbitblt(Text name, HDC target, int sourceX, int sourceY, int width, int height, int x, int y)
{
    const VARE_PANEL* panel = IBISfindPanel(panelSystem.root, name);
    if (!panel || !target) {
        ShowMessage(
            "ERROR Message", panel ? "IBISbitblt(): hdc=NULL" : "IBISbitblt(): didn't find the panel");
        return 0;
    }
    const VARE_BITMAPSET* set = panel->backgroundBitmaps;
    if (!set)
        return 0;
    SIZE size = set->DrawnSize();
    const Box& source = set->source.current;
    return VARE_Draw(x, y, std::min(width, size.cx - sourceX), std::min(height, size.cy - sourceY),
        source.x + sourceX, source.y + sourceY, set, target);
}

int VARE_StretchBitmap(int x, int y, int width, int height, int sourceX, int sourceY, int sourceWidth,
    int sourceHeight, const VARE_BITMAP& bitmap, HDC target)
{
    if (!bitmap.CanBeDrawn())
        return 0;
    CopyNotice notice(target, { x, y, width, height });
    SetStretchBltMode(target, COLORONCOLOR);
    int rowFromBottom = bitmap.height - sourceY - sourceHeight;
    StretchDIBits(target, x, y, width, height, sourceX, rowFromBottom, sourceWidth, sourceHeight,
        bitmap.Pixels(), bitmap.Info(), DIB_RGB_COLORS, SRCCOPY);
    return 1;
}

int VARE_StretchBitmap(int x, int y, int width, int height, int sourceX, int sourceY, int sourceWidth,
    int sourceHeight, const VARE_BITMAPSET* set, HDC target)
{
    return set ? VARE_StretchBitmap(
               x, y, width, height, sourceX, sourceY, sourceWidth, sourceHeight, set->bitmap, target)
               : 0;
}

HBITMAP IBISbmpSetToDdb(const VARE_BITMAPSET* set)
{
    HDC dc = CreateCompatibleDC(nullptr);
    SIZE size = set->NominalSize();
    HBITMAP bitmap = CreateBitmap(size.cx, size.cy, 1, 32, nullptr);
    HGDIOBJ old = SelectObject(dc, bitmap);
    VARE_Draw(*set, {}, dc);
    SelectObject(dc, old);
    DeleteDC(dc);
    return bitmap;
}
