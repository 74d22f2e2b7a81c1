// Arranging panels and layouts.
#include "tests/kest/layout/editor.h"

TEST_F(Editor, APanelIsDraggedNudgedAndTakenBack)
{
    Edit("cockpit.cfg");
    Drag(onMfd, { 950, 400 });
    EXPECT_TRUE(IsModified());
    for (int frame = 0; frame < 7; frame++) {
        PressKey(VK_LEFT, true);
        Advance(100);
    }
    PressKey(VK_LEFT, false);
    Settle();
    EXPECT_EQ(PanelAt(onMfd), (Box { 575, 145, 640, 570 })) << "five steps of 1, then steps of 5";
    Press('Z', VK_CONTROL);
    EXPECT_EQ(PanelAt(onMfd).x, 590);
    Press('Y', VK_CONTROL);
    Press('S', VK_CONTROL);
    EXPECT_TRUE(Holds("cockpit.cfg", "@VARE003:MFD,575,145,640,570\n"));
    EXPECT_TRUE(Holds("cockpit.cfg.bak", "// Where the panels"));
    EXPECT_FALSE(IsModified());
}

TEST_F(Editor, ItsOwnWindowTakesTheSameKeys)
{
    Edit("cockpit.cfg");
    Press('C', VK_CONTROL);
    Press('V', VK_CONTROL);
    EXPECT_TRUE(Layouts().ends_with("|*Cockpit Copy1|")) << Layouts();
    ClickAt(MiddleOf(Item(Window(), 300))); // a panel's picture
    Press('S', VK_CONTROL);
    EXPECT_TRUE(Holds("cockpit.cfg", "Cockpit Copy1"));
    SetFocus(Item(Window(), 1001)); // the list of layouts
    Press('V', VK_CONTROL);
    EXPECT_TRUE(Layouts().ends_with("|*Cockpit Copy2|")) << Layouts();

    ClickAt(onMfd);
    Press(VK_RETURN);
    ASSERT_TRUE(Dialog("Panel Properties"));
    SetActiveWindow(Window());
    SetFocus(Window());
    Press('V', VK_CONTROL);
    EXPECT_TRUE(Layouts().ends_with("|*Cockpit Copy2|")) << "what is typed in the dialog would be lost";
}

TEST_F(Editor, WithoutAFileItsKeysSaveNothing)
{
    Launch({}, { 1280, 960 });
    Press(VK_F11);
    Press('S', VK_CONTROL);
    EXPECT_EQ(GetActiveWindow(), Window());
}

TEST_F(Editor, EachTapOnAnArrowIsASmallStep)
{
    Edit("cockpit.cfg");
    Drag(onMfd, { 950, 400 });
    const int before = PanelAt(onMfd).x;
    for (int tap = 0; tap < 8; tap++) {
        PressKey(VK_RIGHT, true);
        PressKey(VK_RIGHT, false);
        Advance(100);
    }
    Settle();
    EXPECT_EQ(PanelAt(onMfd).x, before + 8);
}

// Somebody else may stand before the cockpit by then, and wonder why no key answers.
TEST_F(Editor, ATryOnTheToolbarBringsItBackWhenMinimised)
{
    Edit("cockpit.cfg");
    ShowWindow(Window(), SW_MINIMIZE);
    Drag(onMfd, { 950, 400 });
    EXPECT_TRUE(IsModified());
    EXPECT_TRUE(IsIconic(Window())) << "panels can be arranged without it";
    for (const char* time : { "first", "second" }) {
        ShowWindow(Window(), SW_MINIMIZE);
        Advance(300);
        EXPECT_TRUE(IsIconic(Window())) << "not by itself, " << time;
        ClickAt({ 770, 23 });
        EXPECT_FALSE(IsIconic(Window())) << time;
    }
}

TEST_F(Editor, InASmallerWindowRowsKeepTheirDesignPixels)
{
    Edit("cockpit.cfg", { 1024, 768 });
    for (POINT point : { POINT { 450, 200 }, { 800, 200 }, { 500, 760 }, { 1022, 2 } })
        ClickAt(point);
    EXPECT_FALSE(IsModified());
    Command(commandSaveAs);
    Enter("same");
    EXPECT_EQ(Records("same.cfg"), Records("cockpit.cfg"));

    Drag({ 800, 200 }, { 720, 240 });
    Command(commandSave);
    EXPECT_TRUE(Holds("same.cfg", "@VARE002:CONTROL,0,615,1280,345\n@VARE003:MFD,540,95,640,570\n"));
}

