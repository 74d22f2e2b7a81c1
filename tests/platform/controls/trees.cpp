// Tree views, with real clicks and keys.
#include <algorithm>
#include <cstring>

#include "tests/platform/controls/views.h"

class Trees : public ViewForm {
protected:
    void Make(DWORD style = 0)
    {
        view = Add(
            WC_TREEVIEWA, "", TVS_HASLINES | TVS_HASBUTTONS | TVS_LINESATROOT | style, { 0, 0, 200, 105 });
        Send(view, TVM_SETITEMHEIGHT, 20);
        air = Insert(nullptr, "Air");
        speed = Insert(air, "Speed");
        height = Insert(air, "Height");
        engine = Insert(nullptr, "Engine");
        oil = Insert(engine, "Oil");
    }

    HTREEITEM Insert(HTREEITEM above, std::string text, HTREEITEM after = TVI_LAST)
    {
        TVINSERTSTRUCTA insertion = { above, after,
            { .mask = TVIF_TEXT | TVIF_SELECTEDIMAGE, .pszText = text.data(), .iSelectedImage = 1 } };
        return HTREEITEM(SendRecord(TVM_INSERTITEM, 0, insertion));
    }

    LRESULT SendItem(UINT message, UINT how, HTREEITEM item)
    {
        return Send(view, message, how, LONG_PTR(item));
    }
    HTREEITEM Next(UINT relation, HTREEITEM item = nullptr)
    {
        return HTREEITEM(SendItem(TVM_GETNEXTITEM, relation, item));
    }

    std::string Label(HTREEITEM handle)
    {
        char text[40] = "";
        TVITEMA item = { .mask = TVIF_TEXT, .hItem = handle, .pszText = text, .cchTextMax = sizeof text };
        SendRecord(TVM_GETITEM, 0, item);
        return text;
    }

    std::string Rows()
    {
        std::string rows;
        for (HTREEITEM item = Next(TVGN_ROOT); item; item = Next(TVGN_NEXTVISIBLE, item))
            rows += Label(item) + (item == Next(TVGN_CARET) ? "* " : " ");
        return rows;
    }

    RECT RectOf(HTREEITEM item, bool ofLabel = true)
    {
        RECT rect = {};
        memcpy(&rect, &item, sizeof item);
        return SendRecord(TVM_GETITEMRECT, ofLabel, rect) ? rect : RECT {};
    }

    HTREEITEM air, speed, height, engine, oil;
};

TEST_F(Trees, ItemsStandWhereTheyAreInsertedAndDeletedOnesAreRefused)
{
    Make();
    Insert(air, "Angle", TVI_FIRST);
    Insert(air, "Mach", speed);
    Insert(nullptr, "Doors", TVI_SORT);
    EXPECT_EQ(Rows(), "Air Doors Engine ");
    SendItem(TVM_SELECTITEM, TVGN_CARET, speed);
    EXPECT_EQ(Rows(), "Air Angle Speed* Mach Height Doors Engine ");
    SendItem(TVM_SORTCHILDREN, TRUE, TVI_ROOT);
    EXPECT_EQ(Rows(), "Air Angle Height Mach Speed* Doors Engine ");
    EXPECT_EQ(Next(TVGN_PREVIOUSVISIBLE, Next(TVGN_PREVIOUS, engine)), speed);

    Heard();
    EXPECT_TRUE(SendItem(TVM_DELETEITEM, 0, air));
    EXPECT_EQ(std::ranges::count(Heard(), TVN_DELETEITEM), 5);
    EXPECT_EQ(Rows(), "Doors* Engine ");
    Insert(nullptr, "New");
    for (UINT message : { TVM_DELETEITEM, TVM_ENSUREVISIBLE, TVM_SELECTITEM })
        EXPECT_FALSE(SendItem(message, TVGN_CARET, speed)) << message;
    EXPECT_FALSE(Insert(speed, "Orphan"));
    EXPECT_TRUE(SendItem(TVM_DELETEITEM, 0, TVI_ROOT));
    EXPECT_EQ(Send(view, TVM_GETCOUNT), 0);
}

