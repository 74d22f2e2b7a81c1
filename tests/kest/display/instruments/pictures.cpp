#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/attitude/deviationscales.h"
#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/instruments/tapes/airspeed.h"
#include "kest/display/instruments/tapes/vsi.h"
#include "tests/allocations.h"
#include "tests/kest/display/gallery/approach.h"
#include "tests/kest/display/gallery/flight.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>
#include <span>

constexpr Edges ladder { 250, 550, 320, 560 };
constexpr Color bandGreen { 0, 0.83f, 0.02f };

static bool IsSky(Color colour) { return colour.GetBlue() > 0.7f && colour.GetRed() < 0.2f; }
static bool IsGround(Color colour) { return colour.GetRed() > 0.5f && colour.GetBlue() < 0.2f; }

static Edges Near(float x, float y, float reach = 3)
{
    return { x - reach, x + reach, y - reach, y + reach };
}

TEST(Attitude, TheHorizonLiesWhereThePilotSeesIt)
{
    Instruments pfd;
    const struct {
        float pitch, roll, offset, x, horizonY;
    } cases[] = { { 0, 0, 0, 255, 440 }, { 10, 0, 0, 270, 391 }, { 8, 0, 2, 270, 391 },
        { 0, 30, 0, 530, 515 }, { 60, 0, 0, 270, 327 }, { -85, 0, 0, 270, 553 } };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.pitch);
        systemSetup.SetHorizonMarks(optionOff);
        systemSetup.SetPitchOffset(c.offset);
        pfd.ahrs.pitch = c.pitch;
        pfd.ahrs.roll = c.roll;
        pfd.Show();
        EXPECT_TRUE(IsSky(pfd.At(c.x, c.horizonY + 4)));
        EXPECT_TRUE(IsGround(pfd.At(c.x, c.horizonY - 4)));
    }
    pfd.ahrs.pitch = 86;
    pfd.Show();
    EXPECT_TRUE(IsSky(pfd.At(270, 285)));
}

TEST(Attitude, TheCommandBarsLagHideAndTellWhoFlies)
{
    Instruments pfd;
    auto barsAt
        = [&](float pitch, Color colour) { return pfd.Count(colour, Near(488, 429 - 4.9f * pitch, 2)) > 0; };
    pfd.autopilot.displayFlag = 1;
    pfd.autopilot.pitchCommand = 12;
    pfd.Show();
    EXPECT_TRUE(barsAt(4, Color::Green)) << "a third of the way in a frame";

    pfd.autopilot.commandActive = 1;
    pfd.autopilot.pitchCommand = 40;
    pfd.Show();
    EXPECT_TRUE(barsAt(5.2f, Color::Magenta));

    pfd.ahrs.pitch = -10;
    pfd.Run(100);
    pfd.Show();
    EXPECT_TRUE(barsAt(5, Color::Magenta)) << "within 15 degrees of the aircraft";

    pfd.autopilot.annunciators = 1;
    pfd.Show();
    EXPECT_EQ(pfd.Count(Color::Magenta, ladder), 0);
}

TEST(Deviation, PointsToTheBeamAndIsCrossedOnlyForTheSignalThatWasLost)
{
    constexpr Edges localizer { 330, 470, 288, 314 }, glideslope { 533, 556, 370, 510 };
    Instruments pfd({ "Adam", Model::a500 });
    Approach approach(pfd, 1.01, 0.75);
    pfd.Show();
    EXPECT_GT(pfd.Count(Color::Amber, Near(456, 301)), 0);
    EXPECT_GT(pfd.Count(Color::White, Near(545, 477)), 20);

    approach.hsi.backCourse = true;
    pfd.Show();
    EXPECT_GT(pfd.Count(Color::Amber, Near(344, 301)), 0);
    EXPECT_LT(pfd.Count(Color::DarkGray, glideslope), 20);

    approach.hsi.backCourse = false;
    approach.SetSignals(StatusFailed);
    pfd.Show();
    EXPECT_GT(pfd.Count(Color::Red, localizer), 100);
    EXPECT_GT(pfd.Count(Color::Red, glideslope), 100);

    approach.receiver.frequency = 109.9;
    pfd.Show();
    EXPECT_EQ(pfd.Count(Color::Red, localizer) + pfd.Count(Color::Red, glideslope), 0);

    approach.SetSignals(StatusValid);
    pfd.Show();
    approach.receiver.frequency = 117.9; // the old deviation stands a cycle longer
    pfd.Show();
    approach.SetSignals(StatusFailed);
    pfd.Show();
    EXPECT_EQ(pfd.Count(Color::Red, localizer) + pfd.Count(Color::Red, glideslope), 0);

    approach.SetSignals(StatusValid);
    pfd.Show();
    otherFlights++; // as after a restore, which the receivers follow a little later
    pfd.Run(20);
    approach.receiver.frequency = 110.2; // by whoever goes on with that flight
    pfd.Run(1);
    approach.SetSignals(StatusFailed);
    pfd.Run(40);
    pfd.Show();
    EXPECT_EQ(pfd.Count(Color::Red, localizer) + pfd.Count(Color::Red, glideslope), 0);
    approach.SetSignals(StatusValid);
    pfd.Show();
    approach.SetSignals(StatusFailed);
    pfd.Show();
    EXPECT_GT(pfd.Count(Color::Red, localizer), 100);
}

