#include "kest/main/windows/vare/items/lists.h"

#include "kest/components/print.h"
#include "kest/main/windows/vare/bitmaps/table.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/draw/colors.h"
#include "kest/main/windows/vare/files/record.h"
#include "kest/main/windows/vare/windows/controls.h"

// @FONT_000,BLACK,@BMAP_000
static void ReadLook(PanelRecord& record, VARE_LIST::Look& look, VARE_LIST& list, VARE_PANEL& panel)
{
    look.font = FontNamedBy(record.Next(controlSeparators), panel);
    if (look.font)
        list.windowFont = look.font;
    look.color = IBIScolorFromName(record.Next(controlSeparators));
    look.bitmaps = ReadPicture(record.Next(controlSeparators), panel).bitmaps;
}

void IBISfileLoadList(PanelRecord& record, VARE_LIST& list, VARE_PANEL& panel)
{
    ReadNameAndPlace(record, list, 74);
    ReadFlags(record, list);
    for (VARE_LIST::Look* look : { &list.normal, &list.selected, &list.third })
        ReadLook(record, *look, list, panel);
}

// A blank holds the place of what a look doesn't have.
static std::string LookFields(
    const VARE_LIST::Look& look, const VARE_PANEL& panel, const BitmapTable& bitmaps)
{
    std::string fields;
    if (look.font)
        Print(fields, ",@FONT_%03d", NumberOf(look.font, panel.fonts));
    else
        fields += ", ";
    Print(fields, ",%s", IBIScolorToName(look.color).c_str());
    if (look.bitmaps)
        fields += "," + bitmaps.FieldOf(look.bitmaps);
    else
        fields += ", ";
    return fields;
}

void IBISfileSaveLists(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps)
{
    file += "//List Boxes\n//@LIST_nnn:{name}:x,y,w,h,visible,enable,@FONT_nnn,color(i.e BLACK),@BMAP_nnn,"
            "@FONT_nnn,color(i.e BLUE),@BMAP_nnn,@FONT_nnn,color(i.e BLACK),@BMAP_nnn\n";
    for (const VARE_LIST& list : panel.lists) {
        const Box& box = list.box.design;
        Print(file, "@LIST_%03d:{%s}:%d,%d,%d,%d,%d,%d", NumberOf(&list, panel.lists), list.name.c_str(),
            box.x, box.y, box.width, box.height, list.isVisible, list.isEnabled);
        for (const VARE_LIST::Look* look : { &list.normal, &list.selected, &list.third })
            file += LookFields(*look, panel, bitmaps);
        file += "\n";
    }
}

int ListItemHeight(const VARE_LIST& list)
{
    constexpr int withoutFonts = 32;
    int height = 0;
    for (const VARE_LIST::Look* look : { &list.normal, &list.selected, &list.third })
        height = std::max<int>(height, look->font ? std::abs(look->font->size.current.cy) : 0);
    return height ? height : withoutFonts;
}

static void GiveFont(const VARE_LIST& list, const VARE_PANEL& panel)
{
    if (const VARE_FONT* font = FontOrFirst(list.windowFont, panel))
        SendMessageA(list.window, WM_SETFONT, reinterpret_cast<WPARAM>(font->font), TRUE);
    if (list.isOwnerDrawn)
        SendMessageA(list.window, LB_SETITEMHEIGHT, 0, ListItemHeight(list));
}

void RescaleList(VARE_LIST& list, const VARE_PANEL& panel)
{
    list.box.Rescale(panel.scaleX, panel.scaleY);
    PlaceControl(list.window, list.box.current, panel);
    if (list.window)
        GiveFont(list, panel);
}

void IBIScreateListBoxes(VARE_PANEL& panel)
{
    for (VARE_LIST& list : panel.lists) {
        DWORD drawing = list.isOwnerDrawn ? LBS_OWNERDRAWFIXED | LBS_HASSTRINGS : 0;
        CreateControl(
            list, panel, { "listbox", WS_VSCROLL | WS_BORDER | LBS_NOINTEGRALHEIGHT | LBS_NOTIFY | drawing });
        if (list.window)
            GiveFont(list, panel);
    }
}

