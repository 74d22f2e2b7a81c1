// The channels between the cockpit's panels and the modules behind them: a panel module writes what was
// pressed, the display's module reads it in every frame. Snapshots rely on these types.
#pragma once

#include "kest/components/nav/novalue.h"

#include <array>
#include <cstdint>
#include <string>
#include <windows.h>

struct CIO_CONTROL {
    bool deletePressed = false, setActivePressed = false, repositionPressed = false, clearAllPressed = false;
    bool flyNavSource = false; // follow the flight display's navigation source, else the heading
    int32_t speedSteps = 0, frequencySteps = 0; // taken and cleared by the control head
    int32_t selectedIndex = -1; // of the waypoint list
    double typedFrequency = noData, sliderSpeed = noData;
    std::string newWaypoint; // taken and cleared by the control head

    // Shown by the panel.
    std::array<std::string, 50> listLines;
    std::string frequencyText, speedText;
    double speedMaximum = 0, speedMinimum = 0;
    double frequencyMinimum = 0; // MHz
};

struct BezelControls {
    int32_t leftKnob = 0, rightKnob = 0; // steps, right positive
    bool leftKnobPushed = false, rightKnobPushed = false;
    bool bright = false, dim = false;
    HWND displayWindow = nullptr; // where the display's picture goes; none while its panel isn't placed
    double displayScale = 0; // written by the display's module; above 0 the bezel's keys are lit
};

template <size_t Keys> struct BezelChannel : BezelControls {
    std::array<bool, Keys> keys {}; // the left column from above, then the right one
};

struct CIO_MFD : BezelChannel<10> { };

struct CIO_PFD : BezelChannel<8> {
    bool blank = false; // the display has failed
};
