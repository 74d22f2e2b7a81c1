// Draw regions: named rectangles that others fill. Roll digits: records that are only read and saved.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"

#include <string>

struct VARE_PANEL;
class PanelRecord;

struct VARE_DRAWREGION {
    std::string name;
    Scaled<RECT> rect;
};

struct VARE_ROLLDIGIT {
    std::string name, text;
    int first = 0, second = 0;
    double third = 0, fourth = 0;
};

void IBISfileLoadDrawRegion(PanelRecord& record, VARE_DRAWREGION& region, VARE_PANEL& panel);
void IBISfileSaveDrawRegions(std::string& file, const VARE_PANEL& panel);
void RescaleDrawRegion(VARE_DRAWREGION& region, const VARE_PANEL& panel);

void IBISfileLoadRollDigit(PanelRecord& record, VARE_ROLLDIGIT& digit, VARE_PANEL& panel);
void SaveRollDigits(std::string& file, const VARE_PANEL& panel);

// In the first panel of a comma-separated list that exists; its rectangle in the panel's pixels.
bool IBISgetDrawRegion(Text panels, Text region, RECT* rect, POINT* offset);
