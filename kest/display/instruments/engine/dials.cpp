#include "kest/display/instruments/engine/dials.h"

#include "kest/display/draw/enginescales.h"
#include "kest/display/instruments/tasks/enginedisplaytask.h"
#include "kest/display/setup/systemsetup.h"

#include <algorithm>

using namespace enginescales;

static GraphicsContext& context = engineColumn.context;

constexpr Corner singleReadout { 106.37f, -7 }, leftReadout { 63, -7 }, rightReadout { 145, -7 };
constexpr char dashes[] = "--- ";

static void DrawPointing(const Sprite& part, NeedleAngle degrees)
{
    if (!degrees)
        return;
    MatrixScope scope(context);
    context.Translate(dialCentreX, dialCentreY);
    context.Rotate(-*degrees);
    DrawEngineArt(part);
}

// After both needles, which mostly lie on each other and would cover them.
static void DrawTags(NeedleAngle left, NeedleAngle right)
{
    DrawPointing(cells::leftNeedleTag, left);
    DrawPointing(cells::rightNeedleTag, right);
}

void ManifoldPressureDial::Layout()
{
    switch (systemSetup.GetModel()) {
    case Model::saratogaHp:
    case Model::piper6x:
    case Model::arrow:
    case Model::seminole:
        scale = { .face = &PA28GaugeTextureImage, .fullScale = 35, .redAbove = 45 };
        break;
    case Model::saratogaTc:
    case Model::piper6xt:
        scale = { .face = &TurboGaugeTextureImage, .fullScale = 40, .redAbove = 38 };
        break;
    case Model::seneca:
        scale = {
            .face = &TurboGaugeTextureImage, .fullScale = 40, .redAbove = 38.9f, .band = { 37.1f, 38.9f, 38 }
        };
        break;
    case Model::sai160:
        scale = { .face = &PiperTwinEngineImage, .fullScale = 35, .redAbove = 31, .yellowAbove = 29 };
        break;
    case Model::warrior:
    case Model::archer:
        scale = {};
        break;
    default:
        scale = { .face = &EngineImageImage, .fullScale = 45, .redAbove = 42 };
    }
}

void ManifoldPressureDial::Draw()
{
    if (!scale.face)
        return;
    MatrixScope scope(context);
    context.Translate(5, 178);
    DrawEngineArt(cells::ManifoldFace(*scale.face));
    DrawEngineArt(cells::manifoldLabel);
    DrawEngineArt(cells::dialReadoutPlate);

    StatusValue9 left = engineColumn.left.GetRecord0(), right = engineColumn.right.GetRecord0();
    NeedleAngle leftAngle = DrawNeedle(left);
    if (!engineColumn.twin)
        return DrawReadout(left, singleReadout);

    DrawTags(leftAngle, DrawNeedle(right));
    DrawReadout(left, leftReadout);
    DrawReadout(right, rightReadout);
}

float ManifoldPressureDial::ToAngle(float inches) const
{
    return std::clamp(ManifoldAngle(inches, scale.fullScale), lowestAngle, highestAngle);
}

NeedleAngle ManifoldPressureDial::DrawNeedle(StatusValue9 pressure) const
{
    if (!IsValid(pressure))
        return {};
    float degrees = ToAngle(float(pressure.value));
    DrawPointing(cells::needle, degrees);
    return degrees;
}

void ManifoldPressureDial::DrawReadout(StatusValue9 pressure, Corner end) const
{
    if (!IsValid(pressure))
        return DrawEngineText(end, dashes);
    float inches = scale.band.Apply(float(pressure.value));
    Color colour = inches > scale.redAbove ? Color::Red
        : inches > scale.yellowAbove       ? Color::Yellow
                                           : Color::White;
    DrawEngineText(end, ShortText("%0.1f ", inches), colour);
}

static float RoundingStep()
{
    int32_t model = systemSetup.GetModel();
    if (model == Model::sai160)
        return 20;
    bool isPistonPiper = model >= Model::saratogaHp && model <= Model::mirage;
    return systemSetup.IsCirrusModel() || isPistonPiper ? 10 : 1;
}

void RpmDial::Layout()
{
    step = RoundingStep();
    switch (systemSetup.GetModel()) {
    case Model::saratogaHp:
    case Model::piper6x:
    case Model::sai160:
        scale = { .face = &EngineImageImage, .redline = 2710 };
        break;
    case Model::saratogaTc:
    case Model::piper6xt:
    case Model::mirage:
        scale = { .face = &TurboGaugeTextureImage, .redline = 2510 };
        break;
    case Model::warrior:
    case Model::archer:
    case Model::arrow:
        scale = { .face = &PA28GaugeTextureImage, .redline = 2710 };
        break;
    case Model::seneca:
        scale = { .face = &PiperTwinEngineImage, .redline = 2650, .band = { 2560, 2640, 2600 } };
        break;
    case Model::seminole:
        scale = { .face = &PA28GaugeTextureImage, .redline = 2750, .band = { 2660, 2740, 2700 } };
        break;
    default:
        scale = {};
    }
}

void RpmDial::Draw()
{
    MatrixScope scope(context);
    context.Translate(5, 43);
    if (scale.face)
        DrawEngineArt(cells::RpmFace(*scale.face));
    DrawEngineArt(cells::rpmLabel);
    DrawEngineArt(cells::dialReadoutPlate);

    StatusValue9 left = engineColumn.left.GetRecord3(), right = engineColumn.right.GetRecord3();
    NeedleAngle leftAngle = DrawNeedle(left, leftSmoothed);
    if (!engineColumn.twin)
        return DrawReadout(left, singleReadout);

    DrawTags(leftAngle, DrawNeedle(right, rightSmoothed));
    DrawReadout(left, leftReadout);
    DrawReadout(right, rightReadout);
}

float RpmDial::RoundToStep(float rpm) const { return step * std::floor(rpm / step + 0.5f); }

float RpmDial::Smooth(float& smoothed, float rpm)
{
    constexpr float lag = 100; // milliseconds
    return smoothed += (rpm - smoothed) * engineDisplayTask.GetPeriod() / lag;
}

float RpmDial::ToAngle(float rpm) { return std::clamp(RpmAngle(rpm), lowestAngle, highestAngle); }

NeedleAngle RpmDial::DrawNeedle(StatusValue9 rpm, float& smoothed) const
{
    if (!IsValid(rpm))
        return {};
    float degrees = ToAngle(RoundToStep(Smooth(smoothed, float(rpm.value))));
    DrawPointing(cells::needle, degrees);
    return degrees;
}

void RpmDial::DrawReadout(StatusValue9 rpm, Corner end) const
{
    if (!IsValid(rpm))
        return DrawEngineText(end, dashes);
    float shown = scale.band.Apply(RoundToStep(float(rpm.value)));
    DrawEngineText(end, ShortText("%d ", int(shown)), shown >= scale.redline ? Color::Red : Color::White);
}
