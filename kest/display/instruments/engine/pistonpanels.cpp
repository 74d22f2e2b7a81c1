#include "kest/display/instruments/engine/panels.h"
#include "kest/display/setup/systemsetup.h"

constexpr char dashes[] = "---";

// The right ends of the strip's numbers.
constexpr float singleX = 97, leftX = 50, rightX = 150;

void PistonEngineStrip::Layout()
{
    TextRenderer text = TextOn(engineColumn.context, EngineColumn::textSize);
    float margin = text.GetTextWidth(" ") / 2;
    left = (EngineColumn::width - (text.GetTextWidth("XX XXX.X XXX") + 2 * margin)) / 2;
    SetLimits();
}

void PistonEngineStrip::SetLimits()
{
    constexpr double never = DBL_MAX, always = DBL_MIN;
    constexpr double damped = 0.020308; // for flow meters that flutter
    fuelFlow = { .yellow = never, .red = never };
    oil = { .lowRed = 24, .lowYellow = 54, .whiteBelow = 96, .highRed = 115 };
    leftFlow.gain = rightFlow.gain = 1;

    switch (systemSetup.GetModel()) {
    case Model::saratogaHp:
    case Model::saratogaTc:
    case Model::piper6x:
    case Model::piper6xt:
    case Model::mirage:
        break;
    case Model::warrior:
    case Model::archer:
        leftFlow.gain = damped;
        break;
    case Model::arrow:
        oil = { .lowRed = 25, .lowYellow = 59, .whiteBelow = 91, .highRed = 100 };
        fuelFlow.red = 21.4;
        break;
    case Model::seneca:
        oil = { .lowRed = 9, .lowYellow = 29, .whiteBelow = 81, .highRed = 100 };
        break;
    case Model::seminole:
        leftFlow.gain = rightFlow.gain = damped;
        break;
    case Model::sai160:
        oil.highRed = 98;
        fuelFlow = { .yellow = 16.1, .red = 19.1 };
        leftFlow.gain = damped;
        break;
    default: // nothing is known to be safe
        oil.lowRed = DBL_MAX;
        fuelFlow.red = always;
    }
}

void PistonEngineStrip::UpdateVisibility()
{
    auto isNormal = [this](const EngineClient& engine) {
        StatusValue9 psi = engine.GetRecord1();
        return IsValid(psi) && psi.value > oil.lowRed && psi.value < oil.highRed;
    };
    declutter.Update(isNormal(engineColumn.left) && (!engineColumn.twin || isNormal(engineColumn.right)));
}

static void DrawRow(const cells::StripRow& row)
{
    for (const Sprite& piece : row)
        DrawEngineArt(piece);
}

void PistonEngineStrip::Draw()
{
    const bool twin = engineColumn.twin;
    UpdateVisibility();
    MatrixScope scope(engineColumn.context);
    engineColumn.context.Translate(left, 1);

    DrawRow(twin ? cells::twinFuelFlowRow : cells::fuelFlowRow);
    DrawFuelFlow(engineColumn.left, leftFlow, twin ? leftX : singleX);
    if (twin)
        DrawFuelFlow(engineColumn.right, rightFlow, rightX);
    if (!declutter.IsShown())
        return;

    DrawRow(twin ? cells::twinOilPressureRow : cells::oilPressureRow);
    DrawOilPressure(engineColumn.left, twin ? leftX : singleX);
    if (twin)
        DrawOilPressure(engineColumn.right, rightX);
}

void PistonEngineStrip::DrawFuelFlow(const EngineClient& engine, SmoothingFilter& filter, float x) const
{
    const Corner readout { x, 3.5f };
    StatusValue9 measured = engine.GetRecord2();
    if (!IsValid(measured))
        return DrawEngineText(readout, dashes);
    double flow = filter.Filter(measured.value);
    Color colour = flow >= fuelFlow.red ? Color::Red : flow >= fuelFlow.yellow ? Color::Yellow : Color::White;
    DrawEngineText(readout, ShortText("%0.1f", flow), colour);
}

void PistonEngineStrip::DrawOilPressure(const EngineClient& engine, float x) const
{
    const Corner readout { x, 300 };
    StatusValue9 psi = engine.GetRecord1();
    if (!IsValid(psi))
        return DrawEngineText(readout, dashes);
    DrawEngineText(readout, ShortText("%d", int(psi.value)), OilPressureColour(psi.value));
}

Color PistonEngineStrip::OilPressureColour(double psi) const
{
    if (psi <= oil.lowRed || psi >= oil.highRed)
        return Color::Red;
    return psi > oil.lowYellow && psi < oil.whiteBelow ? Color::White : Color::Yellow;
}

constexpr double lowestVoltage = 24.5, highestVoltage = 32;

void BusVoltagePanel::Layout()
{
    box.Reset();
    context.Translate(8, 565);
    box.SetRect(43.5f, -4, 44, 33);
}

void BusVoltagePanel::UpdateVisibility()
{
    declutter.Update(IsValidWithin(engineColumn.left.GetRecordC(), lowestVoltage, highestVoltage)
        && IsValidWithin(engineColumn.left.GetBusVoltage2Record(), lowestVoltage, highestVoltage));
}

void BusVoltagePanel::Draw()
{
    UpdateVisibility();
    if (!declutter.IsShown())
        return;
    DrawBackground();
    DrawBus1();
    DrawBus2();
}

void BusVoltagePanel::DrawBackground()
{
    box.Draw();
    context.SetColor(Color::White);
    cells::busLabel.Draw(context);
}

void BusVoltagePanel::DrawBus1() { DrawVoltage(engineColumn.left.GetRecordC(), 15, Color::Yellow); }

void BusVoltagePanel::DrawBus2() { DrawVoltage(engineColumn.left.GetBusVoltage2Record(), 0, Color::Red); }

void BusVoltagePanel::DrawVoltage(StatusValue9 volts, float y, Color whenLow)
{
    bool valid = IsValid(volts);
    context.SetColor(Color::White);
    if (valid && volts.value <= lowestVoltage)
        context.SetColor(whenLow);
    else if (valid && volts.value > highestVoltage)
        context.SetColor(Color::Red);
    TextOn(context, 14, TextRenderer::Right)
        .DrawTextAt(84, y, valid ? ShortText("%2.1f", volts.value) : dashes);
}
