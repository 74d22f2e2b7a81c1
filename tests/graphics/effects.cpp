// Keys, fades, movements and shapes.
#include "tests/graphics/easel.h"

using Effects = Easel;

TEST_F(Effects, TheKeyVanishesWithinItsToleranceWithAndWithoutAMask)
{
    for (const bool isMasked : { false, true }) {
        Show(BmpFile({ "rRgk" }), { 10, 10, 5, 1 }, isMasked);
        EXPECT_EQ(Drawn(), Rows { "rRgkb" });
        EXPECT_EQ(Drawn(0), Rows { "bRgkb" });
        EXPECT_EQ(Drawn(9), Rows { "bRgkb" });
        EXPECT_EQ(Drawn(10), Rows { "bbgkb" });
    }
}

TEST_F(Effects, AScaledPictureHasNoEdgeOfItsKeyAndAllFramesHaveOneSize)
{
    Show(GifFile({ { { "rgr" } }, { { "rwr" } } }), { 10, 10, 13, 1 });
    library.YLPE_GraphicsEvSetImageScale(image, 4, 1);
    Drawn(0);
    for (int x = 10; x < 23; x++)
        EXPECT_EQ(GetRValue(Layer::PixelAt(x, 10)), 0) << x;
    Drawn(0, 1);
    EXPECT_GT(GetRValue(Layer::PixelAt(15, 10)), 200);
    EXPECT_EQ(Layer::PixelAt(15, 10), Layer::PixelAt(16, 10));

    Show(BmpFile({ "rrrgggrr" }), { 10, 10, 4, 1 }, true);
    library.YLPE_GraphicsEvSetImageScale(image, 0.5, 1);
    EXPECT_EQ(Drawn(0), Rows { "bbgb" });
}

TEST_F(Effects, TheBackgroundIsTakenOnceAndHasNothingOfAWindowAboveIt)
{
    const HWND editor = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    Show(BmpFile({ "g" }), { 10, 10, 3, 1 });
    DestroyWindow(editor);
    EXPECT_EQ(Drawn(), Rows { "gbb" });
    RECT again = { 10, 10, 13, 11 };
    EXPECT_TRUE(library.YLPE_GraphicsEvCreateBackgroundImage(image, &again));
    library.YLPE_GraphicsEvUpdateImage(false, 0, 0, image, nullptr, 1, 0, nullptr, 0, 0);
    EXPECT_EQ(Seen(), Rows { "bgb" });
}

TEST_F(Effects, ABackgroundFromTheScreenLacksWhatLiesOffIt)
{
    Show(BmpFile({ "g" }), { 10, 10, 5, 1 });
    Load(BmpFile({ "g" })); // a record that knows no window yet
    RECT rect = { -2, 50, 3, 51 };
    EXPECT_TRUE(library.YLPE_GraphicsEvCreateBackgroundImage(image, &rect));
    EXPECT_EQ(rect.left, 0);
    library.YLPE_GraphicsEvCreateGraphics(window, image, red, false);
    EXPECT_EQ(Drawn(), Rows { "gkbbb" });
}

TEST_F(Effects, AFadeHastensTowardsItsEnd)
{
    Show(BmpFile({ "g" }), { 10, 10, 1, 1 });
    for (const auto& [rate, calls] :
        { std::pair(1, 177), { 10, 20 }, { 100, 4 }, { 255, 2 }, { INT32_MAX, 2 } }) {
        library.YLPE_GraphicsEvSetTimer(window, image, 100);
        int made = 1;
        for (; library.YLPE_GraphicsEvAddAlpha(image, rate); made++)
            ASSERT_FALSE(library.YLPE_GraphicsEvEffectsComplete(image));
        EXPECT_EQ(made, calls) << rate;
        EXPECT_TRUE(library.YLPE_GraphicsEvEffectsComplete(image));
    }
}

TEST_F(Effects, AFadeNeedsNoMoreThanItsTwoNumbers)
{
    int32_t effect[] = { 0, 200, 77 };
    EXPECT_EQ(library.YLPE_GraphicsEvAddAlpha(effect, 10), 1);
    EXPECT_EQ(effect[1], 240);
    EXPECT_EQ(library.YLPE_GraphicsEvAddAlpha(effect, 10), 1);
    EXPECT_FALSE(library.YLPE_GraphicsEvEffectsComplete(effect));
    EXPECT_EQ(library.YLPE_GraphicsEvAddAlpha(effect, 10), 0);
    EXPECT_TRUE(library.YLPE_GraphicsEvEffectsComplete(effect));
    EXPECT_TRUE(effect[0] == 1 && effect[1] == 255 && effect[2] == 77);
}

