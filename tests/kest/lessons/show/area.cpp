#include "kest/lessons/events/show/area.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/main/application.h"
#include "tests/kest/lessons/show/shown.h"

#include <utility>

constexpr COLORREF yellow = RGB(255, 255, 0);

class Areas : public Shown {
protected:
    using Points = std::vector<std::pair<int, int>>;
    enum Id {
        insertButton = 105,
        removeButton,
        newButton,
        polygonChoice = 1045,
        ellipseChoice = 1051,
        pointField = 11102
    };

    HWND EditArea() { return Edit(Load(Event(area)).segments[0].events[0]); }
    YLPE_AreaEvData& Edited() { return lesson.segments[0].events[0].As<YLPE_AreaEvData>(); }
    Points EditedPoints()
    {
        Points points;
        for (const auto [x, y] : Edited().points)
            points.push_back({ x, y });
        return points;
    }

    const std::string area
        = "<EVENT.AREA><LOCATION X='100' Y='700'/><SIZE WIDTH='60' HEIGHT='40'/></EVENT.AREA>";
};

TEST_F(Areas, AreNothingButTheirOutline)
{
    Start();
    const COLORREF inside = Layer::PixelAt(130, 720), corner = Layer::PixelAt(300, 700);
    Play(Event(area)
        + Event("<EVENT.AREA TYPE='2'><LINE WIDTH='5'><COLOR RED='0' GREEN='0' BLUE='0'/></LINE>"
                "<LOCATION X='300' Y='700'/><SIZE WIDTH='60' HEIGHT='40'/></EVENT.AREA>")
        + Event("<EVENT.AREA TYPE='1'/>") + Say("wait"));
    Frames(4);
    EXPECT_EQ(PlaceOf(Windows().at(0)), (LessonRect { 96, 696, 69, 49 }));
    EXPECT_EQ(Layer::PixelAt(100, 720), yellow);
    EXPECT_EQ(WindowFromPoint({ 100, 720 }), Windows()[0]);
    EXPECT_EQ(Layer::PixelAt(130, 720), inside);
    EXPECT_NE(WindowFromPoint({ 130, 720 }), Windows()[0]);
    EXPECT_EQ(Layer::PixelAt(330, 700), RGB(0, 0, 0));
    EXPECT_EQ(Layer::PixelAt(300, 700), corner);
    EXPECT_EQ(Said(), Texts { "wait" });
    EXPECT_EQ(Boxes(), Texts {});
}

TEST_F(Areas, PassClicksOnOnlyWhileAKeySequenceWaitsForThem)
{
    static WNDPROC usual;
    static std::vector<LPARAM> clicks;
    clicks.clear();
    Play(Event(area) + Say("wait"));
    const WNDPROC listening = [](HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
        if (message == WM_LBUTTONDOWN || message == WM_LBUTTONUP)
            clicks.push_back(lParam);
        return CallWindowProcA(usual, window, message, wParam, lParam);
    };
    usual = WNDPROC(SetWindowLongA(application.published.mainWindow, GWL_WNDPROC, LONG_PTR(listening)));
    Layer::Click(100, 710);
    engine.player->Requests().keySequenceInput = true;
    Layer::Click(100, 730);
    EXPECT_EQ(clicks, std::vector<LPARAM>(2, MAKELPARAM(100, 730)));
}

TEST_F(Areas, HoldTheMouseInATestUntilADoubleClick)
{
    const HWND dialog = EditArea();
    Push(dialog, EventDialog::testButton);
    EXPECT_FALSE(IsWindowVisible(dialog));
    EXPECT_EQ(Layer::PixelAt(100, 720), yellow);
    DoubleClick(900, 900);
    EXPECT_TRUE(IsWindowVisible(dialog));
    EXPECT_EQ(GetCapture(), nullptr);

    Push(dialog, EventDialog::testButton);
    const HWND window = GetCapture();
    SendMessageA(dialog, testEndedMessage, 0, 0);
    SetCapture(host);
    Layer::WaitUntilIdle();
    EXPECT_EQ(GetCapture(), window) << "one that outlives its test takes the mouse back";
    DoubleClick(800, 900);
    EXPECT_TRUE(EndEdit());
}