TEST_F(Editor, ANewLayoutGetsItsPanelsFromTheThumbnails)
{
    Edit("cockpit.cfg");
    Command(commandInsertLayout);
    Drag(Thumbnail("PFD"), { 500, 380 });
    Drag(Thumbnail("PFD"), { 600, 400 });
    EXPECT_EQ(Answer(VK_RETURN), "Panel [PFD] already exist on this layout.");
    const POINT control = Thumbnail("CONTROL");
    Click(control.x, control.y);
    ClickAt(control);
    EXPECT_EQ(PanelAt({ 700, 100 }), (Box { 0, 0, 1280, 345 }));

    ChooseFromMenu({ 800, 600 }, "Half");
    ChooseFromMenu({ 1250, 900 }, "&Set As Default");
    ClickAt({ 1270, 5 });
    Press(VK_DELETE);
    EXPECT_EQ(PanelAt({ 700, 100 }), Box {});
    Command(commandSave);
    EXPECT_TRUE(Holds("cockpit.cfg", "@CONFIG005:{LAYOUT 1},1,0,NOSCALE\n@VARE000:PFD,500,380,320,285\n"));
    EXPECT_TRUE(Holds("cockpit.cfg", "@DEFAULT_CONFIG=LAYOUT 1\n"));
}

TEST_F(Editor, AThumbnailSelectsOnlyAPanelThatNoClickReaches)
{
    Edit("cockpit.cfg");
    Command(commandInsertLayout);
    for (const char* panel : { "PFD", "MFD" }) // the second one covers the first
        Drag(Thumbnail(panel), { 500, 380 });
    for (const char* panel : { "MFD", "PFD" }) {
        const POINT thumbnail = Thumbnail(panel);
        Click(thumbnail.x, thumbnail.y);
        Press(VK_DELETE);
    }
    Command(commandSave);
    EXPECT_TRUE(Holds("cockpit.cfg", "@VARE000:MFD,500,380,640,570\n"));
    EXPECT_FALSE(Holds("cockpit.cfg", "PFD,500,380"));
}

TEST_F(Editor, PanelPropertiesFollowThePanelAndKeepWhatIsTyped)
{
    constexpr int x = 1284, y = 1285, width = 1286, height = 1287, name = 1283;
    auto field = [](int id) { return Item(Dialog("Panel Properties"), id); };
    Edit("cockpit.cfg");
    ClickAt(onMfd);
    Press(VK_RETURN);
    Press(VK_RETURN);
    EXPECT_FALSE(IsModified()) << "confirmed untouched";
    Press(VK_RETURN);
    Drag(onMfd, { 1020, 330 });
    EXPECT_EQ(TextOf(field(x)) + "," + TextOf(field(y)), "660,75");
    ClickAt(MiddleOf(field(x)));
    Press(VK_ESCAPE);
    EXPECT_EQ(PanelAt(onMfd), (Box { 640, 45, 640, 570 }));
    EXPECT_FALSE(IsModified());

    Press(VK_RETURN);
    Drag(onMfd, { 1020, 330 });
    Fill(field(x), "700");
    Fill(field(width), "320");
    Settle();
    EXPECT_EQ(TextOf(field(height)), "285");
    Press(VK_RETURN);
    EXPECT_EQ(PanelAt({ 800, 100 }), (Box { 700, 75, 320, 285 }));

    Press(VK_RETURN);
    Drag({ 900, 200 }, { 1000, 200 });
    ClickAt({ 1270, 950 });
    EXPECT_EQ(TextOf(field(name)), "CONTROL") << "the dialog goes on to the next panel";
    EXPECT_EQ(PanelAt({ 800, 100 }).x, 700) << "and puts the first one back";
    SendMessageA(Dialog("Panel Properties"), WM_COMMAND, IDOK, 0);
    Command(commandSave);
    EXPECT_TRUE(Holds("cockpit.cfg", "@VARE002:MFD,700,75,320,285\n@VARE003:CONTROL,0,615,1280,345\n"));
}

