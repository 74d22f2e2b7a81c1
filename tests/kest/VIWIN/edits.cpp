#include "kest/VIWIN/edits.h"

#include "tests/kest/VIWIN/controls.h"

TEST_F(Controls, AChoiceByCodeIsToldOnlyWhenAsked)
{
    IComboBox combo;
    const RECT place = { 0, 0, 90, 100 };
    ASSERT_TRUE(combo.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWN, &place, parent, instance, 31));
    for (const char* entry : { "Rain", "Snow", "Snowfall" })
        combo.SendMessage(CB_ADDSTRING, 0, LPARAM(entry));
    TakeCommand();

    EXPECT_EQ(combo.SetCurSel(1, false), 1);
    EXPECT_EQ(TakeCommand(), std::pair(0, 0));
    EXPECT_EQ(combo.SetCurSel(2, true), 2);
    EXPECT_EQ(TakeCommand(), std::pair(31, CBN_SELCHANGE));

    EXPECT_EQ(combo.DeleteStringExact("Sno"), CB_ERR);
    EXPECT_EQ(combo.DeleteStringExact("Snow"), 2);
    EXPECT_EQ(combo.GetCount(), 2);
}

TEST_F(Controls, AComboBoxGivesItsEditAndTheHeightOfItsList)
{
    IComboBox combo;
    const RECT place = { 0, 0, 90, 100 };
    combo.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWN | CBS_NOINTEGRALHEIGHT, &place, parent, instance, 31);
    IEdit edit(combo.GetEditWindow());
    edit.SetWindowText("typed");
    char text[20];
    combo.GetWindowText(text, sizeof text);
    EXPECT_STREQ(text, "typed");

    EXPECT_TRUE(combo.SetDropDownHeight(57));
    COMBOBOXINFO info = { .cbSize = sizeof info };
    RECT list;
    GetComboBoxInfo(combo.m_hWnd, &info);
    GetWindowRect(info.hwndList, &list);
    EXPECT_EQ(list.bottom - list.top, 57);

    IComboBox none;
    EXPECT_FALSE(none.GetEditWindow());
    EXPECT_TRUE(none.SetDropDownHeight(57));
}

TEST_F(Controls, AnEditTellsWhereItsLettersStand)
{
    IEdit edit;
    const RECT place = { 0, 0, 180, 60 };
    ASSERT_TRUE(edit.Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE, &place, parent, instance, 5));
    edit.SetWindowText("first\r\nsecond");
    const POINT first = edit.GetCharPos(0), later = edit.GetCharPos(9);
    EXPECT_GT(later.x, first.x);
    EXPECT_GT(later.y, first.y);
    EXPECT_EQ(LOWORD(edit.CharFromPos(later.x + 1, later.y + 1)), 9);

    EXPECT_FALSE(edit.GetModify());
    edit.SetModify(true);
    EXPECT_TRUE(edit.GetModify());
    edit.SetSel(0, -1);
    EXPECT_EQ(edit.SendMessage(EM_GETSEL, 0, 0), MAKELONG(0, 13));
}
