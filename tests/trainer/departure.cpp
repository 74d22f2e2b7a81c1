// The starter lesson in which the student flies, done as its texts say, with one mistake on the way.
#include "tests/trainer/realtrainer.h"

#include <algorithm>
#include <set>

constexpr POINT inClock { 615, 903 }, inAdvice { 1150, 235 };
constexpr RECT choice { 389, 715, 919, 825 };
constexpr POINT backToBefore { 654, 783 };
constexpr COLORREF clockGreen = RGB(0, 90, 40), clockAmber = RGB(255, 190, 0), adviceRed = RGB(255, 215, 200);

class Departure : public RealTrainer {
protected:
    Departure() { argument = "FILE_STARTUP_LSN=departure.xlp"; }

    void SlideSpeed(int from, int to)
    {
        auto moveTo = [](int knots) { return "move 1204 " + std::to_string(876 - (knots - 100) * 19 / 10); };
        for (const std::string& command : { moveTo(from), { "down left" }, moveTo(to), { "up left" } }) {
            Ask(command);
            Advance(200);
        }
    }

    bool Turns(POINT point, COLORREF color, int seconds)
    {
        for (; seconds > 0 && PixelAt(point) != color; seconds--)
            Advance(1000);
        return PixelAt(point) == color;
    }

    bool IsAskedWhereToGo()
    {
        return std::ranges::any_of(
            Windows(), [](const Window& window) { return EqualRect(&window.place, &choice); });
    }

    bool IsFlashing(POINT key)
    {
        std::set<COLORREF> colors;
        for (int look = 0; look < 8; look++) {
            Advance(200);
            colors.insert(PixelAt(key));
        }
        return colors.size() > 1;
    }
};

TEST_F(Departure, IsFlownToItsEndWithAWordOfAdviceOnTheWay)
{
    Picture("departure1");
    EXPECT_FALSE(IsFlashing(Toolbar::pause));
    SlideSpeed(100, 110);
    Click(Pfd::headingKey);
    Click(Pfd::rightKnobPush);
    Click(Pfd::altitudeKey);
    Click(Pfd::rightKnobRight, 2);
    Click(Pfd::rateKey);
    Click(Pfd::rightKnobRight, 16);
    EXPECT_TRUE(IsFlashing(Toolbar::pause));
    Picture("departure2");
    Click(Toolbar::pause);
    EXPECT_FALSE(IsFlashing(Toolbar::pause));
    Picture("departure3");

    Click(Toolbar::phase, 2);
    Click(Dialogs::runway25R);
    Picture("departure4");
    Click(Dialogs::runwayOk);
    ASSERT_TRUE(Turns(inClock, clockGreen, 40));
    SlideSpeed(110, 75);
    ASSERT_TRUE(Turns(inAdvice, adviceRed, 40));
    Picture("departure5");
    SlideSpeed(75, 110);
    ASSERT_TRUE(Turns(inClock, clockAmber, 60));
    EXPECT_NE(PixelAt(inAdvice), adviceRed);
    Picture("departure6");

    for (int second = 0; second < 40 && !IsAskedWhereToGo(); second++)
        Advance(1000);
    Picture("departure7");
    EXPECT_NE(PixelAt(inClock), clockAmber);
    ASSERT_TRUE(IsAskedWhereToGo());
    Click(backToBefore);
    Advance(1000);
    EXPECT_FALSE(IsAskedWhereToGo());
    EXPECT_TRUE(FindWindowWith(" 100")) << "the speed that was set before the lesson";
}

TEST_F(Departure, SaysWhatIsMissingWhenTheAircraftRollsAndCannotClimb)
{
    SlideSpeed(100, 110);
    Advance(1000);
    Click(Toolbar::pause);
    Click(Toolbar::phase, 2);
    Click(Dialogs::runway25R);
    Click(Dialogs::runwayOk);
    ASSERT_TRUE(Turns(inAdvice, adviceRed, 40));
    Click(Pfd::altitudeKey);
    Click(Pfd::rightKnobRight, 2);
    Click(Pfd::rateKey);
    Click(Pfd::rightKnobRight, 16);
    EXPECT_TRUE(Turns(inClock, clockGreen, 20));
    EXPECT_NE(PixelAt(inAdvice), adviceRed);
}

// The display itself gives it to the heading ten seconds after the last turn.
TEST_F(Departure, AFreePlayLeavesTheKnobWithItsKey)
{
    constexpr POINT besideAltitude { 545, 378 };
    Click(Pfd::altitudeKey);
    const COLORREF chosen = PixelAt(besideAltitude);
    Click(Toolbar::freePlay);
    Advance(12000);
    EXPECT_NE(PixelAt(besideAltitude), chosen);
    Click(Toolbar::freePlay);
    Advance(1000);
    EXPECT_EQ(PixelAt(besideAltitude), chosen);
}
