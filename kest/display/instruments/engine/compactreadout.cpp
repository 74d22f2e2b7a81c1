#include "kest/display/instruments/engine/compactreadout.h"

#include "kest/display/devices/navigation/navclients.h"
#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/shapes.h"
#include "kest/display/setup/systemsetup.h"

constexpr float margin = 4;
constexpr float valuesRight = 94, highestBaseline = 52, rowHeight = 16;

enum ReadoutRow { RpmRow, ManifoldPressureRow, FuelFlowRow, OilPressureRow };

void CompactEngineReadout::Layout()
{
    frame.Reset();
    context.Translate(hsiArea.CentreX() + 116, hsiArea.bottom + 8);
    const Cell& words = cells::engineLegend;
    legend = words.On({ margin, margin + words.Width(), margin, margin + words.Height() });
    frame.SetRect(0, 0, words.Width() + 2 * margin, words.Height() + 2 * margin);
    ApplyModelLimits();
    tachometer.Layout();
}

void CompactEngineReadout::ApplyModelLimits()
{
    bool known = systemSetup.IsCirrusModel();
    rpmLimit = known ? 2700 : 0;
    if (known)
        fuelFlowLimit = systemSetup.HasSmallEngine() ? 18 : 30;
}

void CompactEngineReadout::Draw()
{
    if (systemSetup.GetMake() != Make::cirrus || systemSetup.GetEngineDau() == EngineDau::none)
        return;
    frame.Draw();
    context.SetColor(Color::Teal);
    legend.Draw(context);

    auto show = [this](int row, StatusValue9 reading, void (CompactEngineReadout::*draw)(double)) {
        if (IsValid(reading))
            (this->*draw)(reading.value);
        else
            DrawRow(row, Color::White, "---");
    };
    const EngineClient& engine = navClients.engine;
    show(RpmRow, engine.GetRecord3(), &CompactEngineReadout::DrawRpm);
    show(ManifoldPressureRow, engine.GetRecord0(), &CompactEngineReadout::DrawManifoldPressure);
    show(FuelFlowRow, engine.GetRecord2(), &CompactEngineReadout::DrawFuelFlow);
    show(OilPressureRow, engine.GetRecord1(), &CompactEngineReadout::DrawOilPressure);
}

void CompactEngineReadout::DrawRow(int row, Color colour, const char* value)
{
    context.SetColor(colour);
    TextOn(context, 17.5f, TextRenderer::Right)
        .DrawTextAt(valuesRight, highestBaseline - row * rowHeight, value);
}

void CompactEngineReadout::DrawRpm(double rpm)
{
    int shown = int(tachometer.RoundToStep(float(rpm)));
    DrawRow(RpmRow, shown > rpmLimit ? Color::Red : Color::White, ShortText("%02d", shown));
}

void CompactEngineReadout::DrawManifoldPressure(double inches)
{
    DrawRow(ManifoldPressureRow, Color::White, ShortText("%2.1f", inches));
}

void CompactEngineReadout::DrawFuelFlow(double flow)
{
    double shown = fuelFlow.Filter(flow);
    DrawRow(FuelFlowRow, shown > fuelFlowLimit ? Color::Red : Color::White, ShortText("%0.1f", shown));
}

void CompactEngineReadout::DrawOilPressure(double pressure)
{
    int shown = int(std::floor(pressure + 0.5));
    bool dangerous = shown <= 10 || shown >= 100, normal = shown > 29 && shown < 61;
    DrawRow(OilPressureRow,
        dangerous    ? Color::Red
            : normal ? Color::White
                     : Color::Yellow,
        ShortText("%d", shown));
}
