#include "kest/display/instruments/attitude/deviationscales.h"

#include "kest/display/instruments/tasks/attitudetask.h"
#include "kest/display/instruments/tasks/readers.h"

#include <cmath>

constexpr float halfLength = 10, halfBreadth = 2;
constexpr float backgroundHalfLength = halfLength + DeviationPointer::width;
constexpr float marksHalfLength = halfLength + 0.25f;
constexpr float lateralY = -31 + 2 * halfBreadth * 2 / 3;
constexpr float lateralLabelX = backgroundHalfLength + 1;

// Beyond full scale the pointer is parked just past the end.
static float PointerPlace(float deviation)
{
    if (std::abs(deviation) <= 1)
        return deviation * halfLength;
    return std::copysign(halfLength + DeviationPointer::width / 2, deviation);
}

static bool IsBackCourse()
{
    try {
        return attitudeReaders.hsi.GetBackCourse();
    } catch (Bel::Client::Exception&) {
        return false;
    }
}

void DeviationScale::Layout()
{
    pointer = &DeviationPointer::OfThisMake();
    TextRenderer text = TextOn(attitudeContext, 2);
    labelWidth = text.GetTextWidth("GPS");
    labelHeight = text.GetLineHeight();
}

float DeviationScale::FrequencyOf(int source)
{
    if (source == SourceVhf1)
        return float(attitudeReaders.vhf1.GetFrequency());
    return source == SourceVhf2 ? float(attitudeReaders.vhf2.GetFrequency()) : 0;
}

void DeviationScale::WatchFrequency()
{
    isRetuned = newFlight.IsSettling(otherFlights, attitudeTask.GetPeriod());
    hasShown &= !isRetuned; // another flight hasn't lost its signal
    try {
        int source = attitudeReaders.hsi.GetActiveSource();
        if (source != savedSource) {
            hasShown = false;
            savedSource = source;
            savedFrequency = FrequencyOf(source);
        } else if (const float frequency = FrequencyOf(source); frequency != savedFrequency) {
            hasShown = false;
            isRetuned = true;
            savedFrequency = frequency;
        }
    } catch (Bel::Client::Exception&) {
        // A receiver that is silent has not been retuned.
    }
}

void ADIDevIndicator::Draw()
{
    WatchFrequency();
    backCourse = IsBackCourse();
    MatrixScope frame(attitudeContext);
    attitudeContext.Translate(0, lateralY);
    try {
        const HsiClient& hsi = attitudeReaders.hsi;
        int kind = hsi.GetLateralDevSource();
        float deviation = float(Finite(hsi.GetLateralDeviation()));
        FrequencyOf(hsi.GetActiveSource()); // throws when the receiver is lost
        if (kind != DevLocalizer && kind != DevIls)
            return;
        hasShown = !isRetuned;
        savedKind = kind;
        DrawScale();
        DrawPointer(backCourse ? -deviation : deviation);
        attitudeContext.SetColor(Color::Green);
        DrawSourceLabel(kind);
        if (backCourse)
            DrawBackCourseLabel();
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in ADIDevIndicator::Draw");
        if (!hasShown)
            return;
        DrawScale();
        attitudeContext.SetColor(Color::Red);
        DrawSourceLabel(savedKind);
        DrawFailureCross(attitudeContext, Around(halfLength, halfBreadth));
    }
}

void ADIDevIndicator::DrawScale()
{
    attitudeContext.SetColor(Color::DarkGray);
    cells::fill.Draw(attitudeContext, Around(backgroundHalfLength, halfBreadth));
    attitudeContext.SetColor(Color::White);
    cells::lateralMarks.Draw(attitudeContext, Around(-marksHalfLength, -halfBreadth)); // upside down
}

void ADIDevIndicator::DrawPointer(float deviation)
{
    MatrixScope frame(attitudeContext);
    attitudeContext.Translate(PointerPlace(deviation), 0);
    pointer->Draw(deviation);
}

// The back course of an ILS has no glideslope.
void ADIDevIndicator::DrawSourceLabel(int kind)
{
    const Cell& label = kind == DevIls && !backCourse ? cells::ilsLabel : cells::locLabel;
    label.Draw(
        attitudeContext, { lateralLabelX, lateralLabelX + labelWidth, -labelHeight / 2, labelHeight / 2 });
}

void ADIDevIndicator::DrawBackCourseLabel()
{
    float x = lateralLabelX + 6;
    cells::backCourseLabel.Draw(
        attitudeContext, { x, x + labelWidth * 4 / 3, -labelHeight / 2, labelHeight / 2 });
}

void ADIVertDevIndicator::Draw()
{
    WatchFrequency();
    if (IsBackCourse())
        return;
    MatrixScope frame(attitudeContext);
    attitudeContext.Translate(ladderHalfWidth - 0.5f - halfBreadth, 0);
    try {
        const HsiClient& hsi = attitudeReaders.hsi;
        int kind = hsi.GetVerticalDevSource();
        float deviation = float(Finite(hsi.GetVerticalDeviation()));
        FrequencyOf(hsi.GetActiveSource()); // throws when the receiver is lost
        if (kind != DevIls)
            return;
        hasShown = !isRetuned;
        DrawScale();
        DrawPointer(deviation);
        attitudeContext.SetColor(Color::Green);
        DrawSourceLabel();
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in ADIDevIndicator::Draw");
        if (!hasShown)
            return;
        DrawScale();
        attitudeContext.SetColor(Color::Red);
        DrawSourceLabel();
        DrawFailureCross(attitudeContext, Around(halfBreadth, halfLength));
    }
}

void ADIVertDevIndicator::DrawScale()
{
    attitudeContext.SetColor(Color::DarkGray);
    cells::fill.Draw(attitudeContext, Around(halfBreadth, backgroundHalfLength));
    attitudeContext.SetColor(Color::White);
    const Cell& marks = cells::verticalMarks;
    DrawTurned(attitudeContext, marks.image, { marks.bottom, marks.top, marks.right, marks.left },
        Around(halfBreadth, marksHalfLength));
}

void ADIVertDevIndicator::DrawPointer(float deviation)
{
    MatrixScope frame(attitudeContext);
    attitudeContext.Translate(0, PointerPlace(deviation));
    attitudeContext.Rotate(90);
    pointer->Draw(deviation);
}

void ADIVertDevIndicator::DrawSourceLabel()
{
    cells::glideslopeLabel.Draw(attitudeContext,
        { halfBreadth - labelWidth, halfBreadth, -backgroundHalfLength - labelHeight,
            -backgroundHalfLength });
}
