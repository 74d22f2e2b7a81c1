// The scales for heading and attitude.
#include "kest/vlx2/instruments/scales.h"

#include "kest/components/nav/angles.h"
#include "kest/vlx2/draw/pens.h"
#include "kest/vlx2/draw/primitives.h"
#include "kest/vlx2/objects/commandlist.h"
#include "kest/vlx2/text/text.h"

#include <cstdio>

double VLXscale_AngleDiff(double a, double b)
{
    const double difference = a - b;
    return difference > 180 ? difference - 360 : difference >= -180 ? difference : difference + 360;
}

static double Folded(double pitch) { return pitch > 90 ? 180 - pitch : pitch < -90 ? -180 - pitch : pitch; }

double VLXscale_PitchRung(double a, double b, double* rungs, int* isInverted)
{
    const double pitch = VLXscale_AngleDiff(a, b);
    *isInverted = std::abs(pitch) > 90;
    return *rungs = Folded(pitch) / 5;
}

double VLXscale_PitchWrap(double angle)
{
    return std::abs(angle) < 1080 ? Folded(VLXwithinHalfTurn(angle)) : angle;
}

static bool IsValid(const VLXscaleMark& mark, const char* scale)
{
    const bool isValid = mark.validity[0] == 0 && mark.validity[1] == 255;
    if (!isValid)
        printf("%s error: attempt to draw uninitialized data!\n", scale);
    return isValid;
}

static void SelectStroke(int pen, double lineWidth)
{
    if (lineWidth > 0)
        VLXsetLineWidthScaled(lineWidth);
    if (pen >= 0)
        VLXpenColor(pen);
}

static void DrawMark(const VLXscaleMark& mark, const VLXpoint& at, double angle, bool showsLabel)
{
    if (mark.drawing) {
        SelectStroke(mark.pen, mark.lineWidth);
        mark.drawing->DrawAngle(at, angle);
    }
    if (!showsLabel || !mark.hasLabel || mark.labelText.empty())
        return;
    SelectStroke(mark.labelPen, mark.labelLineWidth);
    VLXsetCurrentFont(mark.labelFont);
    const auto draw = mark.isLabelAlternate ? VLXtextAlternate : VLXtext;
    draw(at + VLXrotated(mark.labelOffset, angle), mark.labelSizeClass, angle, mark.labelHorizontal,
        mark.labelVertical, mark.labelText.c_str());
}

void VLXscale_Compass(const VLXpoint& position, double heading, double angleFactor, bool showsLabels,
    double range, double, const VLXscaleMark* marks, int count)
{
    for (int i = 0; i < count && IsValid(marks[i], "VLXscale_Compass"); i++) {
        const double offTop = WrapTurn(std::fmod(heading - marks[i].value, 360));
        if (std::abs(offTop) <= range / 2)
            DrawMark(marks[i], position, offTop * angleFactor, showsLabels);
    }
}

// A mark below the horizon may be given as negative or as less than 360.
static bool IsOnLadder(double mark, double lowest, double highest)
{
    if (lowest < 0 && WrapTurn(lowest) <= WrapTurn(mark) && WrapTurn(mark) <= WrapTurn(highest))
        return true;
    return lowest <= mark && mark <= highest;
}

void VLXscale_Pitch_Ladder(const VLXpoint& position, double pitch, double roll, double shiftPerDegree,
    double rollFactor, double range, const VLXscaleMark* marks, int count)
{
    const double lowest = range < 360 ? pitch - range / 2 : 0,
                 highest = range < 360 ? pitch + range / 2 : 360;
    const double turn = roll * rollFactor;
    for (int i = 0; i < count && IsValid(marks[i], "VLXscale_Pitch_Ladder"); i++) {
        const double shift = WrapTurn(pitch - marks[i].value) * shiftPerDegree;
        if (IsOnLadder(marks[i].value, lowest, highest))
            DrawMark(marks[i], position + VLXrotated({ 0, shift }, turn), turn, true);
    }
}

void VLXscale_LadderOutline(double x, double y, double pitch, double roll, double shiftPerDegree,
    double rollFactor, double halfSize, int lowerPen, int upperPen)
{
    const double horizon = pitch * shiftPerDegree;
    auto fill = [&](int pen, double farEdge) {
        auto corners = VLXcornersOf({ -halfSize, horizon, halfSize, farEdge });
        VLXrotatePoints(corners.data(), 4, roll * rollFactor, 1, 1, x, y);
        VLXpenColor(pen);
        VLXpolyFill(corners.data(), 4);
    };
    fill(upperPen, horizon - halfSize);
    fill(lowerPen, horizon + halfSize);
}
