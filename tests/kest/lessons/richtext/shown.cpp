#include "kest/lessons/engine/eventdialog.h"
#include "tests/kest/lessons/classroom.h"
#include "tests/kest/lessons/richtext/pages.h"

#include <algorithm>

constexpr COLORREF red = RGB(255, 0, 0), green = RGB(0, 255, 0), white = RGB(255, 255, 255);
constexpr COLORREF brown = RGB(120, 60, 20), cream = RGB(255, 255, 200);

// Each with notepane.dll and without it.
class RichTextShown : public Classroom, public testing::WithParamInterface<bool> {
protected:
    RichTextShown()
    {
        if (!HasNotepane())
            std::filesystem::remove(folder + "/notepane.dll");
    }

    bool HasNotepane() const { return GetParam(); }
    static std::string Wait() { return Say("wait", true, 600); }

    // A brown box behind the page.
    static std::string Ground(int x = 50)
    {
        return Event("<EVENT.TEXT><TEXTSTRUCT><DESCRIPTION>.</DESCRIPTION><LOCATION X='" + std::to_string(x)
            + "' Y='50'/><SIZE WIDTH='600' HEIGHT='400'/></TEXTSTRUCT>"
              "<BACKGROUND><COLOR RED='120' GREEN='60' BLUE='20'/></BACKGROUND></EVENT.TEXT>");
    }

    static RECT Ink(COLORREF color, RECT within = pageRect)
    {
        RECT ink {};
        for (LONG y = within.top; y < within.bottom; y++) {
            for (LONG x = within.left; x < within.right; x++) {
                const RECT pixel = { x, y, x + 1, y + 1 };
                if (Layer::PixelAt(x, y) == color)
                    UnionRect(&ink, &ink, &pixel);
            }
        }
        return ink;
    }

    static bool Shows(COLORREF color) { return Ink(color).right > 0; }
    static COLORREF Corner() { return Layer::PixelAt(pageRect.right - 2, pageRect.bottom - 2); }

    void GoOn()
    {
        ClickOk();
        Frames(3);
    }
};

INSTANTIATE_TEST_SUITE_P(, RichTextShown, testing::Bool(),
    [](const auto& info) { return info.param ? "WithNotepane" : "WithLayers"; });

TEST_P(RichTextShown, EachStyleTurnsItsPagesInPlace)
{
    struct Look {
        int style;
        COLORREF ground, first, second;
    };
    const Look looks[] = {
        { 1, cream, red, green },
        { 2, brown, red, green },
        HasNotepane() ? Look { 3, white, red, green } : Look { 3, brown, brown & red, brown & green },
    };
    for (const auto& [style, ground, first, second] : looks) {
        SCOPED_TRACE(style);
        Play(Ground()
            + RichText(Page(R"(\cf1 HHH)", "LEFT='40' TOP='30'") + Page(R"(\qr\cf2 HH)", "RIGHT='20'"),
                "STYLE='" + std::to_string(style) + "'", "<BACKGROUND><COLOR BLUE='200'/></BACKGROUND>")
            + Wait() + Turn(1) + Wait() + Turn(2) + Wait() + Turn(1) + Turn(-1) + Wait());
        Frames(3);
        EXPECT_EQ(GetDlgItem(Windows().at(1), 10192) == nullptr, HasNotepane());
        EXPECT_EQ(Corner(), ground);
        EXPECT_NEAR(Ink(first).left, 143, 3);
        EXPECT_NEAR(Ink(first).top, 138, 5);

        GoOn();
        EXPECT_EQ(Windows().size(), 3u);
        EXPECT_EQ(Corner(), ground);
        EXPECT_FALSE(Shows(first));
        EXPECT_NEAR(Ink(second).right, 377, 3);
        for (const char* page : { "beyond the last", "below the first" }) {
            GoOn();
            EXPECT_TRUE(Shows(first) && !Shows(second)) << page;
        }
        GoOn();
        EXPECT_EQ(Windows().size(), 0u);
    }
    EXPECT_EQ(Boxes(), Texts {});
}

