#include "kest/lessons/model/variables.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/lessons/events/trainer/componentlist.h"
#include "kest/lessons/events/trainer/monitor.h"
#include "kest/lessons/events/trainer/setvariables.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/main/windows/vare/core/registry.h"
#include "tests/allocations.h"
#include "tests/kest/lessons/classroom.h"

using List = ComponentListDialog;

class Variables : public Classroom {
protected:
    static std::string Components(const Texts& attributes)
    {
        std::string xml = "<TRIGGER.COMPONENTS>";
        for (const std::string& one : attributes)
            xml += "<TRIGGER.COMPONENT " + one + "/>";
        return xml + "</TRIGGER.COMPONENTS>";
    }

    static std::string Set(const Texts& components)
    {
        return Event("<EVENT.SETVARIABLE>" + Components(components) + "</EVENT.SETVARIABLE>");
    }

    // It jumps to the segment "advice" and comes back.
    static std::string Monitor(
        const std::string& flags, const std::string& expression, const Texts& components)
    {
        return Event("<EVENT.MONITOR " + flags + "><DESCRIPTION>" + expression + "</DESCRIPTION>"
            + Components(components) + Event("<EVENT.JUMP SEGMENTID='advice' IS_RETURN='1'/>")
            + "</EVENT.MONITOR>");
    }

    void PlayWithAdvice(const std::string& monitor)
    {
        Play(Segment("first", monitor + Say("flying")) + Segment("advice", Say("advice", true, 300)));
        Frames(3);
    }

    static bool IsAdvised() { return Said().size() == 2; }
    static double Value(const char* symbol) { return triggerCatalogue.at(FindVariable(symbol)).Number(); }

    static void Add(HWND dialog, int line, const char* value = nullptr)
    {
        Choose(dialog, List::offerList, line);
        Push(dialog, List::addButton);
        if (value)
            Fill(ComponentDialog(), 103, value);
        Push(ComponentDialog(), IDOK);
    }

    static HWND ComponentDialog() { return Dialog("Trigger Component Parameters"); }
};

TEST_F(Variables, EachSettableOneTakesEffectAndNoOther)
{
    Play(Set({ "SYMBOL='navFrequency' VALUE='110.5'", "SYMBOL='speedTarget' VALUE='133'",
             "SYMBOL='surfaceWindDirection' VALUE='200'", "SYMBOL='surfaceWindSpeed' VALUE='12.5'",
             "SYMBOL='upperWindDirection' VALUE='200'", "SYMBOL='upperWindSpeed' VALUE='12'",
             "SYMBOL='flyNavSource' VALUE='1'", "SYMBOL='fuelWeight' VALUE='1'", "VALUE='5'" })
        + Say("low") + Set({ "SYMBOL='upperWindAltitude' VALUE='100'", "SYMBOL='upperWindSpeed' VALUE='40'" })
        + Say("high"));
    EXPECT_GT(Value("fuelWeight"), 100);
    Frames(50);
    Picture("set-variables");
    EXPECT_NEAR(Value("receiverFrequency"), 110.5, 1e-4);
    EXPECT_EQ(SharedData.GSHWCONTROL->speedTarget, 133);
    EXPECT_EQ(Value("flyNavSource"), 1);
    EXPECT_NEAR(Value("windSpeed"), 12, 0.5);
    EXPECT_NEAR(Value("windDirection"), 200, 20); // one is magnetic
    ClickOk();
    Frames(200);
    EXPECT_NEAR(Value("windSpeed"), 40, 0.5); // the field lies above the upper wind now
}

TEST_F(Variables, AnUnknownOneIsRefusedAndTheOthersAreSet)
{
    Write("lpe_trig.cfg", "flaps, Flaps, 1\nspeedTarget, Speed, 1\n");
    Play(Set({ "SYMBOL='flaps' VALUE='1'", "SYMBOL='speedTarget' VALUE='133'" }));
    EXPECT_EQ(Boxes(), Texts { "The variable flaps is unknown" });
    EXPECT_EQ(Value("speedTarget"), 133);
}

TEST(Variable, TakesAValueAtItsOwnWidth)
{
    const struct {
        VariableType type;
        uint8_t count;
        const char* value;
        std::string_view bytes;
    } cases[] = {
        { VariableType::Char, 1, "65.7", "A#####" },
        { VariableType::Char, 4, "ab", { "ab\0\0##", 6 } },
        { VariableType::Char, 4, "abcdef", "abcd##" },
        { VariableType::Short, 1, "-1", "\xFF\xFF####" },
        { VariableType::Long, 1, "x", { "\0\0\0\0##", 6 } },
        { VariableType::Float, 1, "12.5", { "\0\0HA##", 6 } },
        { VariableType::Float, 1, "12,5", { "\0\0HA##", 6 } },
        { VariableType::Bool, 1, "7", "\1#####" },
    };
    for (const auto& [type, count, value, bytes] : cases) {
        alignas(8) char memory[] = "######";
        YLPE_TrigCompList { .address = memory, .count = count, .type = type, .isSettable = true }.Write(
            value);
        EXPECT_EQ(std::string_view(memory, 6), bytes) << value;
    }
}

