#include "kest/lessons/events/ask/timer.h"
#include "tests/kest/lessons/ask/asking.h"

class TimerEvent : public Asking {
protected:
    static constexpr COLORREF green = RGB(0, 128, 0), red = RGB(200, 0, 0);

    static std::string Clock(int seconds, int y, const std::string& attributes = "")
    {
        return Event("<EVENT.TIMER TIME='" + std::to_string(seconds) + "' " + attributes
            + "><LOCATION X='700' Y='" + std::to_string(y)
            + "'/><TEXTSTRUCT><COLOR RED='255' GREEN='255'/><COLOR2 "
              "BLUE='255'/></TEXTSTRUCT><TIMER.BACKGROUND>"
              "<COLOR GREEN='128'/><COLOR2 RED='200'/></TIMER.BACKGROUND></EVENT.TIMER>"
              "<DESCRIPTION>climb</DESCRIPTION>");
    }

    static std::vector<COLORREF> Face(HWND clock)
    {
        std::vector<COLORREF> pixels;
        for (LONG y = 0; y < ClientSize(clock).cy; y += 2) {
            for (LONG x = 0; x < ClientSize(clock).cx; x++)
                pixels.push_back(PixelOf(clock, { x, y }));
        }
        return pixels;
    }
};

TEST_F(TimerEvent, EachClockCountsDownChangesColourAndIsRecordedOnce)
{
    Play(Segment("flight", Clock(2, 100) + Clock(2, 200) + Clock(3700, 300) + Say("wait"))
        + Segment("after", Event("<EVENT.STUDENTREPORT TYPE='1'/>")));
    Frames(10);
    const std::vector<HWND> clocks = Windows();
    Picture("timer");
    EXPECT_EQ(PixelOf(clocks.at(0), { 2, 2 }), green);
    Frames(10);
    EXPECT_EQ(PixelOf(clocks[0], { 2, 2 }), red);
    EXPECT_EQ(Face(clocks[0]), Face(clocks[1]));
    const std::vector<COLORREF> atZero = Face(clocks[0]);
    Frames(10);
    EXPECT_NE(Face(clocks[0]), atZero);

    RemoveEvent(Played().lesson.segments[0].events[0]);
    SendMessageA(clocks[1], WM_CLOSE, 0, 0);
    Layer::Advance(2000);
    Sleep(60'000); // the machine stands; of that a second counts, as for a time limit
    ClickOk();
    Frames(2);
    EXPECT_EQ(TextOf(Dialog("Student Report"), reportText),
        "Lesson: " + Played().lesson.fileName
            + "\r\n\r\n"
              "Segment1: flight\r\nEvent1.1: climb\r\n"
              "Target Time (hh:mm:ss) 00:00:02 \r\nActual Time (hh:mm:ss) 00:00:03 \r\n\r\n"
              "Segment1: flight\r\nEvent1.3: climb\r\n"
              "Target Time (hh:mm:ss) 01:01:40 \r\nActual Time (hh:mm:ss) 00:00:06 \r\n\r\n");
}

TEST_F(TimerEvent, ATransparentClockLeavesNoOldDigitsBehind)
{
    Start();
    const COLORREF cockpit = Layer::PixelAt(702, 652);
    Play(Clock(9, 650, "IS_TRANSPARENT='1'") + Say("wait") + Clock(8, 650, "IS_TRANSPARENT='1'")
        + Say("wait"));
    Frames(10);
    const HWND first = Windows().at(0);
    const std::vector<COLORREF> countedToEight = Face(first);
    EXPECT_EQ(countedToEight[ClientSize(first).cx + 2], cockpit);
    SendMessageA(first, WM_CLOSE, 0, 0);
    ClickOk();
    EXPECT_EQ(Face(Windows().at(0)), countedToEight);
}

TEST_F(TimerEvent, IsWrittenTestedAndPlacedInItsDialog)
{
    const auto first = YLPE_EventAlloc(YLPE_EventKind::timer).As<YLPE_TimerEvData>();
    EXPECT_TRUE(first.before.text != first.before.background && first.after.text != first.after.background);
    YLPE_Event& event = Load(Clock(3700, 100)).segments[0].events[0];
    const HWND dialog = Edit(event);
    Picture("timer-dialog");
    EXPECT_EQ((Texts { TextOf(dialog, 104), TextOf(dialog, 105), TextOf(dialog, 106) }),
        (Texts { "1", "1", "40" }));
    Fill(dialog, 105, "90");
    Push(dialog, 103);
    Fill(dialog, EventDialog::widthField, "120");
    Fill(dialog, EventDialog::heightField, "40");

    Push(dialog, EventDialog::testButton);
    EXPECT_EQ(ClientSize(Tested()).cx, 120 + 2 * GetSystemMetrics(SM_CXDLGFRAME));
    EXPECT_FALSE(EndEdit());
    Click(Tested());
    for (int time = 0; time < 2; time++) {
        Push(dialog, EventDialog::editButton);
        const POINT caption = OnScreen(Tested(), { 20, -8 });
        Drag(caption, { caption.x + 10, caption.y });
        Click(Tested());
    }
    ASSERT_TRUE(EndEdit());

    const auto& timer = event.As<YLPE_TimerEvData>();
    EXPECT_EQ(timer.time, 3600 + 90 * 60 + 40);
    EXPECT_EQ(timer.rect, (LessonRect { 720, 100, 120, 40 }));
    const auto next = YLPE_EventAlloc(YLPE_EventKind::timer).As<YLPE_TimerEvData>();
    EXPECT_TRUE(next.isFrame && next.rect == timer.rect && next.after.background == red && next.time == 0);
    ExpectSavedWhole();
}
