// Lists and combo boxes.
#include "tests/platform/controls/form.h"

class Lists : public Form {
protected:
    HWND AddList(DWORD style, std::initializer_list<const char*> texts, Place place = { 0, 0, 100, 65 })
    {
        HWND list = Add("ListBox", "", LBS_NOTIFY | LBS_NOINTEGRALHEIGHT | style, place);
        for (const char* text : texts)
            SendText(list, LB_ADDSTRING, 0, text);
        WaitUntilIdle();
        return list;
    }

    static std::string ItemText(HWND list, int index)
    {
        char text[100] = "";
        SendText(list, LB_GETTEXT, index, text);
        return text;
    }

    // Which items are selected: "x-x".
    static std::string Marks(HWND list)
    {
        std::string marks;
        for (int i = 0; i < Send(list, LB_GETCOUNT); i++)
            marks += Send(list, LB_GETSEL, i) ? 'x' : '-';
        return marks;
    }
};

// Items are 13 pixels high in the font of the form.
TEST_F(Lists, TellOfTheUsersChoiceOnly)
{
    HWND list = AddList(0, { "red", "green", "blue" });
    Send(list, LB_SETCURSEL, 2);
    EXPECT_EQ(SendText(list, LB_SELECTSTRING, -1, "gre"), 1);
    EXPECT_EQ(Told(), "");
    Click(20, 6);
    EXPECT_EQ(Told(), "1:4 1:1 ");
    EXPECT_EQ(Send(list, LB_GETCURSEL), 0);
    Click(20, 6);
    EXPECT_EQ(Told(), "1:2 "); // a double click
    TypeKey(VK_DOWN);
    EXPECT_EQ(Send(list, LB_GETCURSEL), 1);
    TypeText("b");
    EXPECT_EQ(Send(list, LB_GETCURSEL), 2);
    EXPECT_EQ(Told(), "1:1 1:1 ");
}

TEST_F(Lists, AreSearchedByWholeWords)
{
    StopClock();
    HWND list = AddList(0, { "RW12", "RW30", "RW10L", "RW28R", "RW10R" });
    Click(20, 19);
    auto type = [&](const char* text) {
        TypeText(text);
        return ItemText(list, int(Send(list, LB_GETCURSEL)));
    };
    for (const char* runway : { "RW28R", "RW12", "rw10r", "RW30" }) {
        EXPECT_STRCASEEQ(type(runway).c_str(), runway);
        Advance(1500);
    }
    EXPECT_EQ(type("RW3x"), "RW30") << "what isn't there changes nothing";
    Advance(1500);
    EXPECT_EQ(type("rr"), "RW28R") << "the same letter steps on";
}

TEST_F(Lists, GoOnFromTheSelectedItemWhenOthersComeAndGo)
{
    HWND list = AddList(0, { "a", "b", "c", "d" });
    Click(20, 19);
    SendText(list, LB_INSERTSTRING, 0, "new");
    TypeKey(VK_DOWN);
    EXPECT_EQ(ItemText(list, int(Send(list, LB_GETCURSEL))), "c");
    Send(list, LB_DELETESTRING, 0);
    TypeKey(VK_UP);
    EXPECT_EQ(ItemText(list, int(Send(list, LB_GETCURSEL))), "b");
}

TEST_F(Lists, KeepTheirItemsInOrder)
{
    HWND list = AddList(LBS_SORT, { "pear", "Apple", "fig" });
    EXPECT_EQ(ItemText(list, 0) + ItemText(list, 1) + ItemText(list, 2), "Applefigpear");
    Send(list, LB_SETITEMDATA, 1, -9999);
    Send(list, LB_SETCURSEL, 1);
    EXPECT_EQ(SendText(list, LB_INSERTSTRING, 0, "zero"), 0);
    EXPECT_EQ(Send(list, LB_GETCURSEL), 2); // moved along
    EXPECT_EQ(Send(list, LB_GETITEMDATA, 2), -9999);
    EXPECT_EQ(SendText(list, LB_FINDSTRINGEXACT, -1, "FIG"), 2);
    EXPECT_EQ(SendText(list, LB_FINDSTRINGEXACT, -1, "fi"), LB_ERR);
    EXPECT_EQ(Send(list, LB_DELETESTRING, 2), 3);
    EXPECT_EQ(Send(list, LB_GETCURSEL), LB_ERR);
    for (UINT message : { LB_GETITEMDATA, LB_DELETESTRING, LB_GETTEXTLEN, LB_SETTOPINDEX })
        EXPECT_EQ(Send(list, message, 77), LB_ERR) << message;
}

