// The three ways to choose a snapshot, and the ground reset's dialog.
#include "kest/ios/pages/airportfile.h"
#include "kest/main/core/snapcompression.h"
#include "kest/main/windows/vare/core/capture.h"
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/windows/show.h"
#include "tests/kest/ios/station.h"
#include "tests/platform/sync/start.h"

#include <openfile.h>

namespace fs = std::filesystem;

class Snapshots : public Station {
protected:
    bool Exists(const std::string& path) const { return fs::exists(folder + "/" + path); }

    // The frames wait for a standard dialog, so its user has a thread of his own.
    void InDialog(int command, std::function<void()> user)
    {
        Layer::AnswerBoxes(0);
        HANDLE person = ::Start([&] {
            Layer::WaitUntilIdle();
            user();
        });
        ios.ExecuteCommand(command);
        HandleMessagesUntil(person);
        Layer::AnswerBoxes(IDOK);
        Frames(5);
    }
};

TEST_F(Snapshots, GoThroughTheStandardDialog)
{
    Start();
    PutInTheAir();
    Click("TBFLFZ");
    Click("TBSNAP");
    EXPECT_TRUE(published.flightFreeze);
    InDialog(commandSnapshotSave, [] { Layer::TypeKey(VK_ESCAPE); });
    EXPECT_TRUE(IsShown("TISNAP"));
    fs::remove_all(folder + "/snapshots"); // by somebody who has tidied up
    InDialog(commandSnapshotSave, [] {
        Layer::TypeText("aloft");
        Layer::TypeKey(VK_RETURN);
    });
    EXPECT_TRUE(Exists("snapshots/aloft.snp"));
    EXPECT_FALSE(published.flightFreeze);

    Click("TBGNRS");
    Frames(5);
    EXPECT_LT(env.altitude, 500);
    Click("TBSNAP");
    InDialog(commandSnapshotLoad, [] {
        Layer::TypeText("aloft.snp");
        Layer::TypeKey(VK_RETURN);
    });
    EXPECT_NEAR(env.altitude, 4000, 100);
    EXPECT_TRUE(published.flightFreeze);

    Click("TBSNAP");
    Key(VK_ESCAPE);
    EXPECT_FALSE(IsShown("TISNAP"));
}

TEST_F(Snapshots, AFolderThatIsOutOfReachIsNamed)
{
    Start();
    fs::remove_all(folder + "/snapshots");
    fs::create_symlink(folder + "/unplugged", folder + "/snapshots");
    Click("TBSNAP");
    InDialog(commandSnapshotLoad, [] {
        Layer::TypeKey(VK_RETURN); // answers the message; the dialog comes after it
        Layer::WaitUntilIdle();
        Layer::TypeKey(VK_ESCAPE);
    });
    const auto boxes = Layer::TakeShownBoxes();
    ASSERT_EQ(boxes.size(), 1u);
    EXPECT_NE(boxes[0].text.find(folder + "/snapshots"), std::string::npos) << boxes[0].text;

    OptionsDat.Set("IOS_DEFAULT", "SNAPSHOTLIMIT", "3");
    for (const char* configuration : { "0", "1" }) { // only the second has its quick slots there
        OptionsDat.Set("CONFIGURATION", "CONFIGURATION", configuration);
        Restart();
        Click("TBSNAP");
        Click("TBSNLD");
        EXPECT_EQ(Messages().starts_with("The folder of the snapshots"), *configuration == '1');
    }
}

TEST_F(Snapshots, ARestrictedDialogHasNoWayOutOfItsFolder)
{
    Start({ { "IOS_DEFAULT", "SNAPPATHEXPLORE", "0" } });
    Click("TBSNAP");
    InDialog(commandSnapshotSave, [] {
        HWND dialog = GetForegroundWindow();
        EXPECT_FALSE(IsWindowVisible(GetDlgItem(dialog, 1137)));
        EXPECT_TRUE(SendDlgItemMessageA(dialog, 1088, TB_ISBUTTONHIDDEN, 40961, 0));
        Picture("restricted");
        Layer::TypeText("c:..\\out");
        Layer::TypeKey(VK_RETURN);
    });
    EXPECT_TRUE(Exists("snapshots/out.snp"));
}