TEST_F(Editor, PanelPropertiesRefuseWhatIsNoPlaceAndCancelTakesAllPanelsBack)
{
    constexpr int size = 1282, width = 1286, height = 1287, aspect = 1017;
    auto field = [](int id) { return Item(Dialog("Panel Properties"), id); };
    auto scaleAll = [&](const char* percent) {
        const HWND sizes = GetDlgItem(GetParent(field(width)), size);
        SetFocus(sizes);
        Press(VK_END);
        TypeText(percent);
        TypeText("\t ");
        Press(VK_RETURN);
    };
    Edit("cockpit.cfg");
    const Box control = PanelAt({ 700, 800 });
    ClickAt(onMfd);
    Press(VK_RETURN);
    scaleAll("0");
    EXPECT_EQ(Answer(VK_RETURN), "A panel needs a width and a height.");
    scaleAll("50");
    EXPECT_EQ(PanelAt({ 600, 650 }).width, control.width / 2);
    ClickAt(MiddleOf(field(width)));
    Press(VK_ESCAPE);
    EXPECT_EQ(PanelAt({ 700, 800 }), control);
    EXPECT_EQ(PanelAt(onMfd), (Box { 640, 45, 640, 570 }));
    EXPECT_FALSE(IsModified());

    Press(VK_RETURN);
    ClickAt(MiddleOf(field(aspect)));
    Fill(field(height), "5000");
    Press(VK_RETURN);
    EXPECT_EQ(PanelAt(onMfd).height, 5000);
}

TEST_F(Editor, LayoutsAreRenamedCopiedDeletedAndMoved)
{
    Edit("stations.cfg");
    Command(commandLayoutProperties);
    for (const char* refused : { "", "a,b", "ios" }) {
        Fill(Item(Dialog("Layout Properties"), 1292), refused);
        Press(VK_RETURN);
        Answer(VK_RETURN);
        ASSERT_TRUE(Dialog("Layout Properties")) << refused;
    }
    Fill(Item(Dialog("Layout Properties"), 1292), "Main");
    Press(VK_RETURN);
    Command(commandCopyLayout);
    Command(commandPasteLayout);
    Command(commandDeleteLayout);
    EXPECT_EQ(Answer('Y'), "Delete [Main Copy1] layout. Do you want to proceed?");
    const std::string invisible = "IOS|Flight display|Multi-function display|Large on click|";
    EXPECT_EQ(Layouts(), "*Main|Cockpit in a window|" + invisible) << "not an invisible one in its place";
    Command(commandPasteLayout);
    Command(commandLayoutOffset);
    TypeText("10\t5\r");
    Settle();
    EXPECT_EQ(Layouts(), "Main|Cockpit in a window|" + invisible + "*Main Copy1|Main Copy1 Offset 10X5|");
    Command(commandSave);
    EXPECT_TRUE(Holds("stations.cfg", "@DEFAULT_CONFIG=Main\n"));
    EXPECT_TRUE(Holds("stations.cfg", "@VARE004:CONTROL,138,689,1024,276,MOVABLE\n"));

    for (int deleted = 0; deleted < 3; deleted++) {
        Command(commandDeleteLayout);
        Answer('Y');
    }
    const std::string left = Layouts();
    Command(commandDeleteLayout);
    EXPECT_TRUE(Answer(VK_RETURN).ends_with("is the last layout that can be chosen, and stays."));
    EXPECT_EQ(Layouts(), left) << "the trainer could only begin with an invisible one";
}

