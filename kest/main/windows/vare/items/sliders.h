// Sliders show a value by the place of a knob picture on a track.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"
#include "kest/main/windows/vare/items/pictures.h"

#include <string>

class BitmapTable;
class PanelRecord;

struct VARE_SLIDER {
    std::string name, alias;
    char direction = 0; // 'H' or 'V'
    Scaled<POINT> position;
    Scaled<int> length;
    float start = 0, end = 0, value = 0;
    Picture track, knob;
    Scaled<POINT> knobOffset;

    // These follow from the above.
    float pixelsPerUnit = 0; // negative when the end value is the smaller one
    int knobPosition = -1; // along the direction, in the panel's pixels
};

void IBISfileLoadSlider(PanelRecord& record, VARE_SLIDER& slider, VARE_PANEL& panel);
void IBISfileSaveSliders(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps);
void RescaleSlider(VARE_SLIDER& slider, const VARE_PANEL& panel);
void DrawSlider(const VARE_SLIDER& slider, const VARE_PANEL& panel, HDC dc);

void IBISdrawSlider(
    VARE_SLIDER* slider, VARE_PANEL* panel, float value, bool incremental); // false repaints the track, too
// Setting the value that it has already does nothing unless forced. `panels` is a comma-separated list.
void IBISsetSliderValue(VARE_PANEL* root, Text panel, int slider, float value, bool force);
void IBISsetSliderInPanels(VARE_PANEL* root, Text panels, Text slider, float value, bool force);
VARE_SLIDER* IBISfindSlider(VARE_PANEL* root, Text panel, Text slider);
int IBISfindSliderIndex(VARE_PANEL* root, Text panel, Text slider); // -1 when there is none
