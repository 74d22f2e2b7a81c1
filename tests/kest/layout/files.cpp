// Opening, saving and closing, also with files that aren't what they should be.
#include "tests/kest/layout/editor.h"

TEST_F(Editor, ClosingAsksTwiceAndRestoresTheCockpit)
{
    Launch({ "RUN=0" });
    Press(VK_F11);
    EXPECT_FALSE(Window());
    Press(VK_F11, VK_SHIFT);
    Command(commandNew);
    EXPECT_EQ(PanelAt(onMfd), Box {});
    Drag(Thumbnail("MFD"), { 500, 380 });

    Command(commandExit);
    Answer('Y');
    Press(VK_ESCAPE); // Save As is given up
    ASSERT_FALSE(Dialog(nullptr)) << "the closing ends there";
    Command(commandExit);
    EXPECT_TRUE(Answer(VK_ESCAPE).starts_with("Save changes to "));
    EXPECT_EQ(Answer(VK_ESCAPE), "Do you want to restore the\noriginal layout?");
    ASSERT_TRUE(Window());
    Command(commandExit);
    Answer('N');
    Answer('Y');
    EXPECT_FALSE(Window());
    EXPECT_EQ(PanelAt(onMfd), (Box { 640, 45, 640, 570 }));
    EXPECT_FALSE(Call<bool()>("isFreezing")) << "as it was when the editor was opened";
    Call<int()>("onSimControl");
    Settle();
    EXPECT_EQ(PanelAt({ 600, 800 }), (Box { 0, 650, 1280, 310 }));
}

TEST_F(Editor, FlagsAndFractionsSurviveASave)
{
    Write("data/panels/parts.cfg",
        "@QXVIBISv1.0\n@CONFIG:@CONFIG_001\n@BACKGROUND_COLOR:1,2,3\n@COORDSTYLE:1\n"
        "@CONFIG000:{Half},1,0,SCALE\n@VARE000:MFD,0.5,0.25,0.5,0.5\n");
    Edit("stations.cfg");
    Command(commandSaveAs);
    Enter("same");
    EXPECT_EQ(Records("same.cfg"), Records("stations.cfg"));

    Command(commandOpen);
    Enter("parts.cfg");
    ClickAt(onMfd);
    Press(VK_DOWN);
    Command(commandSave);
    EXPECT_TRUE(Holds("parts.cfg", "@BACKGROUND_COLOR:1,2,3\n@COORDSTYLE:0,1280,960\n"));
    EXPECT_TRUE(Holds("parts.cfg", "@VARE000:MFD,640,241,640,480\n"));
}

TEST_F(Editor, ABackupComesBackAndAReadOnlyFileStaysWhole)
{
    const std::string original = File("cockpit.cfg");
    Edit("cockpit.cfg");
    Command(commandBackup);
    EXPECT_EQ(File("cockpit_cfg.bak"), original);
    Drag(onMfd, { 950, 400 });
    Command(commandSave);
    Command(commandOpenBackup);
    Answer('Y');
    EXPECT_EQ(PanelAt(onMfd).y, 45);

    SetFileAttributesA(Path("cockpit.cfg").c_str(), FILE_ATTRIBUTE_READONLY);
    Drag(onMfd, { 950, 400 });
    Command(commandNew);
    Answer('Y');
    EXPECT_TRUE(
        Answer(VK_ESCAPE).ends_with("This file is read-only. You must save to a different filename."));
    EXPECT_EQ(TextOf(Window()), "Layout Editor - [cockpit.cfg *]") << "New doesn't go on";
    EXPECT_EQ(File("cockpit.cfg"), original);

    std::filesystem::remove(Path("cockpit_cfg.bak"));
    Command(commandOpenBackup);
    Answer('Y');
    EXPECT_NE(Answer(VK_RETURN), "") << "the system's error";
}

