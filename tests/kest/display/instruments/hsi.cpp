#include "kest/display/devices/navigation/hsiserver.h"
#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/hsi/wind.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "tests/kest/display/gallery/flight.h"
#include "tests/kest/display/gallery/twodisplays.h"

#include <gtest/gtest.h>

#include <random>
#include <span>

constexpr float roseRadius = 110.5f, arcRadius = 176.8f;

// In degrees from the nose and in radii of the card.
static Edges OnCard(double angle, double distance, float reach = 2)
{
    bool arc = hsiViewMode.IsEnlarged();
    double radius = distance * (arc ? arcRadius : roseRadius);
    float x = 400 + radius * SinDeg(angle), y = (arc ? 58 : 124.3) + radius * CosDeg(angle);
    return { x - reach, x + reach, y - reach, y + reach };
}

static bool HasInk(const Instruments& pfd, const Edges& area)
{
    return std::ranges::any_of(pfd.Pixels(area), [](uint32_t pixel) { return (pixel >> 8 & 255) > 100; });
}

static std::vector<uint32_t> Look(Instruments& pfd, const Edges& area)
{
    pfd.Show();
    return pfd.Pixels(area);
}

TEST(Compass, TurnsWithTheHeadingAndTheArcEndsSixtyDegreesFromTheNose)
{
    Instruments pfd;
    for (int mode : { HsiViewMode::rose, HsiViewMode::arc }) {
        hsiViewMode.SetMode(mode);
        for (float heading : { 3.0f, 101.0f, 117.5f, 236.0f, 358.0f }) {
            pfd.ahrs.heading = heading;
            pfd.Show();
            for (int bearing = 0; bearing < 360; bearing += 10) {
                double angle = std::remainder(bearing - heading, 360);
                if (mode == HsiViewMode::arc && std::abs(angle) > 75)
                    continue;
                SCOPED_TRACE(testing::Message() << mode << ", " << heading << ", " << bearing);
                EXPECT_EQ(
                    HasInk(pfd, OnCard(angle, 0.96)), mode == HsiViewMode::rose || std::abs(angle) < 60);
                EXPECT_FALSE(HasInk(pfd, OnCard(angle + 2.5, 0.96, 1)));
                if (bearing % 30 == 0) {
                    EXPECT_EQ(HasInk(pfd, OnCard(angle, 0.8, 4)),
                        mode == HsiViewMode::rose || std::abs(angle) < 60);
                    EXPECT_FALSE(HasInk(pfd, OnCard(angle + 15, 0.8)));
                }
            }
        }
    }
}

TEST(Compass, WithoutAHeadingIsCrossedAndHasNeitherPointersNorRoute)
{
    constexpr Edges card { 290, 510, 14, 234 };
    Instruments pfd;
    Flight flight(pfd);
    flight.Add("KLVK", Flight::airport, 200, 3);
    flight.Add("ALTAM", Flight::fix, 50, 4);
    flight.Activate();
    hsiViewMode.SetMode(HsiViewMode::roseWithMap);
    pfd.Show();
    EXPECT_GT(pfd.Count(Color::Green, card), 200);
    EXPECT_GT(pfd.Count(Color::Magenta, card), 100);
    EXPECT_EQ(pfd.Count(Color::Red, hsiArea), 0);

    pfd.ahrs.headingStatus = StatusFailed;
    pfd.Show();
    EXPECT_EQ(pfd.Count(Color::Green, card) + pfd.Count(Color::Magenta, card), 0);
    EXPECT_GT(pfd.Count(Color::Red, OnCard(135, 1.2)), 0);
    EXPECT_FALSE(HasInk(pfd, OnCard(0, 0.8, 4)));
}

TEST(TurnRate, TheBandGrowsIntoTheTurnAndJumpsToItsFullScale)
{
    Instruments pfd;
    const struct {
        int mode;
        float rate, end; // degrees from the nose
    } cases[]
        = { { HsiViewMode::rose, 3, 29 }, { HsiViewMode::rose, -1.5f, -17 }, { HsiViewMode::rose, 4.25f, 39 },
              { HsiViewMode::rose, 4.35f, 43.5f }, { HsiViewMode::arc, -3, -20 } };
    for (auto [mode, rate, end] : cases) {
        hsiViewMode.SetMode(mode);
        pfd.ahrs.turnRate = rate;
        pfd.Run(100);
        pfd.Show();
        auto isCyan = [&](float angle) {
            return pfd.Count(Color::Cyan, OnCard(angle, mode == HsiViewMode::arc ? 1.1 : 1.185, 1.5f)) > 0;
        };
        float side = std::copysign(1.0f, rate);
        EXPECT_TRUE(isCyan(end - 2 * side) && !isCyan(end + 2 * side) && !isCyan(-end / 2)) << rate;
    }
}

