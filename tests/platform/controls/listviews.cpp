// List views, with real clicks and keys.
#include <cstring>
#include <shellapi.h>
#include <winbase.h>

#include "tests/platform/controls/views.h"

class ListViews : public ViewForm {
protected:
    void Make(DWORD style,
        std::vector<std::string> labels = { "one", "two", "three", "four", "five", "six", "seven" })
    {
        view = Add(WC_LISTVIEWA, "", style, { 0, 0, 200, 130 });
        Send(view, LVM_SETIMAGELIST, LVSIL_NORMAL, LONG_PTR(Images(32, { green })));
        for (std::string& label : labels)
            SendRecord(LVM_INSERTITEM, 0,
                LVITEMA { .mask = LVIF_TEXT | LVIF_PARAM,
                    .iItem = 999,
                    .pszText = label.data(),
                    .lParam = LPARAM(label.size()) });
    }

    std::string Label(int index, int subItem = 0)
    {
        char text[40] = "";
        SendRecord(LVM_GETITEMTEXT, index,
            LVITEMA { .iSubItem = subItem, .pszText = text, .cchTextMax = sizeof text });
        return text;
    }

    std::string With(UINT state = LVNI_SELECTED)
    {
        std::string labels;
        for (int index = -1; (index = int(Send(view, LVM_GETNEXTITEM, index, state))) >= 0;)
            labels += Label(index) + " ";
        return labels;
    }

    RECT RectOf(int index, int part = LVIR_LABEL)
    {
        RECT rect = { part };
        SendRecord(LVM_GETITEMRECT, index, rect);
        return rect;
    }

    void ClickWith(int key, int index)
    {
        PressKey(key, true);
        ClickAt(MiddleOf(RectOf(index)));
        PressKey(key, false);
    }
};

TEST_F(ListViews, IconsFillRowsOrColumnsAndScrollTheOtherWay)
{
    const struct {
        DWORD style, bar;
        POINT third;
    } cases[]
        = { { LVS_ICON, WS_VSCROLL, { 2 * 60 + 14, 4 } }, { LVS_ALIGNLEFT, WS_HSCROLL, { 60 + 14, 4 } } };
    for (const auto& each : cases) {
        Make(each.style);
        Send(view, LVM_SETICONSPACING, 0, MAKELPARAM(60, 55));
        EXPECT_EQ(Send(view, LVM_GETITEMSPACING), MAKELONG(60, 55));
        const RECT icon = RectOf(2, LVIR_ICON);
        EXPECT_EQ(icon.left, each.third.x);
        EXPECT_EQ(icon.top, each.third.y);
        EXPECT_TRUE(Shows(green, icon));
        EXPECT_EQ(GetWindowLongA(view, GWL_STYLE) & (WS_VSCROLL | WS_HSCROLL), each.bar);
        Send(view, LVM_ENSUREVISIBLE, 6);
        RECT client, last = RectOf(6, LVIR_BOUNDS), seen;
        GetClientRect(view, &client);
        IntersectRect(&seen, &client, &last);
        EXPECT_TRUE(EqualRect(&seen, &last));
        ClickAt(MiddleOf(last));
        EXPECT_EQ(With(), "seven ");
        DestroyWindow(view);
    }
}

TEST_F(ListViews, ALabelThatMayNotWrapWidensTheColumns)
{
    const std::string label = "a label that is wider than its cell";
    Make(LVS_ALIGNLEFT | LVS_NOLABELWRAP, { label });
    EXPECT_GT(RectOf(0).right - RectOf(0).left, SendText(view, LVM_GETSTRINGWIDTH, 0, label.c_str()));
}

TEST_F(ListViews, AreSearchedSortedAndKeepTheirColumns)
{
    Make(LVS_LIST);
    const struct {
        int after;
        LVFINDINFOA wanted;
        int found;
    } searches[] = { { -1, { LVFI_STRING, "FIVE" }, 4 }, { -1, { LVFI_STRING, "f" }, -1 },
        { -1, { LVFI_PARTIAL, "f" }, 3 }, { 4, { LVFI_PARTIAL, "f" }, -1 },
        { 4, { LVFI_PARTIAL | LVFI_WRAP, "f" }, 3 }, { 2, { LVFI_PARAM, nullptr, 5 }, 6 } };
    for (const auto& search : searches)
        EXPECT_EQ(SendRecord(LVM_FINDITEM, search.after, search.wanted), search.found);

    char size[] = "12 KB";
    EXPECT_EQ(SendRecord(LVM_INSERTCOLUMN, 5, LVCOLUMNA { .mask = LVCF_WIDTH, .cx = 70 }), 0);
    SendRecord(LVM_SETITEMTEXT, 5, LVITEMA { .iSubItem = 1, .pszText = size });
    PFNLVCOMPARE byLength = [](LPARAM one, LPARAM other, LPARAM sign) { return int((one - other) * sign); };
    Send(view, LVM_SORTITEMS, -1, LONG_PTR(byLength));
    EXPECT_EQ(With(LVNI_ALL), "three seven four five one two six ");
    EXPECT_EQ(Label(6, 1), "12 KB");
    LVCOLUMNA column = { .mask = LVCF_WIDTH };
    EXPECT_TRUE(SendRecord(LVM_GETCOLUMN, 0, column));
    EXPECT_EQ(column.cx, 70);
}

