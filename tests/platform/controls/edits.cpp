// Edits: what is typed, selected, told.
#include "tests/platform/controls/form.h"

class Edits : public Form {
protected:
    // The text with its selection in brackets, or a bar where the caret stands.
    static std::string Marked(HWND edit)
    {
        std::string text = TextOf(edit);
        DWORD first = 0, last = 0;
        SendMessageA(edit, EM_GETSEL, reinterpret_cast<WPARAM>(&first), reinterpret_cast<LPARAM>(&last));
        if (first == last)
            return text.insert(first, "|");
        return text.insert(last, "]").insert(first, "[");
    }
};

TEST_F(Edits, TellOfEveryChange)
{
    HWND edit = Add("Edit", "", ES_AUTOHSCROLL, { 10, 10, 200, 20 });
    Click(50, 20);
    EXPECT_EQ(Told(), "1:256 ");
    TypeText("a");
    EXPECT_EQ(Told(), "1:1024 1:768 ");
    EXPECT_TRUE(Send(edit, EM_GETMODIFY));
    SetFocus(parent);
    EXPECT_EQ(Told(), "1:512 ");
    EXPECT_TRUE(Send(edit, EM_GETMODIFY)); // stays when the focus goes
    SetWindowTextA(edit, "new");
    EXPECT_EQ(Told(), "1:1024 1:768 "); // at once
    Send(edit, WM_CLEAR); // nothing is selected
    EXPECT_EQ(Told(), "");
    EXPECT_FALSE(Send(edit, EM_GETMODIFY));
}

TEST_F(Edits, FollowTheKeys)
{
    struct Step {
        int held, key;
        const char* result;
    };
    const Step steps[] = {
        { 0, VK_LEFT, "one tw|o" },
        { 0, VK_BACK, "one t|o" },
        { 0, VK_HOME, "|one to" },
        { 0, VK_DELETE, "|ne to" },
        { VK_SHIFT, VK_RIGHT, "[n]e to" },
        { VK_CONTROL, 'X', "|e to" },
        { VK_CONTROL, VK_RIGHT, "e |to" },
        { VK_SHIFT, VK_END, "e [to]" },
        { VK_CONTROL, 'C', "e [to]" },
        { 0, VK_LEFT, "e |to" },
        { VK_CONTROL, 'V', "e to|to" },
        { VK_CONTROL, 'Z', "e |to" },
        { VK_CONTROL, 'Z', "e to|to" }, // undone itself
        { VK_CONTROL, VK_LEFT, "e |toto" },
        { 0, VK_END, "e toto|" },
        { 0, 'X', "e totox|" },
        { 0, 'Y', "e totoxy|" },
        { 0, VK_BACK, "e totox|" },
        { VK_CONTROL, 'Z', "e toto|" }, // all that was typed in one go
        { VK_CONTROL, 'A', "[e toto]" },
        { 0, 'X', "x|" },
    };
    HWND edit = Add("Edit", "", ES_AUTOHSCROLL, { 10, 10, 200, 20 });
    Click(50, 20);
    TypeText("one two");
    for (const auto& [held, key, result] : steps) {
        if (held)
            TypeWith(held, key);
        else
            TypeKey(key);
        ASSERT_EQ(Marked(edit), result) << "after " << key;
    }
}

TEST_F(Edits, FollowTheMouse)
{
    HWND edit = Add("Edit", "one two three", ES_AUTOHSCROLL, { 10, 10, 200, 20 });
    auto x = [&](int character) { return 10 + SHORT(LOWORD(Send(edit, EM_POSFROMCHAR, character))); };
    Click(x(5), 20);
    EXPECT_EQ(Marked(edit), "one t|wo three");
    Drag(x(1), 20, x(6), 20);
    EXPECT_EQ(Marked(edit), "o[ne tw]o three");
    Click(x(5), 20);
    SetFocus(parent); // as a panel does at every press
    Click(x(5), 20);
    EXPECT_EQ(Marked(edit), "one [two ]three");
    EXPECT_EQ(GetFocus(), edit);
    for (int character : { 0, 4, 12 })
        EXPECT_EQ(LOWORD(Send(edit, EM_CHARFROMPOS, 0, MAKELPARAM(x(character) - 10, 5))), character);
}

TEST_F(Edits, SelectByMessage)
{
    HWND edit = Add("Edit", "abcdef", 0, { 10, 10, 200, 20 });
    struct {
        int from, to;
        const char* result;
    } cases[] = { { 0, -1, "[abcdef]" }, { -1, 0, "abcdef|" }, { 2, 4, "ab[cd]ef" }, { 3, 3, "abc|def" },
        { 4, 99, "abcd[ef]" } };
    for (auto [from, to, result] : cases) {
        Send(edit, EM_SETSEL, from, to);
        EXPECT_EQ(Marked(edit), result);
    }
    SendText(edit, EM_REPLACESEL, TRUE, "XYZ");
    EXPECT_EQ(Marked(edit), "abcdXYZ|");
    EXPECT_TRUE(Send(edit, EM_UNDO));
    EXPECT_EQ(TextOf(edit), "abcdef");
}

