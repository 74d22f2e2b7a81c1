#include "kest/lessons/events/flow/pause.h"
#include "kest/blocks/ios.h"
#include "kest/lessons/events/flow/remove.h"
#include "tests/kest/lessons/flow/flow.h"

using Pauses = Flow;
using Removals = Flow;

TEST_F(Pauses, EachWaitTakesItsFrames)
{
    const std::pair<const char*, int> cases[] = {
        { "VALUE='0'", 0 },
        { "VALUE='1500'", 15 },
        { "VALUE='1500' IS_WAITSINCESTARTED='1' EVENTID='7'", 3 }, // the first pause has taken the rest
        { "VALUE='1500' IS_WAITSINCESTARTED='1' EVENTID='99'", 0 },
        { "VALUE='1500' IS_WAITFORCOMPLETION='1' EVENTID='7'", 0 },
    };
    for (const auto& [attributes, expected] : cases) {
        Play(WithId(Say("first", false), 7) + Pause("VALUE='1000'") + Pause(attributes)
            + Say("over", true, 300));
        Frames(13);
        int frames = 0;
        for (; Said().size() < 2 && frames < 50; frames++)
            Frames();
        EXPECT_EQ(frames, expected) << attributes;
    }
}

TEST_F(Pauses, APromptFreezesTheFlightUntilContinueAndAnIndefiniteOneCannotBeSkipped)
{
    Play(Pause("IS_PROMPT='1'") + Say("on", false) + Pause("VALUE='-1'") + Say("never"));
    EXPECT_TRUE(Published().waitingForContinue && SharedData.GIOS->flightFreeze);
    Frames(20);
    Picture("prompt");
    EXPECT_EQ(Said(), Texts {});
    Press("TIMTLB", "TBPAUS");
    EXPECT_FALSE(Published().waitingForContinue || SharedData.GIOS->flightFreeze);
    Press("TIMTLB", "TBSKIP");
    EXPECT_FALSE(Published().skipAvailable);
    EXPECT_EQ(Said(), Texts { "on" });
}

TEST_F(Pauses, TheEditorsLineSaysWhatItWaitsFor)
{
    const std::pair<const char*, const char*> cases[] = {
        { "VALUE='-1' IS_PROMPT='1'", "Indefinite" },
        { "VALUE='1500' IS_PROMPT='1'", "Wait 1 sec / PromptToContinue" },
        { "VALUE='120000' TIMEUNIT='1' IS_WAITSINCESTARTED='1' EVENTID='1'",
            "Wait 2 min from start of Text_1" },
        { "VALUE='20' TIMEUNIT='2'", "Wait 20 ms" },
        { "IS_WAITFORCOMPLETION='1' EVENTID='1'", "Wait for Text_1 to complete" },
        { "IS_WAITFORCOMPLETION='1' EVENTID='3'", "" },
    };
    for (const auto& [attributes, text] : cases) {
        Load(Say("before") + Pause(attributes) + Say("after"));
        EXPECT_EQ(YLPE_PauseEvText(lesson.segments[0].events[1]), std::string("Pause[2] - ") + text + " - ");
    }
}

TEST_F(Pauses, TheDialogKeepsTheNumberWhenTheUnitChanges)
{
    enum {
        value = 102,
        minutes = 104,
        indefinite = 106,
        prompt,
        completion = 120,
        sinceStart,
        choose,
        label
    };
    YLPE_Event& event = Load(Event("<EVENT.HELP/>") + Say("a") + Pause("VALUE='1500'")).segments[0].events[2];
    HWND dialog = Edit(event);
    EXPECT_EQ(TextOf(dialog, value), "1");
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_PauseEvData>().value, 1500) << "an untouched dialog changes nothing";
    dialog = Edit(event);
    SendDlgItemMessageA(dialog, value, EM_SETSEL, 0, -1);
    SendDlgItemMessageA(dialog, value, EM_REPLACESEL, FALSE, LPARAM("1"));
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_PauseEvData>().value, 1000) << "typed, though it showed the same before";
    dialog = Edit(event);
    Fill(dialog, value, "2");
    Push(dialog, minutes);
    EXPECT_FALSE(IsEnabled(dialog, choose));
    Push(dialog, sinceStart);
    EXPECT_FALSE(IsEnabled(dialog, completion));
    Push(dialog, choose);
    EXPECT_EQ(LinesOf(Dialog("Select Event"), 101), (Texts { "Text[2]", "Pause[3]" }));
    Choose(Dialog("Select Event"), 101, 0);
    Picture("pause-chooser");
    Confirm(Dialog("Select Event"));
    EXPECT_EQ(TextOf(dialog, label), "Text[2]");
    Picture("pause");
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(YLPE_PauseEvText(event), "Pause[3] - Wait 2 min from start of Text_2 - ");
    ExpectSavedWhole();

    dialog = Edit(event);
    Fill(dialog, value, "999999");
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_PauseEvData>().value, INT32_MAX);

    dialog = Edit(event);
    Push(dialog, indefinite);
    EXPECT_FALSE(IsEnabled(dialog, value) || IsEnabled(dialog, prompt) || IsEnabled(dialog, sinceStart));
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_PauseEvData>().value, -1);
}

TEST_F(Removals, TakeAwayOnlyEarlierEventsAlsoFromWhatAJumpRebuilds)
{
    const std::string events = WithId(Say("goes", false, 200), 7) + Event("<EVENT.REMOVE EVENTID='8'/>")
        + WithId(Say("stays", false, 300), 8) + Event("<EVENT.REMOVE EVENTID='7'/>") + WithId(Say("end"), 9);
    for (const std::string& content :
        { events, Segment("first", Jump("second", "EVENTID='9'")) + Segment("second", events) }) {
        Play(content);
        Frames(5);
        EXPECT_EQ(Said(), (Texts { "stays", "end" }));
    }
}

TEST_F(Removals, TheDialogOffersWhatCanBeRemovedInTheSegmentOrInItsHelp)
{
    enum { list = 102, help };
    YLPE_Event& event = Load(Event("<EVENT.HELP>" + Say("help") + "</EVENT.HELP>") + Say("a") + Pause("")
        + Event("<EVENT.REMOVE/>") + Event("<DESCRIPTION>later</DESCRIPTION><EVENT.CUSTOM/>"))
                            .segments[0]
                            .events[3];
    const HWND dialog = Edit(event);
    EXPECT_EQ(LinesOf(dialog, list), (Texts { "Text[3]", "Custom Event[6]{later}" }));
    Picture("remove");
    EXPECT_FALSE(EndEdit());
    EXPECT_EQ(Boxes(), Texts { "No event was seleceted to Remove/Terminate" });
    Push(dialog, help);
    EXPECT_EQ(LinesOf(dialog, list), Texts { "Text[2]" });
    Choose(dialog, list, 0);
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_RemoveEvData>().eventId, 2);
    ExpectSavedWhole();

    YLPE_Event& alone = Load(Event("<EVENT.REMOVE EVENTID='4'/>")).segments[0].events[0];
    Fill(Edit(alone), 177, "ignored");
    EXPECT_TRUE(EndEdit());
    EXPECT_EQ(alone.description, "");
    EXPECT_EQ(alone.As<YLPE_RemoveEvData>().eventId, 4);
}