TEST_F(Snapshots, QuickSlotsOfferOnlyWhatCanBeTaken)
{
    Start({ { "IOS_DEFAULT", "SNAPSHOTLIMIT", "3" } });
    PutInTheAir();
    Click("TBFLFZ");
    Click("TBSNAP");
    Key(VK_RETURN);
    EXPECT_EQ(Label("SNAPSHOTLIMIT", "LABEL"), "Save Snap");
    EXPECT_TRUE(published.flightFreeze);
    EXPECT_FALSE(IsUsable("SNAPSHOTLIMIT", "SnapLimit4"));
    const RECT middle = IBISfindHotspot(panelSystem.root, "SNAPSHOTLIMIT", "SnapLimit2")->rect.current;
    EXPECT_EQ(middle.left + middle.right, Width(PanelItems("SNAPSHOTLIMIT").Find()->rect.current));
    Click("SnapLimit2");
    EXPECT_TRUE(Exists("tmp/studentsnap2.snp"));
    EXPECT_FALSE(published.flightFreeze);

    Click("TBGNRS");
    Frames(5);
    Click("TBSNAP");
    Click("SnapRestoreSimulation");
    Click("TBSNLD");
    EXPECT_FALSE(IsUsable("SNAPSHOTLIMIT", "SnapLimit1"));
    Picture("slots");
    Key(VK_ESCAPE); // as its CANCEL
    Click("TBSNLD");
    Click("SNAPLIMIT_CANCEL");
    Click("TBSNLD");
    Click("SnapLimit2");
    EXPECT_NEAR(env.altitude, 4000, 100);
    EXPECT_TRUE(published.snapshotRestoreFlag) << "the choice is the instructor's, not the snapshot's";

    Restart();
    Click("TBSNAP");
    Click("TBSNSV");
    EXPECT_FALSE(IsUsable("SNAPSHOTLIMIT", "SnapLimit4"));
}

TEST_F(Snapshots, ASingleSlotNeedsNoChoice)
{
    Start({ { "IOS_DEFAULT", "SNAPSHOTLIMIT", "-4" }, { "CONFIGURATION", "CONFIGURATION", "1" } });
    Click("TBSNAP");
    Click("TBSNLD");
    EXPECT_EQ(Messages(), "File does not exist.");
    Click("TBSNAP");
    Click("TBSNSV");
    EXPECT_TRUE(Exists("snapshots/studentsnap1.snp"));
}

TEST_F(Snapshots, TheGroundResetAsksForItsAirport)
{
    Start({ { "CONFIGURATION", "CONFIGURATION", "1" } });
    Click("TBGNRS");
    EXPECT_TRUE(published.flightFreeze);
    Picture("groundreset");
    Key(VK_ESCAPE);
    EXPECT_FALSE(published.flightFreeze);

    Click("TBGNRS");
    Enter("AIRPORT", "nope");
    EXPECT_EQ(Messages(), "Invalid airport.");
    ClickField("AIRPORT");
    SendMessageA(GetFocus(), EM_SETSEL, 0, -1);
    Type("koak");
    Click("TBSMOK");
    Frames(5);
    EXPECT_FALSE(IsShown("GROUNDRESET"));
    EXPECT_FALSE(published.flightFreeze);
    EXPECT_NEAR(env.longitude, -122.22, 0.02);
    const DefaultAirport written = ReadAirportFile(folder + "/snapshots");
    EXPECT_EQ(written.ident, "KOAK");
    EXPECT_NEAR(written.latitude, 37.72, 0.02);

    fs::remove(folder + "/snapshots/airport.dat");
    fs::create_directory(folder + "/snapshots/airport.dat");
    Click("TBGNRS");
    Enter("AIRPORT", "klvk");
    EXPECT_EQ(Messages(), AirportNotSaved(folder + "\\.\\snapshots"));
}

