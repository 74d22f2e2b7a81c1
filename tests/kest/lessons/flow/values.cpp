#include "kest/lessons/events/flow/values.h"
#include "kest/lessons/events/flow/requests.h"
#include "tests/kest/lessons/flow/flow.h"

using Values = Flow;

enum { lmsLabel = 102, lmsName, parameter, parameters, value, test = 1102 };

TEST_F(Values, AParameterTakesItsExpressionOrStaysAsItWas)
{
    const struct {
        const char *name, *expression;
        std::string expected;
    } cases[] = {
        { "n", "1+2", "3.000000" },
        { "s", "s+\"XYZ\"", "abXYZ" },
        { "s", "n", "4.000000" },
        { "n", "empty+1", "1.000000" },
        { "n", "1/empty", "4" },
        { "n", "1 2", "4" },
        { "absent", "1", "" },
    };
    for (const auto& [name, expression, expected] : cases) {
        Play(Declare("n", "4") + Declare("s", "ab", 1) + Declare("empty", "") + Set(name, expression)
            + Event(
                "<DESCRIPTION>look</DESCRIPTION><EVENT.PARAMETERVALUE NAME='" + std::string(name) + "'/>"));
        Frames();
        EXPECT_EQ(Boxes(), Texts { "Event = 2 (look).\n" + std::string(name) + " = " + expected })
            << expression;
    }
    Play(Declare("n", "4") + Set("n", "1e300") + Say("end"));
    EXPECT_EQ(Parameter("n").size(), 254);
}

TEST_F(Values, TheDialogStoresTheNameAloneAndRefusesAFaultyExpression)
{
    YLPE_Event& event
        = Load(Declare("n", "4") + "<PARAMETER NAME='count'><DESCRIPTION>so far</DESCRIPTION></PARAMETER>"
            + Set("co", "") + Event("<EVENT.PARAMETERVALUE NAME='n'/>"))
              .segments[0]
              .events[0];
    const HWND dialog = Edit(event);
    EXPECT_EQ(SendDlgItemMessageA(dialog, parameter, CB_GETCURSEL, 0, 0), 1);
    EXPECT_EQ(TextOf(dialog, parameter), "co");

    RECT box {};
    GetWindowRect(GetDlgItem(dialog, parameter), &box);
    Layer::Click(box.right - 8, box.top + 8);
    Picture("set-value");
    Layer::Click(box.left + 20, box.top + 44);
    EXPECT_EQ(TextOf(dialog, parameter), "count");

    Fill(dialog, value, "n 2");
    EXPECT_FALSE(EndEdit());
    EXPECT_EQ(Boxes(), Texts { "Two operands stand in a row, without an operator between them" });
    Fill(dialog, value, "1/0");
    EXPECT_FALSE(EndEdit());
    EXPECT_EQ(Boxes(), Texts { "Division by zero" });
    Fill(dialog, value, "n/2");
    Push(dialog, test);
    Fill(dialog, value, "n/count"); // which will have counted something in play
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(lesson.parameters[1].value, "") << "a test changes nothing in the lesson";
    EXPECT_EQ(event.As<YLPE_SetValueEvData>().name, "count");

    const HWND display = Edit(lesson.segments[0].events[1]);
    Push(display, parameters);
    Push(Dialog("Lesson Parameters"), 107);
    Fill(Dialog("Lesson Parameter"), 102, "added");
    Confirm(Dialog("Lesson Parameter"));
    Confirm(Dialog("Lesson Parameters"));
    EXPECT_EQ(SendDlgItemMessageA(display, parameter, CB_GETCOUNT, 0, 0), 3);
    Push(display, test);
    Picture("parameter-value");
    EXPECT_EQ(Boxes(), Texts { "Event = 2 ().\nn = 4" });
    EndEdit();
    ExpectSavedWhole();
}

TEST_F(Values, ForAMovieTheLmsDialogOffersItsVariables)
{
    YLPE_Event& event
        = Load(Event("<EVENT.LMSGETVALUE PARAMETER='p'/>") + Event("<EVENT.LMSSETVALUE NAME='a' VALUE='1'/>"))
              .segments[0]
              .events[0];
    event.state.Own<YLPE_VarListParam>() = { YLPE_EventKind::flash, "a,b,c" };
    const HWND dialog = Edit(event);
    EXPECT_EQ(Dialog("Get Flash Variable"), dialog);
    EXPECT_EQ(TextOf(dialog, lmsLabel), "Flash variable");
    Choose(dialog, lmsName, 2);
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_LmsGetValueEvData>().name, "c");
    ExpectSavedWhole();
}

TEST_F(Values, OnlyOneCustomEventMeansSomething)
{
    Play(Event("<EVENT.CUSTOM NAME='Setup Window'/>") + Event("<EVENT.CUSTOM NAME='Setup'/>") + Say("end"));
    EXPECT_TRUE(Published().setupWindowRequest);
    Frames();
    EXPECT_FALSE(Published().setupWindowRequest);

    Press("TIMTLB", "TBEXIT");
    EventList& events = Load(Event("<EVENT.CUSTOM/>") + Event("<EVENT.LESSONMENU FILENAME='menu.xlp'/>"))
                            .segments[0]
                            .events;
    Fill(Edit(events[0]), 103, "wide");
    Picture("custom");
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(events[0].As<YLPE_CustomEvData>().parameter, "wide");
    EXPECT_TRUE(TextOf(Edit(events[1]), 102).ends_with("lessons\\menu.xlp"));
    Picture("lesson-menu");
    EndEdit();
    ExpectSavedWhole();
}
