// The calls that a call list can record. While one is recorded, they neither draw nor change the view.
#include "kest/generic/include/toint32.h"
#include "outside/vlxgl/vlxgl.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <memory>
#include <span>
#include <vector>

template <typename Call> static void Do(Call call)
{
    if (IsRecording())
        Record(std::move(call));
    else
        call(Transform {});
}

// For calls without coordinates.
template <typename... Values> static void Pass(void (*operation)(Values...), Values... values)
{
    Do([=](const Transform&) { operation(values...); });
}

void VGLpenColor(int pen) { Pass(gdi.penColor, pen); }
void VGLpenAlpha(double alpha) { Pass(gdi.penAlpha, alpha); }
void VGLviewLum(double luminance) { Pass(gdi.viewLum, luminance); }
void VGLsetAntiAlias(char on) { Pass(gdi.setAntiAlias, on); }
void VGLclearView() { Pass(gdi.clearView); }
void VGLrgnStart() { Pass(gdi.rgnStart); }
void VGLrgnStop() { Pass(gdi.rgnStop); }
void VGLrgnSubtract(int on) { Pass(gdi.rgnSubtract, on); }
void VGLresetTranslation() { Pass(gdi.resetTranslation); }
void VGLpushViewParams() { Pass(gdi.pushViewParams); }
void VGLpopViewParams() { Pass(gdi.popViewParams); }

void VGLtranslate(double x, double y)
{
    Do([=](const Transform& transform) {
        const VLXpoint way = transform.Step({ x, y });
        gdi.translate(way.x, way.y);
    });
}

double VGLsetLineWidth(double width)
{
    const double previous = gdi.getLineWidth();
    Do([=](const Transform&) { gdi.setLineWidth(width); });
    return previous;
}

double VGLsetLineWidthScaled(double width, double x, double y)
{
    if (!IsRecording())
        return gdi.setLineWidthScaled(width, x, y);
    Record([=](const Transform&) { gdi.setLineWidthScaled(width, units.x, units.y); });
    return gdi.getLineWidthScaled(x, y);
}

// Transforms to the nearest pixels: the GDI back end would cut off the fractions of an area's corners.
static const VLXpoint* Placed(std::span<const VLXpoint> points, const Transform& transform)
{
    static std::vector<VLXpoint> placed;
    placed.clear();
    for (const VLXpoint& point : points) {
        const auto [x, y] = transform(point);
        placed.push_back({ std::round(x), std::round(y) });
    }
    return placed.data();
}

template <typename... More>
static void WithPoints(
    void (*operation)(const VLXpoint*, int, More...), const VLXpoint* points, int count, More... more)
{
    if (count <= 0)
        return;
    if (!IsRecording())
        return operation(Placed({ points, size_t(count) }, {}), count, more...);
    Record([=, kept = std::vector(points, points + count)](
               const Transform& transform) { operation(Placed(kept, transform), count, more...); });
}

void VGLpoly(const VLXpoint* points, int count, int closed) { WithPoints(gdi.poly, points, count, closed); }
void VGLpolyFill(const VLXpoint* points, int count) { WithPoints(gdi.polyFill, points, count); }
void VGLpolyRgn(const VLXpoint* points, int count) { WithPoints(gdi.polyRgn, points, count); }

void VGLpolypolyline(const VLXpoint* points, const int* counts, int lines)
{
    for (int i = 0; i < lines; points += std::max(counts[i++], 0))
        VGLpoly(points, counts[i], 0);
}

// A turned rectangle is drawn as a polygon.
static void WithRect(decltype(gdi.rectFill) upright, decltype(gdi.polyFill) turned, const VLXrect& rect)
{
    Do([=](const Transform& transform) {
        const VLXpoint given[]
            = { { rect.x1, rect.y1 }, { rect.x2, rect.y1 }, { rect.x2, rect.y2 }, { rect.x1, rect.y2 } };
        const VLXpoint* corners = Placed(given, transform);
        if (transform.IsUpright())
            upright(corners[0].x, corners[0].y, corners[2].x, corners[2].y);
        else
            turned(corners, 4);
    });
}

void VGLrectFill(double x1, double y1, double x2, double y2)
{
    WithRect(gdi.rectFill, gdi.polyFill, { x1, y1, x2, y2 });
}

void VGLrectRgn(double x1, double y1, double x2, double y2)
{
    WithRect(gdi.rectRgn, gdi.polyRgn, { x1, y1, x2, y2 });
}

// Pictures follow a replay's place and size, but stay upright.
static VLXpoint StretchOf(const Transform& transform)
{
    return { std::hypot(transform.across.x, transform.across.y),
        std::hypot(transform.down.x, transform.down.y) };
}

template <typename Draw> static void RecordPicture(int x, int y, VLXpoint scale, Draw draw)
{
    Record([=](const Transform& transform) {
        const VLXpoint corner = transform({ double(x), double(y) }), stretch = StretchOf(transform) * scale;
        draw(ToInt32(std::round(corner.x)), ToInt32(std::round(corner.y)), stretch.x, stretch.y);
    });
}

void VGLdrawBitmap(const char* name, int x, int y, double scaleX, double scaleY)
{
    if (!IsRecording())
        return gdi.drawBitmap(name, x, y, scaleX, scaleY);
    RecordPicture(x, y, { scaleX, scaleY },
        [kept = std::string(name)](auto... place) { gdi.drawBitmap(kept.c_str(), place...); });
}

void VGLdrawBitmapData(HGLOBAL packedDib, int x, int y, double scaleX, double scaleY)
{
    if (!IsRecording())
        return gdi.drawBitmapData(packedDib, x, y, scaleX, scaleY);
    const size_t size = GlobalSize(packedDib);
    if (!size)
        return;
    const std::shared_ptr<void> kept(GlobalAlloc(GMEM_FIXED, size), GlobalFree);
    memcpy(kept.get(), GlobalLock(packedDib), size);
    GlobalUnlock(packedDib);
    RecordPicture(
        x, y, { scaleX, scaleY }, [kept](auto... place) { gdi.drawBitmapData(kept.get(), place...); });
}

void VGLwxDisplay(const VLXpoint* centre, double radius, double unused, double gain, const BYTE* colors)
{
    std::array<BYTE, 8 * 4> kept; // eight colours of four bytes
    std::copy_n(colors, kept.size(), kept.begin());
    Do([=, middle = *centre](const Transform& transform) {
        const VLXpoint placed = transform(middle);
        gdi.wxDisplay(&placed, radius * StretchOf(transform).x, unused, gain, kept.data());
    });
}
