#include "tests/kest/lessons/show/shown.h"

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
