// The gauges that show a bar: a turbine's temperature and torque, and a piston engine's power.
#pragma once

#include "kest/display/draw/enginescales.h"
#include "kest/display/instruments/engine/enginegauge.h"

// The turbine's temperature. Its face also serves the torque gauge, which is drawn after it.
class IttBarGauge : public EngineGauge {
public:
    void Layout() override { SelectScale(); }
    void Draw() override;

private:
    void SelectScale();
    void DrawValue(StatusValue9 celsius) const;

    enginescales::BarScale scale {};
    Sprite marks;
};

class TorqueBarGauge : public EngineGauge {
public:
    void Layout() override { }
    void Draw() override;

    static constexpr double ratedTorque = 1313; // foot-pounds at 100 percent

private:
    static void DrawValue(StatusValue9 footPounds);
};

class PercentPowerBar : public EngineGauge {
public:
    void Layout() override;
    void Draw() override;

private:
    BorderedBox box { engineColumn.context };
};