TEST_F(Editor, AFileThatDoesNotOpenLeavesAnEmptyEditorThatStandsEveryCommand)
{
    const std::string good = File("cockpit.cfg"), head = "@QXVIBISv1.0\n@CONFIG:@CONFIG_001\n";
    Edit("cockpit.cfg");
    ClickAt(onMfd);
    for (const std::string& text : { good.substr(0, good.find("@VARE002")), std::string("Dear Sir,"),
             std::string("@QXVIBISv1.0\n@CONFIG:@CONFIG_101\n"), head + "@CONFIG000:{A},201,0\n",
             head + "@CONFIG000:{A},0,0\n@CONFIG001:{B},0,0\n" }) {
        Write("data/panels/bad.cfg", text);
        Command(commandOpen);
        Enter("bad.cfg");
        EXPECT_TRUE(Answer(VK_RETURN).starts_with("VARE")) << text;
        EXPECT_TRUE(Answer(VK_RETURN).starts_with("Can not open ")) << text;
        EXPECT_EQ(Layouts(), "");
    }
    for (int command = commandSaveAs; command <= commandPrint; command++) {
        if (command == commandExit || command == commandNew || command == commandInsertLayout)
            continue;
        PostMessageA(Window(), WM_COMMAND, WPARAM(command), 0);
        Advance(200);
        for (int open = 0; open < 3 && Dialog(nullptr); open++) {
            PostMessageA(Dialog(nullptr), WM_COMMAND, GetDlgItem(Dialog(nullptr), IDNO) ? IDNO : IDCANCEL, 0);
            Advance(200);
        }
    }
    EXPECT_EQ(Layouts(), "");
    EXPECT_EQ(File("cockpit.cfg"), good);
}

TEST_F(Editor, OpensAndClosesFiftyTimes)
{
    Launch({ "REBAR=1", "THUMBNAILWIDTH=8", "THUMBNAILHEIGHT=-3" });
    AnswerBoxes(IDNO);
    for (int time = 0; time < 50; time++) {
        TypeKey(VK_F11);
        Advance(100);
        ASSERT_TRUE(FindWindowExA(Window(), nullptr, REBARCLASSNAMEA, nullptr)) << time;
        PostMessageA(Window(), WM_CLOSE, 0, 0);
        Advance(100);
        ASSERT_FALSE(Window());
    }
}

TEST_F(Editor, OffersWhatTheLastRunHasLeftUnsaved)
{
    const std::string original = File("cockpit.cfg");
    Edit("cockpit.cfg");
    Drag(onMfd, { 950, 400 });
    ASSERT_TRUE(IsModified());
    for (const char answer : { 'Y', 'Y', 'N' }) {
        Stop();
        Launch();
        Press(VK_F11);
        EXPECT_EQ(Answer(answer), "The changes to cockpit.cfg were not saved. Open them?");
        EXPECT_EQ(IsModified(), answer == 'Y');
    }
    EXPECT_EQ(File("cockpit.cfg"), original);
    Command(commandExit);
    Answer('N');
    Press(VK_F11);
    EXPECT_FALSE(Dialog(nullptr));
}

TEST_F(Editor, WhatAColleagueHasSavedMeanwhileIsntOverwrittenUnasked)
{
    Edit("cockpit.cfg");
    Command(commandBackup);
    const std::string colleagues = File("cockpit.cfg") + "// his\n";
    auto save = [&](int answer) {
        Write("data/panels/cockpit.cfg", colleagues);
        Drag(onMfd, { 950, 400 });
        Command(commandSave);
        return Answer(answer);
    };
    EXPECT_TRUE(save('N').ends_with("This file has been changed since it was opened. Overwrite it?"));
    EXPECT_EQ(File("cockpit.cfg"), colleagues);
    EXPECT_TRUE(IsModified());
    Command(commandOpenBackup);
    Answer('Y');
    EXPECT_TRUE(Answer('N').ends_with("Overwrite it?"));
    EXPECT_EQ(File("cockpit.cfg"), colleagues);
    Stop();
    Write("data/panels/cockpit.cfg", colleagues);
    Launch();
    Press(VK_F11);
    Answer('Y'); // the unsaved changes
    Command(commandSave);
    EXPECT_NE(Answer('Y'), "");
    EXPECT_NE(File("cockpit.cfg"), colleagues);
    ClickAt(onMfd);
    Press(VK_DOWN);
    Command(commandSave);
    EXPECT_FALSE(IsModified()) << "its own save is no change";
}

TEST_F(Editor, WhatAnotherCopyOfTheProgramHasLeftReplacesNoOtherLayoutsUnasked)
{
    const std::string note = "tmp/trainer-1/$layout$.cfg.unsaved";
    for (const bool isFromHere : { true, false }) {
        Edit("cockpit.cfg");
        Drag(onMfd, { 950, isFromHere ? 400 : 500 });
        Stop();
        const std::string own = File("cockpit.cfg");
        if (!isFromHere)
            Write(note, "C:\\older version\\data\\panels\\cockpit.cfg");
        Launch();
        Press(VK_F11);
        Answer('Y');
        Command(commandSave);
        EXPECT_EQ(bool(Dialog(nullptr)), !isFromHere);
        if (!isFromHere)
            Answer('N');
        EXPECT_EQ(File("cockpit.cfg") == own, !isFromHere);
        Stop();
    }
}