TEST(Wind, PointsDownwindOnceItIsKnownAndIsHeldInATurn)
{
    constexpr Edges readout { 535, 640, 248, 268 }, arrow { 573, 603, 220, 247 };
    constexpr Edges leftOfArrow { 576, 587, 230, 240 }, rightOfArrow { 589, 600, 230, 240 };
    Instruments pfd;
    Flight flight(pfd, "2"); // the first has nothing to say
    const auto dashes = Look(pfd, readout);
    flight.SetWind(315, 4.4);
    pfd.Run(2000);
    EXPECT_TRUE(Look(pfd, readout) == dashes);
    EXPECT_FALSE(HasInk(pfd, arrow));

    flight.SetWind(315, 20);
    pfd.Run(2000);
    const auto known = Look(pfd, readout);
    EXPECT_FALSE(known == dashes);
    EXPECT_GT(pfd.Count(Color::White, rightOfArrow), pfd.Count(Color::White, leftOfArrow));
    EXPECT_TRUE(HasInk(pfd, OnCard(8.9, 0.5))) << "the track, with its drift";

    pfd.ahrs.turnRate = 0.5f;
    pfd.ahrs.heading = 225;
    pfd.Run(400);
    EXPECT_TRUE(Look(pfd, readout) == known);
    EXPECT_LT(pfd.Count(Color::White, rightOfArrow), pfd.Count(Color::White, leftOfArrow));

    flight.SetWind(135, 60); // still in the turn
    otherFlights++;
    pfd.Run(20);
    EXPECT_TRUE(Look(pfd, readout) == dashes) << "not all sensors have followed yet";
    pfd.Run(30);
    const auto restored = Look(pfd, readout);
    EXPECT_FALSE(restored == dashes);
    pfd.Run(2000);
    EXPECT_TRUE(Look(pfd, readout) == restored) << "at once, and not little by little";

    pfd.adc.altitudeRate = -13100;
    EXPECT_TRUE(Look(pfd, readout) == dashes) << "sinking faster than it flies";
}

TEST(AirDataBox, ShowsDashesOutsideItsRanges)
{
    constexpr Edges airspeedRow { 200, 245, 43, 58 }, groundSpeedRow { 200, 245, 27, 42 };
    Instruments pfd;
    Flight flight(pfd);
    auto airspeed = [&](float knots) { return pfd.adc.trueAirspeed = knots, Look(pfd, airspeedRow); };
    auto groundSpeed
        = [&](double knots) { return flight.position.groundSpeed = knots, Look(pfd, groundSpeedRow); };

    const auto dashes = airspeed(NAN);
    EXPECT_TRUE(airspeed(19.9f) == dashes && airspeed(298.1f) == dashes);
    EXPECT_TRUE(airspeed(20) != dashes && airspeed(298) != dashes);
    EXPECT_TRUE(airspeed(118.5f) == groundSpeed(121.4)) << "this model adds 2 kt";
    EXPECT_TRUE(groundSpeed(999.6) == dashes && groundSpeed(0) != dashes);
}

TEST(EngineReadout, ColoursWhatIsBeyondItsLimits)
{
    Instruments pfd;
    const struct {
        StatusValue9& reading;
        int row;
        double value;
        Color colour;
    } cases[] = { { pfd.engine.rpm, 0, 2704, Color::White }, { pfd.engine.rpm, 0, 2705, Color::Red },
        { pfd.engine.fuelFlow, 2, 29.9, Color::White }, { pfd.engine.fuelFlow, 2, 30.1, Color::Red },
        { pfd.engine.oilPressure, 3, 10.4, Color::Red }, { pfd.engine.oilPressure, 3, 10.6, Color::Yellow },
        { pfd.engine.oilPressure, 3, 29, Color::Yellow }, { pfd.engine.oilPressure, 3, 30, Color::White },
        { pfd.engine.oilPressure, 3, 60, Color::White }, { pfd.engine.oilPressure, 3, 61, Color::Yellow },
        { pfd.engine.oilPressure, 3, 100, Color::Red } };
    for (const auto& c : cases) {
        c.reading.value = c.value;
        pfd.Run(200);
        pfd.Show();
        EXPECT_GT(pfd.Count(c.colour, { 560, 611, 59 - 16.0f * c.row, 73 - 16.0f * c.row }), 10) << c.value;
    }
    systemSetup.SetEngineDau(EngineDau::none);
    pfd.Show();
    EXPECT_FALSE(HasInk(pfd, { 516, 662, 25, 78 }));
}