TEST(Airspeed, WarnsOfTheStallOnlyAfterTheAircraftHasFlown)
{
    constexpr Edges readout { 157, 208, 432, 448 };
    Instruments pfd;
    auto redAt = [&](float knots) {
        pfd.adc.indicatedAirspeed = knots;
        pfd.Show();
        return pfd.Count(Color::Red, readout) > 0;
    };
    EXPECT_TRUE(redAt(55));
    EXPECT_FALSE(redAt(0));
    EXPECT_FALSE(redAt(55)) << "the take-off run";
    EXPECT_EQ(pfd.Count(Color::Red, airspeedArea), 0);
    EXPECT_FALSE(redAt(62));
    EXPECT_FALSE(redAt(58));
    EXPECT_TRUE(redAt(57)) << "5 kt below its peak";
    EXPECT_FALSE(redAt(201));
    EXPECT_EQ(pfd.Count(Color::Yellow, Near(238, 430, 2)), 16);
    EXPECT_EQ(pfd.Count(Color::Red, Near(238, 450, 2)), 16);
    EXPECT_TRUE(redAt(202));

    for (const bool isFlying : { false, true, false }) { // as after a restore
        AirspeedWidget::isFlying = isFlying;
        otherFlights++;
        pfd.adc.indicatedAirspeed = 55;
        pfd.Run(40);
        EXPECT_EQ(redAt(55), isFlying);
    }
}

TEST(Airspeed, MarksTheClimbSpeedsUnderPowerAndTheGlideSpeedWithout)
{
    Instruments pfd;
    pfd.adc.indicatedAirspeed = 90;
    pfd.adc.densityAltitude = 5000;
    auto marked = [&](double rpm) {
        pfd.engine.rpm.value = rpm;
        pfd.Show();
        std::vector<int> speeds;
        for (int knots = 72; knots < 110; knots++) {
            if (pfd.Count(bandGreen, Near(238, 440 + (knots - 90) * 5.1263f, 1)) == 0)
                speeds.push_back(knots);
        }
        return speeds;
    };
    EXPECT_EQ(marked(2100), (std::vector { 80, 98 }));
    EXPECT_EQ(marked(1990), (std::vector { 88 }));
    EXPECT_EQ(marked(2100), (std::vector { 88 }));
    systemSetup.SetVSpeedsShown(optionOff);
    EXPECT_TRUE(marked(2100).empty());
}

// The drum looks the same whenever the last two digits are, also where its strip wraps.
TEST(Altimeter, TheDrumRollsWithoutAJump)
{
    constexpr Edges drum { 622, 643, 416, 464 };
    Instruments pfd;
    altimeterBug.SetValue(30000);
    auto drumAt = [&](float feet) {
        pfd.adc.baroCorrectedAltitude = feet;
        pfd.Show();
        return pfd.Pixels(drum);
    };
    for (float feet : { -100, -65, -34, -30, 31, 35, 66, 100, 10000 }) {
        std::vector<uint32_t> lower = drumAt(feet - 1), upper = drumAt(feet + 1);
        // Two feet are nearly two pixels.
        int shift = 2 * drum.Width(), differing = 0, lit = 0;
        for (size_t i = shift; i < lower.size(); i++) {
            int before = lower[i] & 255, after = upper[i - shift] & 255;
            differing += std::abs(before - after) > 110;
            lit += before > 110;
        }
        EXPECT_GT(lit, 100) << feet;
        EXPECT_LT(differing, 5) << feet;
    }
}

