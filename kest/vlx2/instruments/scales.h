// Ready-made scales of flight instruments. Each call draws one frame and leaves pen, width and font as it
// used them last. None clips: the caller starts a region for that.
#pragma once

#include "kest/vlx2/draw/symbols.h"
#include "kest/vlx2/text/font.h"

#include <string>

class VLXCommandList;

// A counter whose digits roll like drums
enum VLXtapeMode { vlxTapeTens, vlxTapeTwenties, vlxTapeUnits }; // the finest step that it shows
enum VLXtapeStyle { vlxZeroAsSymbol, vlxZeroShown, vlxZeroBlank, vlxColumnHidden };

struct VLXtapeColumn {
    int style = vlxZeroShown;
    int sizeClass = 0;
    double extraHeight = 0; // between its numerals
};

struct VLXtapeConfig {
    int mode = vlxTapeTens;
    VLXtapeColumn units, tens, hundreds, thousands, tenThousands;
    VLXsymbol zeroSymbol;
    double width = 0, gap = 0;
    int pen = 0; // up to 127
};

// The font given only measures the columns; the current font draws them. A blank thousands column is set to
// show its zero for good once the value has reached 999.
void VLXscale_Tape(double x, double y, VLXtapeConfig* config, double value, int font);
// Single drums, the top numeral at the position: five numerals round the digit, three with a 0 behind each,
// or ten in steps of twenty, with 40 at the top.
void VLXscale_TapeDigits(
    const VLXpoint& position, int digit, double pitch, int sizeClass, const VLXtapeConfig& config, int style);
void VLXscale_CompassDigits(
    const VLXpoint& position, int digit, double pitch, int sizeClass, int pen, double zeroX);
void VLXscale_TapeTwenties(const VLXpoint& position, double pitch, int sizeClass, int pen, double zeroX);

// A strip of numerals that moves with the value. Among digits another character may stand for the zero, with
// a pen and a width of its own.
enum VLXticksMode { vlxTicksDigits, vlxTicksTens, vlxTicksTwenties };
void VLXscale_Ticks(double x, double y, int sizeClass, VLXhorizontal horizontal, VLXvertical vertical,
    VLXticksMode mode, double spacing, double halfRange, double value, char zeroCharacter, int zeroPen,
    double zeroLineWidth);

// A negative pen, and a width that isn't above 0, keep the current one.
struct VLXscaleMark {
    int validity[2] = { 0, 255 }; // any others end the scale
    double value = 0; // degrees

    bool hasLabel = false, isLabelAlternate = false;
    int labelPen = -1;
    double labelLineWidth = 0;
    VLXpoint labelOffset;
    int labelFont = 0, labelSizeClass = 0;
    VLXhorizontal labelHorizontal = vlxLeft;
    VLXvertical labelVertical = vlxTop;
    std::string labelText;

    int pen = -1;
    double lineWidth = 0;
    const VLXCommandList* drawing = nullptr;
};

// Marks are designed for the top of the scale, and turned round the position.
void VLXscale_Compass(const VLXpoint& position, double heading, double angleFactor, bool showsLabels,
    double range, double unused, const VLXscaleMark* marks, int count);
void VLXscale_Pitch_Ladder(const VLXpoint& position, double pitch, double roll, double shiftPerDegree,
    double rollFactor, double range, const VLXscaleMark* marks, int count);
// Sky and ground
void VLXscale_LadderOutline(double x, double y, double pitch, double roll, double shiftPerDegree,
    double rollFactor, double halfSize, int lowerPen, int upperPen);

double VLXscale_AngleDiff(double a, double b); // -180 to 180
// The difference in rungs of 5 degrees, folded back where it goes over the vertical.
double VLXscale_PitchRung(double a, double b, double* rungs, int* isInverted);
double VLXscale_PitchWrap(double angle); // -90 to 90; from three turns on it stays as it is
