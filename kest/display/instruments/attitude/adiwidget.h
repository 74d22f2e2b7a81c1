// The root of the attitude indicator's widgets. They draw in degrees of pitch, from the middle of their area.
#pragma once

#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/shapes.h"

extern bool AttitudeFailed; // set by the ball, for the widgets that are drawn after it

class AdiWidget : public Widget {
public:
    static void PrepareContext();

protected:
    static constexpr float visiblePitch = 25; // either way
    static constexpr float pixelsPerDegree = (attitudeArea.Height() - 2 * 37.5f) / (2 * visiblePitch);
    static constexpr float areaHalfWidth = attitudeArea.Width() / 2 / pixelsPerDegree;
    static constexpr float areaHalfHeight = attitudeArea.Height() / 2 / pixelsPerDegree;
    static constexpr float ladderHalfWidth = (altimeterArea.left - airspeedArea.right) / 2 / pixelsPerDegree;
};

// Colour and line width are set on this context, also for drawing in its children.
extern GraphicsContext attitudeContext;