struct MovingMap : testing::Test {
    MovingMap()
    {
        hsiViewMode.SetMode(HsiViewMode::roseWithMap);
        flight.leg.desiredTrackStatus = flight.position.groundTrackStatus = StatusFailed; // out of the way
    }
    bool IsMagenta(double angle, double miles)
    {
        return pfd.Count(Color::Magenta, OnCard(angle, miles / hsiViewMode.GetMapRange())) > 0;
    }

    Instruments pfd;
    Flight flight { pfd };
};

TEST_F(MovingMap, IsHeadingUpAtEveryRangeAlsoAcrossTheDateLine)
{
    RouteWaypoint& east = flight.Add("", Flight::fix, 90, 3.5);
    flight.Activate();
    pfd.Show();
    EXPECT_TRUE(IsMagenta(45, 3.5));

    hsiViewMode.SetMode(HsiViewMode::arcWithMap);
    hsiViewMode.SetRangeIndex(1);
    pfd.ahrs.heading = 110;
    pfd.Show();
    EXPECT_TRUE(IsMagenta(-20, 3.5));

    flight.position.longitude = 179.99;
    east.longitude += 179.99 - Flight::longitude - 360;
    pfd.Show();
    EXPECT_TRUE(IsMagenta(-20, 3.5));

    east.kind = Flight::unnamed;
    pfd.Show();
    EXPECT_FALSE(IsMagenta(-20, 3.5));
}

TEST_F(MovingMap, BendsArcsAndGreatCircles)
{
    flight.Add("", Flight::unnamed, 45, 6.5);
    flight.Add("", Flight::unnamed, 315, 6.5);
    flight.Activate();
    const auto fixedMark = Look(pfd, OnCard(180, 1.08, 4));
    for (int side : { -1, 1 }) {
        flight.Bend(45 + side * 90, 6.5, side * 120);
        pfd.Show();
        for (int angle : { 10, 45, 90, 115 })
            EXPECT_TRUE(IsMagenta(side * angle, 6.5) && !IsMagenta(-side * angle, 6.5)) << side * angle;
        EXPECT_FALSE(IsMagenta(side * 126, 6.5));
        EXPECT_TRUE(pfd.Pixels(OnCard(180, 1.08, 4)) == fixedMark) << "the wide pen is put away";
    }

    // Between two places on the 70th parallel, 10 degrees apart to either side, the way is 17 NM further
    // north.
    hsiViewMode.SetRangeIndex(4);
    pfd.ahrs.heading = 360 - Flight::variation;
    flight.position.latitude = 70;
    for (int i : { 0, 1 }) {
        flight.route.waypoints[i].latitude = 70;
        flight.route.waypoints[i].longitude = Flight::longitude + 20 * i - 10;
    }
    flight.route.legs[0].type = RouteLeg::Straight;
    pfd.Show();
    EXPECT_TRUE(IsMagenta(0, 16.8));
}

TEST_F(MovingMap, FollowsTheNavigatorOfTheCoursePointer)
{
    Flight second(pfd, "2");
    second.Add("", Flight::fix, 135, 3.5);
    second.Activate();
    second.receiver.courseStatus = StatusFailed;
    auto showsIt = [&](int source) {
        cdiNavSelection.SelectByIndex(source);
        pfd.Show();
        return IsMagenta(90, 3.5);
    };
    EXPECT_FALSE(showsIt(SourceVhf1));
    EXPECT_TRUE(showsIt(SourceVhf2));
    EXPECT_TRUE(HasInk(pfd, OnCard(200, 0.5)));
    EXPECT_FALSE(showsIt(SourceNone));
    EXPECT_FALSE(HasInk(pfd, OnCard(200, 0.5))) << "not even the ring";
}

struct Alignment : testing::Test {
    // The box is light, and its texts are red.
    bool IsShown() { return pfd.Show(), pfd.At(230, 162).GetBlue() > 0.7f; }
    std::vector<uint32_t> Texts() { return Look(pfd, { 225, 575, 100, 215 }); }

    Instruments pfd;
};

TEST_F(Alignment, CoversTheCardUntilASecondAfterTheCountdown)
{
    EXPECT_FALSE(IsShown());
    for (auto [state, seconds] : { std::pair(1, 0), { 2, 0 }, { 3, 50 }, { 3, 42 }, { 3, 1 }, { 3, 0 } }) {
        SetCountdown(pfd, state, seconds);
        EXPECT_TRUE(IsShown()) << state << ", " << seconds;
    }
    pfd.Run(18);
    EXPECT_TRUE(IsShown());
    pfd.Run(1);
    EXPECT_FALSE(IsShown());

    SetCountdown(pfd, 5, 1);
    EXPECT_TRUE(IsShown());
    SetCountdown(pfd, 5, 0.9);
    EXPECT_FALSE(IsShown());

    SetCountdown(pfd, 1, 0);
    TwoDisplays(pfd).units.selectedUnit = OtherUnit;
    EXPECT_FALSE(IsShown());
}

