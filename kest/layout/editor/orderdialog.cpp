#include "kest/layout/editor/orderdialog.h"

#include "kest/layout/editor/controls.h"

#include <algorithm>

void FillOrderDialog(HWND dialog, const VARE_CONFIG& shown, int selected)
{
    const auto isDefault
        = [&](const VARE_LAYOUT& layout) { return SameIgnoringCase(layout.name, shown.defaultLayout); };
    const HWND list = GetDlgItem(dialog, orderList);
    ListLayoutsInCombo(GetDlgItem(dialog, defaultCombo), shown,
        int(std::ranges::find_if(shown.layouts, isDefault) - shown.layouts.begin()));
    const LRESULT top = Send(list, LB_GETTOPINDEX);
    Send(list, LB_RESETCONTENT);
    for (const VARE_LAYOUT& layout : shown.layouts)
        Send(list, LB_ADDSTRING, 0, layout.name.c_str());
    Send(list, LB_SETTOPINDEX, top);
    Send(list, LB_SETCURSEL, selected);
}

// All places are divided by the design size, so less than 1 isn't taken.
void TakeDesignSize(HWND dialog, int id, VARE_CONFIG& shown)
{
    if (const int size = ItemNumber(dialog, id); size >= 1 && (id == widthField || id == heightField))
        (id == widthField ? shown.designWidth : shown.designHeight) = size;
}