class Browser : public Snapshots {
protected:
    void Open(const char* key, const char* trainer = "0", const char* top = "cockpit.ibs")
    {
        fs::create_directories(folder + "/snapshots/Winter/Fog");
        for (const char* file : { "b.snp", "A.snp", "notes.txt" })
            ReplaceWholeFile(folder + "/snapshots/" + file, "old");
        char full[MAX_PATH];
        GetFullPathNameA((folder + "/snapshots").c_str(), sizeof full, full, nullptr);
        UserCfg.Set("DIRECTORY", "PATH_SNP", full);
        Start({ { "IOS_DEFAULT", "FILEOPENSAVE", "1" }, { "ENABLE/DISABLE", "VPT", trainer },
            { "FILE", "FILE_IBS", top } });
        Reopen(key);
    }

    void Reopen(const char* key)
    {
        Click("TBSNAP");
        Click(key);
    }

    static const IListView& Files() { return browserPanel.Find()->listViews.at(0).view; }

    static std::string Names()
    {
        std::string names;
        for (int i = 0; i < Files().GetItemCount(); i++) {
            char name[100] = "";
            Files().GetItemText(i, 0, name, sizeof name);
            names += (i ? " " : "") + std::string(name);
        }
        return names;
    }

    void ClickFile(const char* name, int button = VK_LBUTTON)
    {
        RECT place {};
        ASSERT_TRUE(Files().GetItemRect(Files().FindItemByText(-1, name), &place, LVIR_ICON)) << name;
        Files().ClientToScreenRect(&place);
        Layer::MoveMouse((place.left + place.right) / 2, (place.top + place.bottom) / 2);
        Layer::PressButton(button, true);
        Layer::PressButton(button, false);
        Frames(8);
    }

    void Rename(const char* from, const char* to)
    {
        ClickFile(from, VK_RBUTTON);
        Type(to);
        Key(VK_RETURN);
    }
};

TEST_F(Browser, WalksThroughFoldersAndShortcuts)
{
    Open("TBSNLD");
    EXPECT_EQ(Label("TIFOS", "TITLE"), "Snapshot Load");
    EXPECT_EQ(Names(), "Winter A.snp b.snp");
    Picture("browser");
    const std::string home = Label("TIFOS", "PATH");
    ClickFile("Winter");
    EXPECT_EQ(Names(), "Fog");
    ClickRow("TIFOS", "Directory", "Fog");
    EXPECT_EQ(Label("TIFOS", "PATH"), home + "Winter\\Fog\\");
    Key(VK_UP); // only in an empty folder
    Key(VK_UP);
    Click("DirectoryUp");
    EXPECT_EQ(Label("TIFOS", "PATH"), home);

    ReplaceWholeFile(folder + "/snapshots/Mist.lnk", home + "Winter\\Fog\nA short way\n");
    Key(VK_F5);
    ClickFile("Mist");
    EXPECT_EQ(Label("TIFOS", "PATH"), home + "Winter\\Fog\\");
    for (int i = 0; i < 12; i++)
        Click("DirectoryUp");
    EXPECT_EQ(Label("TIFOS", "PATH") + Names(), "");
    Key(VK_ESCAPE);
    EXPECT_FALSE(IsShown("TIFOS"));
}

