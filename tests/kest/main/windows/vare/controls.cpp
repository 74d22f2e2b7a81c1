// Entries, lists and combo boxes on panels, with real clicks and typed keys.
#include "testwindows.h"

#include "kest/main/windows/vare/bitmaps/cache.h"
#include "kest/main/windows/vare/items/lists.h"

class Controls : public PanelWindows {
protected:
    Controls()
    {
        Write("ONE.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001:@FONT_002:@EDIT_004:@LIST_002:@COMBOBOX_001\n"
            "@RECT_000:BLUE,BLUE,0,0,400,300\n"
            "@FONT_000:Arial,0,16,BOLD,0,0\n@FONT_001:Arial,0,20,BOLD,0,0\n"
            "@EDIT_000:{FIRST}:10,10,80,20,@FONT_000\n"
            "@EDIT_001:{OFF}:10,40,80,20,@FONT_000,1,0\n"
            "@EDIT_002:{HIDDEN}:10,70,80,20,@FONT_000,0,1\n"
            "@EDIT_003:{LAST}:10,100,80,20,RIGHT,@FONT_000,1,1\n"
            "@LIST_000:{FILES}:200,10,100,100,1,1,@FONT_000,BLACK, ,@FONT_001,RED\n"
            "@LIST_001:{MALFUNCTION}:200,120,100,100,1,1,@FONT_000,BLACK\n"
            "@COMBOBOX_000:{PICK}:310,10,80,20\n");
        LoadPanels({ "ONE:0,0,400,300" });
        IBISsetEditText("ONE", "LAST", "before");
        IBISshowPanelAt("ONE", 0, 0, 0, 0, -1, -1, 0, 0, false, true);
    }

    static std::string TextOf(const char* edit)
    {
        char text[100] = {};
        IBISgetEditText("ONE", edit, sizeof text, text);
        return text;
    }

    // Which of the colours shows in a row of a list, whose first begins at y.
    std::string InksIn(int y, int left, int right)
    {
        constexpr std::pair<COLORREF, const char*> inks[] = { { RGB(0, 0, 0), "black " },
            { RGB(255, 0, 0), "red " }, { RGB(255, 190, 0), "amber " }, { RGB(0, 0, 255), "blue " } };
        std::string found;
        for (auto [color, name] : inks) {
            bool isThere = false;
            for (int x = left; x < right && !isThere; x++) {
                for (int row = y; row < y + 10 && !isThere; row++)
                    isThere = Shown(x, row) == color;
            }
            found += isThere ? name : "";
        }
        return found;
    }

    // The field that has the keyboard.
    std::string Active()
    {
        const VARE_EDIT* edit = IBISfindActiveEdit(Panel("ONE"));
        return edit ? edit->name : "";
    }
};

TEST_F(Controls, TextIsTypedAndEntered)
{
    EXPECT_EQ(TextOf("LAST"), "before");
    Click(50, 20);
    EXPECT_EQ(Active(), "FIRST");
    IBISsetEditChanged("ONE", "FIRST", 0);
    Layer::TypeText("kSql");
    EXPECT_EQ(TextOf("FIRST"), "kSql");
    EXPECT_EQ(IBISgetEditChanged("ONE", "FIRST"), 1);
    EXPECT_EQ(IBISgetEditValue("ONE", "FIRST"), 0);
    Layer::TypeKey(VK_RETURN);
    EXPECT_EQ(IBISgetEditValue("ONE", "FIRST"), 1);
    EXPECT_EQ(TextOf("FIRST"), "kSql");

    IBISsetEditCase("ONE", "first", 1);
    EXPECT_EQ(TextOf("FIRST"), "KSQL");
    IBISsetEditText("ONE", "FIRST", "KPA");
    IBISsetEditFocus("ONE", "FIRST");
    IBISsendEditKey("ONE", "FIRST", 'o'); // behind the text
    EXPECT_EQ(TextOf("FIRST"), "KPAO");
    IBISsetEditValue("ONE", "FIRST", 0);
    IBISsendEditKey("ONE", "FIRST", 0x10000 + VK_RETURN);
    EXPECT_EQ(IBISgetEditValue("ONE", "FIRST"), 1);

    char cut[4];
    EXPECT_EQ(IBISgetEditText("ONE", "FIRST", sizeof cut, cut), 1);
    EXPECT_STREQ(cut, "KPA");
    EXPECT_EQ(IBISgetEditText("ONE", "NOBODY", sizeof cut, cut), 0);

    // A new window shows what was typed.
    IBISclosePanelByName("ONE", true);
    EXPECT_FALSE(IBISgetEditWindow("ONE", "FIRST"));
    EXPECT_EQ(TextOf("FIRST"), "KPAO");
    IBISshowPanelAt("ONE", 0, 0, 0, 0, -1, -1, 0, 0, false, true);
    EXPECT_EQ(TextOf("FIRST"), "KPAO");
}

