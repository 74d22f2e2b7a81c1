// The airspeed's scale, its coloured bands and the V-speeds beside it.
#include "kest/display/instruments/engine/bars.h"
#include "kest/display/instruments/models/vspeedtable.h"
#include "kest/display/instruments/tapes/airspeed.h"
#include "kest/display/instruments/tasks/readers.h"
#include "kest/display/setup/systemsetup.h"

#include <algorithm>
#include <cmath>

using V = VSpeedTable;

static GraphicsContext& context = airspeedTape.context;

static float Speed(V::Index index) { return float(V::Get(index)); }

void AirspeedTape::Draw()
{
    constexpr float roomForNames = 40;
    ClipScope clip = ClipTo(context, { 0, Tape::width + roomForNames, Tape::bottom, Tape::top });
    try {
        speed = Finite(airspeedReaders.adc.GetIndicatedAirspeed());
        if (speed > highest) {
            DrawFailure();
            return;
        }
        if (speed < lowest)
            speed = lowest - 3;
        DrawBands();
        DrawLabelsAndTicks();
        DrawMarks();
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in AirspeedTape::Draw");
        DrawFailure();
    }
}

void AirspeedTape::DrawFailure() { DrawFailureCross(context, Tape::scaleArea); }

void AirspeedTape::DrawBands()
{
    constexpr Color green { 0, 0.83f, 0.02f };
    auto band = [&](Color colour, float from, float to, float right = bandRight) {
        if (from == to)
            return;
        context.SetColor(colour);
        context.FillRect({ lineX, right, Y(from), Y(to) });
        for (float end : { from, to }) // smooth lines let the ends glide between the pixels
            context.DrawLine(lineX + 1, Y(end), right, Y(end));
    };
    if (UpdateLowSpeedAwareness(speed))
        band(Color::Red, lowest, Speed(V::stallLanding));
    band(green, Speed(V::stallClean), Speed(V::normalOperating));
    band(Color::White, Speed(V::stallLanding), Speed(V::flapsExtended), whiteBandRight);
    band(Color::Yellow, Speed(V::normalOperating), Speed(V::neverExceed));
    band(Color::Red, Speed(V::neverExceed), highest);
}

void AirspeedTape::DrawLabelsAndTicks()
{
    Tape& tape = airspeedTape;
    TextRenderer text = TextOn(context, tape.style.GetMediumSize(), TextRenderer::Right);
    context.SetColor(tape.style.GetColour());
    int first = std::max(tape.LabelToward0(speed - tape.range / 2), int(lowest));
    int last = std::min(tape.LabelToward0(speed + tape.range / 2), int(highest));
    for (int knots = first; knots <= last; knots += tape.labelStep) {
        if (knots < highest)
            tape.DrawTickGroup(Y(knots), lineX, labelTickX, shortTickX);
        ShortText label("%d", knots);
        text.DrawTextAt(labelTickX - 4, Y(knots) - text.GetTextHeight(label) / 2, label);
    }
    for (float end : { lowest, highest })
        context.DrawLine(labelTickX, Y(end), lineX, Y(end));
}

void AirspeedTape::DrawMarks()
{
    constexpr float right = lineX + 14;
    if (Speed(V::triangle) != 0) {
        float y = Y(Speed(V::triangle));
        auto triangle = { Corner { labelTickX + 13, y }, { right, y - 8 }, { right, y + 8 } };
        context.SetColor(Color::White);
        FillFan(context, triangle);
        context.SetColor(Color::Black);
        DrawOutline(context, triangle);
    }
    auto bar = [&](Color colour, float knots) {
        context.SetColor(colour);
        if (knots != 0)
            context.FillRect({ labelTickX - 5, right, Y(knots) - 3, Y(knots) + 3 });
    };
    bar(Color::Red, Speed(V::minimumControl));
    bar(Color::Blue, Speed(V::bestRateOneEngine));

    if (systemSetup.GetVSpeedsShown() == optionOff)
        return;
    UpdateEngineState();
    if (running) {
        DrawClimbSpeeds();
    } else if (systemSetup.HasTwoEngines()) {
        DrawSpeedName(Speed(V::minimumControl), "", "mca");
        DrawSpeedName(Speed(V::bestRateOneEngine), "", "yse");
    } else {
        DrawGlideSpeed();
    }
}

