#include "kest/display/devices/engine/percentpower.h"

#include "kest/display/setup/systemsetup.h"

#include <algorithm>
#include <cmath>

namespace {

// A cubic below the fuel flow of its best power, a line from there on.
struct Curve {
    float bestPower;
    std::array<float, 4> lean;
    float richSlope, richConstant;
};

constexpr Curve curves[] = {
    { 145.4f, { 0.6753f, -24.42f, 291.87f, -1009.1f }, -1.3699f, 160.67f },
    { 174.4f, { 0.3855f, -16.645f, 237.61f, -948.37f }, -1.7331f, 197.57f },
    { 205.6f, { 0.2669f, -13.317f, 220.38f, -1004.7f }, -0.7529f, 217.47f },
    { 232.55f, { 0.2027f, -11.247f, 207.97f, -1048.9f }, -0.7529f, 245.973f },
};

constexpr double lowestPercent = 0, highestPercent = 200;

template <typename Number> Number Cubic(const std::array<Number, 4>& c, Number x)
{
    return ((c[0] * x + c[1]) * x + c[2]) * x + c[3];
}

// 0.45 lb an hour for each horsepower, of fuel that weighs 5.87 lb a gallon.
template <typename Number> Number BestPowerFuelFlow(Number horsepower)
{
    return Number(horsepower * 0.45 / 5.87);
}

// Air that is warmer than the standard at its altitude gives less power.
double TemperatureDivisor(double altitude, double celsius)
{
    double rankine = celsius * 9 / 5 + 32 + 459.67;
    return std::sqrt(rankine / (518.67 - 0.00357165 * altitude));
}

float PowerOn(const Curve& curve, float fuelFlow)
{
    if (fuelFlow < BestPowerFuelFlow(curve.bestPower))
        return Cubic(curve.lean, fuelFlow);
    return curve.richSlope * fuelFlow + curve.richConstant;
}

// Beyond the outermost curves: that curve, moved so that its peak lies at the estimate.
float PowerBeside(const Curve& curve, float estimate, float fuelFlow)
{
    float moved = BestPowerFuelFlow(estimate) - BestPowerFuelFlow(curve.bestPower);
    return PowerOn(curve, fuelFlow - moved) + (estimate - curve.bestPower);
}

float PowerBetween(const Curve& lower, const Curve& upper, float estimate, float fuelFlow)
{
    float best = BestPowerFuelFlow(estimate);
    float share = (estimate - PowerOn(lower, best)) / (PowerOn(upper, best) - PowerOn(lower, best));
    return PowerOn(lower, fuelFlow) + (PowerOn(upper, fuelFlow) - PowerOn(lower, fuelFlow)) * share;
}

float PowerAtMixture(float estimate, float fuelFlow)
{
    if (estimate < curves[0].bestPower)
        return PowerBeside(curves[0], estimate, fuelFlow);
    for (size_t upper = 1; upper < std::size(curves); upper++) {
        if (estimate < curves[upper].bestPower)
            return PowerBetween(curves[upper - 1], curves[upper], estimate, fuelFlow);
    }
    return PowerBeside(curves[3], estimate, fuelFlow);
}

}

void PercentPowerCalculator::SetModelCoefficients()
{
    if (!systemSetup.HasSmallEngine())
        return;
    modelA = {
        .rpmByManifold = 0.0029,
        .rpm = 0.0128,
        .manifold = 0.558,
        .constant = -79.5,
        .rpmByAltitude = 0.67,
        .leanLoss = { 0.00151, -2.99, -1.0, -0.1935 },
        .leanFrom = 0.4,
        .fullyLeanFrom = 0.45,
        .fullyLeanTo = 0.75,
        .leanTo = 0.8,
        .ratedPower = 200,
    };
}

StatusValue9 PercentPowerCalculator::Compute(
    float fuelFlow, float manifold, float rpm, float altitude, float celsius) const
{
    double percent = systemSetup.HasSmallEngine() ? ComputeModelA(fuelFlow, manifold, rpm, altitude, celsius)
                                                  : ComputeModelB(fuelFlow, manifold, rpm, altitude, celsius);
    return { std::clamp(percent, lowestPercent, highestPercent), StatusValid };
}

double PercentPowerCalculator::ComputeModelA(
    double fuelFlow, double manifold, double rpm, double altitude, double celsius) const
{
    const auto& c = modelA;
    double atSeaLevel
        = c.rpmByManifold * rpm * manifold + c.rpm * rpm + c.manifold * manifold + c.constant - 2;
    double power = (c.rpmByAltitude * rpm / 1000 * altitude / 1000 + atSeaLevel)
        / TemperatureDivisor(altitude, celsius);

    double share = power / c.ratedPower;
    double surplusFuel = fuelFlow - BestPowerFuelFlow(power);
    if (surplusFuel < 0 && share > c.leanFrom && share < c.leanTo) {
        double weight = share < c.fullyLeanFrom ? (share - c.leanFrom) / (c.fullyLeanFrom - c.leanFrom)
            : share > c.fullyLeanTo             ? (c.leanTo - share) / (c.leanTo - c.fullyLeanTo)
                                                : 1;
        power += Cubic(c.leanLoss, surplusFuel) * weight;
    }
    return power / c.ratedPower * 100;
}

float PercentPowerCalculator::ComputeModelB(
    float fuelFlow, float manifold, float rpm, float altitude, float celsius)
{
    constexpr float mixtureCountsFrom = 93, mixtureAloneFrom = 108.5f, ratedPower = 310; // horsepower
    float estimate = EstimateHorsepower(manifold, rpm, altitude, celsius);
    float power = PowerAtMixture(estimate, fuelFlow);
    if (estimate < mixtureCountsFrom)
        power = estimate;
    else if (estimate < mixtureAloneFrom)
        power = std::lerp(
            estimate, power, (estimate - mixtureCountsFrom) / (mixtureAloneFrom - mixtureCountsFrom));
    return power * 100 / ratedPower + 2.5f;
}

float PercentPowerCalculator::EstimateHorsepower(float manifold, float rpm, float altitude, float celsius)
{
    float standardDay = -0.0564278f * rpm - 7.21419f * manifold + 0.0078571f * manifold * rpm + 62.3554f
        + 0.95f * rpm / 1000 * altitude / 1000;
    return standardDay / float(TemperatureDivisor(altitude, celsius));
}

float PercentPowerCalculator::FuelFlowCurve1(float fuelFlow) { return PowerOn(curves[0], fuelFlow); }
float PercentPowerCalculator::FuelFlowCurve2(float fuelFlow) { return PowerOn(curves[1], fuelFlow); }
float PercentPowerCalculator::FuelFlowCurve3(float fuelFlow) { return PowerOn(curves[2], fuelFlow); }
float PercentPowerCalculator::FuelFlowCurve4(float fuelFlow) { return PowerOn(curves[3], fuelFlow); }
