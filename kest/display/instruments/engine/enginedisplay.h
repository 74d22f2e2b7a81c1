// The column left of the airspeed tape, with the gauges for the aircraft's make and engine interface.
#pragma once

#include "kest/display/instruments/engine/bars.h"
#include "kest/display/instruments/engine/dials.h"
#include "kest/display/instruments/engine/panels.h"

class EngineDisplay : public EngineGauge {
public:
    static void SetupShared();
    static void ResetOrigin();

    void Build();
    void Layout() override { Build(); }
    void Draw() override;

private:
    void Select();

    IttBarGauge itt;
    TorqueBarGauge torque;
    ManifoldPressureDial manifold;
    RpmDial rpm;
    PercentPowerBar power;
    BusVoltagePanel buses;
    TurbineEnginePanel turbine;
    PistonEngineStrip strip;
    FuelPanel fuel;

    // In the order in which they are drawn; the last ones may be null.
    std::array<EngineGauge*, 4> selected {};
};
