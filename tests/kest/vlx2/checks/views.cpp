#include "kest/vlx2/views.h"

#include "kest/vlx2/draw/pens.h"
#include "kest/vlx2/draw/primitives.h"
#include "kest/vlx2/instruments/bitmaps.h"
#include "tests/platform/user/stage.h"
#include "tests/temporaryfolder.h"

#include <cmath>
#include <cstring>

// Views of the real back end, in a real window.
class Views : public testing::Test {
protected:
    Views()
    {
        Layer::AnswerBoxes(IDOK);
        Layer::TakeShownBoxes();
        SetCurrentDirectoryA(PROGRAM_FOLDER); // where the back end finds the library that dims
        EXPECT_EQ(VLXinit(nullptr, window, 1, PROGRAM_FOLDER), 1);
    }
    ~Views()
    {
        VLXshutdown();
        DestroyWindow(window);
    }

    void Fill(int pen)
    {
        VLXcurrentTable().penColor(pen);
        VLXclearView();
        VLXdrawView();
    }

    // The whole window, black, two pixels to the unit.
    void BeginFrame()
    {
        VLXcreateView(window, "one", 0, 0, 200, 100, 0);
        VLXsetView("one");
        VLXsetViewUnits(100, 50);
    }

    static COLORREF Shown(int x, int y)
    {
        VLXdrawView();
        return Layer::PixelAt(10 + x, 20 + y);
    }

    static constexpr COLORREF black = 0, red = RGB(255, 0, 0), white = RGB(255, 255, 255);
    const HWND window = Open(WS_POPUP | WS_VISIBLE, { 10, 20, 200, 100 });
};

TEST_F(Views, ShowWhatWasDrawnInThem)
{
    ASSERT_EQ(VLXcreateView(window, "one", 5, 5, 40, 30, 0), 1);
    EXPECT_TRUE(VLXsetView("one"));
    Fill(4);
    EXPECT_EQ(Layer::PixelAt(10 + 5, 20 + 5), RGB(255, 0, 0));
    EXPECT_EQ(Layer::PixelAt(10 + 44, 20 + 34), RGB(255, 0, 0));
    EXPECT_NE(Layer::PixelAt(10 + 45, 20 + 34), RGB(255, 0, 0));

    // Twice the size, at half the light.
    VLXsetViewLum("one", 0.5);
    VLXsetView("one", 2, 2);
    Fill(15);
    EXPECT_EQ(Layer::PixelAt(10 + 10 + 79, 20 + 10 + 59), RGB(128, 128, 128));
}

TEST_F(Views, KeepTheirUnitsAndLevels)
{
    VLXcreateView(window, "one", 0, 0, 400, 200, 0);
    VLXsetView("one");
    VLXsetViewUnits(100, 50);
    double x, y;
    VLXgetScale(&x, &y);
    EXPECT_EQ(x, 4);
    EXPECT_EQ(y, 4);
    VLXsetViewUnits(0, 0); // no units leave pixels
    VLXgetScale(&x, &y);
    EXPECT_EQ(x, 1);
    EXPECT_EQ(y, 1);

    VLXpoint point;
    VLXtranslate(3, 4);
    for (int i = 0; i < 16; i++)
        VLXpushViewParams();
    VLXtranslate(5, 6);
    for (int i = 0; i < 15; i++)
        VLXpopViewParams();
    VLXgetTranslation(&point);
    EXPECT_EQ(point, (VLXpoint { 3, 4 }));
    VLXsetView("one");
    VLXgetTranslation(&point);
    EXPECT_EQ(point, VLXpoint());
}

// A translation of whole pixels must stay one: the back end cuts off fractions.
TEST_F(Views, KeepTheirPlaceWhenOnlyOneUnitChanges)
{
    VLXcreateView(window, "one", 0, 0, 200, 98, 0);
    VLXsetView("one");
    VLXsetViewHeightUnits(2); // 49 pixels each, whose inverse isn't exact
    VLXtranslate(0, 1);
    VLXsetViewWidthUnits(100);
    VLXcurrentTable().penColor(4);
    VLXcurrentTable().rectFill(0, 0, 200, 10);
    VLXdrawView();
    EXPECT_NE(Layer::PixelAt(10, 20 + 48), RGB(255, 0, 0));
    EXPECT_EQ(Layer::PixelAt(10, 20 + 49), RGB(255, 0, 0));
}

