#include "kest/vlx2/text/stroketext.h"
#include "tests/kest/vlx2/checks/drawing.h"

using Text = Drawing;

TEST_F(Text, StandsWhereItsAlignmentSays)
{
    auto letterL = [](double x, double y) { return [=] { VLXdrawSymbol(VLXglyphProgram(21), x, y, 0, 1); }; };
    EXPECT_TRUE(Alike([] { VLXtext({ 50, 50 }, vlxSizeM, 0, vlxLeft, vlxTop, "aL"); }, letterL(65, 50)));
    EXPECT_TRUE(Alike(
        [] {
            VLXtext({ 50, 50 }, vlxSizeM, 0, vlxCentre, vlxMiddle, "L  ");
        },
        letterL(29, 41)));
    EXPECT_TRUE(Alike(
        [] {
            VLXtextAlternate({ 50.5, 50 }, vlxSizeM, 0, vlxRight, vlxBottom, "L");
        },
        letterL(37, 32)));
    EXPECT_TRUE(Alike(
        [] {
            VLXtextVertical({ 50, 50 }, vlxSizeM, 0, vlxRight, vlxBottom, "L ");
        },
        letterL(38, 11)));
    EXPECT_TRUE(Alike(
        [] {
            VLXtextLines({ 50, 50 }, vlxSizeM, vlxLeft, vlxTop, '|', 20, " ||L|");
        },
        letterL(50, 90)));
    EXPECT_TRUE(Alike(
        [] {
            VLXtext({ 50, 90 }, vlxSizeM, 90, vlxLeft, vlxTop, " L");
        },
        [] { VLXdrawSymbol(VLXglyphProgram(21), 50, 75, 90, 1); }));
    EXPECT_EQ(Lit([] { VLXtext({ 50, 50 }, 7, 0, vlxLeft, vlxTop, "L"); }), 0);
}

TEST_F(Text, IsMeasuredByItsGlyphs)
{
    VLXrect box;
    VLXtextBox(&box, vlxSizeM, 45, vlxLeft, vlxTop, "A");
    EXPECT_EQ(box, (VLXrect { -3, -3, 15, 21 }));

    const int font = VLXloadFont("./round.fnt");
    VLXsetFontSize(font, vlxSizeS, 6, 9, 2);
    EXPECT_EQ(VLXgetFont(font)->StringWidth(vlxSizeS, "IOC\xFF"), 1 + 8 + 6 + 6 + 3 * 2);
}

TEST_F(Text, FallsBackToStrokesWithoutAFont)
{
    auto withoutFont = [] {
        VLXsetCurrentFont(64);
        VLXtext({ 10, 10 }, vlxSizeXL, 0, vlxRight, vlxTop, " 0");
    };
    VLXsetSlashedZero();
    VLXsetTextOffset(5, 5); // until the next frame
    EXPECT_TRUE(Alike(withoutFont, [] { VLXrunSymbol(VLXglyphProgram(52), 22.96, 10, 0, 0.72, 0.8); }));

    int last = 0;
    for (int i = 1; i < 64; i++)
        last = VLXloadFont("nowhere.fnt");
    EXPECT_EQ(last, 63);
    EXPECT_EQ(VLXloadFontInViews("./round.fnt"), -1);
    EXPECT_EQ(VLXreloadFont(63, "./round.fnt"), 63);
    EXPECT_EQ(VLXgetFont(63)->GetName(), "Round");
}