TEST_F(Alignment, IsGivenUpAfterTwoMinutesOfWarmingOrThreeOfWaiting)
{
    for (auto [seconds, limit] : { std::pair(46, 120), { 45, 180 } }) {
        SetCountdown(pfd, 1, 0);
        pfd.Run();
        SetCountdown(pfd, 3, seconds);
        const auto hopeful = Texts();
        pfd.Run(limit * 20 - 3);
        EXPECT_TRUE(Texts() == hopeful);
        EXPECT_FALSE(Texts() == hopeful);
    }
}

TEST_F(Alignment, TheFastErectPromptTakesThePlaceOfThePointers)
{
    Flight flight(pfd);
    auto prompts = [&] {
        pfd.Show();
        bool prompt = pfd.Count(Color::Yellow, hsiArea) > 1000;
        EXPECT_EQ(pfd.Count(Color::Green, hsiArea) == 0, prompt);
        return prompt;
    };
    EXPECT_FALSE(prompts());
    pfd.ahrs.fastErect = true;
    EXPECT_TRUE(prompts());
    pfd.ahrs.fastErect = false;
    SetCountdown(pfd, 4, 12.7);
    EXPECT_TRUE(prompts());
    SetCountdown(pfd, 4, 0);
    EXPECT_FALSE(prompts());
}

TEST(NavDisplay, TakesCourseAndBugFromTheOtherDisplayOnceAndSaysSo)
{
    Instruments pfd(withTwoDisplays);
    HsiStateData& other = TwoDisplays(pfd).companion;
    const HsiData& published = hsiServer.GetBuffer();
    other.cdiSource = SourceVhf1;
    other.course = 123;
    other.headingBug = 250;
    pfd.Run(2);
    EXPECT_EQ(published.cdiSource, SourceGps1);

    other.courseSequence = 7;
    other.headingBugSequence = 9;
    pfd.Run(2);
    EXPECT_EQ(published.cdiSource, SourceVhf1);
    EXPECT_EQ(published.vhf1Course, 123);
    EXPECT_EQ(published.headingBug, 250);
    EXPECT_EQ(published.companion.courseSequence, 7);
    EXPECT_EQ(published.companion.headingBugSequence, 9);

    cdiNavSelection.SelectByIndex(SourceGps1);
    other.courseValid = false;
    other.courseSequence = 8;
    pfd.Run(2);
    EXPECT_EQ(published.cdiSource, SourceGps1);
    EXPECT_EQ(published.companion.courseSequence, 8);
}

TEST(NavDisplay, ReadsNeitherRouteNorRadioOfANavigatorThatHasNone)
{
    Instruments pfd({ .options = [] { systemSetup.SetNav1Unit(3); } });
    Flight(pfd).Add("ECA", Flight::vor, 0, 5);
    pfd.Run();
    EXPECT_FALSE(navClients.gps1Position.IsStale() || navClients.gps1Nav.IsStale());
    EXPECT_TRUE(navClients.vhf1.IsStale());
    EXPECT_EQ(navClients.gps1Route.GetWaypointCount(), 0);
}

TEST_F(MovingMap, BadDataLeaveNoTrace)
{
    flight.Add("KLVK", Flight::airport, 200, 3);
    flight.Add("ALTAM", Flight::fix, 50, 4);
    flight.Activate();
    flight.Add("ECA", Flight::vor, 90, 6);
    flight.Bend(50, 4, 70);
    flight.position.groundTrackStatus = StatusValid;
    AdahrsSection& countdown = SetCountdown(pfd, 5, 0);
    pfd.Run(500);
    const auto before = Look(pfd, hsiArea);

    auto records = std::tie(pfd.ahrs, pfd.adc, pfd.engine, countdown, flight.position, flight.route);
    const auto good = std::tuple(pfd.ahrs, pfd.adc, pfd.engine, countdown, flight.position, flight.route);
    std::mt19937 random(124);
    auto scramble = [&](auto& record) {
        for (uint8_t& byte : std::span(reinterpret_cast<uint8_t*>(&record), sizeof record)) {
            const uint8_t choices[] = { StatusValid, 0xFF, 0x7F, 1, 2, uint8_t(random()) };
            if (random() % 6 == 0)
                byte = choices[random() % std::size(choices)];
        }
    };
    for (int frame = 0; frame < 400; frame++) {
        records = good;
        std::apply([&](auto&... record) { (scramble(record), ...); }, records);
        flight.position.flags.cdiRequest = RequestNone; // it would change the source
        ASSERT_NO_THROW(frame % 50 ? pfd.Run() : pfd.Show());
    }
    records = good;
    pfd.Run(2000); // the filters forget
    EXPECT_TRUE(Look(pfd, hsiArea) == before);
}
