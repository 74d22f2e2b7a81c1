#include "tests/kest/display/gallery/engines.h"

#include "kest/display/common/maths.h"

#include <gtest/gtest.h>

constexpr Edges column { 0, 152, 281, 600 };
constexpr Edges manifoldNumber { 15, 150, 449, 465 }, rpmNumber { 15, 150, 314, 330 };
constexpr Edges flowNumber { 55, 102, 283, 299 }, oilNumber { 55, 102, 580, 596 };
constexpr Edges torqueNumber { 15, 70, 362, 378 }, ittNumber { 85, 142, 362, 378 };
constexpr Edges turbineOil { 40, 108, 533, 546 }, gasGenerator { 40, 108, 548, 560 },
    propeller { 40, 108, 562, 576 };
constexpr Edges fuelTotal { 50, 102, 287, 303 };
constexpr Edges bus1 { 54, 93, 579, 592 }, bus2 { 54, 93, 564, 577 };

const Color white = Color::White, yellow = Color::Yellow, red = Color::Red;

// Readouts are compared by their pictures.
struct Reading {
    double value;
    Color colour;
    double readsLike = value;
};

static void ExpectReadings(
    Instruments& pfd, StatusValue9& field, const Edges& area, std::initializer_list<Reading> readings)
{
    for (const auto& [value, colour, readsLike] : readings) {
        SCOPED_TRACE(value);
        field = Valid(value);
        pfd.Show();
        for (Color other : { white, yellow, red })
            EXPECT_EQ(pfd.Count(other, area) > 4, other == colour);
        if (readsLike == value)
            continue;
        auto picture = pfd.Pixels(area);
        field = Valid(readsLike);
        pfd.Show();
        EXPECT_TRUE(pfd.Pixels(area) == picture);
    }
}

// Where the needle of the dial whose face begins at this height is white, between tag and numerals.
static bool PointsAt(Instruments& pfd, float faceBottom, float degrees)
{
    float x = 78 - 37 * CosDegF(degrees), y = faceBottom + 43.86f + 37 * SinDegF(degrees);
    return pfd.Count(white, { x - 1, x + 1, y - 1, y + 1 }) > 0;
}

TEST(EngineColumn, ATwinsDialsAndStrip)
{
    Instruments pfd({ "Piper", Model::seneca, [] { systemSetup.SetHorizonMarks(optionOff); } });
    pfd.engine.manifoldPressure = Valid(25);
    RightEngine(pfd) = { .manifoldPressure = Valid(2), .rpm = Valid(1250) };
    pfd.Run(20);
    pfd.Show();
    EXPECT_TRUE(PointsAt(pfd, 458, 80));
    EXPECT_TRUE(PointsAt(pfd, 458, -28));
    EXPECT_TRUE(PointsAt(pfd, 323, 40));

    RightEngine(pfd) = {};
    pfd.Show();
    EXPECT_FALSE(PointsAt(pfd, 458, -28) || PointsAt(pfd, 323, 40));
    constexpr Edges leftManifold { 10, 70, 449, 465 }, leftRpm { 10, 70, 314, 330 },
        leftOil { 10, 53, 580, 596 };
    ExpectReadings(pfd, pfd.engine.manifoldPressure, leftManifold, { { 38.6, white, 38 }, { 39, red } });
    ExpectReadings(
        pfd, pfd.engine.rpm, leftRpm, { { 2556, white, 2600 }, { 2644, white, 2600 }, { 2645, red } });
    ExpectReadings(pfd, pfd.engine.oilPressure, leftOil,
        { { 9, red }, { 29, yellow }, { 80.9, white, 80 }, { 81, yellow }, { 100, red } });
}