TEST_F(ListViews, MouseAndKeysSelect)
{
    Make(LVS_LIST);
    ClickAt(MiddleOf(RectOf(1)));
    ClickWith(VK_SHIFT, 3);
    ClickWith(VK_CONTROL, 2);
    ClickWith(VK_CONTROL, 5);
    EXPECT_EQ(With(), "two four six ");
    TypeKey(VK_UP);
    EXPECT_EQ(With(), "five ");
    TypeText("se");
    EXPECT_EQ(With(), "seven ");
    SendRecord(LVM_SETITEMSTATE, -1, LVITEMA { .state = LVIS_SELECTED, .stateMask = LVIS_SELECTED });
    EXPECT_EQ(Send(view, LVM_GETSELECTEDCOUNT), 7);
    ClickAt({ 190, 120 });
    EXPECT_EQ(With(), "");

    std::string atRightClick;
    notified = [&](NMHDR& header) {
        if (header.code == NM_RCLICK)
            atRightClick = With() + std::to_string(reinterpret_cast<NMITEMACTIVATE&>(header).iItem);
        return 0;
    };
    ClickAt(MiddleOf(RectOf(2)), VK_RBUTTON);
    EXPECT_EQ(atRightClick, "three 2");
    Heard();
    const POINT from = MiddleOf(RectOf(2));
    Drag(from.x, from.y, from.x + 50, from.y);
    EXPECT_EQ(Heard(), Codes { LVN_BEGINDRAG });
}

TEST_F(ListViews, AnEditEndsWithEnterEscapeOrTheFocus)
{
    Make(LVS_EDITLABELS | LVS_SINGLESEL);
    std::string told;
    notified = [&](NMHDR& header) {
        if (header.code == LVN_ENDLABELEDIT)
            told += reinterpret_cast<NMLVDISPINFOA&>(header).item.pszText ?: "(cancelled)";
        return header.code == LVN_ENDLABELEDIT;
    };
    const struct {
        const char* typed;
        std::function<void()> end;
        const char *told, *label;
    } cases[] = { { "a", [] { TypeKey(VK_RETURN); }, "a", "a" },
        { "b", [] { TypeKey(VK_ESCAPE); }, "(cancelled)", "a" },
        { "c", [&] { SetFocus(parent); }, "c", "c" } };
    for (const auto& each : cases) {
        ASSERT_TRUE(Send(view, LVM_EDITLABEL, 1));
        TypeText(each.typed);
        each.end();
        EXPECT_EQ(std::exchange(told, {}), each.told);
        EXPECT_EQ(Label(1), each.label);
        EXPECT_FALSE(GetWindow(view, GW_CHILD));
    }
}

TEST_F(ListViews, AskForTextsAndTips)
{
    Make(LVS_ICON, {});
    notified = [](NMHDR& header) {
        if (header.code == LVN_GETDISPINFO)
            strcpy(reinterpret_cast<NMLVDISPINFOA&>(header).item.pszText, "asked");
        if (auto& tip = reinterpret_cast<NMLVGETINFOTIPA&>(header); header.code == LVN_GETINFOTIP)
            snprintf(tip.pszText, size_t(tip.cchTextMax), "about %d", tip.iItem);
        return 0;
    };
    Send(view, LVM_SETEXTENDEDLISTVIEWSTYLE, 0, LVS_EX_INFOTIP);
    for (int i = 0; i < 2; i++)
        SendRecord(LVM_INSERTITEM, 0, LVITEMA { .mask = LVIF_TEXT, .pszText = LPSTR_TEXTCALLBACKA });
    EXPECT_EQ(Label(1), "asked");
    for (int index : { 1, 0 }) {
        Rest(MiddleOf(RectOf(index, LVIR_ICON)), 600);
        EXPECT_EQ(Tip(), "about " + std::to_string(index));
    }
    Rest({ 300, 200 }, 200);
    EXPECT_EQ(Tip(), "");
}

TEST_F(ListViews, DestroyOnlyImagesThatAreTheirOwn)
{
    SHFILEINFOA info;
    const auto system = HIMAGELIST(SHGetFileInfoA("C:\\", 0, &info, sizeof info, SHGFI_SYSICONINDEX));
    for (DWORD style : { 0, LVS_SHAREIMAGELISTS }) {
        Make(style);
        Send(view, LVM_SETIMAGELIST, LVSIL_SMALL, LONG_PTR(system));
        const auto own = HIMAGELIST(Send(view, LVM_GETIMAGELIST, LVSIL_NORMAL));
        DestroyWindow(view);
        EXPECT_EQ(ImageList_GetImageCount(own), style ? 1 : 0);
        EXPECT_GT(ImageList_GetImageCount(system), 0);
    }
}

TEST_F(ListViews, TheParentMayDestroyThemWhateverItIsTold)
{
    for (UINT code : { NM_SETFOCUS, NM_CLICK, NM_DBLCLK, LVN_ITEMCHANGED, LVN_GETDISPINFO, LVN_KEYDOWN,
             LVN_BEGINLABELEDIT, LVN_ENDLABELEDIT, LVN_DELETEITEM }) {
        notified = {};
        Make(LVS_LIST | LVS_EDITLABELS);
        notified = [&](NMHDR& header) { return header.code == code && DestroyWindow(view); };
        SendRecord(LVM_SETITEMTEXT, 3, LVITEMA { .pszText = LPSTR_TEXTCALLBACKA });
        ClickAt({ 10, 5 });
        Click(10, 5);
        TypeKey(VK_DOWN);
        Send(view, LVM_EDITLABEL, 2);
        TypeKey(VK_RETURN);
        Send(view, LVM_DELETEALLITEMS);
        EXPECT_FALSE(IsWindow(view)) << int(code);
    }
}