TEST_F(Browser, SavesAndLoads)
{
    Open("TBSNSV");
    PutInTheAir();
    Click("TBFLFZ");
    EXPECT_TRUE(published.flightFreeze) << "a name can take its time";
    Type("b");
    Frames(1);
    EXPECT_EQ(Files().GetSelectedItem(), 2);
    Layer::AnswerBoxes(IDNO);
    Click("TBOK_OS");
    EXPECT_TRUE(Messages().ends_with("b.snp\nThis file already exists.\n\nReplace existing file?"));
    EXPECT_EQ(ReadWholeFile(folder + "/snapshots/b.snp"), "old");
    ClickKeys("2.1");
    EXPECT_EQ(Files().GetSelectedCount(), 0);
    Click("TBOK_OS");
    EXPECT_TRUE(Exists("snapshots/b2.1.snp")) << "a dot makes no extension";

    Click("TBGNRS");
    Frames(5);
    Reopen("TBSNLD");
    ClickFile("b2.1.snp");
    Key(VK_RETURN);
    EXPECT_NEAR(env.altitude, 4000, 100);

    Reopen("TBSNSV");
    Type("b2"); // as another begins
    Key(VK_RETURN);
    EXPECT_EQ(Messages(), "");
    EXPECT_TRUE(Exists("snapshots/b2.snp"));

    Reopen("TBSNSV");
    Type("Winter"); // as a folder is called
    Click("TBOK_OS");
    Click("TBGNRS");
    Frames(5);
    Reopen("TBSNLD");
    Type("Winter");
    Click("TBOK_OS");
    EXPECT_EQ(Messages(), "");
    EXPECT_NEAR(env.altitude, 4000, 100);
}

TEST_F(Browser, SaysWhatIsMissingAndStaysWithTheClickedFile)
{
    Open("TBSNLD");
    Type("none");
    Click("TBOK_OS");
    EXPECT_EQ(Messages(), "File does not exist.");
    ClickFile("b.snp");
    EXPECT_FALSE(IsUsable("TIFOS", "FILEOPENSAVE_DELETE")) << "only the lesson trainer can ask";
    ClickFile("b.snp", VK_RBUTTON);
    Type("first");
    ClickFile("A.snp"); // ends that, too
    EXPECT_EQ(Field("TIFOS", "FILENAME"), "A.snp");
}

TEST_F(Browser, ItsKeysMoveTheMarkerAndTypeThere)
{
    Open("TBSNSV");
    ClickKeys("ABCD");
    constexpr const char *left = "TBKEY40", *right = "TBKEY41", *remove = "TBKEY38", *back = "TBKEY37";
    for (const char* key : { left, left, left, remove, right, back })
        Click(key);
    ClickKeys("1");
    Type("2");
    EXPECT_EQ(Field("TIFOS", "FILENAME"), "A12D");
}

TEST_F(Browser, ItsKeysGoOnWhereTheKeyboardHasTyped)
{
    Open("TBSNSV");
    for (int frames = 1; frames <= 6; frames++) { // the marker blinks
        ClickKeys("12");
        Step(frames);
        ClickField("FILENAME");
        Type("3");
        ClickKeys("4");
        EXPECT_EQ(Field("TIFOS", "FILENAME"), "1234") << frames;
        for (int i = 0; i < 4; i++)
            Click("TBKEY37");
    }
}

TEST_F(Browser, RenamesAndMakesFolders)
{
    Open("TBSNSV");
    Rename("A.snp", "first");
    Rename("b.snp", "a.b");
    Rename("Winter", "Autumn");
    EXPECT_EQ(Names(), "Autumn first.snp a.b.snp");
    EXPECT_TRUE(
        Exists("snapshots/Autumn/Fog") && Exists("snapshots/first.snp") && Exists("snapshots/a.b.snp"));

    ClickFile("Autumn", VK_RBUTTON);
    Key(VK_ESCAPE);
    ASSERT_TRUE(IsShown("TIFOS"));
    Click("FILEOPENSAVE_ADD");
    Type("Spring");
    Key(VK_RETURN);
    EXPECT_EQ(Messages(), "");
    Rename("Spring", "Autumn");
    EXPECT_NE(Messages(), "");
    Rename("first.snp", "..\\first");
    Rename("Spring", "Autumn/Spring");
    ClickField("FILENAME");
    Type("Autumn\\new");
    Click("TBOK_OS");
    const std::string refusal = SnapFileBrowser::badName;
    EXPECT_EQ(Messages(), refusal + "\n" + refusal + "\n" + refusal);
    Key(VK_F5);
    EXPECT_EQ(Names(), "Autumn Spring a.b.snp first.snp");
}

