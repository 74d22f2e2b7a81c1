// A lumped engine core: a starting supply, two temperatures (Rankine) and two coupled speeds (percent).
// Pressures are psi. The owner sets what Init doesn't derive, and moves the ramp.
#pragma once

#include "kest/components/elements/integrators.h"

struct EngineCoreModel {
    struct Design {
        double dt = 0;
        double supplySpeed = 0; // the second speed that the supply can reach, by driving the first
        double gaugePressure = 0; // the reference pressure, above that of sea level
        double speedCentre = 0;
        double bestDemand = 0; // gives the bell curve of the burning its place and width
        double runDownTime = 0; // seconds
        double deliveredPressure = 0;
        double supplyOutput = 0; // at standstill
    };
    struct Input {
        double ambientTemperature = 0;
        double pressureA = 0, pressureB = 0;
        bool supplySwitch = false, ignition = false, run = false;
        double demand = 0;
    };

    double dt = 0;

    Integrator supply;
    double supplyOutput = 0;
    bool supplyFlag = false; // the supply drives the first speed
    double supplyTarget = 0, supplyGain = 0, supplyOutputGain = 0;

    Integrator slowTemperature;
    double pressureLevel = 0, derivedRatio = 0;
    double referencePressure = 0;
    double curveGain1 = 0, curveGain2 = 0;
    double curveCentre1 = 0, curveCentre2 = 0;
    double curveSlope1 = 0, curveSlope2 = 0;
    double speedCentre = 0;
    double slowGainToFast = 0, slowGainToAmbient = 0;
    double ratioBase = 0, ratioGain = 0;

    bool lit = false; // stays so
    Integrator fastTemperature;
    double heatingGain = 0;
    double coolingByFirstSpeed = 0, coolingBySecondSpeed = 0, coolingAtRest = 0;

    // What slows a speed down: pressure and temperature away from their reference, and the speed itself.
    struct Drags {
        double pressure = 0, temperature = 0, speed = 0;
    };

    double speedCoupling = 0;
    Integrator firstSpeed;
    Drags firstDrags;
    double flowGain = 0, supplyCoupling = 0, speedCouplingGain = 0;
    double bellCentre = 0, bellOffset = 0, bellWidth = 0, bellHeight = 0;

    Integrator secondSpeed;
    Drags secondDrags;
    double driveGain = 0, pressureGain = 0, pressureScale = 0;

    double measuredTemperature = 0, measuredTemperatureGain = 0;
    double deliveredPressure = 0, deliveryFactor = 0;

    RampD ramp;
    double rampUpTime = 0, rampDownTime = 0;

    void Init(const Design& design);
    void SetTimeStep(double step);
    void Update(const Input& in);

private:
    void UpdateSupply(bool isOn);
    void UpdateFastTemperature(const Input& in);
    void UpdateSpeeds(const Input& in);
    void UpdateOutputs(const Input& in);
};
