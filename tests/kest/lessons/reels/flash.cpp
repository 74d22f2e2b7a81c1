#include "kest/lessons/events/media/flash.h"

#include "kest/lessons/engine/eventdialog.h"
#include "tests/kest/lessons/reels/reels.h"

#include <filesystem>

using Flash = Reels;

static const std::string parameters
    = "<PARAMETER NAME='heard' TYPE='1' VALUE='old'/><PARAMETER NAME='kept' TYPE='1' VALUE='old'/>";

static std::string Inputs(const std::string& value)
{
    return "<EVENT.LMSSETVALUES><EVENT.LMSSETVALUE NAME='given' VALUE='" + value
        + "'/><EVENT.LMSSETVALUE NAME='given' VALUE='1 1'/></EVENT.LMSSETVALUES>";
}

static const std::string outputs
    = "<EVENT.LMSGETVALUES><EVENT.LMSGETVALUE NAME='echo' PARAMETER='nobody'/>"
      "<EVENT.LMSGETVALUE NAME='echo' PARAMETER='heard'/>"
      "<EVENT.LMSGETVALUE NAME='unknown' PARAMETER='kept'/></EVENT.LMSGETVALUES>";

static std::string Control(const std::string& label, const std::string& inside = "")
{
    return "<EVENT.FLASHCONTROL ID='7'><DESCRIPTION>" + label + "</DESCRIPTION>" + inside
        + "</EVENT.FLASHCONTROL>";
}

TEST_F(Flash, TheLessonWaitsForTheMovieAndAFreezeHoldsIt)
{
    Play(parameters + Movie("IS_WAIT='1'", Inputs("100*3") + outputs) + Say("done"));
    EXPECT_EQ(Color(), 'r');
    EXPECT_EQ(Color(105, 750), 'w') << "it has its own size";
    Press("TIMTLB", "TBFLFZ");
    Frames(30);
    EXPECT_EQ(Color(), 'r');
    Press("TIMTLB", "TBFLFZ");
    Frames(6);
    EXPECT_EQ(Color(), 'g');
    EXPECT_EQ(Parameter("heard"), "300!");
    EXPECT_EQ(Parameter("kept"), "old");
    EXPECT_EQ(Said(), Texts {});
    Frames(12);
    EXPECT_EQ(Said(), Texts { "done" });

    Press("TIMTLB", "TBFLFZ");
    Press("TIMTLB", "TBFLFZ");
    Frames(20);
    EXPECT_EQ(Color(), 'b') << "the end of a freeze doesn't end a stop";
    EXPECT_EQ(Boxes(), Texts {});
}

TEST_F(Flash, ControlEventsSteerStartAndCloseTheMovie)
{
    auto remove = [](int id) { return Event("<EVENT.REMOVE EVENTID='" + std::to_string(id) + "'/>"); };
    Play(parameters + Movie("IS_LOOP='1' IS_SCALETOFIT='1'") + Event(Control("blue", outputs))
        + Say("at the stop") + Event(Control("", Inputs("&quot;x&quot;")), "ID='20'") + Say("goes on")
        + remove(20) + Say("closed") + Event(Control("blue")) + Say("again"));
    const HWND first = Windows().at(0);
    Frames(20);
    EXPECT_EQ(Color(105, 750), 'b');
    EXPECT_EQ(Parameter("heard"), "old") << "the run has no such LMS parameter";
    engine.player->CurrentRun().lmsValues["heard"] = "";

    ClickOk();
    Frames(2);
    EXPECT_EQ(Color(), 'k');
    Frames(20);
    EXPECT_EQ(Color(), 'g');
    EXPECT_EQ(Parameter("heard"), "x!");
    EXPECT_EQ(engine.player->CurrentRun().lmsValues["heard"], "x!");
    EXPECT_TRUE(IsWindow(first));

    ClickOk();
    Frames(2);
    EXPECT_FALSE(IsWindow(first));
    ClickOk();
    Frames(2);
    EXPECT_EQ(Color(), 'b');
    ClickOk();
    Frames(2);
    EXPECT_EQ(Windows().size(), 0);
    EXPECT_EQ(Boxes(), Texts {});
}