TEST_F(Editor, TheTrainerUsesWhatWasSavedAtOnce)
{
    constexpr POINT layoutKey { 1139, 23 }, firstLayout { 1140, 65 };
    Edit("cockpit.cfg");
    Drag(onMfd, { 950, 400 });
    Command(commandInsertLayout);
    Command(commandSave);
    Command(commandDefaultLayout);
    Command(commandExit);
    Answer('N');
    ClickAt(layoutKey);
    const HWND list = FindWindowExA(
        FindWindowExA(MainWindow(), nullptr, "VARE_Navigator", nullptr), nullptr, "LISTBOX", nullptr);
    EXPECT_EQ(SendMessageA(list, LB_GETCOUNT, 0, 0), 5);
    ClickAt(firstLayout);
    EXPECT_EQ(PanelAt(onMfd), (Box { 590, 145, 640, 570 }));

    Press(VK_F11);
    Command(commandOpen);
    Enter("cockpit.cfg");
    Drag(onMfd, { 1000, 330 });
    Command(commandSave);
    EXPECT_FALSE(IsWindowVisible(FindWindowExA(MainWindow(), nullptr, "VARE_Navigator", nullptr)))
        << "a list that a choice has closed stays closed";
}

TEST_F(Editor, APopUpOpensWhereItWasSavedUnderAnotherName)
{
    Edit("cockpit.cfg");
    ChooseFromMenu(onMfd, "Panel Popup");
    Drag(onMfd, { 950, 310 });
    ChooseFromMenu(onMfd, "Panel Popup");
    Command(commandSaveAs);
    Enter("mine");
    Command(commandExit);
    Answer('N');
    EXPECT_EQ(PanelAt(onMfd), (Box { 640, 45, 640, 570 }));
    ClickAt(onMfd);
    EXPECT_EQ(PanelAt(onMfd), (Box { 590, 55, 640, 570 }));
}

TEST_F(Editor, OnlyAPanelThatNowCoversAnotherComesToTheFront)
{
    Edit("stations.cfg");
    constexpr Box controlHead { 128, 684, 1024, 276 };
    ASSERT_EQ(PanelAt({ 480, 800 }), controlHead);
    ClickAt({ 480, 60 }); // the flight display, which covers the control head while it is selected
    ASSERT_NE(PanelAt({ 480, 800 }), controlHead);
    ClickAt({ 1100, 65 });
    EXPECT_EQ(PanelAt({ 480, 800 }), controlHead);
    Press(VK_RIGHT);
    Command(commandSave);
    EXPECT_TRUE(Holds("stations.cfg",
        "@VARE001:PFD,23,45,914,814\n@VARE002:MFD,1463,45,914,814\n"
        "@VARE003:SELECTOR,951,55,320,150,SCREEN_SELECTOR_PARENT\n@VARE004:CONTROL,128,684,1024,276,"
        "MOVABLE\n"));
    ClickAt({ 480, 60 });
    Press(VK_RIGHT);
    Command(commandSave);
    EXPECT_TRUE(Holds("stations.cfg", "@VARE001:PFD,24,45,914,814\n@VARE002:MFD"));
}

// It shows in front while it is dragged.
TEST_F(Editor, APanelThatIsDraggedFurtherOverAnotherStaysInFrontOfIt)
{
    Write("data/panels/touching.cfg",
        "@QXVIBISv1.0\n@CONFIG:@CONFIG_001\n@COORDSTYLE:0,1280,960\n@DESIGNSIZE:1280,960\n"
        "@CONFIG000:{Touching},2,0,SCALE\n@VARE000:MFD,600,45,640,570\n@VARE001:PFD,0,45,640,570\n");
    Edit("touching.cfg");
    ClickAt(onMfd);
    Press(VK_LEFT);
    Command(commandSave);
    EXPECT_TRUE(Holds("touching.cfg", "@VARE000:MFD,599,45,640,570\n@VARE001:PFD")) << "a nudge";
    Drag(onMfd, { onMfd.x - 300, onMfd.y });
    Command(commandSave);
    EXPECT_TRUE(Holds("touching.cfg", "@VARE000:PFD,0,45,640,570\n@VARE001:MFD,299,45,640,570\n"))
        << File("touching.cfg");
}