VARE_LIST* IBISfindList(Text panel, Text list)
{
    return FindItem(&VARE_PANEL::lists, panelSystem.root, panel, list).item;
}

static VARE_LIST* FindWithWindow(Text panel, Text name)
{
    VARE_LIST* list = IBISfindList(panel, name);
    return list && list->window ? list : nullptr;
}

static int Send(const VARE_LIST& list, UINT message, WPARAM wParam = 0, LPARAM lParam = 0)
{
    return int(SendMessageA(list.window, message, wParam, lParam));
}

int IBISshowList(Text panel, Text list, bool show) { return ShowControl(IBISfindList(panel, list), show); }

int IBISenableList(Text panel, Text list, bool enable)
{
    return EnableControl(IBISfindList(panel, list), enable);
}

int IBISaddListString(Text panel, Text name, Text text)
{
    const VARE_LIST* list = FindWithWindow(panel, name);
    std::string string(text);
    return list ? Send(*list, LB_ADDSTRING, 0, reinterpret_cast<LPARAM>(string.c_str())) : -1;
}

std::string ListItemText(HWND list, int item)
{
    LRESULT length = SendMessageA(list, LB_GETTEXTLEN, WPARAM(item), 0);
    if (length <= 0)
        return {};
    std::string text(length + 1, '\0');
    SendMessageA(list, LB_GETTEXT, WPARAM(item), reinterpret_cast<LPARAM>(text.data()));
    text.resize(length);
    return text;
}

int IBISgetListSelText(Text panel, Text name, int size, char* buffer)
{
    const VARE_LIST* list = IBISfindList(panel, name);
    if (!list || size <= 0)
        return 0;
    if (!list->window)
        return 1;
    int selected = Send(*list, LB_GETCURSEL);
    if (selected < 0)
        return 0;
    buffer[ListItemText(list->window, selected).copy(buffer, size - 1)] = '\0';
    return 1;
}

int IBISresetList(Text panel, Text name)
{
    VARE_LIST* list = IBISfindList(panel, name);
    if (list && list->window) {
        Send(*list, LB_RESETCONTENT);
        list->userValue = 0;
    }
    return list != nullptr;
}

int IBISselectListString(Text panel, Text name, Text text)
{
    VARE_LIST* list = FindWithWindow(panel, name);
    if (!list)
        return -1;
    std::string string(text);
    list->selectedIndex
        = Send(*list, LB_FINDSTRINGEXACT, WPARAM(-1), reinterpret_cast<LPARAM>(string.c_str()));
    if (list->selectedIndex >= 0)
        Send(*list, LB_SETCURSEL, WPARAM(list->selectedIndex));
    return list->selectedIndex;
}

void IBISsetListSel(Text panel, Text name, int index)
{
    VARE_LIST* list = IBISfindList(panel, name);
    if (!list)
        return;
    list->selectedIndex = index;
    if (list->window)
        Send(*list, LB_SETCURSEL, WPARAM(index));
}

int IBISgetListSel(Text panel, Text name)
{
    const VARE_LIST* list = FindWithWindow(panel, name);
    return list && Send(*list, LB_GETCURSEL) >= 0 ? list->selectedIndex : -1;
}

int IBISgetListValue(Text panel, Text list)
{
    return GetMark(FindWithWindow(panel, list), &VARE_LIST::userValue);
}
int IBISsetListValue(Text panel, Text list, int value)
{
    return SetMark(IBISfindList(panel, list), &VARE_LIST::userValue, value);
}
int IBISgetListData(Text panel, Text list)
{
    return GetMark(FindWithWindow(panel, list), &VARE_LIST::userData);
}
int IBISsetListData(Text panel, Text list, int value)
{
    return SetMark(IBISfindList(panel, list), &VARE_LIST::userData, value);
}