TEST_P(RichTextShown, ATransparentOneIsWholeAgainAfterItWasCovered)
{
    Play(Ground() + RichText(Page(R"(\cf2 HHHHHH\par\par HH)"), "STYLE='2'") + Wait()
        + Say("a cover over\nsome of it\n\n\n", true, 110) + Wait());
    Frames(3);
    auto pixels = [] {
        std::vector<COLORREF> all;
        for (LONG y = pageRect.top; y < pageRect.bottom; y++) {
            for (LONG x = pageRect.left; x < pageRect.right; x++)
                all.push_back(Layer::PixelAt(x, y));
        }
        return all;
    };
    const std::vector<COLORREF> before = pixels();
    EXPECT_LT(std::ranges::max(before, {}, [](COLORREF color) { return GetBValue(color); }), RGB(0, 0, 21))
        << "no white speckles";
    GoOn();
    EXPECT_TRUE(pixels() != before);
    GoOn();
    EXPECT_TRUE(pixels() == before);
}

TEST_P(RichTextShown, ATransparentOneOnAnotherMonitorHasThatMonitorBelowIt)
{
    Start("[ENABLE/DISABLE]\nVPT=1");
    std::string text = RichText(Page(R"(\cf1 H)"), "STYLE='2'");
    text.replace(text.find("X='100'"), 7, "X='1800'");
    auto pause = [](int ms) { return Event("<EVENT.PAUSE VALUE='" + std::to_string(ms) + "'/>"); };
    Play(Ground(1750) + pause(300) + Say("and back", false) + pause(300) + text + pause(9000));
    Frames(20);
    RECT frame {};
    GetWindowRect(Windows().at(2), &frame);
    ASSERT_LT(frame.right, 1280) << "the view has come to it";
    EXPECT_EQ(Layer::PixelAt(frame.right - 2, frame.bottom - 2), brown);
    EXPECT_GT(Ink(red, frame).right, 0);
}

TEST_P(RichTextShown, HasItsPictureBelowTheTextAndItsButtonAbove)
{
    const BITMAPINFOHEADER header = { sizeof header, 400, 200, 1, 24 };
    const std::string rows(400 * 200 * 3, '\x7F');
    const BITMAPFILEHEADER start = { 'B' | 'M' << 8, DWORD(sizeof start + sizeof header + rows.size()) };
    Write("grey.bmp",
        std::string(reinterpret_cast<const char*>(&start), sizeof start)
            + std::string(reinterpret_cast<const char*>(&header), sizeof header) + rows);
    Play(Wait() + RichText(Page(R"(\cf1 H)"), "IS_OK='1'", "<BACKGROUND FILENAME='grey.bmp'/>") + Wait());
    GoOn();
    Picture("richtext-picture");
    EXPECT_EQ(Corner(), RGB(127, 127, 127));
    EXPECT_TRUE(Shows(HasNotepane() ? red : RGB(127, 0, 0)));
    EXPECT_NEAR(Ink(GetSysColor(COLOR_BTNFACE)).left, 218, 3);
    Click(Windows().at(0), 101);
    EXPECT_EQ(Windows().size(), 1u);
}

TEST_P(RichTextShown, AParametersValueIsTextWhateverItHolds)
{
    Play(R"(<PARAMETER NAME='V' TYPE='1' VALUE='}\cf2 {'/>)" + RichText(Page(R"(\cf1 $V$H)")) + Wait());
    Frames(2);
    EXPECT_FALSE(Shows(green));
    EXPECT_NEAR(Ink(red).right, 100 + 127, 10); // "$V$H" would be 100 wide
}

