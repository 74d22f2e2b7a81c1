#include "kest/display/instruments/tapes/altimeter.h"

#include "kest/display/instruments/tasks/readers.h"

#include <algorithm>
#include <cmath>

Tape altitudeTape { .range = 1200, .labelStep = 500, .divisions = 5 };

static GraphicsContext& context = altitudeTape.context;

constexpr float tipX = altitudeLineX + 5, boxLeft = altitudeLineX + 10, tipHalf = 6;
constexpr float drumScale = Tape::drumPitch / 20; // pixels for a foot

void AltimeterTapeSetup() { altitudeTape.Prepare(altimeterArea); }

void SetAltimeterRange(float visibleFeet, int labelStep, int divisions)
{
    altitudeTape.SetScale(visibleFeet, labelStep, divisions);
}

void AltimeterTape::Draw()
{
    ClipScope clip = ClipTo(context, Tape::scaleArea);
    try {
        float altitude = altitudeReaders.Altitude();
        DrawLabelsAndTicks(altitude < lowest ? lowest - 3 : altitude > highest ? highest + 3 : altitude);
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in AltimeterTape::Draw");
        DrawFailureCross(context, Tape::scaleArea);
    }
}

void AltimeterTape::DrawLabelsAndTicks(float altitude)
{
    Tape& tape = altitudeTape;
    TextRenderer text = TextOn(context, tape.style.GetMediumSize(), TextRenderer::Right);
    context.SetColor(tape.style.GetColour());
    int first = std::max(tape.LabelToward0(altitude - tape.range / 2) - tape.labelStep, int(lowest));
    int last = std::min(tape.LabelToward0(altitude + tape.range / 2), int(highest));
    for (int feet = first; feet <= last; feet += tape.labelStep) {
        float y = tape.Y(feet, altitude);
        if (feet < highest)
            tape.DrawTickGroup(
                y, altitudeLineX, altitudeLineX + 0.2f * Tape::width, altitudeLineX + 0.1f * Tape::width);
        ShortText label("%5d", feet);
        text.DrawTextAt(Tape::width, y - text.GetTextHeight(label) / 2, label);
    }
}

void AltimeterPointer::Layout()
{
    digitsRight = Tape::width - TextOn(context, altitudeTape.style.GetSmallSize()).GetTextWidth("40") - 2;
}

void AltimeterPointer::Draw()
{
    try {
        float altitude = altitudeReaders.Altitude();
        MatrixScope frame(context);
        context.Translate(0, Tape::centre);
        DrawBackground();
        if (altitude >= lowest && altitude <= highest) {
            context.SetColor(Color::White);
            DrawDrum(int(altitude) % 100, altitude);
            DrawLeadingDigits(int(altitude) / 100, int(altitude) % 100);
        } else {
            context.SetColor(Color::Yellow);
            DrawOutOfRange();
        }
        DrawFrame();
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in AltimeterPointer::Draw");
    }
}

void AltimeterPointer::DrawBackground()
{
    context.SetColor(Color::Black);
    FillFan(context, { { tipX, 0 }, { boxLeft, -tipHalf }, { boxLeft, tipHalf } });
    context.FillRect({ boxLeft, digitsRight, -Tape::narrowHalf, Tape::narrowHalf });
    context.FillRect({ digitsRight, Tape::width, -Tape::windowHalf, Tape::windowHalf });
}

void AltimeterPointer::DrawFrame()
{
    constexpr float narrow = Tape::narrowHalf, window = Tape::windowHalf, right = Tape::width;
    context.SetLineWidth(1);
    DrawOutline(context,
        { { tipX, 0 }, { boxLeft, tipHalf }, { boxLeft, narrow }, { digitsRight, narrow },
            { digitsRight, window }, { right, window }, { right, -window }, { digitsRight, -window },
            { digitsRight, -narrow }, { boxLeft, -narrow }, { boxLeft, -tipHalf } });
}

// The last two digits. The strip counts up both ways from 00: around sea level all of it is needed, elsewhere
// one half, with a second copy where it wraps.
void AltimeterPointer::DrawDrum(int rest, float altitude)
{
    constexpr float rowScale = Tape::drumPitch / cells::altitudeDrumPitch;
    bool above = altitude > 30, below = altitude < -30;
    const Cell& strip = above ? cells::altitudeDrumAboveZero
        : below               ? cells::altitudeDrumBelowZero
                              : cells::altitudeDrum;
    auto drawWith00At = [&](int feet) {
        float foot = (feet - rest) * drumScale - (cells::altitudeDrum.CentreY() - strip.bottom) * rowScale;
        strip.Draw(context,
            { (digitsRight + 8) * rowScale, (digitsRight + 29) * rowScale, foot,
                foot + strip.Height() * rowScale });
    };

    ClipScope clip = ClipTo(context, { 0, Tape::width, -Tape::windowHalf, Tape::windowHalf });
    drawWith00At(0);
    if ((above && rest > 65) || (below && rest > -35))
        drawWith00At(100);
    else if ((above && rest < 35) || (below && rest < -65))
        drawWith00At(-100);
}

// A digit that changes at the next hundred rolls with the drum during the last 20 ft.
void AltimeterPointer::DrawLeadingDigits(int hundreds, int rest)
{
    ClipScope clip = ClipTo(context, { altitudeLineX, digitsRight, -Tape::narrowHalf, Tape::narrowHalf });
    TextRenderer text = TextOn(context, altitudeTape.style.GetLargeSize());
    auto draw = [&](char digit, float x, float y) {
        const char one[] = { digit, '\0' };
        text.DrawTextAt(x, y - text.GetTextHeight(one) / 2, one);
    };
    int onward = rest < 0 ? -1 : 1;
    bool rolling = std::abs(rest) >= 80;
    ShortText present("%03d", hundreds), next("%03d", hundreds + onward);

    float x = digitsRight - text.GetTextWidth(present);
    if (rest < 0 || hundreds < 0)
        draw('-', hundreds < 0 ? x - 3.158f : x, 0);
    bool leading = true;
    for (int i = 0; i < 3; i++) {
        float y = 0;
        if (rolling && next[i] != present[i] && next[i] != '-') {
            y = -onward * (std::abs(rest) - 80) * drumScale;
            draw(next[i], x, y + onward * Tape::drumPitch);
        }
        leading = leading && (present[i] == '0' || present[i] == '-');
        if (!leading)
            draw(present[i], x, y);
        x += text.GetTextWidth(ShortText("%c", present[i]));
    }
}

void AltimeterPointer::DrawOutOfRange()
{
    constexpr float x = (Tape::width + boxLeft) / 2;
    TextRenderer text = TextOn(context, 11.5f, TextRenderer::Centred); // two lines in the box of one
    text.DrawTextAt(x, 5.3f, "Out of");
    text.DrawTextAt(x, -4.4f, "Range");
}

// Points to the altitude in six seconds. Not shown below 300 ft/min.
void AltimeterVector::Draw()
{
    try {
        float feetPerSecond = altitudeReaders.VerticalSpeed() / 60;
        if (std::abs(feetPerSecond) < 5)
            return;
        float altitude = altitudeReaders.Altitude();
        altitudeTape.DrawTrendVector(std::clamp(altitude, lowest, highest),
            std::clamp(altitude + 6 * feetPerSecond, lowest, highest), altitudeLineX + 15,
            cells::altitudeTrendBar);
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in AltimeterVector::Draw");
    }
}
