// Combo boxes of a panel.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"

#include <string>

struct VARE_PANEL;
class PanelRecord;

using ComboDraw = void (*)(const DRAWITEMSTRUCT*);

struct VARE_COMBO {
    std::string name;
    Scaled<Box> box;
    HWND window = nullptr;
    ComboDraw draw = nullptr;
    bool isEnabled = true, isVisible = true;
    int userValue = 0; // 1 once the selection has changed; the caller clears it
    int droppedDown = 0; // 1 once the list has opened; the caller clears it
};

void IBISfileLoadCombo(PanelRecord& record, VARE_COMBO& combo, VARE_PANEL& panel);
void IBISfileSaveCombos(std::string& file, const VARE_PANEL& panel);
void RescaleCombo(VARE_COMBO& combo, const VARE_PANEL& panel);
void PlaceCombo(const VARE_COMBO& combo, const VARE_PANEL& panel);
void IBIScreateComboBoxes(VARE_PANEL& panel);

VARE_COMBO* IBISfindCombo(Text panel, Text combo);
VARE_COMBO* IBISfindComboByWindow(VARE_PANEL* panel, HWND window);
int IBISgetComboValue(Text panel, Text combo);
int IBISsetComboValue(Text panel, Text combo, int value);
int IBISshowCombo(Text panel, Text combo, bool show);
int IBISenableCombo(Text panel, Text combo, bool enable);
int IBISaddComboString(Text panel, Text combo, Text string);
int IBISinsertComboString(Text panel, Text combo, int index, Text string);
int IBISdeleteComboString(Text panel, Text combo, int index);
int IBISresetCombo(Text panel, Text combo);
int IBIShasCombo(Text panel, Text combo);
ComboDraw IBISsetComboDrawCallback(Text panel, Text combo, ComboDraw draw);