TEST_F(Browser, InTheLessonTrainerItsQuestionsDontStopTheFrames)
{
    Open("TBSNSV", "1");
    ClickFile("b.snp");
    for (int answer : { IDNO, IDYES }) {
        Layer::AnswerBoxes(answer);
        Click("FILEOPENSAVE_DELETE");
        EXPECT_EQ(Messages(), "Are you sure you want to delete 'b.snp'?");
        EXPECT_EQ(Exists("snapshots/b.snp"), answer == IDNO);
        Frames(5);
    }

    Frames(5); // until the browser has the keyboard again
    ClickField("FILENAME");
    Key(VK_DELETE); // empties it
    Type("Wi");
    Click("FILEOPENSAVE_DELETE");
    EXPECT_TRUE(Messages().starts_with("Are you sure you ant to remove the folder 'Winter'?\n"))
        << "and the error";
    EXPECT_EQ(Names(), "Winter A.snp");

    ClickFile("A.snp");
    Click("TBOK_OS");
    Frames(5);
    Messages();
    EXPECT_FALSE(IsShown("TIFOS"));
    EXPECT_NE(ReadWholeFile(folder + "/snapshots/A.snp"), "old");

    Reopen("TBSNLD");
    Type("none");
    Click("TBOK_OS");
    EXPECT_EQ(Messages(), "File does not exist.");
}

TEST_F(Browser, ItsFoldersCanStandInAComboBox)
{
    Open("TBSNLD", "0", "cockpit_tree.ibs");
    EXPECT_EQ(Names(), "Winter A.snp b.snp");
    Picture("combo");
    const IComboBox folders(browserPanel.Find()->combos.at(0).window);
    folders.SetCurSel(folders.GetCurSel() + 1, true);
    Frames(2);
    EXPECT_EQ(Names(), "Fog");
}

TEST_F(Snapshots, AMissingPanelIsAtMostReported)
{
    Start({ { "IOS_DEFAULT", "SNAPSHOTLIMIT", "2" } });
    auto remove = [](const char* name) {
        VARE_PANEL* panel = PanelItems(name).Find();
        panel->name = panel->fileName = std::string(name) + "~"; // it keeps its place among the sorted
    };
    for (const char* name : { "SNAPSHOTLIMIT", "GROUNDRESET", "TIMALFARM", "TIFOS", "DELTA", "TIEXIT" })
        remove(name);
    Click("TBSNAP");
    Click("TBSNSV");
    EXPECT_EQ(Messages(), "\"SNAPSHOTLIMIT\" VARE does not exist. Panel can not be display.");
    OpenTab(5);
    ClickRow("TISIMC05", "MALFUNCTION", "Displays");
    ClickRow("TISIMC05", "MALFUNCTION", "Flight display dark");
    Click("TBSMARM");
    Click("TBSMCL");
    EXPECT_FALSE(IsShown("TITABS"));

    remove("TISNAP");
    remove("TISIMC05");
    for (int command : { commandSnapshot, commandSnapshotLoad, commandGroundReset, commandBrowserOk,
             commandMalfunctionArm, commandFirstRocker, commandDeltaClose, commandExitNo }) {
        ios.ExecuteCommand(command);
        Frames(2);
    }
    Messages();
    EXPECT_FALSE(published.flightFreeze);
    EXPECT_FALSE(IBISisModalOpen());
}