TEST(EngineColumn, ASinglesLimitsAndItsOilRowThatGoesAway)
{
    Instruments pfd({ "Symphony", Model::sai160, [] { systemSetup.SetHorizonMarks(optionOff); } });
    ExpectReadings(
        pfd, pfd.engine.manifoldPressure, manifoldNumber, { { 29, white }, { 29.1, yellow }, { 31.1, red } });
    ExpectReadings(pfd, pfd.engine.rpm, rpmNumber, { { 2709, white, 2700 }, { 2710, red, 2720 } });
    ExpectReadings(pfd, pfd.engine.oilPressure, oilNumber, { { 97, yellow }, { 98, red }, { 70, white } });
    pfd.engine.fuelFlow = Valid(20);
    ExpectReadings(pfd, pfd.engine.fuelFlow, flowNumber, { { 20, white } }); // it is damped
    pfd.Run(90);
    ExpectReadings(pfd, pfd.engine.fuelFlow, flowNumber, { { 20, yellow } });
    pfd.Run(3490);
    ExpectReadings(pfd, pfd.engine.fuelFlow, flowNumber, { { 20, red } });

    EXPECT_GT(pfd.Count(white, oilNumber), 0);
    pfd.Run(20);
    pfd.Show();
    EXPECT_EQ(pfd.Count(white, oilNumber), 0);
    ExpectReadings(pfd, pfd.engine.oilPressure, oilNumber, { { 24, red }, { 70, white } });
}

TEST(EngineColumn, PowerAndBusVoltages)
{
    Instruments pfd;
    auto barHeight = [&](StatusValue9 power) {
        pfd.engine.percentPower = power;
        pfd.Show();
        return pfd.Count(Color::Green, { 85, 86, 340, 530 });
    };
    EXPECT_NEAR(barHeight(Valid(50)), 73, 1);
    EXPECT_NEAR(barHeight(Valid(130)), 147, 1);
    EXPECT_EQ(barHeight({ 50, StatusNoData }), 0);
    ExpectReadings(pfd, pfd.engine.percentPower, { 44, 102, 518, 535 }, { { 104.6, white, 105 } });

    ExpectReadings(pfd, pfd.engine.busVoltage1, bus1, { { 32.1, red }, { 32, white }, { 24.5, yellow } });
    ExpectReadings(pfd, pfd.engine.busVoltage2, bus2, { { 24.4, red }, { 24.5, red } });
    auto shownAfter = [&](int frames) {
        pfd.Run(frames - 1);
        pfd.Show();
        return pfd.Count(Color::Black, bus1) > 0;
    };
    EXPECT_TRUE(shownAfter(298));
    EXPECT_FALSE(shownAfter(1));
    pfd.Silence("PFD_ENGINE_DATA");
    EXPECT_TRUE(shownAfter(65));
}

struct Turbine : testing::Test {
    Turbine() { TurbineCruise(pfd); }

    Instruments pfd { { "Piper PA46", Model::meridian } };
    EngineData& engine = pfd.engine;
};

TEST_F(Turbine, NumbersAreRoundedAndColouredByTheirLimits)
{
    ExpectReadings(pfd, engine.torque, torqueNumber,
        { { 100, white, 99.5 }, { 100.8, white, 100.5 }, { 101, red }, { 115, white, -3 } });
    ExpectReadings(pfd, engine.turbineTemp, ittNumber,
        { { 767.5, white, 765 }, { 768, yellow, 770 }, { 800, red }, { 1321, white, -56 } });
    ExpectReadings(pfd, engine.propellerSpeed, propeller, { { 98, white, 101.9 }, { 102.5, red } });
    ExpectReadings(
        pfd, engine.gasGeneratorSpeed, gasGenerator, { { 101.54, white, 101.5 }, { 101.56, red } });
    engine.airTemp = Valid(-52);
    ExpectReadings(pfd, engine.gasGeneratorSpeed, gasGenerator, { { 100.4, white }, { 100.5, red } });

    engine.torque = Valid(91.4);
    ExpectReadings(pfd, engine.oilPressure, turbineOil,
        { { 70, red }, { 90, yellow }, { 134, white }, { 220, red }, { 260, yellow } });
    engine.torque = Valid(38);
    ExpectReadings(pfd, engine.oilPressure, turbineOil, { { 70, yellow }, { 60, red } });

    FillTanks(pfd, 0, 54);
    ExpectReadings(pfd, pfd.Block<FuelData>("PFD_FUEL_DATA_LEFT").quantity, fuelTotal,
        { { 54, red, 50 }, { 55, white } });
}

