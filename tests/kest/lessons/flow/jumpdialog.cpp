#include "kest/lessons/events/flow/bindings.h"
#include "kest/lessons/events/flow/jump.h"
#include "kest/lessons/files/lessonfile.h"
#include "tests/kest/lessons/flow/flow.h"

using JumpDialog = Flow;

enum {
    file = 102,
    segment = 104,
    browseSegment,
    segmentText,
    eventId,
    browseEvent,
    eventText = 120,
    bindings = 124
};
constexpr int list = 101;
constexpr const char* picker = "Segment Label/Description ";

TEST_F(JumpDialog, PicksASegmentAndAnEventOfAnotherLesson)
{
    WriteLesson("other.xlp",
        Segment("one", "") + "<SEGMENT NAME='two'><DESCRIPTION>Second</DESCRIPTION>" + WithId(Say("a"), 7)
            + Event("<DESCRIPTION>Odd [8]</DESCRIPTION><EVENT.RETURN/>", "ID='9'") + "</SEGMENT>");
    YLPE_Event& event = Load(Jump("")).segments[0].events[0];
    const HWND dialog = Edit(event);
    EXPECT_FALSE(IsEnabled(dialog, eventId) || IsEnabled(dialog, browseEvent));

    Fill(dialog, file, "missing.xlp");
    Push(dialog, browseSegment);
    EXPECT_EQ(Boxes(), Texts { "Can't open missing.xlp file" });

    Fill(dialog, file, lessons + "/other.xlp");
    Push(dialog, browseSegment);
    EXPECT_EQ(LinesOf(Dialog(picker), list), (Texts { "one/", "two/Second" }));
    Choose(Dialog(picker), list, 1);
    Confirm(Dialog(picker));
    EXPECT_EQ(TextOf(dialog, segmentText), "Second");

    Push(dialog, browseEvent);
    EXPECT_EQ(LinesOf(Dialog(picker), list), (Texts { "Text[7]{}", "Return[9]{Odd [8]}" }));
    Choose(Dialog(picker), list, 1);
    Picture("jump-picker");
    Confirm(Dialog(picker));
    EXPECT_EQ(TextOf(dialog, eventText), "Odd [8]");
    Fill(dialog, segment, "two");
    Push(dialog, 121);
    Push(dialog, 123);
    Picture("jump");
    ASSERT_TRUE(EndEdit());
    const auto& jump = event.As<YLPE_JumpEvData>();
    EXPECT_EQ(jump.segmentId, "two");
    EXPECT_EQ(jump.eventId, 9);
    EXPECT_TRUE(jump.isReturn && jump.restoresSnapshot && !jump.restoresScreen);

    Fill(Edit(event), segment, "one"); // its events are others
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_JumpEvData>().eventId, 0);
}

TEST_F(JumpDialog, BindsInputsAndOutputsOnlyWhenConfirmed)
{
    YLPE_Event& event = Load(Declare("n", "1") + Jump("first")).segments[0].events[0];
    Push(Edit(event), bindings);
    HWND bound = Dialog("Bind Lesson Parameters Dialog");
    for (const char* name : { "a", "b" }) {
        Push(bound, 102);
        const HWND input = Dialog("LMSSet Value Event");
        Fill(input, 103, name);
        Fill(input, 106, "n+1");
        Picture("lms-set");
        Confirm(input);
    }
    Choose(bound, 101, 1);
    Push(bound, 103);
    Fill(Dialog("LMSSet Value Event"), 106, "n*2");
    Confirm(Dialog("LMSSet Value Event"));
    Push(bound, 112);
    const HWND output = Dialog("LMSGet Value Event");
    Fill(output, 103, "result");
    Choose(output, 104, 0);
    Picture("lms-get");
    Confirm(output);
    EXPECT_EQ(LinesOf(bound, 101), (Texts { "a = n+1", "b = n*2" }));
    EXPECT_EQ(LinesOf(bound, 111), Texts { "n = result" });
    Picture("bindings");
    Confirm(bound);
    ASSERT_TRUE(EndEdit());
    ExpectSavedWhole();

    Push(Edit(event), bindings);
    bound = Dialog("Bind Lesson Parameters Dialog");
    Choose(bound, 101, 0);
    Push(bound, 104);
    EXPECT_EQ(LinesOf(bound, 101), Texts { "b = n*2" });
    Confirm(bound);
    EndEdit(IDCANCEL);
    EXPECT_EQ(event.As<YLPE_JumpEvData>().inputs.size(), 2);
}