// Else the toolbar would be gone, or a display out of reach.
TEST_F(Snapshots, PanelsThatCannotBeShownLeaveThoseOfNow)
{
    Start();
    PutInTheAir();
    struct {
        const char *what, *text, *replacement, *message;
        int left; // of the control head
        bool areTaken;
        SIZE virtualScreen = {};
        bool isByLayout = false; // the layout itself has it there
    } cases[] = {
        { "as it was saved", "Cockpit", "Cockpit", "", 100, true },
        { "a larger desktop's of the same name", "Cockpit", "Cockpit", "\"Cockpit\" don't fit", 1500, false },
        { "a layout that is larger than the window", "Cockpit", "Cockpit", "", 1500, true, {}, true },
        { "a colleague's layout that fits", "Cockpit", "Berlin1", "", 100, true },
        { "one that doesn't", "Cockpit", "Berlin1", "\"Berlin1\" don't fit", 1500, false },
        { "the same with a second monitor", "Cockpit", "Berlin1", "", 1500, true, { 2560, 960 } },
        { "a damaged name, or a panel of another station", "TIMTLB", "TIMTLX", "", 100, true },
        { "another panel's name", "TIMTLB", "TITABS", "", 100, true },
    };
    for (const auto& test : cases) {
        panelSystem.virtualScreen = test.virtualScreen;
        FindByName(IBISfindConfig("Cockpit", panelSystem.config)->panels, "CONTROL")->rect.x
            = test.isByLayout ? 1500 / 1280.F : 0;
        IBISapplyLayout("Cockpit", panelSystem.config);
        IBISshowPanelAt("CONTROL", test.left, 500, 0, 0, -1, -1, 0, 0, false, true);
        snapshots.Save("a.snp", folder.c_str());
        const std::string file = folder + "/a.snp";
        std::string content = SnapDecompress(ReadWholeFile(file).value()).value();
        const size_t place = content.rfind(test.text);
        ASSERT_NE(place, content.npos) << test.what;
        ReplaceWholeFile(file, content.replace(place, strlen(test.text), test.replacement));

        EXPECT_EQ(SnapCheckFile("a.snp", folder.c_str()), 0) << test.what;
        EXPECT_EQ(checkedPanels == CapturedPanels::damaged, test.message == std::string("damaged"))
            << test.what;

        IBISshowPanelAt("CONTROL", 200, 500, 0, 0, -1, -1, 0, 0, false, true);
        snapshots.Restore("a.snp", folder.c_str());
        Frames(3);
        EXPECT_TRUE(IsShown("TIMTLB")) << test.what;
        EXPECT_EQ(
            IBISfindPanel(panelSystem.root, "CONTROL")->rect.current.left, test.areTaken ? test.left : 200)
            << test.what;
        const std::string message = Messages();
        EXPECT_EQ(message.empty(), test.areTaken) << test.what;
        EXPECT_NE(message.find(test.message), message.npos) << test.what << ": " << message;
    }
}

// Two pixels of it would be as good as none. But an own layout may be without it.
TEST_F(Snapshots, TheToolbarStaysInReach)
{
    Start();
    IBISapplyLayout("Cockpit", panelSystem.config);
    IBIScapturePanelLayout(panelSystem.root);
    const auto toolbar
        = std::ranges::find(layoutTable.rows, std::string_view("TIMTLB"), &VARELayoutRow::name);
    for (float VARELayoutRow::*size : { &VARELayoutRow::width, &VARELayoutRow::height }) {
        const float whole = std::exchange(toolbar->*size, 2 / 1280.F);
        EXPECT_EQ(JudgeCapturedPanels(), CapturedPanels::damaged);
        toolbar->*size = whole;
    }
    EXPECT_EQ(JudgeCapturedPanels(), CapturedPanels::usable);

    auto& rows = IBISfindConfig("Cockpit", panelSystem.config)->panels;
    std::erase_if(rows, [](const VARE_LAYOUTPANEL& row) { return row.panel->name == "TIMTLB"; });
    IBISclosePanelByName("TIMTLB");
    IBIScapturePanelLayout(panelSystem.root);
    IBISshowPanelAt("TIMTLB", 0, 0, 0, 0, -1, -1, 0, 0, false, true);
    IBISrestorePanelLayout();
    EXPECT_FALSE(IsShown("TIMTLB"));
}