TEST_F(Views, KeepTheirUnitsWhileTheyAreInitialised)
{
    BeginFrame();
    VLXsetViewInit("one", vlxKeepScale, vlxKeepScale);
    EXPECT_EQ(VLXviewWidthUnits(), 100);
    VLXsetView("one");
    EXPECT_EQ(VLXviewWidthUnits(), 200);
}

TEST_F(Views, HaveRoomForTheScaleOfTheirFirstFrame)
{
    VLXcreateView(window, "one", 0, 0, 40, 30, 0);
    EXPECT_EQ(VLXsetViewInit("one", 2, 2), 1);
    VLXcloseViewInit();
    VLXsetView("one", 2, 2);
    Fill(4);
    EXPECT_EQ(Layer::PixelAt(10 + 79, 20 + 59), RGB(255, 0, 0));
}

TEST_F(Views, DrawRingsAndTurnedShapes)
{
    BeginFrame();
    VLXpenColor(15);
    VLXdrawEllipse({ 50, 25 }, { 40, 20 });
    EXPECT_EQ(VLXpenColor(4), 15);
    VLXpoint pointer[] = { { 0, -2 }, { 15, 0 }, { 0, 2 } };
    for (VLXpoint& point : pointer)
        VLXrotatePoint(&point, -270);
    VLXpolyFillOffset({ 50, 25 }, pointer, 3);

    EXPECT_EQ(Shown(180, 50), white) << "it keeps the colour that it was drawn in";
    EXPECT_EQ(Shown(100, 90), white);
    EXPECT_EQ(Shown(100, 30), red) << "it points upwards";
    EXPECT_EQ(Shown(100, 70), black);
}

TEST_F(Views, GiveAnArcThePointsThatItsSizeAsksFor)
{
    BeginFrame();
    const struct {
        double radius, start, stop;
        int count;
    } cases[] = {
        { 0.5, 0, 360, 16 },
        { 0.01, 0, 720, 8 },
        { 500, 0, 360, 400 },
        { 0.5, 350, 35, 2 },
        { 0.5, 10, 10, 0 },
        { 0, 0, 360, 0 },
        { 0.5, -1e300, NAN, 0 },
    };
    for (const auto& [radius, start, stop, expected] : cases) {
        VLXpoint points[400];
        int count = -1;
        VLXarcPoints({}, { radius, radius }, start, stop, 0, 400, points, &count);
        EXPECT_EQ(count, expected) << radius << " from " << start;
    }
}

TEST_F(Views, KeepEachLineInItsOwnPenAndRegion)
{
    BeginFrame();
    const VLXpoint line[] = { { 0, 0 }, { 90, 0 } };
    VLXpushViewParams();
    VLXviewLum(0.5);
    VLXpenColor(15);
    VLXpolyOffset({ 0, 5 }, line, 2, 0);
    VLXpopViewParams();
    for (int shade = 0; shade < 600; shade++) { // more than are kept
        VLXcreatePen(20, shade % 256, shade / 256, 0);
        VLXpenColor(20);
    }
    VLXpenColor(15);
    VLXsetLineWidthScaled(2.5);
    const VLXbackEndTable& table = VLXcurrentTable();
    table.rgnSubtract(1);
    table.rectRgn(0, 0, 100, 100);
    table.rectRgn(40, 0, 60, 100);
    table.rgnStart();
    VLXpolyOffset({ 0, 20 }, line, 2, 0);
    table.rgnStop();

    EXPECT_EQ(Shown(180, 10), RGB(128, 128, 128)) << "up to its last pixel";
    EXPECT_EQ(Shown(30, 42), white);
    EXPECT_EQ(Shown(50, 40), black);
    EXPECT_EQ(Shown(110, 40), black);
}

