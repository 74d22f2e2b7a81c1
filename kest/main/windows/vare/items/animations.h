// Sequences of a panel's bitmap sets, shown through the elements that refer to them.
#pragma once

#include <string>
#include <vector>

struct VARE_PANEL;
struct VARE_BITMAPSET;
class BitmapTable;
class PanelRecord;

struct VARE_ANIMATION {
    std::string name;
    int delay = 0; // between two frames, ms
    std::vector<VARE_BITMAPSET*> frames; // at most 60
    bool loops = false;
};

void IBISfileLoadAnimation(PanelRecord& record, VARE_ANIMATION& animation, VARE_PANEL& panel);
void IBISfileSaveAnimations(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps);

void IBISstepAnimations(VARE_PANEL* panel); // of the panel and its sub-panels, where visible