TEST_F(Flash, ATransparentMovieLeavesNoTraceOfItsFrames)
{
    Write("blink.swf", "reel 40 20\nframe 1000 r.bmp\nframe 0\n");
    Start();
    const COLORREF below = Layer::PixelAt(150, 750), beside = Layer::PixelAt(105, 750);
    for (const std::string frame : { "IS_FRAME='0'", "IS_FRAME='1'" }) {
        Play(Movie("IS_TRANSPARENT='1' " + frame, "", "blink.swf") + Say("wait"));
        EXPECT_EQ(Color(), 'r');
        EXPECT_EQ(Layer::PixelAt(105, 750), beside);
        Frames(12);
        EXPECT_EQ(Layer::PixelAt(150, 750), below);
    }
}

TEST_F(Flash, WhatCannotPlayHoldsNoLessonUp)
{
    Write("real.swf", std::string("\x01\x02\0\x03", 4));
    auto playsOn = [&](const std::string& file, size_t windows) {
        Play(Movie("IS_WAIT='1'", "", file) + Event(Control("red")) + Say("done"));
        Frames(3);
        EXPECT_EQ(Said(), Texts { "done" }) << file;
        EXPECT_EQ(Windows().size(), windows) << file;
        return Boxes();
    };
    EXPECT_EQ(playsOn("real.swf", 2), Texts {});
    EXPECT_EQ(playsOn("", 1).at(0), "No file name was selected");
    EXPECT_TRUE(playsOn("none.swf", 1).at(0).ends_with("\\none.swf file"));

    Stop();
    std::filesystem::remove(folder + "/animplay.dll");
    EXPECT_EQ(playsOn("colors.swf", 2), Texts {});
}

TEST_F(Flash, TheDialogTakesSizeLabelsAndVariablesFromTheMovie)
{
    YLPE_Event& event = Load(parameters
        + Event("<EVENT.FLASH FILENAME='colors.swf' IS_SCALETOFIT='1'>" + Inputs("1") + outputs
            + "</EVENT.FLASH>"))
                            .segments[0]
                            .events[0];
    const HWND dialog = Edit(event);
    const int caption = GetSystemMetrics(SM_CYCAPTION);
    EXPECT_EQ(TextOf(dialog, EventDialog::widthField), "40");
    EXPECT_FALSE(IsWindowEnabled(GetDlgItem(dialog, EventDialog::widthField)));
    Choose(dialog, 130, 1);

    Push(dialog, 132);
    const HWND bindings = Dialog("Bind Lesson Parameters Dialog");
    Push(bindings, 112);
    EXPECT_EQ(
        SendDlgItemMessageA(Dialog("Get Flash Variable"), 103, CB_FINDSTRINGEXACT, -1, LPARAM("given")), 1);
    Push(Dialog("Get Flash Variable"), IDCANCEL);
    Choose(bindings, 101, 1);
    Push(bindings, 104);
    Push(bindings, IDOK);

    Push(dialog, EventDialog::testButton);
    EXPECT_FALSE(IsWindowVisible(dialog));
    EXPECT_EQ(Color(caption + 5, caption + 5), 'b');
    Layer::Click(900, 700);
    EXPECT_EQ(TextOf(dialog, EventDialog::testButton), "Test");

    ASSERT_TRUE(EndEdit());
    const auto& flash = event.As<YLPE_FlashEvData>();
    EXPECT_EQ(flash.rect, (LessonRect { caption, caption, 40, 20 }));
    EXPECT_EQ(flash.label, "blue");
    EXPECT_EQ(flash.inputs.size(), 1);
    ExpectSavedWhole();
    EXPECT_EQ(Boxes(), Texts {});
}

TEST_F(Flash, AControlEventIsTestedOnItsMovieAndNeedsOne)
{
    EventList& events
        = Load(Event(Control("")) + Movie() + Event(Control("", Inputs("1") + outputs))).segments[0].events;
    EXPECT_FALSE(flashControlKind.mayInsert(events[0], nullptr));
    EXPECT_EQ(Boxes(), Texts { "Error: no Flash Load event was found in the segment" });
    EXPECT_FALSE(IsWindow(Edit(events[0])));
    EXPECT_FALSE(EndEdit());
    EXPECT_EQ(Boxes(), Texts { "The Flash event has not been found" });

    const HWND dialog = Edit(events[2]);
    Fill(dialog, 130, "blue");
    Push(dialog, EventDialog::testButton);
    EXPECT_EQ(Color(), 'b');
    EXPECT_FALSE(EndEdit());
    Push(dialog, EventDialog::testButton);
    EXPECT_NE(Color(), 'b');
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(events[2].As<YLPE_FlashControlEvData>().label, "blue");
    ExpectSavedWhole();
}