TEST_P(RichTextShown, WhatCannotStartIsPassedOverAndLeavesNoWindow)
{
    Play(RichText("") + RichText(Page("x"), "", "<BACKGROUND FILENAME='C:\\none.bmp'/>", 2) + Turn(0, 99)
        + RichText(Page(std::string(100'000, '{') + "\\fs99999999999 \\cf-7 x\\'"), "", "", 3) + Wait());
    Frames(5);
    EXPECT_EQ(Boxes(),
        (Texts { "No text was entered", "Can't load the file c:\\none.bmp",
            "The Rich Text event has not been found" }));
    EXPECT_EQ(Windows().size(), 2u);
}

TEST_P(RichTextShown, IsRebuiltAtThePageLastTurnedToUnlessItWasRemoved)
{
    const std::string remove = Event("<EVENT.REMOVE EVENTID='1'/>");
    const struct {
        std::string before;
        COLORREF shown;
    } cases[] = {
        { "", red },
        { Turn(2) + Turn(1), green },
        { Turn(1) + remove, CLR_INVALID },
        { remove + Turn(1), green },
    };
    for (const auto& [before, shown] : cases) {
        SCOPED_TRACE(before);
        Play(Segment("first", Event("<EVENT.JUMP SEGMENTID='text' EVENTID='50'/>"))
            + Segment("text",
                RichText(Page(R"(\cf1 H)") + Page(R"(\cf2 H)") + "<RTEXT.PAGE/>") + before
                    + Wait().insert(7, "ID='50'") + Turn(0))
            + Segment("last", Wait()));
        Frames(3);
        EXPECT_EQ(Shows(red), shown == red);
        EXPECT_EQ(Shows(green), shown == green);
        GoOn();
        EXPECT_EQ(Windows().size(), 1u) << "it goes with its segment";
    }
    EXPECT_EQ(Boxes(), Texts {});
}

TEST_P(RichTextShown, AClickLeavesTheKeyboardWithTheCockpit)
{
    Play(RichText(Page(R"(\cf1 HHHH)")) + Wait());
    Frames(2);
    const HWND focus = GetFocus();
    Click(Windows().at(0));
    EXPECT_EQ(GetFocus(), focus);
    EXPECT_TRUE(Shows(red));
}

TEST_P(RichTextShown, FollowsItsPositionWindow)
{
    YLPE_Event& event = Load(RichText(Page(R"(\qr\cf1 H)", "RIGHT='20'"), "STYLE='2'")).segments[0].events[0];
    const HWND dialog = Edit(event);
    Push(dialog, EventDialog::editButton);
    EXPECT_NEAR(Ink(red).right, 377, 3);
    Layer::MoveMouse(401, 150);
    Layer::PressButton(VK_LBUTTON, true);
    for (const int x : { 401, 430, 470, 501 }) {
        Layer::MoveMouse(x, 150);
        Layer::WaitUntilIdle();
    }
    Layer::PressButton(VK_LBUTTON, false);
    Layer::WaitUntilIdle();
    Picture("richtext-position");
    const RECT ink = Ink(red, { 100, 100, 500, 220 });
    EXPECT_NEAR(ink.right, 477, 3);
    EXPECT_GT(ink.left, 400) << "nothing stays where it was";
    Layer::Click(150, 150);
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_RTextEvData>().rect, (LessonRect { 100, 100, 400, 120 }));
}

TEST_F(Classroom, RichTextShowsInLayersWhereNotepaneCanMakeNoControl)
{
    for (const char* name : { "/riched20.dll", "/notepane.dll" })
        std::filesystem::remove(folder + name);
    std::filesystem::copy(PROGRAM_FOLDER "/notepane.dll", folder + "/notepane.dll"); // no link to its place
    Play(RichText(Page("one") + Page("two")) + Turn(1) + Say("wait", true, 600));
    Frames(2);
    EXPECT_EQ(TextOf(Windows().at(0), 10192), "two");
    EXPECT_EQ(Boxes(), Texts {});
}
