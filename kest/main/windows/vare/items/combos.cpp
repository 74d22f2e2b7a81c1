#include "kest/main/windows/vare/items/combos.h"

#include "kest/components/print.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/record.h"
#include "kest/main/windows/vare/windows/controls.h"

#include <commctrl.h>

void IBISfileLoadCombo(PanelRecord& record, VARE_COMBO& combo, VARE_PANEL&)
{
    ReadNameAndPlace(record, combo, 49);
    ReadFlags(record, combo);
}

void IBISfileSaveCombos(std::string& file, const VARE_PANEL& panel)
{
    file += "//ComboBoxs\n//@COMBOBOX_nnn:{name}:x,y,w,h,visible,enable\n";
    for (const VARE_COMBO& combo : panel.combos) {
        const Box& box = combo.box.design;
        Print(file, "@COMBOBOX_%03d:{%s}:%d,%d,%d,%d,%d,%d\n", NumberOf(&combo, panel.combos),
            combo.name.c_str(), box.x, box.y, box.width, box.height, combo.isVisible, combo.isEnabled);
    }
}

// The room for its open list included.
static Box WithList(Box box)
{
    constexpr int openList = 245;
    box.height += openList;
    return box;
}

void RescaleCombo(VARE_COMBO& combo, const VARE_PANEL& panel)
{
    combo.box.Rescale(panel.scaleX, panel.scaleY);
    PlaceCombo(combo, panel);
}

void PlaceCombo(const VARE_COMBO& combo, const VARE_PANEL& panel)
{
    PlaceControl(combo.window, WithList(combo.box.current), panel);
}

void IBIScreateComboBoxes(VARE_PANEL& panel)
{
    if (panel.combos.empty())
        return;
    InitCommonControls();
    const ControlClass combos { .name = "ComboBoxEx32", .style = WS_BORDER | CBS_SIMPLE, .id = 1011 };
    for (VARE_COMBO& combo : panel.combos)
        combo.window = CreateControlWindow(
            WithList(combo.box.current), combo.isVisible, combo.isEnabled, panel, combos);
}

VARE_COMBO* IBISfindCombo(Text panel, Text combo)
{
    return FindItem(&VARE_PANEL::combos, panelSystem.root, panel, combo).item;
}

VARE_COMBO* IBISfindComboByWindow(VARE_PANEL* panel, HWND window)
{
    return panel ? FindByWindow(panel->combos, window) : nullptr;
}

int IBISgetComboValue(Text panel, Text combo)
{
    return GetMark(IBISfindCombo(panel, combo), &VARE_COMBO::userValue);
}
int IBISsetComboValue(Text panel, Text combo, int value)
{
    return SetMark(IBISfindCombo(panel, combo), &VARE_COMBO::userValue, value);
}

int IBISshowCombo(Text panel, Text combo, bool show)
{
    return ShowControl(IBISfindCombo(panel, combo), show);
}

int IBISenableCombo(Text panel, Text combo, bool enable)
{
    return EnableControl(IBISfindCombo(panel, combo), enable);
}

// What the message answers; 0 without the combo box.
static int Send(Text panel, Text name, UINT message, WPARAM wParam = 0, Text text = nullptr)
{
    const VARE_COMBO* combo = IBISfindCombo(panel, name);
    std::string string(text);
    return combo ? int(SendMessageA(combo->window, message, wParam, reinterpret_cast<LPARAM>(string.c_str())))
                 : 0;
}

int IBISaddComboString(Text panel, Text combo, Text string)
{
    return Send(panel, combo, CB_ADDSTRING, 0, string);
}

int IBISinsertComboString(Text panel, Text combo, int index, Text string)
{
    return Send(panel, combo, CB_INSERTSTRING, WPARAM(index), string);
}

int IBISdeleteComboString(Text panel, Text combo, int index)
{
    return Send(panel, combo, CB_DELETESTRING, WPARAM(index));
}

int IBISresetCombo(Text panel, Text combo)
{
    Send(panel, combo, CB_RESETCONTENT);
    return IBIShasCombo(panel, combo);
}

int IBIShasCombo(Text panel, Text combo) { return IBISfindCombo(panel, combo) != nullptr; }

ComboDraw IBISsetComboDrawCallback(Text panel, Text name, ComboDraw draw)
{
    VARE_COMBO* combo = IBISfindCombo(panel, name);
    return combo ? combo->draw = draw : nullptr;
}
