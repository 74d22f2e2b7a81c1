// What somebody types and clicks counts in its order and in its place, at whatever pace.
#include "tests/trainer/realtrainer.h"

static std::string Click(POINT at) { return "click " + std::to_string(at.x) + " " + std::to_string(at.y); }

// Of the instructor's pages.
static std::string Tab(int number) { return Click({ 91 + 140 * number, 658 }); }
constexpr POINT grossWeight { 229, 730 }, zeroFuelWeight { 229, 765 }, fuelWeight { 229, 800 };
constexpr POINT surfaceFrom { 209, 740 }, surfaceSpeed { 209, 800 }, aloftAt { 524, 860 };
constexpr POINT inches { 1154, 740 }, hectopascals { 1154, 860 };
static const std::string pages = Click({ 566, 45 }), ok = Click({ 1119, 655 }), cancel = Click({ 1219, 655 });
static const std::string groundReset = Click({ 491, 45 });

// Of the malfunctions, and of the dialog that arms one.
static std::string Row(int number) { return Click({ 164, 704 + number * 233 / 10 }); }
static const std::string arm = Click({ 724, 780 }), armBySpeed = Click({ 684, 270 });
static const std::string armByAltitude = Click({ 684, 340 }), armOk = Click({ 1109, 480 });
constexpr POINT armSpeed { 899, 270 }, armAltitude { 899, 340 };

constexpr POINT frequency { 189, 728 }, waypoint { 811, 723 }, targetSpeed { 1054, 728 };
static const std::string faster = Click({ 1054, 798 }), closePages = Click({ 1219, 955 });
constexpr POINT approachDistance { 369, 873 };
static const std::string add = Click({ 811, 771 });
static const std::string higherFrequency = Click({ 304, 728 });

using Steps = std::vector<std::string>; // commands of the control socket

struct Hand {
    const char* name;
    Steps before, quickly, after; // each of the first and the last ones has its time
    std::vector<std::pair<POINT, const char*>> fields; // what they show then
    bool isRefused = false;
};

static const Steps weather { pages, Tab(4) }, weights { pages, Tab(0) };
static const Steps malfunctions { pages, Tab(5), Row(0) };

static const Hand hands[] = {
    { "from field to field by Tab", weather,
        { Click(surfaceFrom), "text 280", "key Tab", "text 15", "key Tab", ok }, weather,
        { { surfaceFrom, "280" }, { surfaceSpeed, "15" } } },
    { "a click into the field that Tab has reached", weather,
        { Click(surfaceFrom), "text 280", "key Tab", Click(surfaceSpeed), "text 15", ok }, weather,
        { { surfaceSpeed, "15" } } },
    { "a digit that the mouse has selected",
        { pages, Tab(4), Click(surfaceFrom), "text 280", "key Return", Click(surfaceFrom) },
        { "move 257 740", "down left", "move 248 740", "up left", "text 5", "key Return" }, {},
        { { surfaceFrom, "285" } } },
    { "refused, then typed anew", weather,
        { Click(surfaceSpeed), "text 99", "key Tab", Click(surfaceSpeed), "text 12", "key Return", ok },
        weather, { { surfaceSpeed, "12" } }, true },
    { "taken back, then typed anew", weather,
        { Click(surfaceSpeed), "text 33", "key Escape", "text 44", "key Return" }, {},
        { { surfaceSpeed, "44" } } },
    { "cancelled", weather, { Click(aloftAt), "text 9000", cancel }, weather, { { aloftAt, "6000" } } },
    { "the pressure that is there already", weather, { Click(hectopascals), "text 1013", ok }, weather,
        { { inches, "29.92" }, { hectopascals, "1013" } } },
    { "weights that depend on each other", weights,
        { Click(fuelWeight), "text 250", "key Tab", "text 3000", "key Tab" }, {},
        { { grossWeight, "3000" }, { zeroFuelWeight, "2750" }, { fuelWeight, "250" } } },
    { "a click into the weight that Tab has reached, once another has changed", weights,
        { Click(zeroFuelWeight), "text 2700", "key Tab", "advance 1000", Click(fuelWeight), "text 250", ok },
        weights, { { zeroFuelWeight, "2700" }, { fuelWeight, "250" } } },
    { "the weight that is there already, while another changes it", weights,
        { Click(grossWeight), "text 3100", "key Tab", "text 2860", "key Return" }, {},
        { { grossWeight, "3340" }, { zeroFuelWeight, "2860" }, { fuelWeight, "480" } } },
    { "a weight while another changes it", weights,
        { Click(grossWeight), "text 3000", Click(zeroFuelWeight), "text 2700", ok }, weights,
        { { grossWeight, "3180" }, { zeroFuelWeight, "2700" } } },
    { "two conditions of a malfunction", malfunctions,
        { Row(1), arm, armBySpeed, "text 90", armByAltitude, "text 2500", armOk }, { Row(1), arm },
        { { armSpeed, "90" }, { armAltitude, "2500" } } },
    { "a frequency and the next", {}, { Click(frequency), "text 110.50", higherFrequency }, {},
        { { frequency, " 110.55" } } },
    { "a frequency taken back", {}, { Click(frequency), "text 109", "key Escape", Click(waypoint) }, {},
        { { frequency, " 108.00" } } },
    { "round the control head by Tab", {},
        { Click(waypoint), "text KOAK", "key Tab", "text 111.3", "key Tab" }, {},
        { { frequency, " 111.30" }, { waypoint, "KOAK" } } },
    { "a waypoint, ADD and the next name", {}, { Click(waypoint), "text KOAK", add, "text KSFO" }, {},
        { { waypoint, "KSFO" } } },
    { "a right click into a field", weather,
        { Click(surfaceFrom), "move 209 800", "down right", "up right", "text 12", "key Return" }, {},
        { { surfaceFrom, "0" }, { surfaceSpeed, "12" } } },
    { "a field that a closing page covers", weather,
        { closePages, "advance 200", Click(frequency), "text 109", Click(waypoint) }, {},
        { { frequency, " 109.00" } } },
    { "out of the distance by Tab", { pages, Tab(2) }, { Click(approachDistance), "text 7", "key Tab", ok },
        { pages, Tab(2) }, { { approachDistance, "7" } } },
};

