#pragma once

#include "kest/main/windows/vare/files/config.h"

// The selected panel as it was seen last, or as it is expected after a request.
struct FollowedPanel {
    std::string rowName; // empty for none
    Box window, design; // its place in pixels of the window, and of the layouts' design
    POINT view {}; // how far it is scrolled
    double scaleX = 0, scaleY = 0;
    bool isExpected = false; // not seen there yet
    Box start; // where it stood before the button went down
};
