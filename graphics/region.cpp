// A window in the shape of its picture.
#include "graphics/image.h"

#include <algorithm>
#include <cstdlib>

namespace {

// Takes runs of pixels; no single call of the system gets more than a batch of them.
class RegionBuilder {
public:
    void Add(const RECT& run)
    {
        UnionRect(&batch.header.rcBound, &batch.header.rcBound, &run);
        batch.runs[batch.header.nCount++] = run;
        if (batch.header.nCount == std::size(batch.runs))
            Flush();
    }

    HRGN Finish()
    {
        Flush();
        return region;
    }

private:
    void Flush()
    {
        const HRGN part = ExtCreateRegion(nullptr, sizeof batch, reinterpret_cast<const RGNDATA*>(&batch));
        CombineRgn(region, region, part, RGN_OR);
        DeleteObject(part);
        batch.header = noRuns;
    }

    static constexpr RGNDATAHEADER noRuns = { sizeof(RGNDATAHEADER), RDH_RECTANGLES };
    struct {
        RGNDATAHEADER header = noRuns;
        RECT runs[2000];
    } batch;
    HRGN region = CreateRectRgn(0, 0, 0, 0);
};

}

static HRGN ShapeOf(const Picture& picture, SIZE size, COLORREF key, int tolerance)
{
    const BITMAPINFO description = { { sizeof(BITMAPINFOHEADER), size.cx, -size.cy, 1, 32, BI_RGB } };
    void* bits = nullptr;
    const Sheet sheet(CreateDIBSection(nullptr, &description, DIB_RGB_COLORS, &bits, nullptr, 0));
    GdipDrawImageRectI(Make<Graphics>(GdipCreateFromHDC, sheet.dc).get(), picture.bitmap.get(), 0, 0,
        picture.width, picture.height);

    auto isTransparent = [&](RGBQUAD pixel) {
        return std::max({ std::abs(pixel.rgbRed - GetRValue(key)), std::abs(pixel.rgbGreen - GetGValue(key)),
                   std::abs(pixel.rgbBlue - GetBValue(key)) })
            <= tolerance;
    };
    RegionBuilder shape;
    for (LONG y = 0; sheet.bitmap && y < size.cy; y++) {
        const RGBQUAD *row = static_cast<RGBQUAD*>(bits) + y * size.cx, *end = row + size.cx;
        for (const RGBQUAD* run = row; (run = std::find_if_not(run, end, isTransparent)) != end;) {
            const LONG left = LONG(run - row);
            run = std::find_if(run, end, isTransparent);
            shape.Add({ left, y, LONG(run - row), y + 1 });
        }
    }
    return shape.Finish();
}

int YLPE_GraphicsEvSetWindowRgn(HWND window, YLPE_GraphicsEvImage* image, COLORREF key, int tolerance)
{
    const HRGN region = image ? ShapeOf(image->picture, ClientSize(window), key, tolerance) : nullptr;
    return SetWindowRgn(window, region, TRUE);
}
