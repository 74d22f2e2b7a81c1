// Formatted text under the user's hands.
#include "tests/platform/richtext/page.h"

class RichEditing : public Page {
protected:
    RichEditing()
    {
        StopClock();
        OpenPage();
        Click(200, 200);
    }

    void Apply(CHARFORMATA format)
    {
        format.cbSize = sizeof format;
        EXPECT_TRUE(Pass(EM_SETCHARFORMAT, SCF_SELECTION, format));
    }

    WORD AlignmentAt(int position)
    {
        PARAFORMAT2 format = { sizeof format };
        Send(page, EM_SETSEL, position, position);
        Pass(EM_GETPARAFORMAT, 0, format);
        return format.wAlignment;
    }

    void Align(WORD alignment)
    {
        PARAFORMAT2 format = { .cbSize = sizeof format, .dwMask = PFM_ALIGNMENT, .wAlignment = alignment };
        EXPECT_TRUE(Pass(EM_SETPARAFORMAT, 0, format));
    }

    static constexpr CHARFORMATA boldAndRed
        = { .dwMask = CFM_BOLD | CFM_COLOR, .dwEffects = CFE_BOLD, .crTextColor = red };
};

TEST_F(RichEditing, FollowsTheKeys)
{
    TypeText("one two, six");
    const struct {
        int held, key;
        const char* result;
    } steps[] = {
        { VK_CONTROL, VK_LEFT, "one two, |six" },
        { 0, VK_BACK, "one two,|six" },
        { 0, VK_RETURN, "one two,/|six" },
        { 0, VK_UP, "|one two,/six" },
        { 0, VK_BACK, "|one two,/six" },
        { 0, VK_END, "one two,|/six" },
        { 0, VK_DOWN, "one two,/six|" },
        { 0, VK_DELETE, "one two,/six|" },
        { 0, VK_UP, "one two,|/six" }, // back to its column
        { 0, VK_DELETE, "one two,|six" },
        { VK_SHIFT, VK_HOME, "[one two,]six" },
        { 0, VK_LEFT, "|one two,six" },
        { VK_CONTROL, VK_RIGHT, "one |two,six" },
        { VK_SHIFT, VK_END, "one [two,six]" },
        { VK_CONTROL, 'X', "one |" },
        { VK_CONTROL, VK_HOME, "|one " },
        { VK_CONTROL, 'V', "two,six|one " },
        { 0, VK_TAB, "two,six\t|one " },
        { VK_CONTROL, VK_BACK, "two,|one " },
        { VK_CONTROL, VK_DELETE, "two,|" },
        { VK_CONTROL, 'A', "[two,]" },
        { VK_SHIFT, VK_RETURN, "/|" },
        { VK_CONTROL, 'Z', "[two,]" },
        { VK_CONTROL, 'Z', "two,[one ]" },
        { VK_CONTROL, 'Y', "[two,]" },
    };
    for (const auto& [held, key, result] : steps) {
        held ? TypeWith(held, key) : TypeKey(key);
        ASSERT_EQ(Marked(), result) << key;
    }
}

TEST_F(RichEditing, AWordBecomesBoldAndRed)
{
    TypeText("Set the heading bug");
    const int left = PointOf(8).x;
    Click(left + 10, 8);
    Click(left + 10, 8);
    EXPECT_EQ(Marked(), "Set the [heading] bug");
    EXPECT_EQ(BoxOf(GetSysColor(COLOR_HIGHLIGHT)).left, left);
    Apply(boldAndRed);
    Picture("selected");
    TypeKey(VK_RIGHT);
    TypeText("s"); // goes on as the letter before it
    EXPECT_NEAR(BoxOf(red).left, left, 2);
    EXPECT_NEAR(BoxOf(red).right, PointOf(16).x, 6);
    EXPECT_NE(Saved().find("\\cf1\\b headings\\plain"), std::string::npos) << Saved();

    Advance(1000);
    Drag(PointOf(16).x, 8, PointOf(4).x, 8);
    EXPECT_EQ(Marked(), "Set [the headings] bug");
    TypeWith(VK_CONTROL, 'C');
    TypeKey(VK_END);
    TypeWith(VK_CONTROL, 'V');
    EXPECT_EQ(Marked(), "Set the headings bugthe headings|");
    EXPECT_EQ(FormatOf(20, 24).dwEffects, CFE_AUTOCOLOR);
    EXPECT_EQ(FormatOf(24, 32).crTextColor, red);

    SetFocus(parent); // the selection hides
    const RECT highlight = BoxOf(GetSysColor(COLOR_HIGHLIGHT));
    EXPECT_TRUE(IsRectEmpty(&highlight));
}

