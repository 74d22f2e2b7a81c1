// One drawing for each image. Sizes are units of the 800 x 600 screen unless they are called texels.
#pragma once

#include "tools/displayart/canvas.h"

void DrawFont(Canvas& canvas);
void DrawAdiImage(Canvas& canvas);
void DrawTopHalfImage(Canvas& canvas);
void DrawWidgetsImage(Canvas& canvas);
void DrawCompassImage(Canvas& canvas);
void DrawRgbImage(Canvas& canvas);
void DrawBoxImage(Canvas& canvas);
void DrawShellImage(Canvas& canvas);
void DrawPpAndApAnnunImage(Canvas& canvas);
void DrawIttTorqueImage(Canvas& canvas);
void DrawEngineImage(Canvas& canvas);
void DrawTurboGaugeImage(Canvas& canvas);
void DrawPa28GaugeImage(Canvas& canvas);
void DrawTwinEngineImage(Canvas& canvas);

void DrawFuelPlate(Canvas& canvas);
void DrawWarningFrames(Canvas& canvas);

// What the engine's gauges stand on, so that they read the same over sky and ground.
inline constexpr Color gaugeGround = Grey(0.02f, 0.84f);
inline constexpr Color gaugeGreen { 0, 0.83f, 0.02f };
inline constexpr Color gaugeLabel { 0.55f, 0.9f, 0.95f };
