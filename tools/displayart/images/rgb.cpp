// The opaque pictures: sky and ground, the keys' frames, the message box.
#include <algorithm>
#include <cmath>

#include "tools/displayart/images/images.h"

// The bright colour keeps close to the horizon: white scales need the darker one behind them.
static void DrawGradient(
    Canvas& canvas, const Cell& cell, Color bright, Color dark, double horizonRow, double fading)
{
    Pen pen = canvas.InTexels(cell);
    for (int row = -2; row < cell.Height() + 2; row++) {
        const double away
            = std::abs(std::clamp((row + 0.5) / cell.Height(), 0.0, 1.0) - horizonRow / cell.Height());
        const float share = std::pow(1 - away, fading);
        pen.Fill(Box(-2, cell.Width() + 2, row, row + 1),
            Color(std::lerp(dark.GetRed(), bright.GetRed(), share),
                std::lerp(dark.GetGreen(), bright.GetGreen(), share),
                std::lerp(dark.GetBlue(), bright.GetBlue(), share)));
    }
}

struct KeyLook {
    double outset; // of the cell, around the key
    double frameWidth;
    Color frame, bottom, top;
};
static constexpr KeyLook normal { 0, 1.2, { 0.52f, 0.56f, 0.6f }, { 0.12f, 0.14f, 0.16f },
    { 0.22f, 0.25f, 0.28f } };
static constexpr KeyLook pressed { 5, 2.4, { 0.2f, 0.9f, 1 }, { 0.03f, 0.2f, 0.28f },
    { 0.06f, 0.33f, 0.44f } };

static constexpr float keyWidth = 85, keyHeight = 45; // the display stretches them over its keys

static Pen DrawKey(Canvas& canvas, const Cell& cell, const KeyLook& look)
{
    const float outset = look.outset;
    Pen pen = canvas.On(cell, { -outset, keyWidth + outset, -outset, keyHeight + outset });
    const double inset = 1.8 - outset / 2;
    const Path body = Box(inset, keyWidth - inset, inset, keyHeight - inset, 4.5);
    pen.Fill(body, look.bottom, look.top);
    pen.Stroke(body, look.frameWidth, look.frame);
    return pen;
}

static void DrawValueWindow(Pen key) { key.Fill(Box(7, keyWidth - 7, 5.8, 25.2, 2), Color::Black); }

void DrawRgbImage(Canvas& canvas)
{
    DrawGradient(canvas, cells::sky, cells::lightSky, cells::deepSky, 0, 1.7);
    DrawGradient(canvas, cells::ground, cells::lightGround, cells::deepGround, cells::ground.Height(), 3);

    DrawValueWindow(DrawKey(canvas, cells::labelKey, normal));
    DrawValueWindow(DrawKey(canvas, cells::labelKeyPressed, pressed));
    DrawKey(canvas, cells::twoLineKey, normal);
    DrawKey(canvas, cells::twoLineKeyPressed, pressed);
}

void DrawBoxImage(Canvas& canvas)
{
    Pen pen = canvas.On(cells::halfMessageBox, { 0, 183, -84, 84 });
    pen.Fill(Box(-20, 182, -83, 83, 6), Grey(0.5f));
    pen.Fill(Box(-20, 179.5, -80.5, 80.5, 4), Grey(0.88f));
}
