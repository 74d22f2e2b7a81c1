#include "kest/display/instruments/engine/bars.h"

#include "kest/generic/include/toint32.h"

#include <algorithm>

static GraphicsContext& context = engineColumn.context;

constexpr char dashes[] = "---";

static void DrawBar(const Cell& bar, Edges place, float top)
{
    place.top = std::trunc(top);
    DrawEngineArt(bar.On(place));
}

void IttBarGauge::SelectScale()
{
    scale = engineColumn.starting ? enginescales::ittStart : enginescales::ittNormal;
    marks = engineColumn.starting ? cells::ittStartMarks : cells::ittNormalMarks;
}

void IttBarGauge::Draw()
{
    MatrixScope scope(context);
    context.Translate(cells::ittGaugeOffset, 0);
    DrawEngineArt(cells::turbineFace);
    SelectScale();
    DrawEngineArt(marks);
    DrawValue(engineColumn.left.GetTurbineTempRecord());
}

void IttBarGauge::DrawValue(StatusValue9 celsius) const
{
    constexpr Corner readout { 132, 84 };
    if (!IsValidWithin(celsius, -55, 1320))
        return DrawEngineText(readout, dashes);

    float shown = 5 * float(std::ceil(celsius.value / 5 - 0.5));
    bool isRed = shown >= scale.red, isYellow = shown >= enginescales::ittYellow;
    float onScale = shown > scale.top ? scale.top + 10 : std::max(shown, scale.bottom);
    DrawBar(isRed      ? cells::redBar
            : isYellow ? cells::yellowBar
                       : cells::whiteBar,
        cells::ittBarPlace, scale.HeightOf(onScale));
    DrawEngineText(readout, ShortText("%d", int(shown)),
        isRed          ? Color::Red
            : isYellow ? Color::Yellow
                       : Color::White);
}

void TorqueBarGauge::Draw()
{
    StatusValue9 percent = engineColumn.left.GetTorqueRecord();
    DrawValue({ percent.value * ratedTorque / 100, percent.status });
}

// The mechanic who calibrates the data unit sees every foot-pound, also before the unit calls it valid.
void TorqueBarGauge::DrawValue(StatusValue9 footPounds)
{
    constexpr Corner readout { 65, 84 };
    constexpr enginescales::BarScale scale = enginescales::torque;
    bool calibrating = engineColumn.left.IsCalibrationMode();
    if (!calibrating && !IsValid(footPounds))
        return DrawEngineText(readout, dashes);
    int shown = ToInt32(std::floor(footPounds.value + 0.5));
    if (!calibrating)
        shown = RoundToTens(int(footPounds.value));
    if (shown < scale.bottom || shown > scale.top)
        return DrawEngineText(readout, dashes);

    bool isRed = shown > scale.red;
    DrawBar(isRed ? cells::redBar : cells::whiteBar, cells::torqueBarPlace, scale.HeightOf(shown));
    DrawEngineText(readout, ShortText("%d", shown), isRed ? Color::Red : Color::White);
}

constexpr Corner powerOrigin { cells::percentPowerFace.screen.left, cells::percentPowerFace.screen.bottom };

void PercentPowerBar::Layout()
{
    box.SetRect(powerOrigin.x - 11, powerOrigin.y + 172, 63, EngineColumn::textSize + 4);
}

void PercentPowerBar::Draw()
{
    constexpr Corner readout { powerOrigin.x + 48, powerOrigin.y + 176 };
    constexpr double full = 100;
    DrawEngineArt(cells::percentPowerFace);
    box.Draw();

    StatusValue9 power = engineColumn.left.GetPercentPowerRecord();
    if (!IsValid(power))
        return DrawEngineText(readout, "---%");

    Sprite fill = cells::percentPowerFill;
    fill.screen.top
        = fill.screen.bottom + float(std::clamp(+power.value, 0.0, full) / full) * fill.screen.Height();
    context.SetColor(Color::Green);
    fill.Draw(context);
    DrawEngineText(readout, ShortText("%d%%", int(std::floor(power.value + 0.5))));
}
