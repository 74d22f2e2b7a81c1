#include "kest/VIWIN/treeview.h"
#include "kest/lessons/events/ask/hotspot.h"
#include "kest/lessons/events/keys/recordingdialog.h"
#include "kest/lessons/events/keys/winkeys.h"
#include "tests/kest/lessons/keys/keyroom.h"

using Id = RecordingDialog;

class KeyDialogs : public Keys {
protected:
    YLPE_Event& Open(const std::string& event)
    {
        YLPE_Event& edited = Load(event).segments[0].events[0];
        dialog = Edit(edited);
        return edited;
    }

    void Record(int button, std::initializer_list<const char*> hotspots)
    {
        Push(dialog, button);
        Frames();
        for (const char* hotspot : hotspots)
            Press("CONTROL", hotspot);
        Push(Dialog(button == Id::pauseButton ? "Paused" : "Recording"), IDOK);
        Frames();
    }

    // Without the releases.
    Texts Tree() const
    {
        const ITreeView view(GetDlgItem(dialog, Id::tree));
        Texts lines;
        for (HTREEITEM item = view.GetRoot(); item; item = view.GetNextVisible(item)) {
            char text[ITreeView::textSize];
            view.GetItemText(item, text);
            if (!strstr(text, "Release"))
                lines.push_back(text);
        }
        return lines;
    }

    bool IsEnabled(int id) const { return IsWindowEnabled(GetDlgItem(dialog, id)); }

    HWND dialog = nullptr;
};

TEST_F(KeyDialogs, BranchesAreRecordedWithAPauseBetweenThem)
{
    YLPE_Event& event = Open(Sequence("", ""));
    Frames();
    Press("CONTROL", "Speed_Minus");
    EXPECT_EQ(SpeedSteps(), 0) << "the cockpit answers while the dialog shows";
    EXPECT_FALSE(IsEnabled(Id::continueButton) || IsEnabled(Id::testButton));

    Record(Id::newButton, { "NavFreq_Plus" });
    EXPECT_FALSE(IsEnabled(Id::endBranchButton));
    Push(dialog, Id::createBranchButton);
    Record(Id::continueButton, { "Speed_Plus" });
    Record(Id::pauseButton, { "Speed_Minus" });
    EXPECT_EQ(SpeedSteps(), 0);
    EXPECT_FALSE(IsEnabled(Id::pauseButton));
    Push(dialog, Id::nextBranchButton);
    Record(Id::continueButton, { "Speed_Minus" });
    Push(dialog, Id::endBranchButton);
    Record(Id::continueButton, { "NavFreq_Plus" });
    EXPECT_EQ(Tree(),
        (Texts { "1  Press NavFreq_Plus on CONTROL", "3  Branch point", "Branch1",
            "3.1.1  Press Speed_Plus on CONTROL", "Branch2", "3.2.1  Press Speed_Minus on CONTROL",
            "4  Press NavFreq_Plus on CONTROL" }));

    const ITreeView view(GetDlgItem(dialog, Id::tree));
    view.SelectItem(view.GetNextSibling(view.GetRoot()));
    Record(Id::continueButton, { "NavFreq_Minus" });
    EXPECT_EQ(Tree().at(4), "5.1.1  Press Speed_Plus on CONTROL");
    Picture("keys-dialog");
    view.SelectItem(nullptr);
    Push(dialog, Id::createBranchButton);
    EXPECT_EQ(Boxes(), Texts { "No item was selected" });
    ASSERT_TRUE(EndEdit());
    ExpectSavedWhole();

    const auto& keys = event.As<YLPE_KeySequence>().keystrokes;
    const int32_t times[] = { keys[1].time, keys[2].time, keys[3].time, keys[4].children[0].children[0].time,
        keys[4].children[0].children[1].time, keys[5].time };
    EXPECT_EQ(std::ranges::adjacent_find(times, std::greater_equal()), std::end(times));
}

TEST_F(KeyDialogs, AHeldKeyIsTestedInRealTimeAndStopped)
{
    Open(Sequence("", ""));
    Push(dialog, Id::newButton);
    Frames(5);
    HoldKey("Speed_Plus", 18);
    Push(Dialog("Recording"), IDOK);
    const int steps = SpeedSteps();
    ASSERT_GT(steps, 3);
    ASSERT_EQ(Tree().size(), 2);

    Push(dialog, Id::realtimeBox);
    Push(dialog, Id::testButton);
    EXPECT_FALSE(IsWindowVisible(dialog));
    Frames(30);
    EXPECT_EQ(SpeedSteps(), 2 * steps);
    EXPECT_TRUE(IsWindowVisible(dialog));

    Push(dialog, Id::testButton);
    Frames(2);
    Push(Dialog("Test"), IDOK);
    Frames(30);
    EXPECT_EQ(SpeedSteps(), 2 * steps);
    EXPECT_EQ(Dialog("Test"), nullptr);
    EXPECT_TRUE(EndEdit());
}