TEST_F(Areas, ARectangleIsDraggedByItsEdgesCornersAndInside)
{
    const struct {
        POINT from, to;
        LessonRect result;
    } drags[] = {
        { { 163, 720 }, { 200, 725 }, { 100, 700, 100, 40 } },
        { { 200, 720 }, { 105, 720 }, { 100, 700, 100, 40 } }, // would be too narrow
        { { 102, 698 }, { 80, 650 }, { 80, 650, 120, 90 } },
        { { 120, 700 }, { 130, 800 }, { 90, 750, 120, 90 } },
        { { 214, 800 }, { 300, 800 }, { 90, 750, 120, 90 } }, // beside it
        { { 90, 840 }, { 70, 860 }, { 70, 750, 140, 110 } },
    };
    const HWND dialog = EditArea();
    Push(dialog, EventDialog::editButton);
    for (const auto& [from, to, result] : drags) {
        Drag(from, to);
        EXPECT_EQ(RectInFields(dialog), result) << from.x;
    }
    Click(dialog, EventDialog::editButton);
    EXPECT_EQ(TextOf(dialog, EventDialog::editButton), "Edit");
    Fill(dialog, EventDialog::widthField, "10");
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(Edited().bounds, (LessonRect { 67, 747, 16, 116 }));
}

TEST_F(Areas, APolygonIsDrawnAndReshapedWithTheMouse)
{
    const HWND dialog = EditArea();
    Push(dialog, polygonChoice);
    Push(dialog, newButton);
    Layer::Click(50, 700);
    EXPECT_EQ(Layer::PixelAt(50, 700), yellow) << "the first point is a dot";
    Layer::Click(200, 700);
    EXPECT_EQ(Layer::PixelAt(125, 700), yellow);
    DoubleClick(120, 900);
    EXPECT_EQ(TextOf(dialog, EventDialog::editButton), "Stop");

    Drag({ 203, 704 }, { 250, 700 });
    EXPECT_EQ(TextOf(dialog, pointField), "2");
    Drag({ 120, 750 }, { 130, 750 });
    Drag({ 60, 890 }, { 300, 890 }); // outside it
    Picture("area-dialog");
    ASSERT_TRUE(EndEdit());
    EXPECT_NE(Layer::PixelAt(125, 700), yellow);
    EXPECT_EQ(GetCapture(), nullptr);
    EXPECT_EQ(EditedPoints(), (Points { { 60, 700 }, { 260, 700 }, { 130, 900 } }));
    EXPECT_EQ(Edited().bounds, (LessonRect { 57, 697, 206, 206 }));
    ExpectSavedWhole();
}

TEST_F(Areas, PointsAreInsertedAndRemovedWithinTheirLimits)
{
    HWND dialog = EditArea();
    Push(dialog, polygonChoice);
    Fill(dialog, pointField, "2");
    Push(dialog, insertButton);
    Fill(dialog, EventDialog::xField, "5000");
    Fill(dialog, pointField, "5");
    Push(dialog, removeButton);
    EXPECT_EQ(TextOf(dialog, pointField), "4");
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(EditedPoints(), (Points { { 100, 700 }, { 160, 700 }, { 5000, 700 }, { 160, 740 } }));

    for (const auto& [button, left] : { std::pair(insertButton, 200), std::pair(removeButton, 0) }) {
        dialog = Edit(lesson.segments[0].events[0]);
        for (int time = 0; time < 202; time++)
            SendMessageA(dialog, WM_COMMAND, button, 0);
        ASSERT_TRUE(EndEdit());
        EXPECT_EQ(Edited().points.size(), left);
        ExpectSavedWhole();
    }
    Push(Edit(lesson.segments[0].events[0]), ellipseChoice);
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(Edited().bounds, (LessonRect { 7, 7, 56, 56 }));
}

TEST(RegionFromDC, LeavesOutWhatIsWithinTheTolerance)
{
    const HWND window
        = CreateWindowExA(0, "Static", "", WS_POPUP, 0, 0, 3, 2, nullptr, nullptr, nullptr, nullptr);
    const HBITMAP sheet = CreateBitmap(3, 2, 1, 32, nullptr);
    const HDC dc = CreateCompatibleDC(nullptr);
    SelectObject(dc, sheet);
    PatBlt(dc, 0, 0, 3, 2, BLACKNESS);
    SetPixel(dc, 1, 0, RGB(0, 10, 0));
    SetPixel(dc, 2, 0, RGB(0, 0, 11));
    const HRGN region = YLPE_RegionFromDC(window, dc, RGB(0, 0, 0), 10);
    for (int pixel = 0; pixel < 6; pixel++)
        EXPECT_EQ(PtInRegion(region, pixel % 3, pixel / 3), pixel == 2) << pixel;
    DeleteObject(region);
    DeleteDC(dc);
    DeleteObject(sheet);
    DestroyWindow(window);
}
