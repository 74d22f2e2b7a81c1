#include "kest/vlx2/views.h"

#include "tests/platform/user/stage.h"

// Views of the real back end, in a real window.
class Views : public testing::Test {
protected:
    Views()
    {
        Layer::AnswerBoxes(IDOK);
        Layer::TakeShownBoxes();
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

TEST_F(Views, HaveRoomForTheScaleOfTheirFirstFrame)
{
    VLXcreateView(window, "one", 0, 0, 40, 30, 0);
    EXPECT_EQ(VLXsetViewInit("one", 2, 2), 1);
    VLXcloseViewInit();
    VLXsetView("one", 2, 2);
    Fill(4);
    EXPECT_EQ(Layer::PixelAt(10 + 79, 20 + 59), RGB(255, 0, 0));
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
    EXPECT_EQ(VLXinit(nullptr, nullptr, 0, PROGRAM_FOLDER), 1); // there is no OpenGL back end
    VLXshutdown();
}
