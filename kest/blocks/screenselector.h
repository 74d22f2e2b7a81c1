// What the screen selector publishes: the part of a large virtual screen that is in view.
#pragma once

#include <cstdint>

struct ScreenSelectorInterface {
    bool changed = false; // a target was chosen in this frame
    int32_t x = 0, y = 0, width = 0, height = 0; // the target, in pixels of the virtual screen
    int32_t offsetX = 0, offsetY = 0; // how far the main window is scrolled
    double zoomX = 1, zoomY = 1;
    bool active = false; // its own window is shown
};
