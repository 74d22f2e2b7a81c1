#include "kest/main/windows/vare/bitmaps/draw.h"

#include "kest/main/windows/vare/draw/colors.h"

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

// Where the background shows through, the picture is black and its mask white; elsewhere they are the same.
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
    room.Darken(dimPercent);
    BitBlt(target, to.x, to.y, to.width, to.height, room.dc, 0, 0, mask ? SRCPAINT : SRCCOPY);
}

void VARE_Draw(const VARE_BITMAPSET& set, POINT at, HDC target, int dimPercent)
{
    if (!set.bitmap)
        return;
    SIZE size = set.DrawnSize();
    RECT place { at.x, at.y, at.x + size.cx, at.y + size.cy }, seen;
    GetClipBox(target, &seen);
    if (!IntersectRect(&seen, &place, &seen))
        return;
    const Box& source = set.source.current;
    POINT from { source.x + seen.left - at.x, source.y + seen.top - at.y };
    const VARE_BITMAP* mask = set.mask && set.mask->bitmap ? &set.mask->bitmap : nullptr;
    Box to = ToBox(seen);
    if (dimPercent > 0) {
        DrawDimmed(set.bitmap, mask, from, to, target, dimPercent);
        return;
    }
    Copy(set.bitmap, from, to, target, mask ? SRCPAINT : SRCCOPY);
    if (mask)
        Copy(*mask, from, to, target, SRCAND);
}

int VARE_StretchBitmap(int x, int y, int width, int height, int sourceX, int sourceY, int sourceWidth,
    int sourceHeight, const VARE_BITMAP& bitmap, HDC target)
{
    if (!bitmap)
        return 0;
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
    SIZE size = set->DrawnSize();
    HBITMAP bitmap = CreateBitmap(size.cx, size.cy, 1, 32, nullptr);
    HGDIOBJ old = SelectObject(dc, bitmap);
    VARE_Draw(*set, {}, dc);
    SelectObject(dc, old);
    DeleteDC(dc);
    return bitmap;
}
