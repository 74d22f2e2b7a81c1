// The upright slider of the speed target. Its thumb follows the target, or the pilot who drags it. Positions
// are percent of its travel.
#pragma once

#include "kest/links/panels/panelref.h"

#include <windef.h>

class SpeedSlider : public PanelRef {
public:
    SpeedSlider(const char* panel, const char* slider, const char* thumb)
        : PanelRef(panel)
        , slider(slider)
        , thumb(thumb)
    {
    }

    // Both take the frame's mouse event, as the panel system publishes it. They answer with what the pilot
    // wants while he holds the thumb, else with -99999.
    double Update(double position, HWND window, POINT pointer, int button, int event);
    double Drag(HWND window, POINT pointer, int button, int event);

    bool isDragging = false; // from a press on the thumb to its release

private:
    bool wasDragging = false; // in the frame before
    const std::string slider, thumb;
    int grabOffset = 0, lastY = 0; // pixels
    double lastPosition = -1;
};
