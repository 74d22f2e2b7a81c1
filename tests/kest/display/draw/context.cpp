#include <gtest/gtest.h>

#include <cmath>

#include "kest/display/draw/cells.h"
#include "kest/display/draw/layout.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "tests/allocations.h"
#include "tests/kest/display/draw/glass.h"

constexpr COLORREF black = RGB(0, 0, 0), white = RGB(255, 255, 255), red = RGB(255, 0, 0);

static GraphicsContext WhiteRoot()
{
    GraphicsContext context;
    context.ResetTransform();
    context.SetColor(Color::White);
    return context;
}

static void ExpectOrigin(const GraphicsContext& context, float x, float y)
{
    const Vector3 origin = context.TransformPoint({ 0, 0, 1 });
    EXPECT_NEAR(origin.x, x, 0.002);
    EXPECT_NEAR(origin.y, y, 0.002);
}

TEST(Context, TheLastTransformationActsFirst)
{
    GraphicsContext context = WhiteRoot();
    context.Translate(100, 50);
    context.Rotate(90);
    context.Scale(2, 3);
    context.Translate(10, 1);
    ExpectOrigin(context, 97, 600 - 70);
}

TEST(Context, AFullStackIgnoresPushesAndAnEmptyOnePops)
{
    GraphicsContext context = WhiteRoot();
    for (int i = 0; i < 31; i++) {
        context.Translate(1, 0);
        context.PushMatrix();
    }
    context.PopMatrix();
    ExpectOrigin(context, 30, 600);
    for (int i = 0; i < 40; i++)
        context.PopMatrix();
    ExpectOrigin(context, 1, 600);
}

TEST(Context, ScopesPutMatrixAndClipBackWhenAGetterThrows)
{
    Glass glass;
    GraphicsContext context = WhiteRoot();
    try {
        const MatrixScope matrix(context);
        const ClipScope clip(context, 0, 0, 10, 10);
        context.Translate(300, 300);
        throw 1;
    } catch (int) {
    }
    glass.Frame([&] { context.FillRect({ 0, 100, 0, 100 }); });
    EXPECT_EQ(glass.At(50, 50), white);
}

TEST(Context, EachContextOfAChainClipsAndOnlyTheRootColours)
{
    Glass glass;
    GraphicsContext root = WhiteRoot(), child(&root);
    root.SetClipRect(0, 0, 600, 300); // the left part
    root.Translate(100, 100);
    child.ResetTransform();
    child.SetColor(Color::Red);
    child.SetClipRect(0, 0, 100, 400);
    glass.Frame([&] {
        child.DrawTriangle(-900, -900, 900, -900, 900, 900);
        child.FanVertex(-900, 900);
    });
    for (const auto [x, y] :
        { POINT { 102, 102 }, POINT { 298, 198 }, POINT { 102, 198 }, POINT { 298, 102 } })
        EXPECT_EQ(glass.At(x, y), white) << x << "," << y;
    for (const auto [x, y] : { POINT { 98, 150 }, POINT { 302, 150 }, POINT { 200, 98 }, POINT { 200, 202 } })
        EXPECT_EQ(glass.At(x, y), black) << x << "," << y;
}

TEST(Context, AReversedClipBoxTurnsClippingOffAndKeepsTheOldBox)
{
    Glass glass;
    GraphicsContext context = WhiteRoot();
    context.SetClipRect(0, 0, 600, 100);
    context.SetClipRect(100, 50, 20, 200);
    glass.Frame([&] {
        context.FillRect({ 0, 800, 0, 100 });
        context.EnableClip();
        context.DrawLine(-50, 299.5f, 700, 299.5f);
    });
    EXPECT_EQ(glass.At(700, 50), white);
    EXPECT_EQ(glass.At(50, 299.5f), white);
    EXPECT_EQ(glass.At(105, 299.5f), black);
}

TEST(Context, ClippingLeavesATextureWhereItWas)
{
    Glass glass;
    GraphicsContext context = WhiteRoot();
    auto sky = [&] { cells::sky.Draw(context, { 0, 800, 0, 600 }); };
    glass.Frame(sky);
    const COLORREF high = glass.At(400, 290), low = glass.At(400, 110);
    ASSERT_NE(high, low);
    context.SetClipRect(300, 350, 500, 450);
    glass.Frame(sky);
    EXPECT_EQ(glass.At(400, 290), high);
    EXPECT_EQ(glass.At(400, 110), low);
    EXPECT_EQ(glass.At(400, 310), black);
}

TEST(Context, AWideLineIsABundle)
{
    Glass glass;
    GraphicsContext context = WhiteRoot();
    context.SetLineWidth(3);
    glass.Frame([&] {
        context.DrawLine(100, 100.5f, 200, 100.5f);
        context.LineTo(200, 300);
    });
    for (const float y : { 99.5f, 100.5f, 101.5f })
        EXPECT_EQ(glass.At(150, y), white) << y;
    for (const float y : { 98.5f, 102.5f })
        EXPECT_EQ(glass.At(150, y), black) << y;
    EXPECT_EQ(glass.At(200, 250), white);
}

TEST(Context, NumbersThatAreNotFiniteDrawNothingAndHarmNothing)
{
    Glass glass;
    GraphicsContext context = WhiteRoot();
    glass.Frame([&] {
        for (const float wild : { NAN, INFINITY, -INFINITY }) {
            for (const bool clips : { false, true }) {
                context.SetClipRect(clips ? 10 : 700, 10, 500, 500);
                context.DrawLine(wild, wild, wild, 0);
                context.DrawTriangle(wild, wild, 100, wild, wild, 100);
                cells::fill.Draw(context, { wild, wild, 0, wild });
            }
        }
        context.SetColor(Color::Red);
        context.FillRect({ 100, 200, 200, 300 });
    });
    EXPECT_EQ(glass.At(150, 250), red);
    EXPECT_EQ(glass.At(50, 150), black);
}

