#include "kest/links/panels/speedslider.h"

#include "kest/components/nav/novalue.h"
#include "kest/generic/include/within.h"
#include "kest/links/panels/regiondisplay.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/items/hotspots.h"
#include "kest/main/windows/vare/items/sliders.h"
#include "kest/main/windows/vare/windows/mousequeue.h"

#include <utility>

double SpeedSlider::Update(double position, HWND window, POINT pointer, int button, int event)
{
    if (!Resolve())
        return noData;
    const double dragged = Drag(window, pointer, button, event);
    if (dragged != noData)
        position = dragged;
    if (std::exchange(lastPosition, position) != position) {
        SetSliderValue(slider, float(position));
        PlaceHotspotOnSlider(thumb, slider);
    }
    return dragged;
}

double SpeedSlider::Drag(HWND window, POINT pointer, int button, int event)
{
    const PanelPlacement placement(name);
    const VARE_HOTSPOT* grip = FindHotspot(thumb);
    const VARE_SLIDER* track = FindSlider(slider);
    if (!window || window != placement.window || !grip || !track || track->pixelsPerUnit == 0)
        return noData;

    const int y = pointer.y - placement.y;
    if (event == mousePressed) { // either button takes hold of the thumb
        grabOffset = grip->rect.current.top - y;
        lastY = y; // a mere touch doesn't round the speed to a pixel
    }
    const bool isReleased = button == leftButton && event == mouseReleased;
    isDragging &= !isReleased;
    const bool endsDrag = std::exchange(wasDragging, isDragging) && isReleased; // a release may still move it
    const bool isStudents = !lessonHooks.isPlaying || lessonHooks.awaitsStudent;
    if (!(isDragging || endsDrag) || !isStudents) // a demonstration replays presses without the mouse
        return noData;
    if (std::exchange(lastY, y) == y)
        return GetSliderValue(slider);

    const int top = track->position.current.y + track->knobOffset.current.y;
    const double way = Within(y + grabOffset - top, 0, track->length.current) / double(track->pixelsPerUnit);
    return track->pixelsPerUnit > 0 ? way : std::max(track->start, track->end) + way;
}
