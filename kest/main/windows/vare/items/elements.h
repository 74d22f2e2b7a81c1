// Display-only pictures of a panel: lights, annunciators, switch positions.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"
#include "kest/main/windows/vare/items/pictures.h"

#include <string>
#include <vector>

class BitmapTable;
class PanelRecord;

struct VARE_ELEMENT {
    std::string name, alias;
    std::vector<Picture> states; // at most 100
    int state = 0;
    int shownState = 0; // the last that had a picture: states without one leave it on the panel
    bool isHidden = false; // its states show nothing
    Scaled<POINT> position;
    bool flagR = false, flagF = false; // kept for the file

    int64_t stepTime = 0; // process clock of the animation's last step, ms; 0 before the first
    int animationFrame = 0;

    Picture StatePicture(int state) const; // 'N' where there is no such state
};

void IBISfileLoadElement(PanelRecord& record, VARE_ELEMENT& element, VARE_PANEL& panel);
void IBISfileSaveElements(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps);
void RescaleElement(VARE_ELEMENT& element, const VARE_PANEL& panel);
void DrawElement(const VARE_ELEMENT& element, const VARE_PANEL& panel, HDC dc);
RECT ElementArea(const VARE_ELEMENT& element);

VARE_ELEMENT* IBISgetElement(VARE_PANEL* root, Text panel, Text element);
int IBISfindElementIndex(Text panel, Text element); // -1 when there is none
int IBISgetElementStateCount(const VARE_ELEMENT* element);

// Setting the state that it has already does nothing unless forced. `panels` is a comma-separated list.
void IBISsetElementStateByIndex(VARE_PANEL* root, Text panel, int element, int state, bool force);
void IBISsetElementState(VARE_PANEL* root, Text panels, Text element, int state, bool force);
int IBISshowElement(Text panel, Text element, bool hide);
bool IBISdrawElementState(VARE_ELEMENT* element, VARE_PANEL* panel, int state);
// For a panel that opens: a state without a picture then shows none, not that of the state before.
void ShowCurrentStates(VARE_PANEL& panel);