TEST_F(Edits, ObeyTheirStyles)
{
    struct {
        DWORD style;
        const char *typed, *result;
    } cases[] = {
        { ES_AUTOHSCROLL, "aB1", "aB1" }, { ES_AUTOHSCROLL | ES_UPPERCASE, "aB1\xE4", "AB1\xC4" },
        { ES_AUTOHSCROLL | ES_LOWERCASE, "aB1", "ab1" }, { ES_AUTOHSCROLL | ES_NUMBER, "a12b", "12" },
        { ES_AUTOHSCROLL | ES_READONLY, "aB1", "" },
        { ES_AUTOHSCROLL, "abcdefghijklmnop", "abcdefgh" }, // the limit below
        { 0, "WWWWWWWWWWWW", "WWWWWW" }, // no more fit the field
    };
    for (auto [style, typed, result] : cases) {
        HWND edit = Add("Edit", "", style, { 10, 10, 66, 20 });
        Send(edit, EM_LIMITTEXT, 8);
        Click(50, 20);
        TypeText(typed);
        EXPECT_EQ(TextOf(edit), result) << style;
        DestroyWindow(edit);
    }
    HWND edit = Add("Edit", "small", ES_AUTOHSCROLL, { 10, 10, 200, 20 });
    SetWindowLongA(edit, GWL_STYLE, GetWindowLongA(edit, GWL_STYLE) | ES_UPPERCASE);
    SetWindowTextA(edit, "by program");
    EXPECT_EQ(TextOf(edit), "BY PROGRAM");
}

TEST_F(Edits, AskForTheirColorsAtEveryPaint)
{
    HBRUSH brushes[] = { CreateSolidBrush(green), CreateSolidBrush(blue) };
    int current = 0;
    answer = [&](HWND, UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
        if (message == WM_CTLCOLOREDIT)
            return reinterpret_cast<LRESULT>(brushes[current]);
        return {};
    };
    HWND edit = Add("Edit", "", 0, { 10, 10, 200, 20 });
    EXPECT_EQ(Shown(edit, 100, 10), green);
    current = 1;
    InvalidateRect(edit, nullptr, FALSE);
    UpdateWindow(edit);
    EXPECT_EQ(Shown(edit, 100, 10), blue);
    DestroyWindow(edit);
    for (HBRUSH brush : brushes)
        DeleteObject(brush);
}

TEST_F(Edits, ScrollALongTextWithTheCaret)
{
    HWND edit = Add("Edit", "", ES_AUTOHSCROLL, { 10, 10, 60, 20 });
    Click(20, 20);
    TypeText("a text that is much too long");
    POINT caret;
    GetCaretPos(&caret);
    EXPECT_GT(caret.x, 30);
    EXPECT_LT(caret.x, 60);
    TypeKey(VK_HOME);
    GetCaretPos(&caret);
    EXPECT_LE(caret.x, 2);
    EXPECT_EQ(LOWORD(Send(edit, EM_CHARFROMPOS, 0, MAKELPARAM(2, 5))), 0);
}

TEST_F(Edits, HoldManyLines)
{
    HWND edit
        = Add("Edit", "first line of words\r\n\r\nlast", ES_MULTILINE | ES_WANTRETURN, { 10, 10, 60, 100 });
    // The first line is broken before "words".
    EXPECT_EQ(Send(edit, EM_GETLINECOUNT), 4);
    EXPECT_EQ(Send(edit, EM_LINEINDEX, 1), 14);
    EXPECT_EQ(Send(edit, EM_LINELENGTH, 15), 5);
    EXPECT_EQ(Send(edit, EM_LINEFROMCHAR, 23), 3);
    char line[10] = { 10, 0 };
    EXPECT_EQ(SendText(edit, EM_GETLINE, 3, line), 4);
    EXPECT_STREQ(line, "last");
    SetFocus(edit);
    Send(edit, EM_SETSEL, 0, 0);
    TypeKey(VK_DOWN);
    EXPECT_EQ(Send(edit, EM_LINEFROMCHAR, -1), 1);
    TypeKey(VK_END);
    TypeKey(VK_RETURN);
    TypeText("x");
    EXPECT_EQ(TextOf(edit), "first line of words\r\nx\r\n\r\nlast");
    TypeKey(VK_BACK);
    TypeKey(VK_BACK); // takes the whole line break
    EXPECT_EQ(TextOf(edit), "first line of words\r\n\r\nlast");
}
