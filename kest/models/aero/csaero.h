// The flight model: the aircraft follows the vertical speed, turn rate and fuel flow that the control head
// commands, as fast as its performance allows. CSENV moves it over the earth.
#pragma once

#include "kest/blocks/saero.h"
#include "kest/components/elements/integrators.h"
#include "kest/components/nav/novalue.h"
#include "kest/main/core/csnapmodule.h"

class CSAERO : public CSnapModule {
public:
    using CSnapModule::CSnapModule;

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;
    void Snap(SnapFields& fields) override;

    AeroOutput published;

private:
    void ReadOptions();
    void ReadTarget();
    void Init();
    void Step();
    void Reposition();
    void UpdateHeadwind();
    double DriftAngle() const;
    void UpdateDirections(double drift);
    void LateralStep();
    void VerticalSpeedStep();
    double Acceleration() const;
    void SpeedStep();
    void UpdateSpeeds();
    void PitchStep();
    void ComputeAccelerations();
    void KeepAsPrevious();

    struct Inputs {
        bool onGround = true, touchdown = false;
        double grossWeight = 0, altitude = 0, magneticVariation = 0, isaDeviation = 0, theta = 1;
        double windSpeed = 0, windDirection = 0;
        bool frozen = false;
        bool reposition = false;
        double repositionHeading = noValue, repositionCas = noValue; // magnetic
        bool snapshotRestored = false;
        bool brakes = true, takingOff = false;
        double verticalSpeed = 0, turnRate = 0, fuelFlow = 0; // commands
        double gear = 0, flap = 0, spoiler = 0; // 0 to 1; the aircraft has none that move
    } in;

    struct Options {
        double heading = 0, magneticVariation = 0; // at the start
        double rollRate = 5, rollGain = 0.2, pitchRate = 5, pitchGain = 0.5;
        double gearDrag = 0.05, flapDrag = 0.15, spoilerDrag = 0.8;
        double groundDeceleration = 8, maxAcceleration = 1.5; // kt/s
        double maxCas = 365, maxPitch = 35;
        double takeoffRollGain = 100;
    } options;

    double dt = 0.1;
    RateLimiter driftLimiter;
    bool touchdownLock = false; // no bouncing off again
    double headwind = 0;
    double previousCas = 0, previousNorth = 0, previousEast = 0, previousVerticalSpeed = 0;
    double previousTrack = 0, previousHeading = 0;
};
