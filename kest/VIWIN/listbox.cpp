#include "kest/VIWIN/listbox.h"

int IListBox::WithData(int index, LPARAM data) const
{
    if (data != noData)
        SetItemData(index, data);
    return index;
}

int IListBox::SetCurSel(int index, bool notify) const
{
    const int result = Send(LB_SETCURSEL, index);
    if (notify)
        TellParent(LBN_SELCHANGE);
    return result;
}