// With a hysteresis: between the two limits an engine counts as what it was.
static bool IsRunning(bool wasRunning, uint8_t status, double power, double stopsBelow, double runsAbove)
{
    if (status != StatusValid || power < stopsBelow)
        return false;
    return wasRunning || power > runsAbove;
}

static bool IsPistonRunning(bool wasRunning, const EngineClient& engine)
{
    StatusValue9 rpm = engine.GetRecord3();
    return IsRunning(wasRunning, rpm.status, std::floor(rpm.value + 0.5), 2000, 2200);
}

static bool IsTurbineRunning(bool wasRunning, const EngineClient& engine)
{
    StatusValue9 percent = engine.GetTorqueRecord();
    double torque = std::floor(percent.value * TorqueBarGauge::ratedTorque / 100 / 10 + 0.5) * 10;
    return IsRunning(wasRunning, percent.status, torque, 200, 300);
}

void AirspeedTape::UpdateEngineState()
{
    if (systemSetup.GetModel() == Model::meridian)
        running = IsTurbineRunning(running, airspeedReaders.engine);
    else
        running = IsPistonRunning(running, airspeedReaders.engine);
    if (running && systemSetup.HasTwoEngines())
        running = rightRunning = IsPistonRunning(rightRunning, airspeedReaders.rightEngine);
}

void AirspeedTape::DrawClimbSpeeds()
{
    StatusValue9 densityAltitude = airspeedReaders.adc.GetAltitudeRecord();
    bool moving = systemSetup.IsCirrus();
    float feet = moving && densityAltitude.status == StatusValid ? float(densityAltitude.value) : 0;
    float vx = Speed(V::bestAngle) + Speed(V::bestAngleGain) * feet;
    float vy = Speed(V::bestRate) - Speed(V::bestRateLoss) * feet;
    DrawSpeedLine(vx);
    DrawSpeedName(vx, "V", "x");
    DrawSpeedLine(vy);
    DrawSpeedName(vy, "V", "y");
}

void AirspeedTape::DrawGlideSpeed()
{
    float fastest = Speed(V::bestGlide), slowest = Speed(V::slowestGlide);
    DrawSpeedLine(fastest);
    if (fastest == 0 || slowest == 0 || std::abs(fastest - slowest) < 3) {
        DrawSpeedName(fastest, "V", "g");
        return;
    }
    constexpr float x = (lineX + bandRight) / 2;
    float middle = (slowest + fastest) / 2;
    DrawSpeedLine(slowest);
    context.SetLineWidth(2);
    context.DrawLine(x, Y(slowest), x, Y(fastest));
    context.DrawLine(x + 2, Y(middle), bandRight + 2, Y(middle));
    context.SetLineWidth(1);
    DrawSpeedName(middle, "V", "g");
}

// A speed that the model does not have is 0, and so off the scale.
void AirspeedTape::DrawSpeedLine(float knots)
{
    if (!InRange(knots))
        return;
    context.SetColor(Color::Black);
    context.SetLineWidth(3);
    context.DrawLine(lineX, Y(knots), bandRight, Y(knots));
    context.SetLineWidth(1);
}

void AirspeedTape::DrawSpeedName(float knots, const char* letter, const char* subscript)
{
    if (!InRange(knots))
        return;
    context.SetColor(Color::White);
    TextRenderer text = TextOn(context, 14);
    text.Translate(bandRight + 1, Y(knots) - text.GetTextHeight("V") / 2);
    text.DrawText(letter);
    text.Translate(text.GetTextWidth(letter), 0);
    text.GetFont().SetSize(12);
    text.DrawText(subscript);
}
