#include "kest/main/windows/vare/bitmaps/scaled.h"

#include "kest/main/windows/vare/core/panel.h"

#include <cmath>
#include <cstring>

bool CanBeCopiedIn(SIZE size)
{
    constexpr int64_t mostPixels = 1 << 26;
    return size.cx > 0 && size.cy > 0 && int64_t(size.cx) * size.cy <= mostPixels;
}

// The part of the set's bitmap that is shown, stretched; nothing when it can't be had.
static VARE_BITMAP Stretched(const VARE_BITMAPSET& set, SIZE size)
{
    if (!set.bitmap.CanBeDrawn() || !CanBeCopiedIn(size))
        return {};
    BITMAPINFOHEADER header {
        .biSize = sizeof header, .biWidth = size.cx, .biHeight = size.cy, .biPlanes = 1
    };
    header.biBitCount = 24;
    void* pixels = nullptr;
    HDC dc = CreateCompatibleDC(nullptr);
    HBITMAP section = CreateDIBSection(
        dc, reinterpret_cast<const BITMAPINFO*>(&header), DIB_RGB_COLORS, &pixels, nullptr, 0);
    if (!section) {
        DeleteDC(dc);
        return {};
    }
    HGDIOBJ old = SelectObject(dc, section);
    const VARE_BITMAP& from = set.bitmap;
    SIZE shown = set.DrawnSize();
    const Box& part = set.source.current;
    SetStretchBltMode(
        dc, set.mask || set.isMask ? COLORONCOLOR : HALFTONE); // what is masked mustn't blend with its edge
    StretchDIBits(dc, 0, 0, size.cx, size.cy, part.x, from.height - part.y - shown.cy, shown.cx, shown.cy,
        from.Pixels(), from.Info(), DIB_RGB_COLORS, SRCCOPY);

    size_t length = size_t((size.cx * 3 + 3) & ~3) * size.cy;
    std::vector<BYTE> dib(sizeof header + length);
    memcpy(dib.data(), &header, sizeof header);
    memcpy(dib.data() + sizeof header, pixels, length);
    SelectObject(dc, old);
    DeleteObject(section);
    DeleteDC(dc);

    VARE_BITMAP copy { .name = from.name };
    IBISbmpReadInfo(&copy, std::move(dib));
    return copy;
}

struct CopySize {
    SIZE pixels;
    float scaleX, scaleY; // of the panel
};

static void UseStretchedCopy(VARE_BITMAPSET& set, const CopySize& size)
{
    if (!set.scaledCopy || set.scaledCopyX != size.scaleX || set.scaledCopyY != size.scaleY) {
        set.scaledCopy = Stretched(set, size.pixels);
        set.scaledCopyX = size.scaleX;
        set.scaledCopyY = size.scaleY;
    }
    if (!set.scaledCopy)
        return;
    set.bitmap = set.scaledCopy;
    set.source.current = {};
    set.frame = -1;
}

// Each frame is drawn through its own mask, and one without a mask through none.
static void ShowFrame(VARE_BITMAPSET& set, int frame, const CopySize* copy)
{
    IBISbmpSetSelectFrame(&set, frame);
    if (copy)
        UseStretchedCopy(set, *copy);
    if (!set.mask)
        return;
    if (frame >= int(set.mask->frames.size()))
        set.mask->frames.resize(frame + 1);
    ShowFrame(*set.mask, frame, copy);
}

void IBISscaleBitmapCache(VARE_BITMAPSET* set, double scaleX, double scaleY, bool rescale)
{
    constexpr double nearEnough = 3; // pixels, both directions together
    const Box& part = set->source.design;
    bool isPart = part.HasArea();
    double width = (isPart ? part.width : set->size.cx) * scaleX;
    double height = (isPart ? part.height : set->size.cy) * scaleY;
    SIZE shown = set->DrawnSize();
    if (rescale && std::abs(shown.cx - width) <= 1 && std::abs(shown.cy - height) <= 1)
        return;

    double distance = 0;
    int frame = IBISbmpSetNearestFrame(set, width, height, &distance);
    if (frame < 0)
        return;
    CopySize copy { { Pixels(width), Pixels(height) }, float(scaleX), float(scaleY) };
    ShowFrame(*set, frame, rescale && distance >= nearEnough ? &copy : nullptr);
}

void RescaleBitmaps(VARE_BITMAPSET& set, const VARE_PANEL& panel)
{
    IBISscaleBitmapCache(&set, panel.scaleX, panel.scaleY, true);
}
