#include "kest/components/values/units.h"

#include <gtest/gtest.h>

#include <set>

using namespace Unit;

template <auto convert> static double ByCodes(double value, int from, int to)
{
    auto typed
        = [&]<typename Code>(double (*)(double, Code, Code)) { return convert(value, Code(from), Code(to)); };
    return typed(convert);
}

// One amount in each unit of its quantity, in the order of the codes.
static const struct {
    const char* name;
    double (*convert)(double, int, int);
    std::vector<double> same;
} quantities[] = {
    { "time", ByCodes<ConvertTime>, { 0.5, 12, 720, 43200, 2.314815e-5, 1.388889e-3, 0.08333333, 2 } },
    { "length", ByCodes<ConvertLength>, { 1853.96, 6082.546, 1, 1.85396, 0.01666667, 1.151997 } },
    { "speed", ByCodes<ConvertSpeed>,
        { 100, 0.02777778, 51.49889, 168.9596, 10137.58, 185.396, 0.05149889, 115.1997 } },
    { "acceleration", ByCodes<ConvertAcceleration>, { 1, 19.04245, 0.005289569, 32.17405, 9.80665 } },
    { "angle", ByCodes<ConvertAngle>, { 90, 5400, 324000, 1.570796, 1, 0.25 } },
    { "pressure", ByCodes<ConvertPressure>, { 101320.8, 1013.208, 1013.208, 14.69533, 29.92 } },
    { "temperature", ByCodes<ConvertTemperature>, { 15, 288.15, 59, 518.67 } },
    { "area", ByCodes<ConvertArea>, { 1.076391e7, 1e6, 0.2909369, 1 } },
    { "volume", ByCodes<ConvertVolume>,
        { 264.1721, 1000, 1056.688, 35.31467, 1, 1.569273e-10, 1e-9, 219.9692 } },
    { "force", ByCodes<ConvertForce>, { 22.48, 100 } },
    { "mass", ByCodes<ConvertMass>, { 2205, 1000.171, 1 } },
    { "energy", ByCodes<ConvertEnergy>, { 0.7375622, 1, 1e7, 0.0009478 } },
    { "density", ByCodes<ConvertDensity>, { 62.42796, 1000 } },
    { "mass flow", ByCodes<ConvertMassFlow>, { 1, 2.204623, 3600, 7936.641 } },
    { "volume flow", ByCodes<ConvertVolumeFlow>, { 1, 0.2641721, 3600, 951.0196 } },
};

TEST(Units, EachUnitConvertsIntoEveryOther)
{
    for (const auto& [name, convert, same] : quantities) {
        for (int from = 0; from < int(same.size()); from++) {
            for (int to = 0; to < int(same.size()); to++)
                EXPECT_NEAR(convert(same[from], from, to) / same[to], 1, 2e-6) << name << from << to;
        }
    }
}

TEST(Units, MarkersAndUnknownCodesLeaveTheValue)
{
    for (const auto& [name, convert, same] : quantities) {
        for (double marker : { -99988, -99999, -88888, -77777 })
            EXPECT_EQ(convert(marker, 0, 1), marker) << name;
        EXPECT_NE(convert(-999, 0, 1), -999) << name;
        EXPECT_EQ(convert(7, -1, 0), 7) << name;
        EXPECT_EQ(convert(7, 0, int(same.size()) + (convert == ByCodes<ConvertTime>)), 7) << name;
    }
    EXPECT_EQ(ConvertTime(0, second, perSecond), 0);
    EXPECT_EQ(ConvertDensity(0, poundPerCubicFoot, kilogramPerCubicMetre), 0);
}

TEST(Units, ARandomMinuteLastsFourToEighteenMinutes)
{
    std::set<double> seconds, minutes, shares;
    for (int i = 0; i < 1000; i++) {
        seconds.insert(ConvertTime(1, randomMinute, second));
        minutes.insert(ConvertTime(1, randomMinute, randomMinute));
        shares.insert(ConvertTime(3, hour, randomMinute));
    }
    EXPECT_EQ(seconds.size(), 15u);
    EXPECT_EQ(*seconds.begin(), 240);
    EXPECT_EQ(*minutes.rbegin(), 18);
    EXPECT_DOUBLE_EQ(*shares.rbegin(), 45);
}

TEST(Units, FluidsBehaveAsGases)
{
    constexpr double pressure = fluidStandardPressure, temperature = fluidStandardTemperature;
    constexpr int water = 6;
    EXPECT_NEAR(FluidVolumeFromMass(1, water, pressure, temperature), 0.119826, 1e-6);
    EXPECT_NEAR(FluidMassFromGallons(1, 1, pressure, temperature), 6.0087, 1e-4);
    EXPECT_NEAR(FluidVolumeCubicFeet(1, 0, pressure / 2, temperature * 2), 4 / 0.0783471, 1e-9);
    EXPECT_EQ(FluidVolumeFromMass(1, 10, pressure, temperature), -99999);
    EXPECT_EQ(FluidMassFromGallons(1, -1, pressure, temperature), -99999);
}