TEST_F(Lists, SelectManyByTheirStyle)
{
    HWND several = AddList(LBS_MULTIPLESEL, { "a", "b", "c", "d" });
    Click(20, 6);
    Click(20, 32);
    Click(20, 6);
    EXPECT_EQ(Marks(several), "--x-");
    DestroyWindow(several);
    HWND extended = AddList(LBS_EXTENDEDSEL, { "a", "b", "c", "d" });
    Click(20, 6);
    PressKey(VK_SHIFT, true);
    Click(20, 32);
    PressKey(VK_SHIFT, false);
    EXPECT_EQ(Marks(extended), "xxx-");
    PressKey(VK_CONTROL, true);
    Click(20, 19);
    PressKey(VK_CONTROL, false);
    EXPECT_EQ(Marks(extended), "x-x-");
    EXPECT_EQ(Send(extended, LB_GETSELCOUNT), 2);
    Click(20, 45);
    EXPECT_EQ(Marks(extended), "---x");
}

TEST_F(Lists, ScrollToWhatIsSelected)
{
    HWND list = AddList(WS_VSCROLL, {});
    for (int i = 0; i < 20; i++)
        SendText(list, LB_ADDSTRING, 0, std::to_string(i).c_str());
    Send(list, LB_SETCURSEL, 10);
    EXPECT_EQ(Send(list, LB_GETTOPINDEX), 6);
    EXPECT_EQ(Send(list, LB_ITEMFROMPOINT, 0, MAKELPARAM(10, 20)), 7);
    EXPECT_EQ(HIWORD(Send(list, LB_ITEMFROMPOINT, 0, MAKELPARAM(10, 200))), 1);
    Click(20, 20); // the wheel turns what has the focus
    TurnWheel(-WHEEL_DELTA);
    WaitUntilIdle();
    EXPECT_EQ(Send(list, LB_GETTOPINDEX), 9);
    Send(list, LB_SETTOPINDEX, 19);
    EXPECT_EQ(Send(list, LB_GETTOPINDEX), 15);
    Click(95, 5); // the arrow of its scroll bar
    EXPECT_EQ(Send(list, LB_GETTOPINDEX), 14);
}

TEST_F(Lists, AskTheirParentToMeasureAndDraw)
{
    bool wasMeasured = false;
    std::string drawn;
    answer = [&](HWND, UINT message, WPARAM, LPARAM lParam) -> std::optional<LRESULT> {
        if (message == WM_MEASUREITEM) {
            reinterpret_cast<MEASUREITEMSTRUCT*>(lParam)->itemHeight = 20;
            wasMeasured = true;
        } else if (message == WM_DRAWITEM) {
            auto* item = reinterpret_cast<DRAWITEMSTRUCT*>(lParam);
            drawn += ItemText(item->hwndItem, int(item->itemID)) + std::to_string(item->itemData);
            drawn += item->itemState & ODS_SELECTED ? "* " : " ";
        } else {
            return {};
        }
        return TRUE;
    };
    HWND list = CreateWindowExA(0, "ListBox", "", WS_CHILD | WS_VISIBLE | LBS_OWNERDRAWFIXED | LBS_HASSTRINGS,
        0, 0, 100, 60, parent, nullptr, nullptr, nullptr);
    EXPECT_TRUE(wasMeasured); // before anything else could be asked of it
    SendText(list, LB_ADDSTRING, 0, "a");
    SendText(list, LB_ADDSTRING, 0, "b");
    Send(list, LB_SETITEMDATA, 1, 7);
    Send(list, LB_SETCURSEL, 1);
    drawn.clear();
    InvalidateRect(list, nullptr, FALSE);
    UpdateWindow(list);
    EXPECT_EQ(drawn, "a0 b7* ");
    RECT second;
    SendMessageA(list, LB_GETITEMRECT, 1, reinterpret_cast<LPARAM>(&second));
    EXPECT_EQ(second.top, 20);
    DestroyWindow(list);
}

class ComboBoxes : public Lists {
protected:
    HWND AddCombo(DWORD style)
    {
        HWND combo = Add("ComboBox", "", style, { 0, 0, 100, 121 });
        for (const char* text : { "red", "green", "blue" })
            SendText(combo, CB_ADDSTRING, 0, text);
        WaitUntilIdle();
        return combo;
    }
};

