// The airspeed's readout and trend vector.
#include "kest/display/instruments/tapes/airspeed.h"

#include "kest/display/instruments/models/vspeedtable.h"
#include "kest/display/instruments/tasks/airspeedtask.h"
#include "kest/display/instruments/tasks/readers.h"

#include <algorithm>
#include <cmath>

Tape airspeedTape { .range = 88, .labelStep = 20, .divisions = 4 };

static GraphicsContext& context = airspeedTape.context;

constexpr float tipLength = 10, tipHalf = 8;

void PrepareAirspeedContext() { airspeedTape.Prepare(airspeedArea); }

void SetAirspeedScale(float visibleKnots, int labelStep, int divisions)
{
    airspeedTape.SetScale(visibleKnots, labelStep, divisions);
}

// Armed when the red band has left the tape, or when the aircraft slows down again near the stall.
bool AirspeedWidget::UpdateLowSpeedAwareness(float speed)
{
    if (newFlight.IsSettling(otherFlights, airspeedTask.GetPeriod()))
        awareness = { .armed = isFlying };
    else if (speed <= lowest)
        awareness = {};
    double stall = VSpeedTable::Get(VSpeedTable::stallLanding);
    awareness.reachedStallSpeed |= speed >= stall;
    awareness.peak = std::max(awareness.peak, speed);
    bool slowingDown = awareness.reachedStallSpeed && speed <= VSpeedTable::Get(VSpeedTable::stallClean) + 10
        && awareness.peak - speed >= 5;
    awareness.armed |= speed > stall + airspeedTape.range / 2 || slowingDown;
    return awareness.armed;
}

void AirspeedPointer::Layout()
{
    float digitWidth = std::trunc(TextOn(context, airspeedTape.style.GetLargeSize()).GetTextWidth("0"));
    digitsRight = lineX - 8 - 15 - digitWidth;
    windowRight = digitsRight + 1.7f * digitWidth;
    onesX = std::trunc((digitsRight + windowRight) / 2);
}

void AirspeedPointer::Draw()
{
    try {
        float speed = Finite(airspeedReaders.adc.GetIndicatedAirspeed());
        bool armed = UpdateLowSpeedAwareness(speed);
        if (speed > highest)
            return;
        MatrixScope frame(context);
        context.Translate(0, Tape::centre);
        DrawBackground();
        if (!InRange(speed)) {
            context.SetColor(Color::Yellow);
            cells::airspeedBelowRange.Draw(
                context, { 0, windowRight + tipLength, -Tape::windowHalf - 2, Tape::windowHalf + 2 });
            return;
        }
        bool tooSlow = armed && speed < VSpeedTable::Get(VSpeedTable::stallLanding);
        bool tooFast = speed > VSpeedTable::Get(VSpeedTable::neverExceed);
        context.SetColor(tooSlow || tooFast ? Color::Red : Color::White);
        DrawOnesDrum(std::fmod(speed, 10.0f));
        DrawLeadingDigits(speed);
        DrawFrame();
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in AirspeedPointer::Draw");
        DrawFailure();
    }
}

void AirspeedPointer::DrawBackground()
{
    context.SetColor(Color::Black);
    context.FillRect({ 0, digitsRight, -Tape::narrowHalf, Tape::narrowHalf });
    context.FillRect({ digitsRight, windowRight, -Tape::windowHalf, Tape::windowHalf });
    FillFan(context, { { windowRight + tipLength, 0 }, { windowRight, -tipHalf }, { windowRight, tipHalf } });
}

void AirspeedPointer::DrawFrame()
{
    constexpr float narrow = Tape::narrowHalf, window = Tape::windowHalf;
    context.SetColor(Color::White);
    DrawOutline(context,
        { { 0, narrow }, { digitsRight, narrow }, { digitsRight, window }, { windowRight, window },
            { windowRight, tipHalf }, { windowRight + tipLength, 0 }, { windowRight, -tipHalf },
            { windowRight, -window }, { digitsRight, -window }, { digitsRight, -narrow }, { 0, -narrow } });
}

void AirspeedPointer::DrawOnesDrum(float ones)
{
    ClipScope clip = ClipTo(context, { digitsRight, windowRight, -Tape::windowHalf, Tape::windowHalf });
    TextRenderer text = TextOn(context, airspeedTape.style.GetLargeSize(), TextRenderer::Centred);
    float pitch = 1.2f * text.GetLineHeight();
    for (int digit = int(ones) - 1; digit <= int(ones) + 2; digit++)
        text.DrawTextAt(onesX, (digit - ones) * pitch, ShortText("%d", (digit + 10) % 10));
}

// The leading digits stand still until the ones go from 9 to 0; the next tens wait above from 8 on.
void AirspeedPointer::DrawLeadingDigits(float speed)
{
    ClipScope clip = ClipTo(context, { 0, digitsRight, -Tape::narrowHalf, Tape::narrowHalf });
    int tens = int(speed) / 10, ones = int(speed) % 10;
    float shift = (std::trunc(speed) - speed) * Tape::drumPitch;
    DrawTens(tens, 0, ones == 9 ? shift : 0);
    if (ones == 0)
        DrawTens(tens - 1, -1, shift);
    if (ones >= 8)
        DrawTens(tens + 1, 10 - ones, shift);
}

// The hundreds digit rolls only when it changes.
void AirspeedPointer::DrawTens(int tens, int slot, float shift)
{
    TextRenderer text = TextOn(context, airspeedTape.style.GetLargeSize());
    float x = digitsRight;
    auto drawToTheLeft = [&](int digit, float y) {
        ShortText character("%d", digit);
        x -= text.GetTextWidth(character) + 1;
        text.DrawTextAt(x, y - text.GetLineHeight() / 2 + 1, character);
    };
    int digit = tens % 10;
    float y = slot * Tape::drumPitch + shift;
    drawToTheLeft(digit, y);
    if (tens < 10)
        return;
    if (slot == 0)
        drawToTheLeft(tens / 10, digit == 9 ? y : 0);
    else if ((slot == -1 && digit == 9) || (slot == 1 && digit == 0))
        drawToTheLeft(tens / 10, y);
}

// Points to the speed in six seconds. Not shown below 1 kt/s.
void AirspeedVector::Draw()
{
    try {
        float trend = Finite(airspeedReaders.adc.GetAirspeedTrend());
        float speed = airspeedReaders.adc.GetIndicatedAirspeed();
        if (std::abs(trend) >= 1 && InRange(speed)) {
            float expected = std::clamp(speed + 6 * trend, 0.0f, 450.0f);
            airspeedTape.DrawTrendVector(speed, expected, lineX - 15, cells::airspeedTrendBar);
        }
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in AirspeedVector::Draw");
        DrawFailure();
    }
}
