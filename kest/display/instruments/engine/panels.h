// The rows of numbers beside the engine's gauges. What has long been normal goes away, until it no longer is.
#pragma once

#include "kest/display/common/maths.h"
#include "kest/display/instruments/engine/enginegauge.h"

class Declutter {
public:
    explicit Declutter(int normalFrames) { counter.threshold = normalFrames; }

    void Update(bool normal) { shown = !counter.Update(normal && !engineColumn.starting); }
    bool IsShown() const { return shown; }

private:
    PersistenceCounter counter;
    bool shown = true;
};

class EnginePanel : public EngineGauge {
protected:
    explicit EnginePanel(int normalFrames)
        : declutter(normalFrames)
    {
    }

    virtual void DrawBackground() = 0;
    virtual void UpdateVisibility() = 0;

    Declutter declutter;
};

// Propeller speed, gas generator speed and oil pressure; or, while the data unit asks for it, the page of its
// torque calibration.
class TurbineEnginePanel : public EnginePanel {
public:
    TurbineEnginePanel()
        : EnginePanel(100)
    {
    }

    void Layout() override;
    void Draw() override;

private:
    void DrawBackground() override { DrawEngineArt(cells::turbinePanel); }
    void UpdateVisibility() override;
    void UpdateOilLimit();
    void DrawOilPressure() const;
    static void DrawGasGenerator();
    static void DrawPropSpeed();
    void DrawTorqueCalibration() const;

    int channel = 1; // of the data unit
    double lowOilLimit = 85;
};

// A turbine's fuel flow, and the fuel in both tanks.
class FuelPanel : public EngineGauge {
public:
    void Layout() override;
    void Draw() override;

private:
    void DrawBackground() const;

    struct Unit {
        double factor; // from pounds
        int step, lowTotal;
        Sprite label;
    } unit {};
};

// Fuel flow below the dials, oil pressure above them.
class PistonEngineStrip : public EngineGauge {
public:
    void Layout() override;
    void Draw() override;

private:
    void SetLimits();
    void UpdateVisibility();
    void DrawFuelFlow(const EngineClient& engine, SmoothingFilter& filter, float x) const;
    void DrawOilPressure(const EngineClient& engine, float x) const;
    Color OilPressureColour(double psi) const;

    float left = 0;
    struct {
        double lowRed, lowYellow, whiteBelow, highRed;
    } oil {};
    struct {
        double yellow, red;
    } fuelFlow {};
    SmoothingFilter leftFlow { 1 }, rightFlow { 1 };
    Declutter declutter { 3600 };
};

// At the screen's upper left corner.
class BusVoltagePanel : public EnginePanel {
public:
    BusVoltagePanel()
        : EnginePanel(300)
    {
    }

    void Layout() override;
    void Draw() override;

private:
    void DrawBackground() override;
    void UpdateVisibility() override;
    void DrawBus1();
    void DrawBus2();
    void DrawVoltage(StatusValue9 volts, float y, Color whenLow);

    GraphicsContext context;
    BorderedBox box { context };
};