TEST_F(ComboBoxes, DropTheirListDown)
{
    HWND combo = AddCombo(CBS_DROPDOWNLIST);
    Send(combo, CB_SETCURSEL, 0);
    EXPECT_EQ(TextOf(combo), "red");
    EXPECT_EQ(Told(), "");
    RECT frame;
    GetWindowRect(combo, &frame);
    EXPECT_EQ(frame.bottom, 21); // the rest of its height is the list's
    Click(90, 10);
    EXPECT_EQ(Told(), "1:3 1:7 ");
    EXPECT_TRUE(Send(combo, CB_GETDROPPEDSTATE));
    COMBOBOXINFO info = { sizeof info };
    ASSERT_TRUE(GetComboBoxInfo(combo, &info));
    EXPECT_TRUE(IsWindowVisible(info.hwndList));
    Click(20, 21 + 1 + 2 * 13 + 6);
    EXPECT_EQ(Told(), "1:9 1:1 1:8 ");
    EXPECT_EQ(TextOf(combo), "blue");
    EXPECT_FALSE(IsWindowVisible(info.hwndList));
    Click(90, 10);
    Click(300, 200); // outside: nothing is chosen
    EXPECT_EQ(Told(), "1:7 1:10 1:8 ");
    TypeKey(VK_UP);
    EXPECT_EQ(Send(combo, CB_GETCURSEL), 1);
    Click(90, 10);
    TypeKey(VK_UP);
    TypeKey(VK_ESCAPE);
    EXPECT_EQ(Send(combo, CB_GETCURSEL), 1);

    SendText(combo, CB_ADDSTRING, 0, "white");
    Send(combo, CB_SETCURSEL, 3);
    Click(90, 10);
    EXPECT_EQ(Send(combo, CB_GETTOPINDEX), 0); // the list has grown with its items
}

TEST_F(ComboBoxes, TakeTypedTexts)
{
    for (DWORD style : { CBS_DROPDOWN, CBS_SIMPLE }) {
        HWND combo = AddCombo(style | CBS_AUTOHSCROLL);
        Click(20, 10);
        EXPECT_EQ(Told(), "1:3 ");
        TypeText("x");
        EXPECT_EQ(Told(), "1:6 1:5 ");
        EXPECT_EQ(TextOf(combo), "x");
        TypeKey(VK_DOWN);
        EXPECT_EQ(TextOf(combo), "red");
        EXPECT_NE(Told().find("1:1 "), std::string::npos);
        SetWindowTextA(combo, "own");
        EXPECT_EQ(TextOf(combo), "own");
        for (const char* typed : { "n", "speed" }) { // each in place of what stood there
            SetFocus(GetParent(combo));
            SetFocus(combo);
            TypeText(typed);
            EXPECT_EQ(TextOf(combo), typed);
        }
        DestroyWindow(combo);
    }
}

TEST_F(ComboBoxes, KeepEnterAndEscapeFromTheDialogWhileTheListIsDropped)
{
    HWND combo = AddCombo(CBS_DROPDOWN | CBS_AUTOHSCROLL);
    Send(combo, CB_SETCURSEL, 0);
    Click(20, 10);
    for (const WPARAM key : { VK_RETURN, VK_ESCAPE }) {
        Send(combo, CB_SHOWDROPDOWN, TRUE);
        TypeText("x");
        Told();
        for (const bool isOwn : { true, false }) {
            MSG message = { GetFocus(), WM_KEYDOWN, key };
            IsDialogMessageA(GetParent(combo), &message);
            EXPECT_EQ(Told().find(key == VK_RETURN ? "1:0 " : "2:0 ") == std::string::npos, isOwn);
            EXPECT_FALSE(Send(combo, CB_GETDROPPEDSTATE));
            EXPECT_EQ(TextOf(combo).back(), 'x');
        }
    }
}

TEST_F(ComboBoxes, SpeakForTheirList)
{
    HWND sender = nullptr;
    answer = [&](HWND, UINT message, WPARAM wParam, LPARAM lParam) -> std::optional<LRESULT> {
        if (message != WM_DRAWITEM && message != WM_MEASUREITEM)
            return {};
        auto* item = reinterpret_cast<DRAWITEMSTRUCT*>(lParam); // both begin alike
        EXPECT_EQ(item->CtlType, UINT { ODT_COMBOBOX });
        EXPECT_EQ(wParam, 1u);
        if (message == WM_DRAWITEM)
            sender = item->hwndItem;
        return TRUE;
    };
    HWND combo = AddCombo(CBS_SIMPLE | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS);
    EXPECT_EQ(sender, combo);
}
