// Tool bars, status bars, rebars, tabs and up-down controls.
#include <cstring>

#include "tests/platform/controls/views.h"

class Bars : public ViewForm {
protected:
    RECT FrameOf(HWND window)
    {
        RECT frame;
        GetWindowRect(window, &frame);
        return frame;
    }

    RECT Ask(UINT message, int which)
    {
        RECT rect = {};
        SendRecord(message, which, rect);
        return rect;
    }

    void Resize(int width, int height)
    {
        MoveWindow(parent, 0, 0, width, height, TRUE);
        Send(view, WM_SIZE);
    }
};

TEST_F(Bars, AToolBarWrapsAsksForTipsAndSendsOnlyEnabledCommands)
{
    view = Add(TOOLBARCLASSNAMEA, "", TBSTYLE_TOOLTIPS | TBSTYLE_WRAPABLE, {});
    const HIMAGELIST images = Images(16, { red, green });
    const TBBUTTON buttons[]
        = { { 0, 11, TBSTATE_ENABLED }, { 0, 0, 0, TBSTYLE_SEP }, { 0, 12, TBSTATE_ENABLED } };
    Send(view, TB_SETIMAGELIST, 0, LONG_PTR(images));
    SendRecord(TB_ADDBUTTONSA, 3, buttons);
    EXPECT_EQ(FrameOf(view).right, 400);
    EXPECT_EQ(Ask(TB_GETRECT, 12).left, Ask(TB_GETITEMRECT, 1).right);
    Send(view, TB_CHANGEBITMAP, 12, 1);
    EXPECT_TRUE(Shows(green, Ask(TB_GETRECT, 12)));

    Send(view, TB_ENABLEBUTTON, 11, FALSE);
    ClickAt(MiddleOf(Ask(TB_GETRECT, 11)));
    ClickAt(MiddleOf(Ask(TB_GETRECT, 12)));
    EXPECT_EQ(Told(), "12:0 ");
    EXPECT_FALSE(Shows(red, Ask(TB_GETRECT, 11)));

    notified = [](NMHDR& header) {
        return strcpy(reinterpret_cast<NMTTDISPINFOA&>(header).szText, header.idFrom == 11 ? "first" : "?"),
               0;
    };
    Rest(MiddleOf(Ask(TB_GETRECT, 11)), 600);
    EXPECT_EQ(Tip(), "first");

    const int oneRow = FrameOf(view).bottom;
    Resize(40, 300);
    EXPECT_EQ(Ask(TB_GETRECT, 12).left, 0);
    EXPECT_GT(FrameOf(view).bottom, oneRow + 20);
    Send(view, TB_HIDEBUTTON, 11, TRUE);
    EXPECT_EQ(FrameOf(view).bottom, oneRow);
    ImageList_Destroy(images);
}

TEST_F(Bars, AStatusBarKeepsToTheFootWithItsPartsAndTips)
{
    view = CreateStatusWindowA(WS_CHILD | WS_VISIBLE | SBT_TOOLTIPS, "Ready", parent, 1);
    const int edges[] = { 100, -1 };
    SendRecord(SB_SETPARTS, 2, edges);
    SendText(view, SB_SETTIPTEXTA, 1, "second");
    EXPECT_FALSE(SendText(view, SB_SETTEXTA, 2, "no such part"));
    Resize(300, 200);
    EXPECT_EQ(FrameOf(view).bottom, 200);
    EXPECT_EQ(Ask(SB_GETRECT, 1).right, 300);
    char text[20] = "";
    SendText(view, SB_GETTEXTA, 0, text);
    EXPECT_STREQ(text, "Ready");
    Rest(MiddleOf(Ask(SB_GETRECT, 1)), 600);
    EXPECT_EQ(Tip(), "second");
}

TEST_F(Bars, ABandIsDraggedIntoAnotherRowAndBack)
{
    view = Add(REBARCLASSNAMEA, "", WS_CLIPCHILDREN, {});
    const HBITMAP background = Fields(8, { blue });
    HWND child = nullptr;
    for (int band = 0; band < 2; band++) {
        child = Add("Button", "", 0, {});
        SendRecord(RB_INSERTBANDA, -1,
            REBARBANDINFOA { .fMask = RBBIM_STYLE | RBBIM_CHILD | RBBIM_CHILDSIZE | RBBIM_BACKGROUND,
                .fStyle = RBBS_BREAK,
                .hwndChild = child,
                .cxMinChild = 20,
                .cyMinChild = 25,
                .hbmBack = background });
    }
    EXPECT_TRUE(Shows(blue, Ask(RB_GETRECT, 1)));
    Heard();
    Drag(3, 40, 200, 10);
    EXPECT_EQ(Heard(), (Codes { RBN_BEGINDRAG, RBN_HEIGHTCHANGE, RBN_ENDDRAG }));
    EXPECT_EQ(Send(view, RB_GETROWCOUNT), 1);
    EXPECT_GT(FrameOf(child).left, 200);
    Drag(203, 10, 3, 60);
    EXPECT_EQ(Send(view, RB_GETROWCOUNT), 2);
    EXPECT_EQ(FrameOf(view).bottom, Send(view, RB_GETBARHEIGHT));
    DeleteObject(background);
}

TEST_F(Bars, TabsChangeUnlessForbiddenAndLeaveTheirPageAlone)
{
    view = Add(WC_TABCONTROLA, "", 0, { 0, 0, 300, 200 });
    for (const char* name : { "General", "Option" })
        SendRecord(TCM_INSERTITEM, 9, TCITEMA { TCIF_TEXT, const_cast<char*>(name) });
    Add("Button", "", 0, { 10, 100, 50, 20 }, 7);
    Open(WS_CHILD | WS_VISIBLE, { 100, 100, 50, 50 }, parent, {}, red);
    ClickAt(MiddleOf(Ask(TCM_GETITEMRECT, 1)));
    EXPECT_EQ(Heard(), (Codes { TCN_SELCHANGING, TCN_SELCHANGE }));
    EXPECT_EQ(PixelAt(110, 110), red);
    notified = [](NMHDR&) { return TRUE; };
    TypeKey(VK_LEFT);
    EXPECT_EQ(Send(view, TCM_GETCURSEL), 1);
    ClickAt({ 20, 110 });
    EXPECT_EQ(Told(), "7:0 ");
}

TEST_F(Bars, AnUpDownCountsItsBuddyWithinTheRange)
{
    const HWND edit = Add("Edit", "7", 0, { 0, 0, 100, 20 });
    view = Add(UPDOWN_CLASSA, "", UDS_AUTOBUDDY | UDS_SETBUDDYINT | UDS_ALIGNRIGHT | UDS_ARROWKEYS, {}, 2);
    Send(view, UDM_SETRANGE, 0, MAKELONG(10, 1));
    ClickAt({ 95, 4 });
    EXPECT_EQ(TextOf(edit), "8");
    TypeKey(VK_DOWN);
    EXPECT_EQ(TextOf(edit), "7");
    SetWindowTextA(edit, "150");
    EXPECT_EQ(Send(view, UDM_GETPOS), MAKELONG(10, 1));
    MoveMouse(95, 15);
    PressButton(VK_LBUTTON, true);
    WaitUntilIdle();
    Advance(2000);
    PressButton(VK_LBUTTON, false);
    WaitUntilIdle();
    EXPECT_EQ(TextOf(edit), "1");
}