TEST(Tapes, TrendVectorsReachSixSecondsAhead)
{
    Instruments pfd;
    auto cyan = [&](float x, float y) { return pfd.Count(Color::Cyan, Near(x, y, 1)) > 0; };
    pfd.adc.altitudeRate = 1000;
    pfd.adc.airspeedTrend = -2;
    pfd.Show();
    EXPECT_TRUE(cyan(578, 440 + 48) && !cyan(578, 440 + 55) && !cyan(578, 440 - 30));
    EXPECT_TRUE(cyan(210, 440 - 58) && !cyan(210, 440 - 65) && !cyan(210, 440 + 35));

    pfd.adc.altitudeRate = 299;
    pfd.adc.airspeedTrend = 0.99f;
    pfd.Show();
    EXPECT_EQ(pfd.Count(Color::Cyan, { 155, 645, 452, 560 }), 0);
}

TEST(VerticalSpeed, TheScaleBendsAtItsKneeAndTheNeedleRestsBeyondItsEnd)
{
    const std::pair<float, float> angles[]
        = { { 500, 15.902 }, { -1500, -37.105 }, { 2000, 42.406 }, { 2100, 44.406 }, { NAN, -44.406 } };
    for (auto [rate, angle] : angles)
        EXPECT_NEAR(VsiScaleAngle(rate), angle, 0.002) << rate;

    Instruments pfd({ "Piper PA46", Model::meridian });
    EXPECT_NEAR(VsiScaleAngle(2000), 31.804, 0.002);
    pfd.adc.altitudeRate = 4500;
    pfd.Show();
    EXPECT_GT(pfd.Count(Color::Yellow, Near(770, 542)), 0) << "the needle";
    EXPECT_GT(pfd.Count(Color::Yellow, { 705, 750, 562, 580 }), 20) << "the readout";
}

TEST(BadData, StaleBlocksCrossEveryInstrument)
{
    Instruments pfd;
    pfd.Silence("PFD_AHRS1_DATA");
    pfd.Silence("PFD_ADC1_DATA");
    pfd.Run(21);
    pfd.Show();
    for (const Edges& area : { ladder, airspeedArea, altimeterArea, vsiArea })
        EXPECT_GT(pfd.Count(Color::Red, area), 400) << area.left;
    EXPECT_EQ(pfd.Count(Color::White, ladder) + pfd.Count(Color::Yellow, ladder), 0);
}

TEST(BadData, LeavesNoTraceInTheNextGoodFrame)
{
    constexpr Edges instruments { 155, 800, 280, 578 };
    Instruments pfd;
    Approach approach(pfd, 0.3, -0.2);
    pfd.Show();
    std::vector<uint32_t> before = pfd.Pixels(instruments);

    auto good = std::tuple(pfd.ahrs, pfd.adc, pfd.autopilot, pfd.engine, approach.hsi);
    std::mt19937 random(16);
    // Mostly valid statuses, and bytes that make huge numbers and none at all.
    auto scramble = [&](auto& record) {
        for (uint8_t& byte : std::span(reinterpret_cast<uint8_t*>(&record), sizeof record)) {
            const uint8_t choices[] = { byte, byte, StatusValid, StatusValid, 0xFF, 0x7F, uint8_t(random()) };
            byte = choices[random() % std::size(choices)];
        }
    };
    for (int frame = 0; frame < 600; frame++) {
        std::tie(pfd.ahrs, pfd.adc, pfd.autopilot, pfd.engine, approach.hsi) = good;
        scramble(pfd.ahrs), scramble(pfd.adc), scramble(pfd.engine), scramble(approach.hsi);
        scramble(pfd.autopilot);
        pfd.autopilot.annunciators = 0; // its modes would move the bugs
        pfd.autopilot.displayFlag = 1;
        ASSERT_NO_THROW(frame % 50 ? pfd.Run() : pfd.Show());
    }
    std::tie(pfd.ahrs, pfd.adc, pfd.autopilot, pfd.engine, approach.hsi) = good;
    pfd.Show();
    EXPECT_TRUE(pfd.Pixels(instruments) == before);
}

TEST(Frame, AllocatesNothing)
{
    Instruments pfd;
    Approach approach(pfd, 0.3, -0.2);
    Flight flight(pfd);
    flight.Add("KLVK", Flight::airport, 200, 3);
    flight.Add("ECA", Flight::vor, 90, 600);
    hsiViewMode.SetMode(HsiViewMode::arcWithMap);
    pfd.Run();
    size_t before = allocations;
    pfd.Run(30);
    EXPECT_EQ(allocations, before);
}
