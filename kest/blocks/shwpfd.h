// What the link to the flight display publishes: the keys of its bezel and what the display sends. Where
// there are two of a value, they are those of the display's two channels. Snapshots rely on these types.
#pragma once

#include "kest/components/values/status.h"

#include <array>

// The lines through which the display steers the autopilot, in the order of its bits.
enum AutopilotDiscrete {
    lateralInvalid,
    verticalInvalid,
    localizerSelected,
    noAltitudeCapture, // off for a second when the selected altitude is reached
    sensorsValid,
    displayAlive,
};

// Each value stands until the display sends another.
struct PfdDisplayValues {
    std::array<bool, 6> autopilotDiscretes {};
    double verticalSpeedReference = 0; // ft/min
    double headingError = 0, courseError = 0; // degrees
    double verticalDeviation = 0, lateralDeviation = 0;
    std::array<StatusDouble, 2> selectedCourse; // degrees
    std::array<uint8_t, 2> selectedCourseMode {};
    std::array<StatusDouble, 2> rollSteering, magneticHeading; // degrees
    std::array<StatusDouble, 2> groundSpeed; // kt
    StatusDouble totalAirTemperature; // degrees C
    StatusDouble pressureAltitude; // ft
};

struct PfdLinkBlock : PfdDisplayValues {
    std::array<bool, 8> keys {}; // the left column from above, then the right one
    int32_t leftKnob = 0, rightKnob = 0;
    bool leftKnobPushed = false, rightKnobPushed = false;
    bool bright = false, dim = false;

    // These stand for one frame, so every module sees them once.
    bool fastErectRequest = false; // the display asks for a new alignment
    std::array<uint8_t, 1024> serialOutput {};
    int32_t serialOutputLength = 0; // 0 when nothing has come
};