TEST_F(KeyDialogs, BranchesEndAtAHundredLevels)
{
    Open(Sequence("", Key("Speed_Plus")));
    for (int level = 0; level <= 100; level++)
        Push(dialog, Id::createBranchButton);
    EXPECT_EQ(Boxes(), Texts { "Branches can't be nested deeper than 100 levels" });
    ASSERT_TRUE(EndEdit());
    ExpectSavedWhole();
}

TEST_F(KeyDialogs, AttemptsAreEditedInATableOfTheirOwn)
{
    enum {
        list = 102,
        add,
        update,
        remove,
        noAction = 120,
        highlight,
        text,
        jump,
        width = 131,
        textField = 133
    };
    constexpr int attemptsButton = 104, jumpField = 135;
    YLPE_Event& event = Open(Event("<EVENT.HOTSPOT><ATTEMPTS><ATTEMPT TYPE='4'>"
        + Event("<EVENT.JUMP SEGMENTID='first'/>") + "</ATTEMPT></ATTEMPTS></EVENT.HOTSPOT>"));
    Picture("hotspot-dialog");
    Push(dialog, attemptsButton);
    HWND attempts = Dialog("Attempts Dialog Box");
    EXPECT_EQ(TextOf(attempts, jumpField), ",first");
    Push(attempts, highlight);
    Fill(attempts, width, "500");
    Push(attempts, add);
    Push(attempts, jump);
    Push(attempts, highlight);
    Push(attempts, add);
    EXPECT_EQ(Boxes(), Texts { "Select the action of the attempt." });
    Push(attempts, text);
    Fill(attempts, textField, "Try again");
    Push(attempts, update);
    Push(attempts, noAction);
    for (int count = 0; count < 4; count++)
        Push(attempts, add);
    EXPECT_EQ(Boxes(), Texts { "Reached the Max number of attempts" });
    Choose(attempts, list, 1);
    Push(attempts, remove);
    Push(attempts, remove);
    EXPECT_EQ(LinesOf(attempts, list), (Texts { "1: Text/Jump", "2: Highlight/Jump", "3: No action" }));
    Picture("attempts-dialog");
    Push(attempts, IDOK);

    Push(dialog, attemptsButton);
    attempts = Dialog("Attempts Dialog Box");
    for (const int button : { remove, remove, remove, remove, update })
        Push(attempts, button);
    EXPECT_EQ(Boxes(), (Texts { "Nothing to delete.", "Nothing was selected." }));
    Push(attempts, IDCANCEL);
    ASSERT_TRUE(EndEdit());

    const std::vector<Attempt>& stored = event.As<YLPE_HotspotEvData>().attempts.attempts;
    ASSERT_EQ(stored.size(), 3);
    EXPECT_EQ(stored[0].text, "Try again");
    EXPECT_EQ(stored[1].width, 100);
    EXPECT_TRUE(stored[0].jump && stored[1].jump && !stored[2].jump);
    ExpectSavedWhole();
}

TEST_F(KeyDialogs, TheAttemptThatShowsIsTakenAtOk)
{
    enum { list = 102, add, text = 122, textField = 133, attemptsButton = 104 };
    YLPE_Event& event = Open(Event("<EVENT.HOTSPOT/>"));
    auto editAttempts = [&](const std::function<void(HWND)>& work) {
        Push(dialog, attemptsButton);
        const HWND attempts = Dialog("Attempts Dialog Box");
        work(attempts);
        Push(attempts, IDOK);
    };
    editAttempts([&](HWND attempts) { // the first, without "Add"
        Push(attempts, text);
        Fill(attempts, textField, "first");
    });
    editAttempts([&](HWND attempts) { // the controls show the added one, while the first is selected
        Fill(attempts, textField, "second");
        Push(attempts, add);
    });
    editAttempts([&](HWND attempts) { // without "Update"
        Choose(attempts, list, 1);
        Fill(attempts, textField, "changed");
    });
    ASSERT_TRUE(EndEdit());
    Texts texts;
    for (const Attempt& attempt : event.As<YLPE_HotspotEvData>().attempts.attempts)
        texts.push_back(attempt.text);
    EXPECT_EQ(texts, (Texts { "first", "changed" }));
}