TEST_F(Controls, AClickReplacesAValueThatNobodyHasTyped)
{
    constexpr struct {
        int letters;
        const char *shown, *typed;
    } cases[] = { { 1, "KLVK", "K" }, { 1, "10L", "10LK" }, { 0, "250", "K" }, { 0, "Fly", "FlyK" } };
    for (const auto& [letters, shown, typed] : cases) {
        IBISsetEditCase("ONE", "FIRST", letters);
        IBISsetEditText("ONE", "FIRST", shown);
        IBISsetEditFocus("ONE", "FIRST");
        Layer::Advance(600); // each click is the first one
        Click(50, 20);
        Layer::TypeText("K");
        EXPECT_EQ(TextOf("FIRST"), typed);
    }
}

// Also after a change of scale, which makes the fonts anew.
TEST_F(Controls, WithoutAFontOfTheirOwnTheyHaveThePanelsFirst)
{
    Write("BARE.ibs",
        "@QXVIBISv1.0\n@VARE:@RECT_001:@FONT_001:@EDIT_001:@LIST_001\n@RECT_000:BLUE,BLUE,0,0,100,80\n"
        "@FONT_000:Arial,0,16,BOLD,0,0\n@EDIT_000:{ENTRY}:0,0,50,20\n@LIST_000:{LINES}:0,30,50,40,1,1\n");
    LoadPanels({ "BARE:0,0,100,80" });
    for (int scale : { 1, 2 }) {
        IBISshowPanelAt("BARE", 0, 0, 100 * scale, 80 * scale, -1, -1, 0, 0, false, true);
        const VARE_PANEL& panel = *Panel("BARE");
        for (HWND window : { panel.edits[0].window, panel.lists[0].window })
            EXPECT_EQ(reinterpret_cast<HFONT>(SendMessageA(window, WM_GETFONT, 0, 0)), panel.fonts[0].font);
    }
}

TEST_F(Controls, WhileLayoutsAreEditedTheyLeaveMouseAndKeyboardToThePanel)
{
    IBISsetEditMode(true);
    for (int x : { 50, 250, 350 }) { // an entry, a list, a combo box
        Click(x, 20);
        EXPECT_EQ(GetFocus(), Panel("ONE")->window) << x;
    }
    IBISsetEditMode(false);
    Click(50, 20);
    EXPECT_EQ(Active(), "FIRST");
}

TEST_F(Controls, TabGoesRoundTheFieldsThatTakeText)
{
    Click(50, 20);
    Layer::TypeKey(VK_TAB);
    EXPECT_EQ(Active(), "LAST");
    Layer::TypeKey(VK_TAB);
    EXPECT_EQ(Active(), "FIRST");
    Layer::PressKey(VK_SHIFT, true);
    Layer::TypeKey(VK_TAB);
    Layer::PressKey(VK_SHIFT, false);
    EXPECT_EQ(Active(), "LAST");
    IBISenableEdit("ONE", "OFF", true);
    IBISshowEdit("ONE", "HIDDEN", true);
    Layer::TypeKey(VK_TAB);
    Layer::TypeKey(VK_TAB);
    EXPECT_EQ(Active(), "OFF");
    EXPECT_EQ(TextOf("OFF"), "");
    Layer::TypeKey(VK_TAB);
    EXPECT_EQ(Active(), "HIDDEN");
    Click(150, 250); // the panel itself
    EXPECT_EQ(Active(), "");
}

