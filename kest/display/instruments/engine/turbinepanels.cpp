#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/display/instruments/engine/bars.h"
#include "kest/display/instruments/engine/panels.h"
#include "kest/display/setup/systemsetup.h"

static const EngineClient& engine = engineColumn.left;

constexpr char dashes[] = "---";
constexpr double ratedPropellerSpeed = 2000; // revolutions a minute at 100 percent
constexpr double lowestNormalOil = 101, highestNormalOil = 134;

void TurbineEnginePanel::Layout() { channel = DatabusDriver::Instance().IsCopilotChassis() ? 2 : 1; }

void TurbineEnginePanel::Draw()
{
    UpdateOilLimit();
    UpdateVisibility();
    if (engine.IsCalibrationMode())
        return DrawTorqueCalibration();
    if (!declutter.IsShown())
        return;
    DrawBackground();
    DrawOilPressure();
    DrawGasGenerator();
    DrawPropSpeed();
}

// An engine under load needs more oil pressure. It counts as loaded when the torque's sensor has failed.
void TurbineEnginePanel::UpdateOilLimit()
{
    StatusValue9 torque = engine.GetTorqueRecord();
    bool failed = torque.status != StatusValid && torque.status != StatusNoData;
    lowOilLimit = failed || torque.value >= 1100 / TorqueBarGauge::ratedTorque * 100 ? 85 : 60;
}

void TurbineEnginePanel::UpdateVisibility()
{
    StatusValue9 propeller = engine.GetPropellerSpeedRecord();
    declutter.Update(IsValidWithin(engine.GetRecordB(), 0, 101.5) && IsValid(propeller)
        && propeller.value * ratedPropellerSpeed / 100 <= 2040
        && IsValidWithin(engine.GetRecord1(), lowestNormalOil, highestNormalOil));
}

void TurbineEnginePanel::DrawOilPressure() const
{
    constexpr Corner readout { 85, 254 };
    StatusValue9 oil = engine.GetRecord1();
    if (!IsValid(oil))
        return DrawEngineText(readout, dashes);

    Color colour = Color::Yellow;
    if (IsValidWithin(oil, lowestNormalOil, highestNormalOil))
        colour = Color::White;
    else if (oil.value <= lowOilLimit || IsValidWithin(oil, 200, 250))
        colour = Color::Red;
    DrawEngineText(readout, ShortText("%d", int(oil.value)), colour);
}

void TurbineEnginePanel::DrawGasGenerator()
{
    constexpr Corner readout { 105, 268 };
    StatusValue9 speed = engine.GetRecordB(), air = engine.GetAirTempRecord();
    if (!IsValid(speed))
        return DrawEngineText(readout, dashes);

    double limit = 101.6;
    if (IsValidWithin(air, -56.5, -48))
        limit -= (-air.value - 48) * 0.29;
    double shown = std::floor(speed.value * 10 + 0.5) / 10;
    DrawEngineText(readout, ShortText("%.1f", shown), shown >= limit ? Color::Red : Color::White);
}

void TurbineEnginePanel::DrawPropSpeed()
{
    constexpr Corner readout { 85, 282 };
    StatusValue9 percent = engine.GetPropellerSpeedRecord();
    if (!IsValid(percent))
        return DrawEngineText(readout, dashes);

    int rpm = int(percent.value * ratedPropellerSpeed / 100);
    int shown = rpm >= 1960 && rpm <= 2039 ? int(ratedPropellerSpeed) : RoundToTens(rpm);
    DrawEngineText(readout, ShortText("%d", shown), shown > ratedPropellerSpeed ? Color::Red : Color::White);
}

void TurbineEnginePanel::DrawTorqueCalibration() const
{
    GraphicsContext& context = engineColumn.context;
    context.SetColor(Color::Black);
    context.FillRect({ 0, 250, 250, 330 });

    const char *low = "Low Status :        -------", *high = "High Status:        -------";
    if (engine.IsStatusWordBValid()) {
        low = engine.IsLowCalibrated(channel) ? "Low Status :     Calibrated" : "Low Status :  Uncalibrated";
        high = engine.IsHighCalibrated(channel) ? "High Status:     Calibrated"
                                                : "High Status:   Uncalibrated";
    }
    bool ready = engine.GetTorqueRecord().status != StatusFailed;

    context.SetColor(Color::White);
    TextRenderer text = TextOn(context, 15);
    text.DrawTextAt(2, 300, " DAU Torque Calibration");
    text.DrawTextAt(
        2, 285, ShortText(ready ? "DAU CH %d:          Ready" : "DAU CH %d:      Not Ready", channel));
    text.DrawTextAt(2, 270, low);
    text.DrawTextAt(2, 255, high);
}

void FuelPanel::Layout()
{
    constexpr Unit pounds { .factor = 1, .step = 5, .lowTotal = 100, .label = cells::fuelInPounds };
    constexpr Unit kilograms {
        .factor = 0.45359702, .step = 2, .lowTotal = 45, .label = cells::fuelInKilograms
    };
    unit = systemSetup.GetFuelUnit() == FuelUnit::kilograms ? kilograms : pounds;
}

void FuelPanel::DrawBackground() const
{
    DrawEngineArt(cells::fuelPlate);
    DrawEngineArt(unit.label);
}

void FuelPanel::Draw()
{
    constexpr Corner flowReadout { 97, 35 }, totalReadout { 97, 9 };
    DrawBackground();

    StatusValue9 flow = engine.GetRecord2();
    DrawEngineText(flowReadout, IsValid(flow) ? ShortText("%d", int(flow.value * unit.factor)) : dashes);

    int total = 0;
    for (StatusValue9 tank : { engineColumn.leftTank.GetRecordA(), engineColumn.rightTank.GetRecordA() }) {
        if (!IsValid(tank))
            return DrawEngineText(totalReadout, dashes);
        total += int(tank.value * unit.factor) / unit.step * unit.step;
    }
    DrawEngineText(totalReadout, ShortText("%d", total), total <= unit.lowTotal ? Color::Red : Color::White);
}
