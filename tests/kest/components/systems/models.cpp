#include "kest/components/systems/electrical.h"
#include "kest/components/systems/engine.h"
#include "kest/components/systems/pressure.h"
#include "tests/kest/components/curve.h"

#include <gtest/gtest.h>

TEST(Electrical, ABatteryRunsFlatThroughABreaker)
{
    BatteryModel battery;
    battery.SetCapacity(0, {});
    CircuitBreaker breaker { .rating = 50 };
    auto step = [&] {
        PowerState bus { true, battery.voltage };
        breaker.Update(&bus, 40);
        battery.Update(-bus.secondValue, -30, 0.1);
        return battery.voltage;
    };
    EXPECT_NEAR(Curve("volts", 720, step), 22.8, 0.01);
    EXPECT_NEAR(battery.charge, 32, 0.001);
    EXPECT_EQ(Curve("volts", 3000, step), 0);
    EXPECT_EQ(battery.charge, 0);
}

TEST(Electrical, ATrippedBreakerNeitherPassesNorLoads)
{
    CircuitBreaker breaker { .kind = CircuitBreaker::loadsThirdValue, .rating = 10 };
    struct {
        double current, passed, load;
        bool event;
    } steps[] = { { 8, 28, 8, false }, { 12, 28, 0, true }, { 8, 0, 0, false }, { -1, 0, 0, false },
        { 8, 28, 8, false } };
    for (auto [current, passed, load, event] : steps) {
        PowerState bus { true, 28 };
        breaker.Update(&bus, current);
        EXPECT_EQ(breaker.GetVoltage(), passed) << current;
        EXPECT_EQ(bus.thirdValue, load) << current;
        EXPECT_EQ(breaker.tripEvent, event) << current;
    }
}

TEST(Electrical, PowerGoesFromGeneratorToConverterToInverter)
{
    AcGenerator generator { .excitation = 30 };
    DcConverter converter;
    converter.Init(28.0 / 115, 0.5, 105, 380);
    Inverter inverter;
    for (auto [speed, isOn] : { std::pair(12000, true), { 11000, false } }) {
        generator.speed = speed;
        generator.Run(systemStep);
        const PowerState direct = converter.UpdateFromGenerator(generator);
        EXPECT_EQ(direct.on, isOn);
        EXPECT_EQ(converter.scaledOutput.voltage, direct.voltage / 2);
        EXPECT_NEAR(inverter.UpdateFromState(direct).voltage, isOn ? 115.02 : 96.65, 0.01);
        EXPECT_EQ(inverter.output.secondValue, isOn ? 400 : 0);
    }
}

TEST(Pressure, TheAtmosphereHasItsLayers)
{
    const StandardAtmosphereModel air;
    struct {
        double feet, rankine, psi;
    } cases[] = { { 0, 518.688, 14.696 }, { 18000, 454.5, 7.34 }, { 36089, 389.99, 3.285 },
        { 60000, 389.97, 1.042 }, { 80000, 397.86, 0.399 } };
    for (auto [feet, rankine, psi] : cases) {
        EXPECT_NEAR(air.TemperatureAt(feet), rankine, 0.01) << feet;
        EXPECT_NEAR(air.PressureAt(feet), psi, 0.005) << feet;
        EXPECT_NEAR(air.AltitudeFromPressure(air.PressureAt(feet)), feet, 0.1);
    }
    EXPECT_NEAR(air.EquivalentAirspeed(200, 0), 200, 0.01);
    EXPECT_NEAR(air.EquivalentAirspeed(200, 18000), 151, 0.2);
}

TEST(Pressure, ACabinSettlesWhereItsOutletPassesTheInflow)
{
    PressurisedVolume cabin;
    cabin.Init({ 0.1, 0.0765, 500, 14.696, 530, 0.01, 0.01, 30, 0 });
    cabin.SetStateAtAltitude(10000, 530);
    cabin.Update({}, {}, 530);
    EXPECT_NEAR(cabin.cabinRate, 0, 0.001) << "it is closed";

    const Orifice outlet = { 0.3, PressureAtStandardAltitude(10000), 480 };
    const double altitude = Curve("cabin altitude", 1200, [&] {
        cabin.UpdateWithInflow(0.2, 530, outlet, 530);
        return cabin.cabinAltitude;
    });
    EXPECT_TRUE(altitude > 0 && altitude < 7000) << altitude;
    EXPECT_NEAR(cabin.outflowThisStep, 0.02, 0.0001);
    EXPECT_NEAR(cabin.cabinRate, 0, 1);
}

TEST(EngineCore, LightsSpoolsUpAndRunsDown)
{
    EngineCoreModel engine { .heatingGain = 1, .coolingAtRest = 0.2, .rampUpTime = 2 };
    engine.Init({ .dt = 0.1,
        .supplySpeed = 25,
        .gaugePressure = 30,
        .bestDemand = 100,
        .runDownTime = 20,
        .deliveredPressure = 14.72,
        .supplyOutput = 300 });
    engine.ramp.SetLevel(0.7);
    engine.SetTimeStep(0.1);
    EXPECT_EQ(engine.ramp.level, 0.7);

    EngineCoreModel::Input in = { 518.688, 14.7, 14.7, true, false, false, 120 };
    auto step = [&] { return engine.Update(in), engine.firstSpeed.output; };
    const double cranked = Curve("cranking", 10, step);
    EXPECT_TRUE(engine.supplyFlag && cranked > 10 && cranked < 25) << cranked;
    EXPECT_FALSE(engine.lit);
    in.ignition = in.run = true;
    Curve("lighting", 10, step);
    in.ignition = in.supplySwitch = false;
    EXPECT_GT(Curve("running", 20, step), 50);
    EXPECT_EQ(engine.supplyOutput, 0);
    in.run = false;
    EXPECT_LT(Curve("running down", 40, step), 1);
    EXPECT_NEAR(engine.fastTemperature.output, 518.688, 1);
}