TEST_F(Controls, EnterIsForTheFieldWithTheKeyboard)
{
    Click(50, 20);
    IBISclosePanelByName("ONE", true); // the keyboard goes with the window
    EXPECT_EQ(Active(), "");
    IBISshowPanelAt("ONE", 0, 0, 0, 0, -1, -1, 0, 0, false, true);
    Click(50, 110);
    Layer::TypeKey(VK_RETURN);
    EXPECT_EQ(IBISgetEditValue("ONE", "FIRST"), 0);
    EXPECT_EQ(IBISgetEditValue("ONE", "LAST"), 1);
}

TEST_F(Controls, BehindAModalPanelTheyTakeNothing)
{
    IBISaddListString("ONE", "FILES", "one.snp");
    IBISsetModalPanel("OTHER", true);
    Click(50, 20);
    Click(250, 15);
    IBISsetModalPanel("OTHER", false);
    EXPECT_EQ(Active(), "");
    EXPECT_EQ(IBISgetListSel("ONE", "FILES"), -1);
    Click(250, 15);
    EXPECT_EQ(IBISgetListSel("ONE", "FILES"), 0);
}

TEST_F(Controls, AListTellsWhatIsChosen)
{
    EXPECT_EQ(IBISgetListSel("ONE", "FILES"), -1);
    for (const char* file : { "one.snp", "two.snp", "three.snp" })
        IBISaddListString("ONE", "FILES", file);
    Click(250, 35); // rows are as high as the larger font
    EXPECT_EQ(IBISgetListSel("ONE", "FILES"), 1);
    EXPECT_EQ(IBISgetListData("ONE", "FILES"), 1);
    EXPECT_EQ(IBISgetListValue("ONE", "FILES"), 0);
    Click(250, 35);
    EXPECT_EQ(IBISgetListValue("ONE", "FILES"), 1); // the second click of a double one
    char text[5];
    EXPECT_EQ(IBISgetListSelText("ONE", "FILES", sizeof text, text), 1);
    EXPECT_STREQ(text, "two.");

    EXPECT_EQ(IBISselectListString("ONE", "FILES", "THREE.snp"), 2);
    EXPECT_EQ(IBISgetListSel("ONE", "FILES"), 2);
    EXPECT_EQ(IBISselectListString("ONE", "FILES", "four.snp"), -1);
    IBISsetListSel("ONE", "FILES", 0);
    EXPECT_EQ(IBISgetListSel("ONE", "FILES"), 0);
    EXPECT_EQ(IBISresetList("ONE", "FILES"), 1);
    EXPECT_EQ(IBISgetListSel("ONE", "FILES"), -1);
    EXPECT_EQ(IBISgetListValue("ONE", "FILES"), 0);
    EXPECT_EQ(IBISgetListData("ONE", "FILES"), 1);
    EXPECT_EQ(IBISgetListSelText("ONE", "FILES", sizeof text, text), 0);
    EXPECT_EQ(IBISresetList("ONE", "NOBODY"), 0);
}

TEST_F(Controls, SelectedItemsHaveTheirOwnLook)
{
    IBISaddListString("ONE", "FILES", "HHHH");
    IBISaddListString("ONE", "FILES", "HHHH");
    EXPECT_EQ(InksIn(14, 202, 280), "black ");
    IBISsetListSel("ONE", "FILES", 0);
    EXPECT_EQ(InksIn(14, 202, 280), "red ");
    EXPECT_EQ(InksIn(34, 202, 280), "black ");
    IBISsetListSel("ONE", "FILES", 1);
    EXPECT_EQ(InksIn(14, 202, 280), "black ");
}