class Typing : public RealTrainer {
protected:
    void Do(const Steps& steps, int pause)
    {
        for (const std::string& step : steps) {
            if (step.starts_with("text ")) {
                for (const char key : step.substr(5))
                    Ask(std::string("text ") + key), Ask("advance " + std::to_string(pause));
            } else {
                Ask(step);
                Ask("advance " + std::to_string(pause));
            }
        }
    }

    std::string TextAt(POINT field)
    {
        for (const Window& window : Windows()) {
            if (window.className == "Edit" && PtInRect(&window.place, field))
                return window.text;
        }
        return "nothing";
    }
};

TEST_F(Typing, CountsAtAnyPace)
{
    for (const Hand& hand : hands) {
        for (const int pause : { 0, 70 }) {
            SCOPED_TRACE(std::string(hand.name) + ", " + std::to_string(pause) + " ms apart");
            Do(hand.before, 800);
            Do(hand.quickly, pause);
            Ask("advance 2000");
            EXPECT_EQ(!Ask("boxes").empty(), hand.isRefused);
            Do(hand.after, 800);
            for (const auto& [field, text] : hand.fields)
                EXPECT_EQ(TextAt(field), text);
            Do({ "key Escape", cancel, groundReset }, 2000);
        }
    }
}

// The second press of the double click meets nothing, and the key's own press and release stay in their
// order.
TEST_F(Typing, LetsGoOfAKeyThatWasClickedBehindADoubleClick)
{
    for (const int tries : { 1, 2, 3, 4 }) {
        Do({ pages }, 800);
        Do({ closePages, "advance 80", closePages, "advance " + std::to_string(280 + 40 * tries), faster },
            0);
        Ask("advance 2000");
        EXPECT_EQ(TextAt(targetSpeed), " " + std::to_string(100 + tries));
    }
}

// A desktop tells where the mouse is at each press and at each release.
TEST_F(Typing, KeepsUpWithQuickClicks)
{
    Do({ pages }, 800);
    for (const std::string place : { "1119 655", "566 45", "651 658" }) // OK, PAGES, the weather
        Do({ "move " + place, "down left", "advance 60", "move " + place, "up left", "advance 130" }, 0);
    Ask("advance 600");
    EXPECT_EQ(TextAt(surfaceSpeed), "0");
}
