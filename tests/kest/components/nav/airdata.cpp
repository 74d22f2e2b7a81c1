#include "kest/components/nav/airdata.h"

#include <gtest/gtest.h>

TEST(AirData, TheAtmosphereThinsOutUpwards)
{
    struct {
        double altitude, deviation, temperature, theta, delta, sigma, tolerance;
    } cases[] = {
        { 0, 0, 15.16, 1, 1, 1, 1e-9 }, { -10000, -99999, 15.16, 1, 1, 1, 1e-9 }, // no values
        { 10000, 0, -4.65, 0.9312, 0.6877, 0.7385, 2e-3 }, // the standard atmosphere's own figures
        { 36089, 0, -56.34, 0.7519, 0.2234, 0.2971, 2e-3 },
        { 40000, 0, -56.34, 0.7519, 0.1851, 0.2462, 2e-3 },
        { 0, 80, 65.16, 1.1735, 1, 1.976, 2e-3 }, // the deviation ends at 50 degrees
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.altitude);
        double temperature, theta, delta, sigma;
        AtmosphereRatios(c.altitude, c.deviation, &temperature, &theta, &delta, &sigma);
        EXPECT_NEAR(temperature, c.temperature, c.tolerance * 10);
        EXPECT_NEAR(theta, c.theta, c.tolerance);
        EXPECT_NEAR(delta, c.delta, c.tolerance);
        EXPECT_NEAR(sigma, c.sigma, c.tolerance);
    }
}

TEST(AirData, SpeedsConvertBothWays)
{
    EXPECT_NEAR(MachFromCas(250.0f, 0, 0), 250 / 661.475, 1e-5); // at sea level all speeds are the same
    EXPECT_NEAR(MachFromCas(250.0f, 30000, 0), 0.668, 0.001);
    EXPECT_NEAR(MachFromTas(150, 5000, 15), 0.2248, 0.0002);
    for (float altitude : { 1000, 8000, 25000, 39000 }) {
        float mach = MachFromCas(180.0f, altitude, 0);
        EXPECT_NEAR(CasFromMach(mach, altitude, 0), 180, 0.05);
        EXPECT_NEAR(PressureAltitudeFromCasMach(180, mach), altitude, 100);
    }
    EXPECT_EQ(MachFromCas(-5.0f, 0, 0), 0);
    EXPECT_EQ(MachFromTas(-5, 0, 0), -999);
    EXPECT_EQ(PressureAltitudeFromCasMach(-999, 0.5), -10000);
}

TEST(AirData, GroundSpeedLosesTheClimbAndTheWind)
{
    EXPECT_NEAR(GroundSpeedFromAirData(100, 0, 0, 0, 20), 80, 0.01);
    EXPECT_NEAR(GroundSpeedFromAirData(100, 0, 0, 0, -999), 100, 0.01);
    EXPECT_NEAR(GroundSpeedFromAirData(100, 6076.1f, 0, 0, 0), 80, 0.01); // 60 knots upwards
    EXPECT_NEAR(GroundSpeedFromAirData(0.5, 0, 0, 0, 0), 330.74, 0.01);
    EXPECT_NEAR(GroundSpeedFromAirData(100, 99999, 0, 0, 0), 0, 0.01);
}

TEST(AirData, Angles)
{
    EXPECT_NEAR(WindComponent(20, 350, 50), 10, 1e-5);
    EXPECT_EQ(WindComponent(20, -999, 50), -999);
    EXPECT_EQ(AngleDifference(10, 350), 20);
    EXPECT_EQ(AngleDifference(350, 10), -20);
    for (auto [error, bank] : { std::pair(200, 23.0), { 20, 10 }, { -2, 1.5 }, { -45, 18.999 } })
        EXPECT_NEAR(BankCommandFromHeadingError(error), bank, 1e-3) << error;
}

TEST(AirData, TimesAndAnglesSplit)
{
    int hours, minutes, seconds;
    SecondsToHms(90061, &hours, &minutes, &seconds);
    EXPECT_EQ(hours, 1);
    EXPECT_EQ(minutes, 1);
    EXPECT_EQ(seconds, 1);

    int degrees;
    double arcMinutes, arcSeconds;
    SplitDegrees(-12.5125, &degrees, &arcMinutes, &arcSeconds);
    EXPECT_EQ(degrees, 12);
    EXPECT_NEAR(arcMinutes, 30.75, 1e-9);
    EXPECT_NEAR(arcSeconds, 45, 1e-6);
}
