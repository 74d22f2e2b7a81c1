// What the window's timer drives: fades, and movements along a straight line.
#include "graphics/image.h"
#include "kest/generic/include/toint32.h"

#include <algorithm>
#include <cmath>

constexpr int fullAlpha = 255;

SIZE YLPE_GraphicsEvImage::ScaledSize() const
{
    return { ToInt32(picture.width * scaleX), ToInt32(picture.height * scaleY) };
}

void YLPE_GraphicsEvSetTimer(HWND window, YLPE_GraphicsEvImage* image, int milliseconds)
{
    if (!image)
        return;
    image->window = window;
    image->interval = milliseconds;
    image->timer = SetTimer(window, graphicsTimerId, UINT(milliseconds), nullptr);
    image->effect = {};
}

void YLPE_GraphicsEvKillTimer(HWND, YLPE_GraphicsEvImage* image)
{
    if (image && image->timer)
        KillTimer(image->window, image->timer);
}

int YLPE_GraphicsEvEffectsComplete(const void* effect)
{
    return !effect || static_cast<const YLPE_GraphicsEvEffect*>(effect)->isDone;
}

int YLPE_GraphicsEvAddAlpha(void* effect, int rate)
{
    if (!effect)
        return 0;
    auto& [isDone, alpha] = *static_cast<YLPE_GraphicsEvEffect*>(effect);
    isDone = alpha >= fullAlpha;
    if (isDone)
        return 0;
    const int64_t haste = alpha < 128 ? 1 : alpha < 192 ? 2 : 4;
    alpha = int(std::clamp<int64_t>(alpha + haste * rate, 0, fullAlpha));
    return 1;
}

int YLPE_GraphicsEvAlphaBlend(YLPE_GraphicsEvImage* image, int effect, int keyed, COLORREF key, int tolerance)
{
    if (!image || effect == noEffect)
        return 1;
    const SIZE size = image->ScaledSize();
    const Area shown = { 0, 0, size.cx, size.cy };
    auto drawBackground = [&](float opacity) {
        DrawPart(image->canvasGraphics, image->background, shown, shown, MakeAttributes({}, opacity));
    };
    auto drawPicture = [&](float opacity) {
        const Picture& picture = image->picture;
        DrawPart(image->canvasGraphics, picture.bitmap, shown, { 0, 0, picture.width, picture.height },
            MakeAttributes({ keyed != 0, key, tolerance }, opacity));
    };
    const float progress = float(image->effect.alpha) / fullAlpha;
    if (effect == fadeInEffect) {
        drawBackground(1 - progress);
        drawPicture(progress);
    } else if (effect == fadeOutEffect) {
        drawPicture(1 - progress);
        drawBackground(progress);
    }
    image->ShowCanvas(size);
    return 1;
}

static double Distance(POINT from, POINT to)
{
    const double x = double(to.x) - from.x, y = double(to.y) - from.y;
    return std::sqrt(x * x + y * y);
}

int YLPE_GraphicsEvMoveInit(YLPE_GraphicsEvImage* image, int x, int y, int width, int height, int targetX,
    int targetY, int milliseconds, int loop, int keyed, COLORREF key, int tolerance)
{
    if (!image)
        return 0;
    auto atMost = [](int given, int whole) { return given < 1 ? whole : std::min(given, whole); };
    const SIZE whole = image->ScaledSize();
    const POINT start = { x, y }, target = { targetX, targetY };
    const int ticks = image->interval >= 1 ? std::max(milliseconds / image->interval, 1) : 1;
    POINT origin = {};
    MapWindowPoints(image->window, GetParent(image->window), &origin, 1);
    image->movement = { .start = start,
        .target = target,
        .current = start,
        .origin = origin,
        .size = { atMost(width, whole.cx), atMost(height, whole.cy) },
        .step = ToInt32(Distance(start, target) / ticks + 0.5),
        .loops = loop != 0,
        .key = { keyed != 0, key, tolerance } };
    return image->movement.step;
}

static POINT NextPosition(POINT from, POINT target, int step)
{
    const double distance = Distance(from, target);
    if (distance == 0)
        return target;
    auto along = [&](double at, double goal) {
        const int32_t next = ToInt32(at + (goal - at) * step / distance + 0.5);
        return std::abs(next - at) > std::abs(goal - at) ? LONG(goal) : next;
    };
    const POINT next = { along(from.x, target.x), along(from.y, target.y) };
    if (Distance(next, target) < distance)
        return next;

    // Rounding has eaten the step: a slow movement would never end.
    if (std::abs(double(target.x) - from.x) >= std::abs(double(target.y) - from.y))
        return { from.x + (target.x > from.x ? 1 : -1), from.y };
    return { from.x, from.y + (target.y > from.y ? 1 : -1) };
}

// Clips the picture to the window along one axis: its pixels first to end are drawn, beginning at `at`.
struct Span {
    Span(int position, int length, int window)
        : at(std::clamp(position, 0, window))
    {
        if (position + length < 0)
            position = 1 - length;
        if (position > window)
            position = window - 1;
        first = std::max(-position, 0);
        end = std::min(length, window - position);
    }

    int at, first, end;
};

static void DrawMoved(YLPE_GraphicsEvImage& image)
{
    const Movement& movement = image.movement;
    const POINT position = { movement.current.x - movement.origin.x, movement.current.y - movement.origin.y };
    const SIZE client = ClientSize(image.window);
    const Span across(position.x, movement.size.cx, client.cx), down(position.y, movement.size.cy, client.cy);
    const RECT source = { across.first, down.first, across.end, down.end };
    const ColorKey& key = movement.key;
    YLPE_GraphicsEvUpdateImage(
        key.isUsed, key.color, key.tolerance, &image, nullptr, across.at, down.at, &source, 0, 0);
}

void YLPE_GraphicsEvMove(YLPE_GraphicsEvImage* image, int redrawOnly)
{
    if (!image)
        return;
    Movement& movement = image->movement;
    auto hasArrived = [&] { return Distance(movement.current, movement.target) == 0; };
    if (!redrawOnly) {
        if (hasArrived() && !movement.loops) {
            image->effect.isDone = true; // also when it had no distance to cover, and so was never painted
            return;
        }
        const POINT from = hasArrived() ? movement.start : movement.current;
        movement.current = NextPosition(from, movement.target, movement.step);
    }
    DrawMoved(*image);
    if (hasArrived())
        image->effect.isDone = true;
}