TEST_F(KeyDialogs, AnEditedJumpReachesOnlyTheSelectedAttempt)
{
    enum { list = 102, add, update, remove, attemptsButton = 104, segmentField = 104, jumpButton = 134 };
    YLPE_Event& event = Open(Event("<EVENT.HOTSPOT><ATTEMPTS><ATTEMPT TYPE='4'>"
        + Event("<EVENT.JUMP SEGMENTID='first'/>") + "</ATTEMPT></ATTEMPTS></EVENT.HOTSPOT>"));
    Push(dialog, attemptsButton);
    const HWND attempts = Dialog("Attempts Dialog Box");
    Push(attempts, add);
    Push(attempts, add);
    for (const int line : { 1, 2 }) {
        Choose(attempts, list, line);
        Push(attempts, jumpButton);
        Fill(Dialog("Jump Event"), segmentField, "remedy" + std::to_string(line));
        Push(Dialog("Jump Event"), IDOK);
    }
    Push(attempts, remove);
    Push(attempts, update);
    EXPECT_EQ(Boxes(), Texts { "Nothing was selected." });
    Push(attempts, IDOK);
    ASSERT_TRUE(EndEdit());

    Texts targets;
    for (const Attempt& attempt : event.As<YLPE_HotspotEvData>().attempts.attempts)
        targets.push_back(attempt.jump->As<YLPE_JumpEvData>().segmentId);
    EXPECT_EQ(targets, (Texts { "first", "remedy1" }));
}

TEST_F(KeyDialogs, AHotspotIsDraggedIntoPlaceAndTested)
{
    YLPE_Event& event
        = Open(Event("<EVENT.HOTSPOT><LOCATION X='100' Y='100'/><SIZE WIDTH='50' HEIGHT='50'/>"
                     "<ATTEMPTS><ATTEMPT TYPE='1' ATTEMPT.TEXT='hint'/></ATTEMPTS></EVENT.HOTSPOT>"));
    Push(dialog, Id::editButton);
    for (const auto& [at, isDown] : { std::pair(120, true), { 220, false } }) {
        Layer::MoveMouse(at, at);
        Layer::WaitUntilIdle();
        Layer::PressButton(VK_LBUTTON, isDown);
        Layer::WaitUntilIdle();
    }
    Layer::Click(900, 100); // beside it
    EXPECT_EQ(TextOf(dialog, Id::editButton), "Edit");

    Push(dialog, Id::testButton);
    Frames(2);
    Layer::Click(120, 120);
    Frames(2);
    EXPECT_EQ(Said(), Texts { "hint" });
    Layer::Click(220, 220);
    Frames(3);
    EXPECT_EQ(TextOf(dialog, Id::testButton), "Test");
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_HotspotEvData>().rect, (LessonRect { 200, 200, 50, 50 }));
}

TEST_F(KeyDialogs, WindowsKeystrokesAreKeptAndDoNothing)
{
    const std::string keystrokes = Event(
        "<EVENT.WINKEYSEQUENCE><WINKEYSEQUENCE.KEYS><WINKEYSEQUENCE.KEY MESSAGE='513' CAPTION='OK' TIME='7'>"
        "<RECT RIGHT='9'/></WINKEYSEQUENCE.KEY></WINKEYSEQUENCE.KEYS></EVENT.WINKEYSEQUENCE>");
    YLPE_Event& event = Open(keystrokes);
    EXPECT_FALSE(IsEnabled(Id::continueButton));
    Push(dialog, Id::interactiveBox);
    Push(dialog, Id::testButton);
    EXPECT_TRUE(IsWindowVisible(dialog));
    ASSERT_TRUE(EndEdit());
    const YLPE_WinKeySeqEvData& record = event.As<YLPE_WinKeySeqEvData>();
    EXPECT_TRUE(record.isInteractive);
    EXPECT_EQ(record.keys.at(0).rect.right, 9);
    ExpectSavedWhole();

    dialog = Edit(event);
    Layer::AnswerBoxes(IDYES);
    Record(Id::newButton, { "Speed_Plus" });
    EXPECT_EQ(Boxes(), Texts { "Overwrite the existing sequence?" });
    EXPECT_TRUE(IsEnabled(Id::pauseButton) && !IsEnabled(Id::testButton));
    ASSERT_TRUE(EndEdit());
    EXPECT_TRUE(event.As<YLPE_WinKeySeqEvData>().keys.empty());

    Play(keystrokes + Say("done"));
    Frames();
    EXPECT_EQ(Said(), Texts { "done" });
}
