// A lumped engine core: a starting supply, two temperatures and two coupled speeds. Pressures in psi,
// temperatures in degrees Rankine, speeds in percent. The owner sets what Init doesn't derive, and moves the
// ramp.
#pragma once

#include "kest/components/elements/integrators.h"

struct EngineCoreModel {
    struct Design {
        double dt = 0;
        double supplySpeed = 0; // p7: of the second speed
        double gaugePressure = 0; // p9: the reference pressure, above that of sea level
        double speedCentre = 0; // p10
        double bestDemand = 0; // p13: gives the bell its place and width
        double runDownTime = 0; // p14: seconds
        double deliveredPressure = 0; // p15
        double supplyOutput = 0; // p16: at standstill
    };
    struct Input {
        double ambientTemperature = 0; // Ta
        double pressureA = 0, pressureB = 0;
        bool supplySwitch = false, ignition = false, run = false;
        double demand = 0; // Q
    };

    double dt = 0;

    Integrator supply;
    double supplyOutput = 0;
    bool supplyFlag = false; // the supply drives the first speed
    double supplyTarget = 0, supplyGain = 0, supplyOutputGain = 0; // Ts, Ks, Ko

    Integrator slowTemperature;
    double pressureLevel = 0, derivedRatio = 0; // Pl, R
    double referencePressure = 0; // Pr
    double curveGain1 = 0, curveGain2 = 0; // C1, C2
    double curveCentre1 = 0, curveCentre2 = 0; // A1, A2
    double curveSlope1 = 0, curveSlope2 = 0; // B1, B2
    double speedCentre = 0; // Sc
    double slowGainToFast = 0, slowGainToAmbient = 0; // H1, H2
    double ratioBase = 0, ratioGain = 0; // Rb, Rg

    bool lit = false; // stays so
    Integrator fastTemperature;
    double heatingGain = 0; // Kh
    double coolingByFirstSpeed = 0, coolingBySecondSpeed = 0, coolingAtRest = 0; // Kc1, Kc2, Kc0

    // Drags: by the pressure level's distance from its reference, by the slow temperature's, and by the
    // speed.
    struct Drags {
        double pressure = 0, temperature = 0, speed = 0;
    };

    double speedCoupling = 0; // N
    Integrator firstSpeed;
    Drags firstDrags; // D1, D2, D3
    double flowGain = 0, supplyCoupling = 0, speedCouplingGain = 0; // Kf, Ku, Kn
    double bellCentre = 0, bellOffset = 0, bellWidth = 0, bellHeight = 0; // Bc, Bo, Bw, Bh

    Integrator secondSpeed;
    Drags secondDrags; // E1, E2, E3
    double driveGain = 0, pressureGain = 0, pressureScale = 0; // Kd, Kp, Ps

    double measuredTemperature = 0, measuredTemperatureGain = 0; // Km
    double deliveredPressure = 0, deliveryFactor = 0; // Fd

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