TEST_F(Trees, TheMouseSelectsOpensAndCloses)
{
    Make();
    ClickAt({ 11, 10 }); // the button
    EXPECT_EQ(Heard(), (Codes { NM_CLICK, TVN_ITEMEXPANDING, TVN_ITEMEXPANDED }));
    ClickAt(MiddleOf(RectOf(height)));
    EXPECT_EQ(Heard(), (Codes { TVN_SELCHANGING, TVN_SELCHANGED, NM_CLICK }));
    EXPECT_EQ(Rows(), "Air Speed Height* Engine ");
    const POINT leaf = MiddleOf(RectOf(height)), branch = MiddleOf(RectOf(engine));
    Click(leaf.x, leaf.y);
    EXPECT_EQ(Heard(), Codes { NM_DBLCLK });
    ClickAt({ 11, 10 });
    EXPECT_EQ(Rows(), "Air* Engine ") << "the selection never hides";
    ClickAt({ branch.x, 30 });
    Click(branch.x, 30);
    EXPECT_EQ(Rows(), "Air Engine* Oil ");

    Heard();
    Advance(600);
    Drag(branch.x, 30, branch.x, 90);
    EXPECT_EQ(Heard(), Codes { TVN_BEGINDRAG });
}

TEST_F(Trees, OnlyOneBranchIsOpenWithSingleExpansion)
{
    Make(TVS_SINGLEEXPAND);
    ClickAt(MiddleOf(RectOf(air)));
    EXPECT_EQ(Rows(), "Air* Speed Height Engine ");
    ClickAt(MiddleOf(RectOf(engine)));
    EXPECT_EQ(Rows(), "Air Engine* Oil ");
    ClickAt(MiddleOf(RectOf(engine)));
    EXPECT_EQ(Rows(), "Air Engine* ");
}

TEST_F(Trees, KeysWalkAndLettersSearch)
{
    Make();
    SetFocus(view);
    const std::pair<int, const char*> steps[] = {
        { VK_DOWN, "Air* Engine " },
        { VK_RIGHT, "Air* Speed Height Engine " },
        { VK_RIGHT, "Air Speed* Height Engine " },
        { VK_END, "Air Speed Height Engine* " },
        { VK_UP, "Air Speed Height* Engine " },
        { VK_LEFT, "Air* Speed Height Engine " },
        { 'H', "Air Speed Height* Engine " },
        { 'E', "Air Speed Height* Engine " }, // "he"
        { VK_HOME, "Air* Speed Height Engine " },
        { VK_LEFT, "Air* Engine " },
    };
    for (auto [key, rows] : steps) {
        TypeKey(key);
        EXPECT_EQ(Rows(), rows) << key;
    }
    Advance(1500);
    TypeKey('E');
    EXPECT_EQ(Rows(), "Air Engine* ");
}

TEST_F(Trees, ScrollInWholeRowsWithBarsOnlyWhileTheyAreNeeded)
{
    Make();
    HTREEITEM last = nullptr;
    for (int i = 0; i < 20; i++)
        last = Insert(engine, "Cylinder " + std::to_string(i));
    WaitUntilIdle();
    EXPECT_FALSE(GetWindowLongA(view, GWL_STYLE) & (WS_VSCROLL | WS_HSCROLL));
    SendItem(TVM_ENSUREVISIBLE, 0, last);
    EXPECT_EQ(GetWindowLongA(view, GWL_STYLE) & (WS_VSCROLL | WS_HSCROLL), WS_VSCROLL);
    EXPECT_EQ(RectOf(last).bottom, 100);
    SetFocus(view);
    TurnWheel(WHEEL_DELTA);
    WaitUntilIdle();
    EXPECT_EQ(Label(Next(TVGN_FIRSTVISIBLE)), "Cylinder 12");
    ClickAt({ 192, 5 }); // the bar's arrow
    EXPECT_EQ(Label(Next(TVGN_FIRSTVISIBLE)), "Cylinder 11");
    SendItem(TVM_EXPAND, TVE_COLLAPSE, engine);
    EXPECT_EQ(Next(TVGN_FIRSTVISIBLE), air);
    Insert(nullptr, std::string(60, 'W'));
    WaitUntilIdle();
    EXPECT_EQ(GetWindowLongA(view, GWL_STYLE) & (WS_VSCROLL | WS_HSCROLL), WS_HSCROLL);
}

