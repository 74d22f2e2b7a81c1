// What a picture of the flight display costs, with the software renderer's threads counted in.
#include "kest/display/draw/cells.h"
#include "kest/display/draw/text.h"
#include "tests/kest/display/draw/glass.h"
#include "tools/bench/bench.h"

#include <ctime>

// As much as the display shows in flight: sky and ground, a card, eight keys, 300 glyphs and 350 lines.
static void DrawLikeTheDisplay(float roll)
{
    GraphicsContext context;
    context.ResetTransform();
    {
        const MatrixScope matrix(context);
        const ClipScope clip(context, 0, 0, 320, 800);
        context.Translate(400, 440);
        context.Rotate(roll);
        cells::sky.Draw(context, { -860, 860, 0, 220 });
        cells::ground.Draw(context, { -860, 860, -98, 0 });
        context.SetColor(Color::Brown);
        context.FillRect({ -860, 860, -860, -98 });
        context.SetColor(Color::White);
        for (const auto& [pitch, cell] : cells::rungs)
            cell.Draw(context, { -80, 80, pitch * 2.0f - 7, pitch * 2.0f + 7 });
    }
    Cell(CompassImage, 0, 128, 0, 128).Draw(context, { 340, 460, 60, 180 });

    TextRenderer text(context, GetRegularFont());
    for (int i = 0; i < 50; i++) {
        const float x = 10 + i % 8 * 98, y = 20 + i / 8 * 80;
        if (i < 8)
            cells::labelKey.Draw(context, { x, x + 85, y, y + 45 });
        text.GetFont().SetSize(12 + i % 9);
        text.DrawTextFloatAt(x, y, "%6.1f", 1000 + roll * i);
        for (const int width : { 1, 1, 2, 1, 1 }) {
            context.SetLineWidth(width);
            context.DrawLine(x, y + 30, x + 20, y + 30 + width * roll);
        }
    }
}

static void Measure(const std::string& name, Glass& glass, float rollRate, bool isSeen)
{
    constexpr int warmUp = 10, pictures = 200;
    std::clock_t start = 0;
    for (int i = -warmUp; i < pictures; i++) {
        start = i == 0 ? std::clock() : start;
        glass.Frame([&] { DrawLikeTheDisplay(5 + i * rollRate); });
        if (isSeen)
            glass.At(0, 0);
    }
    Bench::Report(
        name.c_str(), 1000.0 * (std::clock() - start) / CLOCKS_PER_SEC / pictures, "ms of processor");
}

static Bench::Area displayPicture("Flight display's picture", [] {
    for (const auto [width, height] : { SIZE { 800, 600 }, SIZE { 560, 420 } }) {
        Glass glass(width, height);
        const std::string size = std::to_string(width) + " x " + std::to_string(height);
        Measure(size + ", changing", glass, 0.05f, true);
        Measure(size + ", unchanged", glass, 0, true);
        Measure(size + ", changing, nobody looks", glass, 0.05f, false);
    }
});
