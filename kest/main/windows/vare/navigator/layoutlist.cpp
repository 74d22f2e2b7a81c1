#include "kest/main/windows/vare/navigator/layoutlist.h"

#include "kest/VIWIN/listbox.h"
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/draw/fittedtext.h"
#include "kest/main/windows/vare/draw/frame3d.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/navigator/navigator.h"

#include <utility>

std::span<const VARE_LAYOUT> OwnLayouts()
{
    return panelSystem.ownConfig ? panelSystem.ownConfig->layouts : std::span<const VARE_LAYOUT>();
}

int IBISlistFindData(HWND window, LPARAM data)
{
    IListBox list(window);
    for (int entry = 0; entry < list.GetCount(); entry++) {
        if (list.GetItemData(entry) == data)
            return entry;
    }
    return -1;
}

void IBISdrawFittedLabel(HDC dc, Text text, const RECT& rect)
{
    DrawFitted(dc, text, rect, { .cx = 5, .cy = 15 }, DT_LEFT);
}

int LayoutList::ItemHeight() { return std::clamp(panelSettings.navigatorItemHeight, 1, 255); }

int LayoutList::HeightWithin(int room)
{
    int entries = int(std::ranges::count(OwnLayouts(), true, &VARE_LAYOUT::isVisible));
    return std::clamp(room / ItemHeight(), 0, entries) * ItemHeight();
}

static RECT Inset(RECT rect, int x, int y)
{
    InflateRect(&rect, -x, -y);
    return rect;
}

// Each entry looks like a key; that of the selected layout is down.
void LayoutList::DrawItem(const DRAWITEMSTRUCT& item)
{
    if (item.itemID == UINT(-1) || !(item.itemAction & (ODA_DRAWENTIRE | ODA_SELECT)))
        return;
    bool isSelected = item.itemState & ODS_SELECTED;
    int saved = SaveDC(item.hDC);
    FillWith(item.hDC, item.rcItem, frameGray);
    IBISdraw3DFrame(item.hDC, Inset(item.rcItem, 3, 3), 3, isSelected ? Bevel::sunken : Bevel::raised);
    SetBkMode(item.hDC, TRANSPARENT);
    SetTextColor(item.hDC, isSelected ? RGB(10, 10, 150) : RGB(10, 10, 255));
    IBISdrawFittedLabel(item.hDC, ListItemText(item.hwndItem, int(item.itemID)), Inset(item.rcItem, 10, 3));
    RestoreDC(item.hDC, saved);
}

void LayoutList::Create(HWND navigator, const Box& place)
{
    constexpr DWORD style
        = WS_CHILD | WS_VISIBLE | WS_VSCROLL | LBS_OWNERDRAWFIXED | LBS_HASSTRINGS | LBS_NOTIFY;
    window = CreateWindowExA(0, "LISTBOX", "", style, place.x, place.y, place.width, place.height, navigator,
        reinterpret_cast<HMENU>(intptr_t(id)), panelSystem.instance, nullptr);
    std::span layouts = OwnLayouts();
    for (size_t i = 0; i < layouts.size(); i++) {
        if (layouts[i].isVisible)
            IListBox(window).AddStringData(layouts[i].name.c_str(), LPARAM(i));
    }
    SelectCurrent();
}

void LayoutList::Destroy() { DestroyWindow(std::exchange(window, nullptr)); }

void LayoutList::Enable(bool enable) const { EnableWindow(window, enable); }

void LayoutList::Select(int layout)
{
    selected = layout;
    IListBox(window).SetCurSel(IBISlistFindData(window, layout));
}

void LayoutList::SelectCurrent()
{
    const VARE_LAYOUT* current = IBIScfgCurrent(panelSystem.config);
    Select(current ? IBIScfgIndexOf(current->name, nullptr) : -1);
}

int LayoutList::TakeChoice()
{
    IListBox list(window);
    int entry = list.GetCurSel();
    return selected = entry < 0 ? -1 : int(list.GetItemData(entry));
}

void LayoutList::Apply(int layout)
{
    layoutNavigator.isApplying = layoutNavigator.hasMap; // on the map the user has chosen the view
    IBISapplyLayout(OwnLayouts()[layout].name, panelSystem.ownConfig);
    layoutNavigator.isApplying = false;
    SelectCurrent(); // a modal panel keeps the layout as it is
}