TEST_F(Views, KeepLineStylesForTheirCallers)
{
    BeginFrame();
    VLXsetLineStyle(1, "\2\0\1");
    EXPECT_EQ(VLXregisterLineStyle("\1\1"), 0);
    EXPECT_EQ(VLXregisterLineStyle("\1\1"), 2);
    EXPECT_EQ(VLXgetLineStyle(1)[2], 1);
    EXPECT_FALSE(VLXgetLineStyle(-1) || VLXgetLineStyle(3) || VLXgetLineStyle(255));
}

TEST_F(Views, ShowBitmapsStretchedAndDimmedButNoneThatIsCut)
{
    const struct {
        BITMAPINFOHEADER header {
            .biSize = 40, .biWidth = 2, .biHeight = 1, .biPlanes = 1, .biBitCount = 32
        };
        RGBQUAD row[2] = { { 0, 0, 255, 0 }, { 200, 200, 200, 0 } };
    } dib;
    auto draw = [&](size_t size, double y) {
        HGLOBAL block = GlobalAlloc(GMEM_MOVEABLE, size);
        memcpy(GlobalLock(block), &dib, size);
        GlobalUnlock(block);
        VLXdrawBitmapData(block, 10, y, 10, 5);
        GlobalFree(block);
    };
    BeginFrame();
    draw(sizeof dib, 0);
    draw(sizeof dib - 1, 10);
    VLXsetViewLum("one", 0.75);
    draw(sizeof dib, 20);
    EXPECT_EQ(Shown(29, 4), red);
    EXPECT_EQ(Shown(39, 4), RGB(200, 200, 200));
    EXPECT_EQ(Shown(29, 24), black);
    EXPECT_EQ(Shown(39, 44), RGB(150, 150, 150));
}

TEST_F(Views, HaveNoCallLists)
{
    VLXcreateView(window, "one", 0, 0, 40, 30, 0);
    const VLXbackEndTable& table = VLXcurrentTable();
    EXPECT_EQ(table.newCallList(0), -1); // 0 would be a list
    EXPECT_FALSE(table.fontIsListAllocated(0, 'A'));
}

TEST_F(Views, RefuseWhatCannotBe)
{
    std::string longName(100, 'x');
    EXPECT_EQ(VLXcreateView(window, longName.c_str(), 0, 0, 10, 10, 0), 0);
    EXPECT_EQ(VLXcreateView(window, "flat", 0, 0, 10, 0, 0), 0);
    EXPECT_EQ(VLXcreateView(window, "mode", 0, 0, 10, 10, 4), 0);
    EXPECT_EQ(VLXsetView("unknown"), 0);

    VLXcreateView(window, "one", 0, 0, 10, 10, 0);
    VLXdestroyView("one");
    EXPECT_TRUE(Layer::TakeShownBoxes().empty());
    VLXdrawView(); // without a view
    EXPECT_NE(
        Layer::TakeShownBoxes().at(0).text.find("VLXdrawView has been called without"), std::string::npos);
}

TEST(BackEnds, StartOnlyWithSomethingThatDraws)
{
    Layer::AnswerBoxes(IDOK);
    EXPECT_EQ(VLXinit(nullptr, nullptr, 1, "/nowhere"), 0);

    const TemporaryFolder withoutGL;
    std::filesystem::create_symlink(PROGRAM_FOLDER "/vlxgdi.dll", withoutGL + "/vlxgdi.dll");
    const struct {
        int mode;
        const char* folder;
        std::string tables; // G for those with call lists
    } cases[] = {
        { 0, PROGRAM_FOLDER, "GGG" },
        { 7, PROGRAM_FOLDER, "GGG" },
        { 1, PROGRAM_FOLDER, "---" },
        { 2, PROGRAM_FOLDER, "-G-" },
        { 0, withoutGL.c_str(), "---" },
        { 2, withoutGL.c_str(), "---" },
    };
    for (const auto& [mode, folder, expected] : cases) {
        ASSERT_EQ(VLXinit(nullptr, nullptr, mode, folder), 1);
        std::string tables;
        for (int table = 1; table <= vlxTableCount; table++) {
            EXPECT_TRUE(VLXtableOf(table)->poly);
            tables += VLXtableOf(table)->oglTest ? 'G' : '-';
        }
        EXPECT_EQ(tables, expected) << mode << " in " << folder;
        EXPECT_TRUE(VLXshutdown());
    }
}
