// Pictures to look at: both fonts, and every kind of shape. They are written beside the test program.
#include <gtest/gtest.h>

#include "kest/display/draw/cells.h"
#include "kest/display/draw/text.h"
#include "tests/kest/display/draw/glass.h"

static void Show(const std::string& name, void draw())
{
    for (const auto [width, height] : { SIZE { 800, 600 }, SIZE { 560, 420 } }) {
        Glass glass(width, height);
        glass.Frame(draw);
        EXPECT_TRUE(glass.Save(PROGRAM_FOLDER "/../draw-" + name + "-" + std::to_string(width) + ".png"));
    }
}

static void DrawFonts()
{
    const std::string all(glyphs::characters);
    float y = 600;
    for (Font* font : { &GetRegularFont(), &GetBoldFont() }) {
        TextRenderer text(*font);
        text.SetBoxStyle(false, Color::White, Color::Black);
        for (int size = 12; size <= 20; size += 2) {
            font->SetSize(size);
            text.DrawTextAt(4, y -= size * 1.2f, all.substr(0, 37).c_str());
            text.DrawTextAt(4, y -= size * 1.2f, all.substr(37).c_str());
            text.DrawTextAt(4, y -= size * 1.2f, "INITIAL AHRS ALIGNMENT  DTK 061° 12.5 nm  Copy 0:07:49");
        }
    }
}

static void DrawShapes()
{
    GraphicsContext context;
    context.ResetTransform();
    cells::sky.Draw(context, { 0, 800, 440, 600 });
    cells::ground.Draw(context, { 0, 800, 340, 440 });

    context.SetColor(Color::White);
    for (int width = 1; width <= 4; width++) {
        context.SetLineWidth(width);
        for (int i = 0; i <= 6; i++)
            context.DrawLine(width * 130 - 110, 20, width * 130 - 10, 20 + i * i * 3);
    }
    context.SetLineWidth(1);

    for (int i = 0; i < 3; i++) {
        context.SetColor(Color(i == 0, i == 1, i == 2, 0.5f));
        context.DrawTriangle(40 + i * 40, 280, 160 + i * 40, 280, 100 + i * 40, 480);
    }

    GraphicsContext child(&context);
    child.ResetTransform();
    child.SetClipRect(360, 300, 520, 500);
    child.Translate(400, 440);
    child.Rotate(20);
    context.SetColor(Color::White);
    for (const auto& [pitch, cell] : cells::rungs)
        cell.Draw(child, { -79.5f, 79.5f, pitch * 4.9f - 6.7f, pitch * 4.9f + 6.7f });

    BorderedBox box;
    box.Reset();
    box.SetRect(560, 200, 200, 80);
    box.SetFrameColor(Color::Yellow);
    box.Draw();
    TextRenderer text(GetRegularFont());
    text.GetFont().SetSize(16);
    text.SetBoxStyle(true, Color::Black, Color::Magenta);
    text.SetCentered(true);
    text.DrawTextAt(660, 240, "In a box");
}

TEST(DrawGallery, Fonts) { Show("fonts", DrawFonts); }

TEST(DrawGallery, Shapes) { Show("shapes", DrawShapes); }
