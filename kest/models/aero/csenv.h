// The aircraft's place in the world, its weight, and the air around it.
#pragma once

#include "kest/blocks/senv.h"
#include "kest/components/nav/novalue.h"
#include "kest/main/core/csnapmodule.h"

class CSENV : public CSnapModule {
public:
    using CSnapModule::CSnapModule;

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;
    void Snap(SnapFields& fields) override;

    EnvOutput published;

private:
    void ReadOptions();
    void ReadReposition();
    void FindNearestAirport();
    void Init();
    void Step();
    void GroundElevation();
    void ApplyReposition();
    void IntegratePosition();
    void Altitude();
    void UpdateMagVar();
    void MagneticAngles();
    void PublishWeightLimits();
    void Weights();
    void WindAtAltitude();
    void Atmosphere();

    struct WeightEntry {
        bool entered = false;
        double weight = 0;
    };
    struct Inputs {
        double isaDeviation = 0;
        double qnhOffset = 0; // kPa
        bool positionFrozen = false, altitudeFrozen = false;
        WeightEntry grossWeight, zeroFuelWeight, fuelWeight;
        double runwayElevation = 0, runwayLatitude = 0, runwayLongitude = 0; // 0 for none

        bool reposition = false;
        double newLatitude = noValue, newLongitude = noValue, newAltitude = noAltitude, newCas = noValue;

        double groundSpeed = 0, mach = 0, rollRate = 0, trueTrack = 0, trueHeading = 0, verticalSpeed = 0,
               cas = 0, tas = 0;
        double airportElevation = noAltitude; // of the nearest one; noAltitude where it isn't known
    } in;

    struct Options {
        double latitude = 0, longitude = 0, elevation = 0;
        double fuelWeight = 20000, zeroFuelWeight = 60000;
        double zeroFuelWeightMin = 20000, zeroFuelWeightMax = 32000, fuelWeightMin = 0, fuelWeightMax = 5678;
    } options;

    double dt = 0.1;
    bool wasOnGround = true;
};
