// Buttons, labels, scroll bars, progress.
#include <algorithm>
#include <commctrl.h>

#include "tests/platform/controls/form.h"

using Buttons = Form;

TEST_F(Buttons, TellOfClicksOnly)
{
    HWND button = Add("Button", "Go", BS_PUSHBUTTON, { 10, 10, 80, 24 });
    Click(20, 20);
    EXPECT_EQ(Told(), "1:0 ");
    EXPECT_EQ(GetFocus(), button);
    Drag(20, 20, 200, 200); // thought better of it
    EXPECT_EQ(Told(), "");
    TypeKey(VK_SPACE);
    EXPECT_EQ(Told(), "1:0 ");
    Send(button, BM_CLICK);
    EXPECT_EQ(Told(), "1:0 ");
    EnableWindow(button, FALSE);
    Click(20, 20);
    EXPECT_EQ(Told(), "");
}

TEST_F(Buttons, CheckOneOfEachGroup)
{
    HWND box = Add("Button", "Box", BS_AUTOCHECKBOX, { 10, 0, 80, 20 }, 9);
    HWND radios[4];
    for (int i = 0; i < 4; i++)
        radios[i] = Add(
            "Button", "Radio", BS_AUTORADIOBUTTON | (i % 2 ? 0 : WS_GROUP), { 10, 20 + 20 * i, 80, 20 }, i);
    auto checked = [&] {
        std::string marks;
        for (HWND radio : radios)
            marks += Send(radio, BM_GETCHECK) ? 'x' : '-';
        return marks;
    };
    for (int i : { 0, 3, 1 })
        Click(15, 30 + 20 * i);
    EXPECT_EQ(checked(), "-x-x");
    EXPECT_EQ(Told(), "0:0 3:0 1:0 ");
    Click(15, 10);
    EXPECT_EQ(Send(box, BM_GETCHECK), BST_CHECKED);
    Click(15, 10);
    EXPECT_EQ(Send(box, BM_GETCHECK), BST_UNCHECKED);
    Send(box, BM_SETCHECK, BST_CHECKED);
    EXPECT_EQ(Told(), "9:0 9:0 ");
}

TEST_F(Buttons, MayBeDrawnByTheirParent)
{
    std::vector<UINT> states;
    answer = [&](HWND, UINT message, WPARAM, LPARAM lParam) -> std::optional<LRESULT> {
        if (message != WM_DRAWITEM)
            return {};
        auto* item = reinterpret_cast<DRAWITEMSTRUCT*>(lParam);
        states.push_back(item->itemState & ODS_SELECTED);
        FillRect(item->hDC, &item->rcItem, HBRUSH(GetStockObject(BLACK_BRUSH)));
        return TRUE;
    };
    HWND button = Add("Button", "", BS_OWNERDRAW, { 10, 10, 80, 24 });
    EXPECT_EQ(Shown(button, 40, 12), 0u);
    states.clear();
    Click(20, 20);
    EXPECT_NE(std::ranges::find(states, UINT { ODS_SELECTED }), states.end());
    EXPECT_EQ(states.back(), 0u);
}

// The parent may do away with a control while that tells it something.
TEST_F(Buttons, SurviveTheirEndDuringAClick)
{
    HWND button = Add("Button", "Close", BS_AUTOCHECKBOX, { 10, 10, 80, 24 });
    answer = [&](HWND, UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
        if (message == WM_COMMAND)
            DestroyWindow(button);
        return {};
    };
    Click(20, 20);
    EXPECT_FALSE(IsWindow(button));
}

using Labels = Form;