TEST_F(Turbine, AStartHasItsOwnScaleAndKeepsThePanelUp)
{
    engine.turbineTemp = Valid(850);
    auto isStarting = [&](double speed, int frames) {
        engine.gasGeneratorSpeed = Valid(speed);
        pfd.Run(frames);
        pfd.Show();
        return pfd.Count(yellow, ittNumber) > 0;
    };
    EXPECT_FALSE(isStarting(40, 1));
    EXPECT_TRUE(isStarting(41, 1));
    EXPECT_TRUE(isStarting(50, 200));
    EXPECT_TRUE(isStarting(53, 1));
    EXPECT_TRUE(isStarting(52, 30));
    EXPECT_FALSE(isStarting(63, 25));
    EXPECT_GT(pfd.Count(white, turbineOil), 0);
    EXPECT_FALSE(isStarting(63, 100));
    EXPECT_EQ(pfd.Count(white, turbineOil), 0);
    EXPECT_FALSE(isStarting(20, 30)) << "running down";
}

TEST_F(Turbine, TheCalibrationPageTellsEachStepOfItsChannel)
{
    constexpr Edges ready { 0, 250, 563, 577 }, low { 0, 250, 548, 560 }, high { 0, 250, 533, 547 };
    auto page = [&](int32_t statusWord) {
        Calibrate(pfd, statusWord);
        pfd.Show();
        return std::array { pfd.Pixels(ready), pfd.Pixels(low), pfd.Pixels(high), pfd.Pixels(torqueNumber) };
    };
    auto changed = [&, before = page(0)](int32_t statusWord) {
        std::string rows;
        for (int row = 0; auto& pixels : page(statusWord))
            rows += pixels == before[row++] ? '.' : 'x';
        return rows;
    };
    EXPECT_EQ(changed(1 << 5), ".x..");
    EXPECT_EQ(changed(1 << 6), "..x.");
    EXPECT_EQ(changed(3 << 14), "....");
    engine.torque.status = StatusFailed;
    EXPECT_EQ(changed(0), "x...");
    engine.torque = Valid(92.1);
    EXPECT_EQ(changed(0), "...x") << "every foot-pound";
}

struct AnyEngine : testing::TestWithParam<Aircraft> { };

TEST_P(AnyEngine, WildValuesLeaveNoTrace)
{
    Instruments pfd(GetParam());
    TurbineCruise(pfd);
    pfd.Run(30);
    pfd.Show();
    const auto before = pfd.Pixels(column);
    const EngineData good = pfd.engine;

    for (double wild : std::array<double, 5> { NAN, INFINITY, -INFINITY, 1e300, -3e9 }) {
        const StatusValue9 v = Valid(wild);
        pfd.engine = { pfd.engine.sequence, v, v, v, v, v, v, v, v, v, v, v, v };
        FillTanks(pfd, wild, wild);
        pfd.Show();
        Calibrate(pfd, 0);
        pfd.Show();
    }
    pfd.engine = good;
    TurbineCruise(pfd);
    pfd.Show();
    EXPECT_TRUE(pfd.Pixels(column) == before);
}

INSTANTIATE_TEST_SUITE_P(EngineColumn, AnyEngine,
    testing::Values(
        Aircraft {}, Aircraft { "Piper", Model::seneca }, Aircraft { "Piper PA46", Model::meridian }),
    [](const auto& test) { return "model" + std::to_string(test.param.model); });
