// The global context and text renderers, and the units in which the instruments size themselves. Their origin
// is the centre of the compass card; whoever moves or resets them puts them back.
#pragma once

#include "kest/display/draw/text.h"

// In layout units: what the display geometry reserves above the card, for DigitalHeading and HeadingBug.
inline constexpr float digitalHeadingHeight = 0.35f;
inline constexpr float headingBugHeight = 0.075f;

GraphicsContext& GetGraphicsContext();
TextRenderer& GetTextRenderer();
TextRenderer& GetBoldTextRenderer();
void ResetTextRenderer();
void ResetBoldTextRenderer();

void SetDisplayGeometry(float top, float left, float bottom, float right); // y upwards
void RescaleTextRenderers(); // after a change of the navigation view

float GetLayoutUnit();
float GetLayoutUnitY(); // larger in the enlarged navigation views