TEST_F(Variables, AMonitorJumpsOnceWhenItsExpressionComesTrue)
{
    PlayWithAdvice(Monitor("", "A", { "SYMBOL='speedTarget' VALUE='200' RELATION='1'" }));
    EXPECT_FALSE(IsAdvised());
    triggerCatalogue[FindVariable("speedTarget")].Write("210");
    Frames(2);
    EXPECT_TRUE(IsAdvised());
    ClickOk();
    Frames(5);
    EXPECT_EQ(Said(), Texts { "flying" });
}

// Written by hand, on a keyboard whose decimal key types one.
TEST_F(Variables, ADecimalCommaCountsInConditionsToo)
{
    const std::string monitor = Monitor("", "A &amp; B &amp; points > 2.4",
        { "SYMBOL='navFrequency' VALUE='110,50'", "PARAMETER='points' VALUE='2,4' RELATION='1'" });
    Play("<PARAMETER NAME='points' TYPE='0' VALUE='2,5'/>" + Segment("first", monitor + Say("flying"))
        + Segment("advice", Say("advice", true, 300)));
    triggerCatalogue[FindVariable("navFrequency")].Write("110.0");
    Frames(2);
    EXPECT_FALSE(IsAdvised());
    triggerCatalogue[FindVariable("navFrequency")].Write("110.5");
    Frames(2);
    EXPECT_TRUE(IsAdvised());
}

TEST_F(Variables, AMaintainedTimeOutBeginsAnewAfterTheReturn)
{
    PlayWithAdvice(Monitor("IS_MAINTAIN='1'", "A", { "VALUE='2'" }));
    for (int round = 0; round < 2; round++) {
        Frames(10);
        EXPECT_FALSE(IsAdvised());
        Frames(40);
        EXPECT_TRUE(IsAdvised());
        ClickOk();
    }
}

TEST_F(Variables, AMonitorEndsWithItsOneCheckOrWithAnError)
{
    PlayWithAdvice(Monitor("IS_CHECKONCE='1'", "A", { "VALUE='1'" }) + Monitor("", "1/A", { "VALUE='1'" }));
    Frames(20);
    EXPECT_EQ(Said(), Texts { "flying" });
    EXPECT_EQ(Boxes(), Texts { "Division by zero" });
    PlayWithAdvice(Monitor("IS_CHECKONCE='1'", "!A", { "VALUE='1'" }));
    EXPECT_EQ(Said(), Texts { "advice" });
}

TEST_F(Variables, WatchingTakesNoMemory)
{
    PlayWithAdvice(
        Monitor("", "A | B", { "SYMBOL='ident' VALUE='a text beyond the short ones'", "VALUE='99'" }));
    YLPE_Event& monitor = Played().lesson.segments[0].events[0];
    const size_t before = allocations;
    monitor.kind->everyFrame(monitor);
    EXPECT_EQ(allocations, before);
    EXPECT_TRUE(monitor.state.Own<Watch>().goesOn);
}