TEST_F(Labels, TakeTheirParentsColors)
{
    HBRUSH brush = CreateSolidBrush(green);
    answer = [&](HWND, UINT message, WPARAM wParam, LPARAM) -> std::optional<LRESULT> {
        if (message != WM_CTLCOLORSTATIC)
            return {};
        SetTextColor(reinterpret_cast<HDC>(wParam), red);
        SetBkMode(reinterpret_cast<HDC>(wParam), TRANSPARENT);
        return reinterpret_cast<LRESULT>(brush);
    };
    HWND label = Add("Static", "III", SS_LEFT, { 10, 10, 80, 24 });
    EXPECT_EQ(Shown(label, 60, 20), green);
    SetWindowTextA(label, "");
    WaitUntilIdle();
    for (int x = 0; x < 40; x++)
        EXPECT_EQ(Shown(label, x, 6), green);
    DeleteObject(brush);
}

TEST_F(Labels, HearClicksWhenTheyAreToNotify)
{
    std::string pressed;
    answer = [&](HWND, UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
        if (message == WM_LBUTTONDOWN)
            pressed += "parent ";
        return {};
    };
    Add("Static", "Quiet", 0, { 10, 10, 80, 20 }, 1);
    Add("Static", "Loud", SS_NOTIFY, { 10, 40, 80, 20 }, 2);
    Click(20, 20);
    EXPECT_EQ(pressed, "parent "); // it looks through
    Click(20, 50);
    EXPECT_EQ(pressed + Told(), "parent 2:0 ");
}

TEST_F(Labels, TakeTheSizeOfTheirPicture)
{
    HWND icon = Add("Static", "#32515", SS_ICON, { 10, 10, 5, 5 });
    RECT size;
    GetClientRect(icon, &size);
    EXPECT_EQ(size.right, 32);
    EXPECT_EQ(Shown(icon, 16, 26), RGB(255, 220, 0));
}

using ScrollBarWindows = Form;

TEST_F(ScrollBarWindows, TellTheirParentWhereToGo)
{
    std::string codes;
    HWND bar = Add("ScrollBar", "", 1, { 10, 10, 17, 200 });
    SCROLLINFO info = { sizeof info, SIF_ALL, 0, 99, 10, 50 };
    SetScrollInfo(bar, SB_CTL, &info, TRUE);
    answer = [&](HWND, UINT message, WPARAM wParam, LPARAM lParam) -> std::optional<LRESULT> {
        if (message == WM_VSCROLL && HWND(lParam) == bar)
            codes += std::to_string(LOWORD(wParam)) + " ";
        return {};
    };
    Click(15, 15);
    EXPECT_EQ(codes, "0 8 ");
    codes.clear();
    Click(15, 185); // below the thumb
    EXPECT_EQ(codes, "3 8 ");
}

using ProgressBars = Form;

TEST_F(ProgressBars, ShowHowFarItHasCome)
{
    HWND bar = Add(PROGRESS_CLASSA, "", PBS_SMOOTH, { 0, 0, 104, 20 });
    Send(bar, PBM_SETRANGE, 0, MAKELPARAM(0, 50));
    Send(bar, PBM_SETSTEP, 20);
    EXPECT_EQ(Send(bar, PBM_STEPIT), 0);
    EXPECT_EQ(Send(bar, PBM_STEPIT), 20);
    WaitUntilIdle();
    COLORREF done = GetSysColor(COLOR_HIGHLIGHT);
    EXPECT_EQ(Shown(bar, 75, 10), done);
    EXPECT_NE(Shown(bar, 90, 10), done);
    Send(bar, PBM_SETPOS, 900);
    EXPECT_EQ(Send(bar, PBM_GETPOS), 50);

    Send(bar, PBM_SETPOS, 25);
    EXPECT_EQ(Send(bar, PBM_SETBARCOLOR, 0, RGB(9, 8, 7)), LRESULT(CLR_DEFAULT));
    Send(bar, PBM_SETBKCOLOR, 0, RGB(1, 2, 3));
    WaitUntilIdle();
    EXPECT_EQ(Shown(bar, 20, 10), RGB(9, 8, 7));
    EXPECT_EQ(Shown(bar, 90, 10), RGB(1, 2, 3));
}
