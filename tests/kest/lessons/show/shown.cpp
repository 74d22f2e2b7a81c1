// Bitmaps, areas and pointers, and the editor that writes them.
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/show/area.h"
#include "kest/lessons/files/lessonfile.h"
#include "tests/kest/lessons/classroom.h"

using Shown = Classroom;

static const std::string area
    = "<EVENT.AREA><LOCATION X='100' Y='700'/><SIZE WIDTH='60' HEIGHT='40'/></EVENT.AREA>";

TEST_F(Shown, OutlinesAndArrowsCoverOnlyTheirOwnPixels)
{
    Start();
    const COLORREF inside = Layer::PixelAt(130, 720), corner = Layer::PixelAt(302, 702);
    Play(Event(area) + Event("<EVENT.POINTER STYLE='2'><LOCATION X='300' Y='700'/></EVENT.POINTER>")
        + Event("<EVENT.BITMAP FILENAME='runways.bmp'><LOCATION X='500' Y='700'/></EVENT.BITMAP>")
        + Event("<EVENT.BITMAP FILENAME='none.bmp'><LOCATION X='500' Y='700'/></EVENT.BITMAP>")
        + Say("wait"));
    Frames(5);
    Picture("shown");
    EXPECT_EQ(Layer::PixelAt(100, 720), RGB(255, 255, 0));
    EXPECT_EQ(Layer::PixelAt(130, 720), inside);
    EXPECT_EQ(GetRValue(Layer::PixelAt(332, 732)), 255);
    EXPECT_EQ(Layer::PixelAt(302, 702), corner);
    EXPECT_NEAR(GetGValue(Layer::PixelAt(502, 702)), 232, 1) << "a picture that is missing takes no window";
    EXPECT_EQ(Boxes().size(), 1);
}

TEST_F(Shown, APolygonIsDrawnWithTheMouse)
{
    YLPE_Event& event = Load(Event(area)).segments[0].events[0];
    const HWND dialog = Edit(event);
    Push(dialog, 1045);
    Push(dialog, 107);
    for (const POINT point : { POINT { 50, 700 }, { 200, 700 }, { 120, 900 } })
        Layer::Click(point.x, point.y);
    Picture("area-dialog");
    EXPECT_EQ(Layer::PixelAt(125, 700), RGB(255, 255, 0));
    ASSERT_TRUE(EndEdit());
    EXPECT_NE(Layer::PixelAt(125, 700), RGB(255, 255, 0));
    EXPECT_EQ(event.As<YLPE_AreaEvData>().points.size(), 3);
    EXPECT_EQ(event.As<YLPE_AreaEvData>().bounds, (LessonRect { 47, 697, 156, 206 }));
    ExpectSavedWhole();
}

TEST_F(Shown, TheEditorPlaysWhatWasInsertedAndAsksBeforeItLosesIt)
{
    Start();
    Layer::TypeKey(VK_F3);
    Frames(2);
    const HWND editor = Dialog("Lesson Plan Editor - noname.lpn");
    ASSERT_TRUE(editor);
    auto command = [&](int id) {
        PostMessageA(editor, WM_COMMAND, id, 0);
        Layer::WaitUntilIdle();
    };
    constexpr int insertText = 201, insertPointer = 209, play = 132, exit = 104;
    command(insertText);
    Fill(Dialog("Text Event"), 102, "Hello");
    Push(Dialog("Text Event"), 103);
    Push(Dialog("Text Event"), IDOK);
    command(insertPointer);
    Picture("editor");
    Push(Dialog("Pointer Event"), IDCANCEL);
    command(play);
    Frames(3);
    ASSERT_EQ(Said(), Texts { "Hello" });
    EXPECT_EQ(Played().lesson.segments[0].events.size(), 1);

    command(exit);
    Push(Dialog("Lesson Plan Editor"), IDNO);
    EXPECT_FALSE(IsWindow(editor));
    EXPECT_EQ(Boxes(), Texts {});
}