TEST_F(Controls, WhiteLettersStandOnADarkGround)
{
    Write("DARK.ibs",
        "@QXVIBISv1.0\n@VARE:@RECT_001:@FONT_001:@LIST_001\n@RECT_000:BLUE,BLUE,0,0,100,80\n"
        "@FONT_000:Arial,0,16,BOLD,0,0\n@LIST_000:{LINES}:0,0,100,80,1,1,@FONT_000,WHITE\n");
    LoadPanels({ "DARK:0,0,100,80" });
    IBISshowPanelAt("DARK", 0, 0, 0, 0, -1, -1, 0, 0, false, true);
    IBISaddListString("DARK", "LINES", "I");
    EXPECT_EQ(Shown(80, 8), RGB(0, 0, 0)) << "behind the letters";
    EXPECT_EQ(Shown(80, 70), RGB(0, 0, 0)) << "below the last line";
}

TEST_F(Controls, MalfunctionsShowTheirState)
{
    Write("icon.bmp", BitmapFile(21, 10, RGB(0, 0, 255)));
    VARE_BITMAP icon;
    ASSERT_TRUE(VARE_LoadBitmap(folder + "\\icon.bmp", &icon));
    struct Case {
        MalfunctionItem item;
        const char *atLeft, *indented; // where a group has its icon, and where its members do
    };
    const Case cases[] = {
        { { 0, 0, 0, &icon }, "blue ", "black " },
        { { 0, 0, 2, nullptr }, "", "amber " },
        { { 1, 1, 0, &icon }, "", "blue " },
        { { 2, 1, 0, nullptr }, "", "" },
    };
    const char* texts[] = { "black ", "amber ", "red ", "amber " };
    HWND list = IBISfindList("ONE", "MALFUNCTION")->window;
    for (const Case& c : cases) {
        LRESULT item = SendMessageA(list, LB_ADDSTRING, 0, reinterpret_cast<LPARAM>("HHHHHHHH"));
        SendMessageA(list, LB_SETITEMDATA, WPARAM(item), reinterpret_cast<LPARAM>(&c.item));
    }
    for (int i = 0; i < 4; i++) {
        int top = 124 + i * 16;
        EXPECT_EQ(InksIn(top, 202, 221), cases[i].atLeft) << i;
        EXPECT_EQ(InksIn(top, 226, 243), cases[i].indented) << i;
        EXPECT_EQ(InksIn(top, 250, 290), texts[i]) << i;
    }
}

TEST_F(Controls, AComboBoxTellsOfItsChoice)
{
    EXPECT_TRUE(IBIShasCombo("ONE", "pick"));
    EXPECT_EQ(IBISaddComboString("ONE", "PICK", "first"), 0);
    EXPECT_EQ(IBISaddComboString("ONE", "PICK", "third"), 1);
    EXPECT_EQ(IBISinsertComboString("ONE", "PICK", 1, "second"), 1);
    EXPECT_EQ(IBISdeleteComboString("ONE", "PICK", 0), 2);
    RECT rect;
    HWND combo = IBISfindCombo("ONE", "PICK")->window;
    GetWindowRect(combo, &rect);
    EXPECT_EQ(Height(rect), 265); // with its open list

    EXPECT_EQ(IBISgetComboValue("ONE", "PICK"), 0);
    Click(350, 45); // the first row of the list
    EXPECT_EQ(IBISgetComboValue("ONE", "PICK"), 1);
    EXPECT_EQ(SendMessageA(combo, CB_GETCURSEL, 0, 0), 0);
    EXPECT_EQ(IBISresetCombo("ONE", "PICK"), 1);
    EXPECT_EQ(SendMessageA(combo, CB_GETCOUNT, 0, 0), 0);
    EXPECT_EQ(IBISresetCombo("ONE", "NOBODY"), 0);
}