TEST_F(Trees, ShowImagesAndTheColoursThatTheParentChooses)
{
    Make();
    notified = [&](NMHDR& header) -> LRESULT {
        auto& drawing = reinterpret_cast<NMTVCUSTOMDRAW&>(header);
        if (header.code != NM_CUSTOMDRAW)
            return 0;
        if (drawing.nmcd.dwDrawStage == CDDS_PREPAINT)
            return CDRF_NOTIFYITEMDRAW;
        if (drawing.nmcd.dwItemSpec == DWORD_PTR(engine))
            drawing.clrTextBk = red;
        return CDRF_NEWFONT;
    };
    Send(view, TVM_SETIMAGELIST, TVSIL_NORMAL, LONG_PTR(Images(16, { green, blue })));
    Send(view, TVM_SETIMAGELIST, TVSIL_STATE, LONG_PTR(Images(8, { white, RGB(9, 99, 9) })));
    SendItem(TVM_SELECTITEM, TVGN_CARET, engine);
    SendRecord(TVM_SETITEM, 0, TVITEMA { TVIF_STATE, engine, INDEXTOSTATEIMAGEMASK(1), TVIS_STATEIMAGEMASK });
    for (COLORREF color : { red, green, blue, RGB(9, 99, 9) }) {
        EXPECT_EQ(Shows(color, RectOf(air, false)), color == green) << color;
        EXPECT_EQ(Shows(color, RectOf(engine, false)), color != green) << color;
    }
    const std::pair<int, UINT> parts[] = { { 10, TVHT_ONITEMBUTTON }, { 24, TVHT_ONITEMSTATEICON },
        { 35, TVHT_ONITEMICON }, { 60, TVHT_ONITEMLABEL }, { 190, TVHT_ONITEMRIGHT } };
    for (auto [x, part] : parts) {
        TVHITTESTINFO hit = { { x, 30 } };
        EXPECT_EQ(HTREEITEM(SendRecord(TVM_HITTEST, 0, hit)), engine);
        EXPECT_EQ(hit.flags, part);
    }
}

TEST_F(Trees, ASecondSlowClickEditsTheLabel)
{
    Make(TVS_EDITLABELS);
    notified = [](NMHDR& header) { return header.code == TVN_ENDLABELEDIT; };
    ClickAt(MiddleOf(RectOf(air)));
    ClickAt(MiddleOf(RectOf(air)));
    Advance(600);
    TypeText("Wind");
    TypeKey(VK_RETURN);
    EXPECT_EQ(Rows(), "Wind* Engine ");
    SendItem(TVM_EDITLABEL, 0, oil);
    SendItem(TVM_DELETEITEM, 0, engine);
    EXPECT_FALSE(Send(view, TVM_GETEDITCONTROL));
}

TEST_F(Trees, TheParentMayDestroyThemWhateverItIsTold)
{
    for (UINT code :
        { NM_SETFOCUS, NM_CLICK, NM_DBLCLK, NM_CUSTOMDRAW, TVN_SELCHANGING, TVN_SELCHANGED, TVN_ITEMEXPANDING,
            TVN_ITEMEXPANDED, TVN_KEYDOWN, TVN_BEGINLABELEDIT, TVN_ENDLABELEDIT, TVN_DELETEITEM }) {
        notified = {};
        Make(TVS_EDITLABELS);
        notified = [&](NMHDR& header) { return header.code == code && DestroyWindow(view); };
        ClickAt({ 30, 10 });
        Click(30, 10);
        TypeKey(VK_DOWN);
        SendItem(TVM_EDITLABEL, 0, oil);
        TypeKey(VK_RETURN);
        SendItem(TVM_DELETEITEM, 0, air);
        EXPECT_FALSE(IsWindow(view)) << int(code);
    }
}