TEST_F(Editor, AScrolledPanelKeepsItsSizeWhenItsWindowIsMoved)
{
    Write("data/panels/large.cfg",
        "@QXVIBISv1.0\n@CONFIG:@CONFIG_001\n@COORDSTYLE:0,1280,960\n@CONFIG000:{A},1,1,NOSCALE\n"
        "@VARE000:VFD,0,0,2560,1830,VIRTUAL,140,120,1000,700,0,0,1.00,1.00\n");
    Edit("large.cfg");
    ClickAt({ 600, 400 });
    Press(VK_RIGHT);
    Command(commandSave);
    EXPECT_TRUE(Holds("large.cfg", "@VARE000:VFD,0,0,2560,1830,VIRTUAL,141,120,1000,700,0,0,1.00,1.00\n"));
}

TEST_F(Editor, ADisplayInFrontStaysThereAfterTheNextStart)
{
    Edit("cockpit.cfg");
    ClickAt({ 300, 580 });
    ChooseFromMenu({ 300, 580 }, "914 X 814");
    Command(commandSave);
    const std::string saved = File("cockpit.cfg");
    const size_t display = saved.find(":PFD,0,45,914,814\n");
    ASSERT_NE(display, std::string::npos) << saved;
    for (const char* covered : { ":MFD,640,45,640,570\n", ":CONTROL,0,615,1280,345\n" })
        EXPECT_LT(saved.find(covered), display) << covered;
    Press('Z', VK_CONTROL);
    EXPECT_EQ(PanelAt({ 300, 500 }).width, 640) << "a size from the menu can be taken back";
}

TEST_F(Editor, TheTrainersEndAsksForTheSameChangesAndMayBeCancelled)
{
    Edit("cockpit.cfg");
    const HWND main = MainWindow();
    auto close = [&](int answer) {
        PostMessageA(main, WM_CLOSE, 0, 0);
        Advance(1100); // the question is deaf at first
        return Answer(answer);
    };
    EXPECT_FALSE(Call<bool()>("ApplicationAsksToClose"));
    Drag(onMfd, { 950, 400 });
    EXPECT_TRUE(Call<bool()>("ApplicationAsksToClose"));
    EXPECT_TRUE(close(VK_ESCAPE).starts_with("Save changes to "));
    EXPECT_TRUE(IsWindow(main) && IsModified());
    close('Y');
    EXPECT_FALSE(IsWindow(main));
    EXPECT_TRUE(Holds("cockpit.cfg", ":MFD,590,145,640,570\n"));
}

// The option file that names it would cut it, and every later start would be without panels.
TEST_F(Editor, TheNextRunTakesNoFileThatTheOptionsCannotName)
{
    Edit("cockpit.cfg");
    const auto before = ReadWholeFile(folder + "/data/options.dat");
    for (const char* name : { "Course #2", "wind=0", "x;y" }) {
        Command(commandSaveAs);
        Enter(name);
        EXPECT_EQ(TextOf(Window()), std::string("Layout Editor - [") + name + ".cfg]");
        Command(commandThisConfig);
        EXPECT_TRUE(Answer(VK_RETURN).starts_with(std::string(name) + ".cfg\n\n"));
    }
    EXPECT_EQ(ReadWholeFile(folder + "/data/options.dat"), before);
}

TEST_F(Editor, WhateverSizesAreTypedTheFileOpensAgain)
{
    constexpr int x = 1284, width = 1286, height = 1287, designWidth = 1004;
    Edit("cockpit.cfg");
    ChooseFromMenu(onMfd, "Percent...");
    TypeText("5000");
    Press(VK_RETURN);
    Press(VK_RETURN);
    Fill(Item(Dialog("Panel Properties"), width), "0");
    Press(VK_RETURN);
    EXPECT_EQ(Answer(VK_RETURN), "A panel needs a width and a height.");
    Fill(Item(Dialog("Panel Properties"), width), "640");
    Fill(Item(Dialog("Panel Properties"), height), "999999999");
    Fill(Item(Dialog("Panel Properties"), x), "600");
    Press(VK_RETURN);
    Command(commandLayoutManager);
    Fill(Item(Dialog("Layout Manager"), designWidth), "7");
    Press(VK_RETURN);
    Command(commandSave);
    Command(commandOpen);
    Enter("cockpit.cfg");
    EXPECT_FALSE(Dialog(nullptr));
    EXPECT_TRUE(Layouts().starts_with("*Cockpit|")) << Layouts();
}
