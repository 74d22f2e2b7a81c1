// The share of its rated power that a piston engine gives. Model A is of the 200 hp engine, model B of the
// one of 310 hp, which also stands in for every other.
#pragma once

#include "kest/display/blocks/status.h"

#include <array>

class PercentPowerCalculator {
public:
    void SetModelCoefficients();

    // Gallons an hour, inches of mercury, revolutions a minute, feet of pressure altitude, degrees Celsius.
    StatusValue9 Compute(float fuelFlow, float manifold, float rpm, float altitude, float celsius) const;

    static float EstimateHorsepower(float manifold, float rpm, float altitude, float celsius);

    // The horsepower that a fuel flow gives, at four settings of the throttle.
    static float FuelFlowCurve1(float fuelFlow);
    static float FuelFlowCurve2(float fuelFlow);
    static float FuelFlowCurve3(float fuelFlow);
    static float FuelFlowCurve4(float fuelFlow);

private:
    double ComputeModelA(double fuelFlow, double manifold, double rpm, double altitude, double celsius) const;
    static float ComputeModelB(float fuelFlow, float manifold, float rpm, float altitude, float celsius);

    struct {
        double rpmByManifold, rpm, manifold, constant, rpmByAltitude;
        std::array<double, 4> leanLoss; // of power: a cubic in the fuel flow that is missing
        double leanFrom, fullyLeanFrom, fullyLeanTo, leanTo; // leanLoss counts between these shares of power
        double ratedPower;
    } modelA {};
};
