// Display-only pictures of a panel: lights, annunciators, switch positions.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"
#include "kest/main/windows/vare/items/pictures.h"

#include <string>
#include <vector>

class PanelRecord;

struct VARE_ELEMENT {
    std::string name, alias;
    std::vector<Picture> states; // at most 100
    int state = 0;
    bool isHidden = false; // its states show nothing
    Scaled<POINT> position;
    Scaled<SIZE> size; // the largest of its pictures
    int dimPercent = 0; // of the panel when last drawn
    bool flagR = false, flagF = false; // kept for the file

    int64_t stepTime = 0; // process clock of the animation's last step, ms; 0 before the first
    int animationFrame = 0;
};

void IBISfileLoadElement(PanelRecord& record, VARE_ELEMENT& element, VARE_PANEL& panel);
void IBISfileSaveElements(std::string& file, const VARE_PANEL& panel);
void RescaleElement(VARE_ELEMENT& element, const VARE_PANEL& panel);
void RedrawElement(VARE_ELEMENT& element, VARE_PANEL& panel);

// In every panel of a comma-separated list.
void IBISsetElementState(VARE_PANEL* root, Text panels, Text element, int state, bool force);
void IBISsetElementStateByIndex(VARE_PANEL* root, Text panel, int element, int state, bool force);
int IBISshowElement(Text panel, Text element, bool hide);

VARE_ELEMENT* IBISgetElement(VARE_PANEL* root, Text panel, Text element);
int IBISfindElementIndex(Text panel, Text element);
int IBISgetElementStateCount(const VARE_ELEMENT* element);

bool IBISdrawElementState(VARE_ELEMENT* element, VARE_PANEL* panel, int state);
void IBISeraseElement(VARE_ELEMENT* element, VARE_PANEL* panel);
void IBISredrawElementsInRect(VARE_PANEL* panel, int left, int top, int right, int bottom);
