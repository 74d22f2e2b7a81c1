#pragma once

#include "kest/main/windows/vare/files/config.h"

// The selected panel as it was seen last, or as it is expected after a request.
struct FollowedPanel {
    std::string row; // empty for none
    Box window, design;
    POINT view {};
    double scaleX = 0, scaleY = 0;
    bool isExpected = false;
};
