// The texture atlas: where each picture lies in the images. The widgets draw from these cells;
// tools/displayart paints the images to fit. Pictures stand upright where no comment says otherwise.
#pragma once

#include "kest/display/draw/images.h"
#include "kest/display/draw/widget.h"

// Left and right are columns, bottom and top are rows.
struct Cell : Edges {
    const TextureImage* image;

    constexpr Cell(const TextureImage& image, float left, float right, float bottom, float top)
        : Edges { left, right, bottom, top }
        , image(&image)
    {
    }

    constexpr Cell Columns(float from, float to) const { return { *image, from, to, bottom, top }; }
    constexpr Cell Rows(float from, float to) const { return { *image, left, right, from, to }; }
    constexpr Sprite On(const Edges& screen) const { return { *this, screen, image }; }
    void Draw(GraphicsContext& context, const Edges& screen) const { On(screen).Draw(context); }
};

struct Texel {
    float u, v;
};

// A piece of a ring, between two radii.
struct Sector {
    const TextureImage* image;
    Texel startOuter, startInner, endOuter, endInner;
};

namespace cells {

// Attitude

inline constexpr float rungHalfWidth = 8; // degrees of pitch, without the numerals
struct Rung {
    int pitch;
    Cell cell;
};
inline constexpr Rung rungs[] = {
    { -70, { AdiImage, 2, 145, 1, 12 } },
    { -50, { AdiImage, 2, 145, 15, 26 } },
    { -30, { AdiImage, 2, 145, 29, 40 } },
    { -20, { AdiImage, 2, 145, 43, 54 } },
    { -10, { AdiImage, 2, 145, 57, 68 } },
    { 10, { AdiImage, 2, 145, 71, 82 } },
    { 20, { AdiImage, 2, 145, 85, 96 } },
    { 30, { AdiImage, 2, 145, 99, 110 } },
    { 40, { AdiImage, 2, 145, 113, 124 } },
    { 50, { AdiImage, 2, 145, 127, 138 } },
    { 70, { AdiImage, 2, 145, 141, 152 } },
};
inline constexpr Cell blankRung { AdiImage, 2, 145, 0, 0 };
inline constexpr Cell fiveDegreeRung { AdiImage, 179, 227, 110, 142 };
inline constexpr Cell chevron { AdiImage, 147, 192, 3, 92 }; // turned: its point at the last column
inline constexpr Cell zenithMark { AdiImage, 158, 177, 115, 134 };
// Turned: top at the last column, left at the last row.
inline constexpr Cell zenithNumber { AdiImage, 162, 173, 136, 155 };
inline constexpr Cell fill { AdiImage, 147, 156, 95, 143 }; // solid, for any shape
inline constexpr Cell lateralMarks { AdiImage, 106, 254, 159, 174 }; // upside down
inline constexpr Cell verticalMarks = lateralMarks.Rows(159, 175);
inline constexpr Cell edgePointer { AdiImage, 82, 96, 156, 174 }; // upside down
inline constexpr Cell edgePointerBorder = edgePointer.Rows(156, 171);
inline constexpr Cell centredPointer { AdiImage, 232, 255, 114, 137 }; // upside down
inline constexpr Cell locLabel { AdiImage, 177, 203, 147, 158 };
inline constexpr Cell ilsLabel { AdiImage, 207, 228, 147, 158 };
inline constexpr Cell glideslopeLabel = ilsLabel.Rows(148, 158);
inline constexpr Cell backCourseLabel { AdiImage, 30, 64, 158, 167.5f };
// Half of the symbol, turned: top at the last column, the aircraft's middle at the last row.
inline constexpr Cell wingSymbol { AdiImage, 225, 255, 1, 78.5f };
inline constexpr Cell wingSymbolRim { AdiImage, 194, 224, 1, 78.5f };
inline constexpr Cell wingBarInlay { AdiImage, 228, 232, 80, 119 };
inline constexpr Cell wingCentreInlay { AdiImage, 242, 250, 86, 94 };
inline constexpr Cell sky { RgbImage, 3, 40, 2, 253 };
inline constexpr Cell ground { RgbImage, 45, 82, 2, 253 };
// Their colours at the horizon and at the far end, where plain areas go on with them.
inline constexpr Color lightSky { 1 / 255.0f, 165 / 255.0f, 254 / 255.0f }, lightGround = Color::Orange;
inline constexpr Color deepSky { 0, 27 / 255.0f, 207 / 255.0f }, deepGround = Color::Brown;

// Tapes and vertical speed

inline constexpr Cell altitudeDrum { TopHalfImage, 137, 158, 70, 236 }; // 80 to 00 to 80
inline constexpr Cell altitudeDrumBelowZero = altitudeDrum.Rows(70, 161);
inline constexpr Cell altitudeDrumAboveZero = altitudeDrum.Rows(145, 236);
inline constexpr float altitudeDrumPitch = 19; // rows for 20 ft
inline constexpr Cell airspeedTrendBar { TopHalfImage, 87, 96, 28, 187 };
inline constexpr Cell altitudeTrendBar = airspeedTrendBar.Columns(87, 95);
inline constexpr Cell trendHead { TopHalfImage, 84, 99, 187, 211 };
inline constexpr Cell vsiNeedle { TopHalfImage, 106, 160, 20, 32 };
inline constexpr Cell airspeedBelowRange { TopHalfImage, 193, 253, 203, 255 };

// Turned: columns run along the scale, the last row and the notch are at the right.
struct Bug {
    Cell fill, darkFill, outline;
};
inline constexpr Bug altitudeBug { { WidgetsImage, 145, 179, 42, 59 }, { WidgetsImage, 145, 179, 62, 79 },
    { WidgetsImage, 145, 179, 81, 103 } };
inline constexpr Bug vsiBug { { WidgetsImage, 142.5f, 178.5f, 40, 58 },
    { WidgetsImage, 142.5f, 178.5f, 60, 78 }, { WidgetsImage, 142.5f, 178.5f, 80, 98 } };

// Navigation display

inline constexpr Cell aircraft { WidgetsImage, 0, 38, 0, 27 };
inline constexpr Cell groundTrack { WidgetsImage, 40, 52, 0, 125 };
inline constexpr Cell headingBox { WidgetsImage, 54, 95, 0, 30 };
inline constexpr Cell coupledHeadingBug { WidgetsImage, 0, 28, 29, 40 }; // at an arc's end only half is drawn
inline constexpr Cell plainHeadingBug { WidgetsImage, 122, 150, 1, 12 };
inline constexpr Cell courseHead { WidgetsImage, 1, 17, 51, 74 };
inline constexpr Cell courseLine { WidgetsImage, 20, 24, 42, 74 }; // also the deviation bar
inline constexpr Cell courseTail { WidgetsImage, 26, 30, 52, 74 };
inline constexpr Cell toFrom { WidgetsImage, 1, 23, 76, 94 };
inline constexpr Cell bearingHead = toFrom;
inline constexpr Cell bearingTail { WidgetsImage, 25, 35, 76, 94 };
inline constexpr Cell bearingShaft { WidgetsImage, 1, 11, 96, 133 };
inline constexpr Cell airport { WidgetsImage, 54, 84, 32, 63 };
inline constexpr Cell deviationDot { WidgetsImage, 58, 80, 37, 58 }; // the airport's ring
inline constexpr Cell vor { WidgetsImage, 86, 116, 34, 61 };
inline constexpr Cell ndb { WidgetsImage, 55, 83, 64, 93 };
inline constexpr Cell waypoint { WidgetsImage, 86, 116, 93, 122 };
inline constexpr Cell windArrow { WidgetsImage, 98, 118, 1, 9 }; // turned: its head at the last column
inline constexpr Cell rateMarksFullRose { WidgetsImage, 88, 148, 214, 242 }; // of the left side
inline constexpr Cell rateMarksArc { WidgetsImage, 159, 216, 217, 243 };
inline constexpr Sector turnBandFullRose { &WidgetsImage, { 123, 211 }, { 123, 169 }, { 3.42f, 168.66f },
    { 29.86f, 136.02f } };
inline constexpr Sector turnBandArc { &WidgetsImage, { 78.63f, 205.75f }, { 88.45f, 164.91f },
    turnBandFullRose.endOuter, turnBandFullRose.endInner };
inline constexpr Sector compassCard { &CompassImage, { 94.6313f, 0.7342f }, { 102.5992f, 30.4707f },
    { 0.7342f, 94.6313f }, { 30.4707f, 102.5992f } };
inline constexpr Sector rangeRing { &CompassImage, { 5.79f, 211 }, { 20.512f, 202.5f }, { 82, 255 },
    { 82, 238 } };
inline constexpr Cell halfMessageBox { BoxImage, 2, 252, 16, 241 }; // the first column is the box's middle
inline constexpr Cell airDataLegend { PpAndApAnnunImage, 136, 250, 205, 251 };
inline constexpr Cell shortAirDataLegend = airDataLegend.Rows(221, 251);
inline constexpr Cell engineLegend { PpAndApAnnunImage, 112, 250, 133, 195 };

// Keys and tabs

inline constexpr Cell labelKey { RgbImage, 90, 180, 201, 254 };
inline constexpr Cell labelKeyPressed { RgbImage, 85, 185, 10, 73 };
inline constexpr Cell twoLineKey { RgbImage, 91, 180, 145, 198 };
inline constexpr Cell twoLineKeyPressed { RgbImage, 86, 185, 78, 141 };
inline constexpr Cell tab { RgbImage, 91, 179, 167, 197 };
inline constexpr Cell selectedTab { RgbImage, 85, 185, 106, 141 };

inline constexpr Cell navCaption { ShellImage, 161, 196, 33, 46 };
inline constexpr Cell bearingCaption { ShellImage, 140, 210, 17, 32 };
inline constexpr Cell auxCaption { ShellImage, 160, 196, 2, 14 };
inline constexpr Cell hdgBugCaption { ShellImage, 3, 78, 93, 109 };
inline constexpr Cell altBugCaption { ShellImage, 2, 67, 127, 143 };
inline constexpr Cell vsiBugCaption { ShellImage, 2, 75, 43, 59 };
inline constexpr Cell baroSetCaption { ShellImage, 2, 80, 111, 126 };
inline constexpr Cell dhSetCaption { ShellImage, 1, 76, 176, 192 };
inline constexpr Cell mapCaption { ShellImage, 7, 82, 207, 241 };
inline constexpr Cell viewCaption { ShellImage, 21, 67, 207, 220 }; // the lower word of the map's

inline constexpr Cell sourceGps1 { ShellImage, 85, 129, 201, 214 };
inline constexpr Cell sourceGps2 { ShellImage, 85, 129, 188, 201 };
inline constexpr Cell sourceGps { ShellImage, 85, 129, 175, 188 };
inline constexpr Cell sourceVloc1 { ShellImage, 85, 129, 162, 175 };
inline constexpr Cell sourceVloc2 { ShellImage, 85, 129, 149, 162 };
inline constexpr Cell sourceVloc { ShellImage, 85, 129, 136, 149 };
inline constexpr Cell sourceOff { ShellImage, 85, 129, 123, 136 };
inline constexpr Cell sourceAdf { ShellImage, 85, 129, 41, 53 };
inline constexpr Cell sourceGpsH90 { ShellImage, 120, 164, 244, 256 };
inline constexpr Cell sourceDmeLeft { ShellImage, 159, 206, 244, 256 };
inline constexpr Cell sourceDmeRight { ShellImage, 204, 248, 244, 256 };
inline constexpr Cell sourceTacan { ShellImage, 130, 175, 227, 239 };

// What turning a knob does stands left of its picture, what pushing does on the right.
inline constexpr Cell knob { ShellImage, 143, 181, 170, 192 };
inline constexpr Cell turnVsi { ShellImage, 136, 195, 46, 61 };
inline constexpr Cell turnRange { ShellImage, 136, 195, 62, 79 };
inline constexpr Cell turnCourse { ShellImage, 136, 195, 78, 95 };
inline constexpr Cell turnHdg { ShellImage, 136, 195, 110, 127 };
inline constexpr Cell turnBaro { ShellImage, 136, 195, 126, 143 };
inline constexpr Cell turnAlt { ShellImage, 136, 195, 142, 159 };
inline constexpr Cell turnDh { ShellImage, 197, 256, 81, 97 };
inline constexpr Cell pushTest { ShellImage, 198, 250, 65, 81 };
inline constexpr Cell pushView { ShellImage, 198, 250, 94, 111 };
inline constexpr Cell pushSyncCourse { ShellImage, 198, 250, 111, 127 };
inline constexpr Cell pushStd { ShellImage, 198, 250, 126, 143 };
inline constexpr Cell pushSyncBug { ShellImage, 198, 250, 142, 159 };
inline constexpr Cell noHint { ShellImage, 0, 0, 0, 0 };

// Autopilot lamps

inline constexpr Cell lampAp { PpAndApAnnunImage, 225, 256, -0.5f, 17.5f };
inline constexpr Cell lampMan { PpAndApAnnunImage, 158.5f, 210.3f, 35, 53.5f };
inline constexpr Cell lampOk { PpAndApAnnunImage, 55, 103, 54, 72.5f };
inline constexpr Cell lampTrk { PpAndApAnnunImage, 196.8f, 255.8f, 17, 35.5f };
inline constexpr Cell lampAppr { PpAndApAnnunImage, 4, 51.5f, 35, 53.5f };
inline constexpr Cell lampGs { PpAndApAnnunImage, 165.8f, 196.1f, 17, 35.5f };
inline constexpr Cell lampFault { PpAndApAnnunImage, 103, 157, 54, 72.5f };
inline constexpr Cell lampAlt { PpAndApAnnunImage, 121, 164.8f, 17, 35.5f };
inline constexpr Cell lampNav { PpAndApAnnunImage, 207, 256, 54, 72.5f };
inline constexpr Cell lampVs { PpAndApAnnunImage, 164.8f, 194.8f, -0.5f, 17.5f };
inline constexpr Cell lampFd { PpAndApAnnunImage, 195, 224.4f, -0.5f, 17.5f };
inline constexpr Cell lampOff { PpAndApAnnunImage, 103.3f, 164.1f, -0.5f, 17.5f };
inline constexpr Cell lampTrim { PpAndApAnnunImage, 60.3f, 121.3f, 17, 35.5f };
inline constexpr Cell lampBc { PpAndApAnnunImage, 210.5f, 256.2f, 35, 53.5f };
inline constexpr Cell lampHdg { PpAndApAnnunImage, 157, 207, 54, 72.5f };
inline constexpr Cell lampArm { PpAndApAnnunImage, 52.3f, 97.3f, 35, 53.5f };
inline constexpr Cell lampGps { PpAndApAnnunImage, 97.8f, 158.3f, 35, 53.5f };

// Warning frames

inline constexpr Cell airDataWarning { PA28GaugeTextureImage, 164, 255, 205, 255 };
inline constexpr Cell glideslopeWarning { PA28GaugeTextureImage, 164, 255, 151, 203 };
// Turned: top at the last column, left at the last row.
inline constexpr Cell headingWarning { PA28GaugeTextureImage, 222, 254, 0, 111 };
// Turned: top at the first column, left at the first row.
inline constexpr Cell localizerWarning { PA28GaugeTextureImage, 181, 218, 0, 108 };
// The plain box is cut from the air data's frame.
inline constexpr Cell warningLowerLeft { PA28GaugeTextureImage, 164, 173, 222, 231 };
inline constexpr Cell warningUpperLeft { PA28GaugeTextureImage, 164, 173, 246, 255 };
inline constexpr Cell warningUpperRight { PA28GaugeTextureImage, 246, 255, 246, 255 };
inline constexpr Cell warningLowerRight { PA28GaugeTextureImage, 246, 255, 222, 231 };
inline constexpr Cell warningLeft { PA28GaugeTextureImage, 164, 173, 232, 232 };
inline constexpr Cell warningRight { PA28GaugeTextureImage, 246, 255, 232, 232 };
inline constexpr Cell warningTop { PA28GaugeTextureImage, 174, 174, 246, 255 };
inline constexpr Cell warningBottom { PA28GaugeTextureImage, 174, 174, 222, 231 };

// The engine column: sprites with their places in their gauge's own coordinates, drawn in white.

constexpr Sprite RpmFace(const TextureImage& image)
{
    return Cell(image, 0, 142, 0, 119).On({ 0, 142, 0, 115 });
}
constexpr Sprite ManifoldFace(const TextureImage& image)
{
    return Cell(image, 0, 142, 136, 255).On({ 0, 142, 0, 115 });
}
inline constexpr Sprite rpmLabel = Cell(PiperTwinEngineImage, 150, 226, 4, 20).On({ 33, 109, 9, 25 });
inline constexpr Sprite manifoldLabel = Cell(PiperTwinEngineImage, 150, 226, 24, 40).On({ 33, 109, 9, 25 });
// Behind the number below either face: a red one could not be read on the brown of the ground.
inline constexpr Sprite dialReadoutPlate
    = Cell(PiperTwinEngineImage, 150, 254, 73, 95).On({ 0, 142, -12, 10 });
// Around the dial's centre, turned with the needle.
inline constexpr Sprite needle = Cell(PiperTwinEngineImage, 150, 202, 44, 49).On({ -59, -7, -2.5f, 2.5f });
inline constexpr Sprite leftNeedleTag = Cell(PiperTwinEngineImage, 150, 164, 54, 68).On({ -35, -21, -7, 7 });
inline constexpr Sprite rightNeedleTag = Cell(PiperTwinEngineImage, 168, 182, 54, 68).On({ -21, -7, -7, 7 });

// A row of the piston engine's strip, in three pieces side by side; the numbers stand on it.
using StripRow = std::array<Sprite, 3>;
constexpr StripRow StripRowAt(const TextureImage& image, float row, float y)
{
    return { Cell(image, 150, 201, row, row + 22).On({ 0, 51, y, y + 22 }),
        Cell(image, 150, 201, row + 26, row + 48).On({ 51, 102, y, y + 22 }),
        Cell(image, 204, 254, row, row + 22).On({ 102, 152, y, y + 22 }) };
}
inline constexpr StripRow fuelFlowRow = StripRowAt(EngineImageImage, 100, 0);
inline constexpr StripRow oilPressureRow = StripRowAt(EngineImageImage, 160, 296);
inline constexpr StripRow twinFuelFlowRow = StripRowAt(PiperTwinEngineImage, 100, 0);
inline constexpr StripRow twinOilPressureRow = StripRowAt(PiperTwinEngineImage, 160, 296);

inline constexpr float ittGaugeOffset = 5; // to the right of the column
// In the temperature gauge's coordinates. The face carries the torque's scale too.
inline constexpr Sprite turbineFace = Cell(IttTorqueImage, 1, 143, 1, 181).On({ 0, 142, 62, 242 });
inline constexpr Sprite ittNormalMarks = Cell(IttTorqueImage, 153, 211, 2, 122).On({ 76, 134, 100, 220 });
inline constexpr Sprite ittStartMarks = Cell(IttTorqueImage, 153, 211, 130, 250).On({ 76, 134, 100, 220 });
// A gauge stretches its bar up to the value.
inline constexpr Cell whiteBar { IttTorqueImage, 216, 230, 100, 110 };
inline constexpr Cell yellowBar { IttTorqueImage, 216, 230, 116, 126 };
inline constexpr Cell redBar { IttTorqueImage, 216, 230, 132, 142 };
inline constexpr Edges ittBarPlace { 113, 127, 108, 210 };

// In the column's coordinates.
inline constexpr Edges torqueBarPlace { 46, 60, 108, 212 };
inline constexpr Sprite turbinePanel = Cell(IttTorqueImage, 1, 150, 200, 250).On({ 0, 149, 250, 300 });
inline constexpr Sprite fuelPlate = Cell(TurboGaugeTextureImage, 146, 254, 4, 54).On({ 0, 149, 3, 53 });
inline constexpr Sprite fuelInPounds = Cell(IttTorqueImage, 212, 255, 4, 38).On({ 112, 155, 10, 44 });
inline constexpr Sprite fuelInKilograms = Cell(IttTorqueImage, 212, 255, 44, 78).On({ 112, 155, 10, 44 });
inline constexpr Sprite percentPowerFace = Cell(PpAndApAnnunImage, 4, 47, 82, 249).On({ 50, 93, 64, 231 });
inline constexpr Sprite percentPowerFill = Cell(PpAndApAnnunImage, 56, 76, 90, 110).On({ 75, 95, 84, 231 });

// In the bus voltage panel's coordinates.
inline constexpr Sprite busLabel = Cell(PpAndApAnnunImage, 112, 210, 90, 117).On({ 0, 98, 0, 27 });

}