TEST(Text, IsMeasuredInEmsWithItsSpacing)
{
    TextRenderer text(GetRegularFont());
    text.GetFont().SetSize(10);
    EXPECT_NEAR(text.GetTextWidth("A"), 7.842, 0.001);
    EXPECT_NEAR(text.GetLineHeight(), 10, 0.001);
    EXPECT_EQ(text.GetTextWidth(""), 0);
    EXPECT_EQ(text.GetTextWidth("$ä"), text.GetTextWidth("??"));
    EXPECT_NE(text.GetTextWidth("°"), text.GetTextWidth("A"));
    EXPECT_EQ(text.GetTextWidth("C\nAB"), text.GetTextWidth("AB"));
    EXPECT_NEAR(text.GetTextHeight("C\nAB"), 8.421, 0.001);
}

TEST(Text, ItsBoxFollowsTheAlignment)
{
    Glass glass;
    TextRenderer text(GetRegularFont());
    text.GetFont().SetSize(50);
    text.SetBoxStyle(true, Color::White, Color::Red);
    const float width = text.GetTextWidth("007"), height = text.GetTextHeight("007"), margin = 10;
    const struct {
        int align;
        float left, baseline;
    } cases[] = {
        { TextRenderer::Left, 400, 300 },
        { TextRenderer::Centred, 400 - width / 2 + 1.25f, 300 - height / 2 },
        { TextRenderer::Right, 400 - width, 300 },
    };
    for (const auto& [align, left, baseline] : cases) {
        text.SetAlign(align);
        glass.Frame([&] { text.DrawTextFloatAt(400, 300, "%03.0f", 7); });
        EXPECT_EQ(glass.At(left - margin + 1, baseline - margin + 1), red) << align;
        EXPECT_EQ(glass.At(left + width + margin - 1, baseline + height + margin - 1), red) << align;
        EXPECT_EQ(glass.At(left - margin - 1, baseline), black) << align;
        EXPECT_EQ(glass.At(left + width + margin + 1, baseline), black) << align;
        EXPECT_EQ(glass.At(left, baseline + height + margin + 1), black) << align;
    }
}

TEST(Text, ARootDrawsInItsOwnColourAndAChildInItsRoots)
{
    Glass glass;
    GraphicsContext context = WhiteRoot();
    TextRenderer root(GetBoldFont()), child(context, GetBoldFont());
    GetBoldFont().SetSize(200);
    for (TextRenderer* text : { &root, &child }) {
        text->SetBoxStyle(false, Color::Red, Color::Black);
        text->SetCentered(true);
    }
    glass.Frame([&] {
        root.DrawTextAt(200, 300, "l");
        child.DrawTextAt(600, 300, "l");
    });
    EXPECT_EQ(glass.At(195, 300), red);
    EXPECT_EQ(glass.At(595, 300), white);
}

TEST(Text, IsCutAt127Characters)
{
    Glass glass;
    TextRenderer text(GetRegularFont());
    text.GetFont().SetSize(5);
    text.SetBoxStyle(true, Color::Red, Color::Red);
    const float end = text.GetTextWidth(std::string(127, '0').c_str()) + 1;
    glass.Frame([&] { text.DrawTextInt("%0200d", 0); });
    EXPECT_EQ(glass.At(end - 1, 2), red);
    EXPECT_EQ(glass.At(end + 1, 2), black);
}

TEST(BorderedBox, KeepsEverySideInASmallWindow)
{
    Glass glass(560, 420);
    BorderedBox box;
    box.Reset();
    for (float corner = 100; corner < 110; corner++) {
        box.SetRect(corner, corner, 122, 54);
        glass.Frame([&] { box.Draw(); });
        int across = 0, down = 0;
        for (int i = 0; i < 200; i++) {
            across += Layer::PixelAt(i, 330) == white;
            down += Layer::PixelAt(110, 220 + i) == white;
        }
        EXPECT_EQ(across, 2) << corner;
        EXPECT_EQ(down, 2) << corner;
    }
}

TEST(Layout, TheOriginIsTheCentreOfTheCard)
{
    hsiViewMode.SetMode(HsiViewMode::arc);
    SetDisplayGeometry(279, 87, 0, 713);
    EXPECT_NEAR(GetLayoutUnit(), 110.495, 0.001);
    EXPECT_NEAR(GetLayoutUnitY(), 176.792, 0.001);
    ExpectOrigin(GetBoldTextRenderer(), 400, 600 - 58.010f);

    hsiViewMode.SetMode(HsiViewMode::rose);
    RescaleTextRenderers();
    ExpectOrigin(GetGraphicsContext(), 400, 600 - 124.307f);

    SetDisplayGeometry(100, 0, 100, 200);
    EXPECT_NEAR(GetLayoutUnit(), 110.495, 0.001) << "an area without height leaves the units";
    ExpectOrigin(GetTextRenderer(), 100, 600 - 84.807f);
}

TEST(Frame, AllocatesNothing)
{
    Glass glass;
    GraphicsContext context = WhiteRoot();
    TextRenderer text(context, GetRegularFont());
    context.SetClipRect(10, 10, 590, 790);
    int frame = 100;
    auto draw = [&] {
        cells::sky.Draw(context, { 0, 800, 0, 600 });
        context.DrawLine(0, 0, 800, frame);
        text.DrawTextFloatAt(100, 100, "%.0f", frame++);
    };
    for (int i = 0; i < 3; i++)
        glass.Frame(draw);
    const size_t before = allocations;
    for (int i = 0; i < 100; i++)
        glass.Frame(draw);
    EXPECT_EQ(allocations, before);
}