TEST_F(RichEditing, FormatsGoOnWithTheTyping)
{
    Apply({ .dwMask = CFM_FACE | CFM_SIZE, .yHeight = 400, .szFaceName = "Verdana" });
    Align(PFA_CENTER);
    Load(Saved()); // an empty page keeps them too
    TypeText("a");
    Apply(boldAndRed);
    TypeText("b");
    TypeKey(VK_RETURN);
    TypeText("c");
    Align(PFA_RIGHT);
    EXPECT_STREQ(FormatOf(0, 1).szFaceName, "Verdana");
    EXPECT_EQ(FormatOf(0, 1).dwEffects, CFE_AUTOCOLOR);
    EXPECT_EQ(FormatOf(3, 4).dwEffects, CFE_BOLD);
    EXPECT_TRUE(FormatOf(0, 4).dwMask & CFM_SIZE);
    EXPECT_EQ(AlignmentAt(0), PFA_CENTER);
    EXPECT_EQ(AlignmentAt(3), PFA_RIGHT);
    TypeKey(VK_BACK); // joins the two
    EXPECT_EQ(AlignmentAt(3), PFA_CENTER);

    CHARFORMATW wide = { sizeof wide, CFM_ITALIC, CFE_ITALIC };
    EXPECT_FALSE(Pass(EM_SETCHARFORMAT, SCF_ALL, wide));
}

TEST_F(RichEditing, KeepsToItsLimitsAndTellsWhatIsAskedFor)
{
    Send(page, EM_EXLIMITTEXT, 0, 3);
    Told();
    TypeText("ab");
    EXPECT_EQ(Told(), "");
    Send(page, EM_SETEVENTMASK, 0, ENM_CHANGE);
    TypeText("cd");
    EXPECT_EQ(Told(), "1:768 1:1281 ");
    EXPECT_TRUE(Send(page, EM_GETMODIFY));

    Send(page, EM_SETREADONLY, TRUE);
    TypeKey(VK_BACK);
    TypeWith(VK_CONTROL, 'Z');
    EXPECT_EQ(Marked(), "abc|");
    Send(page, EM_SETREADONLY, FALSE);
    TypeWith(VK_CONTROL, 'Z'); // all that was typed in one go
    EXPECT_EQ(Marked(), "|");
}

TEST_F(RichEditing, ScrollsWithTheCaretTheWheelAndItsBar)
{
    OpenPage(WS_VSCROLL | WS_BORDER, { 0, 0, 200, 100 });
    auto hasBar = [&] { return bool(GetWindowLongA(page, GWL_STYLE) & WS_VSCROLL); };
    auto firstLine = [&] { return Send(page, EM_GETFIRSTVISIBLELINE); };
    EXPECT_FALSE(hasBar());
    Click(50, 50);
    for (int i = 0; i < 30; i++) {
        TypeText("line " + std::to_string(i));
        TypeKey(VK_RETURN);
    }
    Picture("scrolled");
    EXPECT_TRUE(hasBar());
    POINT caret;
    GetCaretPos(&caret);
    EXPECT_NEAR(caret.y, 85, 5);
    const LRESULT lowest = firstLine();
    TurnWheel(WHEEL_DELTA);
    WaitUntilIdle();
    EXPECT_LT(firstLine(), lowest);
    TypeWith(VK_CONTROL, VK_HOME);
    EXPECT_EQ(GetScrollPos(page, SB_VERT), 0);
    Click(190, 70); // a page down
    EXPECT_NEAR(double(firstLine()), 7, 1);

    MoveMouse(3, 50);
    PressButton(VK_LBUTTON, true);
    MoveMouse(100, 130); // below the window it goes on by itself
    Advance(3000);
    PressButton(VK_LBUTTON, false);
    WaitUntilIdle();
    EXPECT_EQ(firstLine(), lowest);
    TypeWith(VK_CONTROL, 'A');
    TypeKey(VK_DELETE);
    EXPECT_FALSE(hasBar());
    EXPECT_EQ(PointOf(0).y, 1);
}
