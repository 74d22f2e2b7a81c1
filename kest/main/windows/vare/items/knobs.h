// Rotary controls: kept with the panel for whoever draws or interprets them.
#pragma once

#include <string>
#include <vector>
#include <windows.h>

struct VARE_PANEL;
class PanelRecord;

struct VARE_KNOB {
    std::string name, variable;
    POINT centre {};
    int radius = 0;
    char type = 0; // 'T' a range of angles, 'S' steps
    int startAngle = 0, endAngle = 0, startValue = 0, endValue = 0, initialValue = 0;
    std::vector<int> stepAngles; // at most 10
};

void IBISfileLoadKnob(PanelRecord& record, VARE_KNOB& knob, VARE_PANEL& panel);
void IBISfileSaveKnobs(std::string& file, const VARE_PANEL& panel);