TEST_F(Effects, AFadeLeadsFromTheBackgroundToThePictureAndBack)
{
    Show(BmpFile({ "gr" }), { 10, 10, 2, 1 });
    auto step = [&](int effect) {
        library.YLPE_GraphicsEvAlphaBlend(image, effect, true, red, 0);
        library.YLPE_GraphicsEvAddAlpha(image, 128);
        EXPECT_EQ(Layer::PixelAt(11, 10), blue);
        return Layer::PixelAt(10, 10);
    };
    library.YLPE_GraphicsEvSetTimer(window, image, 100);
    for (const COLORREF color : { blue, RGB(0, 128, 127), green })
        EXPECT_EQ(step(fadeInEffect), color);
    library.YLPE_GraphicsEvSetTimer(window, image, 50);
    for (const COLORREF color : { green, RGB(0, 127, 128), blue })
        EXPECT_EQ(step(fadeOutEffect), color);
}

class Movements : public Easel {
protected:
    using Way = std::vector<std::pair<int, int>>;

    // Where a dot is seen after each step, in a window of 12 x 6 whose corner is the origin.
    Way Follow(POINT origin, POINT from, POINT to, int ticks, size_t most = 20, bool loops = false)
    {
        SetWindowPos(parent, nullptr, 100, 100, 0, 0, SWP_NOSIZE);
        Show(BmpFile({ "g" }), { origin.x, origin.y, 12, 6 }, true);
        library.YLPE_GraphicsEvSetTimer(window, image, 100);
        library.YLPE_GraphicsEvMoveInit(image, origin.x + from.x, origin.y + from.y, 0, 0, origin.x + to.x,
            origin.y + to.y, ticks * 100, loops, true, red, 0);
        Way way;
        while (way.size() < most && (loops || !library.YLPE_GraphicsEvEffectsComplete(image))) {
            library.YLPE_GraphicsEvMove(image, false);
            const Rows rows = Seen();
            const auto row = std::ranges::find_if(rows, [](auto& one) { return one.find('g') != one.npos; });
            way.push_back(row == rows.end() ? std::pair(-1, -1)
                                            : std::pair(int(row->find('g')), int(row - rows.begin())));
        }
        return way;
    }
};

TEST_F(Movements, StepsEndOnTheTarget)
{
    EXPECT_EQ(Follow({ 20, 20 }, { 0, 0 }, { 10, 3 }, 2), (Way { { 5, 1 }, { 10, 3 } }));
    EXPECT_EQ(Follow({ 20, 20 }, { 10, 0 }, { 0, 0 }, 4), (Way { { 7, 0 }, { 4, 0 }, { 1, 0 }, { 0, 0 } }));
    EXPECT_EQ(Follow({ 20, 20 }, { 0, 0 }, { 10, 3 }, 0), (Way { { 10, 3 } }));
    EXPECT_EQ(Follow({ 20, 20 }, { 0, 0 }, { 10, 0 }, 2, 4, true),
        (Way { { 5, 0 }, { 10, 0 }, { 5, 0 }, { 10, 0 } }));
}

TEST_F(Movements, ThoseThatRoundingWouldHoldGoAPixelATick)
{
    EXPECT_EQ(Follow({ 20, 20 }, { 0, 0 }, { 3, 1 }, 100), (Way { { 1, 0 }, { 2, 0 }, { 3, 0 }, { 3, 1 } }));
    EXPECT_EQ(Follow({ -40, -40 }, { 4, 0 }, { 0, 0 }, 4).size(), 4);
    EXPECT_EQ(Follow({ 20, 20 }, { 1, 1 }, { 1, 1 }, 4).size(), 1);
}

TEST_F(Movements, APictureEntersItsWindowColumnByColumn)
{
    Show(BmpFile({ "gwk" }), { 20, 20, 4, 1 });
    library.YLPE_GraphicsEvSetTimer(window, image, 100);
    EXPECT_EQ(library.YLPE_GraphicsEvMoveInit(image, 13, 20, 0, 0, 23, 20, 500, false, false, 0, 0), 2);
    for (const char* row : { "kbbb", "bbbb", "wkbb", "bgwk", "bbbg" }) {
        library.YLPE_GraphicsEvMove(image, false);
        EXPECT_EQ(Seen(), Rows { row });
    }
}

TEST_F(Effects, AWindowTakesThePicturesShape)
{
    Rows stripes(100, std::string(60, 'g')); // more runs than go into one batch
    for (std::string& row : stripes) {
        for (size_t x = 0; x < row.size(); x += 2)
            row[x] = 'R';
    }
    Show(BmpFile(stripes), { 10, 10, 60, 100 });
    auto takes = [&](int x, int y) { return WindowFromPoint({ 10 + x, 10 + y }) == window; };
    ASSERT_TRUE(library.YLPE_GraphicsEvSetWindowRgn(window, image, red, 10));
    EXPECT_TRUE(takes(1, 0) && takes(59, 99));
    EXPECT_FALSE(takes(0, 0) || takes(58, 99));
    library.YLPE_GraphicsEvSetWindowRgn(window, image, red, 255);
    EXPECT_FALSE(takes(1, 0));
    library.YLPE_GraphicsEvSetWindowRgn(window, nullptr, red, 0);
    EXPECT_TRUE(takes(0, 0));
}