TEST_F(Editor, TheManagersChoiceIsPreviewedAndShownAtTheNextStart)
{
    Edit("cockpit.cfg");
    Command(commandLayoutManager);
    const HWND manager = Dialog("Layout Manager"), list = Item(manager, 1011);
    auto row = [&](int index) {
        RECT rect;
        SendMessageA(list, LB_GETITEMRECT, WPARAM(index), LPARAM(&rect));
        POINT point { 20, rect.top + 5 };
        return ClientToScreen(list, &point), point;
    };
    Drag(row(1), row(0));
    EXPECT_EQ(PanelAt(onMfd).width, 914) << "the large flight display stands behind the dialog";
    Fill(Item(manager, 1004), "0");
    SendMessageA(manager, WM_NEXTDLGCTL, WPARAM(Item(manager, 1002)), TRUE);
    Press(VK_UP);
    Press(VK_RETURN);
    EXPECT_TRUE(Layouts().starts_with("*Flight display|Cockpit|"));
    Command(commandSaveAs);
    Enter("mine");
    Command(commandThisConfig);
    EXPECT_TRUE(Holds("mine.cfg", "@COORDSTYLE:0,1280,960\n"));

    Quit();
    options = ReadWholeFile(folder + "/data/options.dat").value();
    Launch();
    EXPECT_EQ(PanelAt(onMfd), (Box { 183, 45, 914, 814 }));
}

TEST_F(Editor, ALayoutComesFromAnotherFile)
{
    Edit("cockpit.cfg");
    auto insert = [](int stepsDown) {
        Command(commandInsertFromFile);
        Enter("stations.cfg");
        for (int i = 0; i < stepsDown; i++)
            Press(VK_DOWN);
    };
    insert(1);
    EXPECT_EQ(PanelAt(onMfd), (Box { 140, 120, 1000, 700 }));
    Press(VK_ESCAPE);
    EXPECT_EQ(PanelAt(onMfd).width, 640);
    EXPECT_FALSE(IsModified());
    insert(1);
    Press(VK_RETURN);
    EXPECT_TRUE(Layouts().ends_with("|IOS|*Cockpit in a window|"));

    Drag(onMfd, { 1020, 330 });
    insert(2);
    Press(VK_RETURN);
    ClickAt(MiddleOf(Item(Dialog("Layout Editor"), 3)));
    EXPECT_TRUE(Layouts().ends_with("|*IOS Copy1|"));
    insert(2);
    Press(VK_RETURN);
    ClickAt(MiddleOf(Item(Dialog("Layout Editor"), 3)));
    EXPECT_TRUE(Layouts().ends_with("|IOS Copy1|*IOS Copy2|"));
    Command(commandSave);
    EXPECT_TRUE(Holds("cockpit.cfg", "@VARE000:VFD,0,0,1280,915,VIRTUAL,160,150,1000,700,0,0,1.00,1.00\n"));
}

TEST_F(Editor, APopUpsPlaceIsEditedBesideTheRowsOwn)
{
    Edit("cockpit.cfg");
    ChooseFromMenu(onMfd, "Panel Popup");
    Drag(onMfd, { 900, 400 });
    Press(VK_RETURN);
    Press(VK_RETURN);
    ChooseFromMenu(onMfd, "Panel Popup");
    EXPECT_EQ(PanelAt(onMfd), (Box { 640, 45, 640, 570 }));
    Press('H');
    EXPECT_EQ(PanelAt(onMfd), Box {});
    Command(commandSave);
    EXPECT_TRUE(Holds("cockpit.cfg", "@VARE002:MFD,640,45,640,570,POPUP,540,145,640,570\n"));

    Command(commandCopyPanel);
    OpenClipboard(nullptr);
    EXPECT_STREQ(
        static_cast<char*>(GetClipboardData(RegisterClipboardFormatA("LAYOUTEDITOR_TORVANE"))), "MFD");
    CloseClipboard();
    Command(commandExit);
    Answer('N');
    EXPECT_EQ(PanelAt(onMfd).width, 640) << "nothing stays hidden";
}

TEST_F(Editor, AllPanelsAreScaledAtOnceAndSortedBySize)
{
    Edit("cockpit.cfg");
    ChooseFromMenu(onMfd, "Percent...");
    TypeText("50\t ");
    Press(VK_RETURN);
    EXPECT_EQ(PanelAt({ 700, 100 }), (Box { 640, 45, 320, 285 }));
    ChooseFromMenu({ 700, 100 }, "914 X 814");
    ChooseFromMenu(onMfd, "Big Size to Back");
    Command(commandSave);
    EXPECT_TRUE(Holds("cockpit.cfg",
        "@VARE000:MFD,640,45,914,814\n@VARE001:TIMTLB,0,0,640,23\n@VARE002:CONTROL,0,615,640,173\n"));
}