TEST_F(Variables, AMonitorIsWrittenInItsDialog)
{
    constexpr int expression = 107, lessonChoice = 121, jumpField = 131, maintainBox = 132, onceBox = 133;
    YLPE_Event& event = Load("<PARAMETER NAME='n' VALUE='3'><DESCRIPTION>count</DESCRIPTION></PARAMETER>"
        + Event("<EVENT.MONITOR/>"))
                            .segments[0]
                            .events[0];
    HWND dialog = Edit(event);
    for (const int button : { List::addButton, List::changeButton, List::deleteButton })
        Push(dialog, button);
    EXPECT_EQ(Boxes(),
        (Texts { "No parameter was seleceted to add", "No component was seleceted to edit",
            "No item was seleceted to delete" }));
    Add(dialog, 0);
    Add(dialog, 1 + FindVariable("navFrequency"));
    Choose(dialog, List::componentList, 1);
    Push(dialog, List::changeButton);
    Fill(ComponentDialog(), 107, "0.01");
    Picture("monitor-dialog");
    Push(ComponentDialog(), IDOK);
    Push(dialog, lessonChoice);
    EXPECT_EQ(LinesOf(dialog, List::offerList), Texts { "n(count)" });
    Add(dialog, 0);
    EXPECT_EQ(LinesOf(dialog, List::componentList),
        (Texts { "A: Time Out 5 s", "B: Control head: frequency (MHz) = 108.000000 ± 0.01", "C: n = 3" }));
    EXPECT_EQ(TextOf(dialog, jumpField), "Not set");

    Choose(dialog, List::componentList, 1);
    Push(dialog, List::deleteButton);
    EXPECT_EQ(TextOf(dialog, expression), "A & B & C");
    EXPECT_FALSE(EndEdit());
    EXPECT_EQ(Boxes(), Texts { "The name C is unknown" });
    Fill(dialog, expression, "A | B");
    Push(dialog, maintainBox);
    EXPECT_FALSE(IsWindowEnabled(GetDlgItem(dialog, onceBox)));
    ASSERT_TRUE(EndEdit());
    ExpectSavedWhole();

    dialog = Edit(event);
    for (int added = 2; added < 50; added++)
        Add(dialog, 0);
    Push(dialog, List::addButton);
    EXPECT_EQ(Boxes(), Texts { "Exceeded maximum number of monitor parameters" });
    EndEdit(IDCANCEL);
    EXPECT_EQ(event.As<YLPE_Trigger>().components.size(), 2);
}

TEST_F(Variables, ANumberIsTakenWholeOrNotAtAll)
{
    constexpr int valueField = 103, toleranceField = 107;
    const HWND dialog = Edit(Load(Event("<EVENT.TRIGGER/>")).segments[0].events[0]);
    Choose(dialog, List::offerList, 1 + FindVariable("navFrequency"));
    Push(dialog, List::addButton);
    const HWND component = ComponentDialog();
    for (const char* wrong : { "abc", "110.5 MHz", "1.110,5", "" }) {
        Fill(component, valueField, wrong);
        Push(component, IDOK);
        EXPECT_EQ(Boxes(), Texts { '"' + std::string(wrong) + "\" is not a number" });
    }
    Fill(component, valueField, " 110,50");
    Fill(component, toleranceField, "0,05");
    Push(component, IDOK);
    EXPECT_EQ(
        LinesOf(dialog, List::componentList), Texts { "A: Control head: frequency (MHz) = 110.50 ± 0.05" });
}

TEST_F(Variables, CancelKeepsChangesOnlyToAJumpThatWasThere)
{
    constexpr int jumpButton = 130;
    EventList& events
        = Load(Segment("advice", Monitor("", "1", {}) + Event("<EVENT.MONITOR/>"))).segments[0].events;
    for (YLPE_Event& event : events) {
        Push(Edit(event), jumpButton);
        const HWND jumpDialog = Dialog("Jump Event");
        Fill(jumpDialog, 104, "elsewhere");
        Push(jumpDialog, IDOK);
        EndEdit(IDCANCEL);
    }
    EXPECT_EQ(events[0].As<YLPE_Trigger>().jump->As<YLPE_JumpEvData>().segmentId, "elsewhere");
    EXPECT_FALSE(events[1].As<YLPE_Trigger>().jump);
}

TEST_F(Variables, TheDialogsTestWritesInTheNextFrame)
{
    YLPE_Event& event = Load(Event("<EVENT.SETVARIABLE/>")).segments[0].events[0];
    const HWND dialog = Edit(event);
    Add(dialog, 0, "111.1");
    Push(dialog, List::testButton);
    EXPECT_EQ(Value("navFrequency"), 108);
    Frames(3);
    EXPECT_NEAR(Value("navFrequency"), 111.1, 1e-4);
    Picture("set-variables-dialog");
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_SetVarsEvData>().components.size(), 1);
    ExpectSavedWhole();
}

TEST_F(Variables, UnsoundComponentsRefuseTheFile)
{
    Start();
    const std::string unsound[] = {
        Monitor("", "A", Texts(51, "VALUE='1'")),
        Monitor("", "A", { "SYMBOL='nobody'" }),
        Monitor("", "A", { "RELATION='3'" }),
        Event("<EVENT.MONITOR>" + Say("no jump") + "</EVENT.MONITOR>"),
        Set(Texts(3 * triggerCatalogue.size() + 1, "VALUE='1'")),
    };
    for (const std::string& event : unsound)
        EXPECT_FALSE(YLPE_LessonLoad(WriteLesson("bad.xlp", event), lesson, loadQuietly)) << event;

    Load(Set({ "SYMBOL='upperWindSpeed'" }));
    ExpectSavedWhole();
    triggerCatalogue.resize(FindVariable("upperWindSpeed"));
    EXPECT_FALSE(YLPE_LessonLoad(lessons + "/saved.lpn", lesson, loadQuietly));
}
