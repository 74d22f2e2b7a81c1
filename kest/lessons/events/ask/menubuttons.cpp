#include "kest/lessons/events/ask/menubuttons.h"

#include <initializer_list>

namespace {

struct ScrollButton {
    int button, face, dimFace;
    int direction; // in which its arrow points
};

constexpr ScrollButton up = { scrollUpButton, 17101, 18101, -1 },
                       down = { scrollDownButton, 17102, 18102, 1 };

}

SIZE ScrollButtonSize(HWND menu)
{
    RECT client {};
    GetClientRect(GetDlgItem(menu, scrollUpButton), &client);
    return { client.right, client.bottom };
}

static void MakeFace(HWND menu, int holder, int direction, COLORREF ink)
{
    const auto [width, height] = ScrollButtonSize(menu);
    const HDC screen = GetDC(menu), dc = CreateCompatibleDC(screen);
    const HBITMAP face = CreateCompatibleBitmap(screen, width, height);
    ReleaseDC(menu, screen);
    SelectObject(dc, face);
    RECT whole = { 0, 0, width, height };
    DrawEdge(dc, &whole, EDGE_RAISED, BF_RECT | BF_MIDDLE);

    const HBRUSH brush = CreateSolidBrush(ink);
    const int rows = height / 3, tip = height / 2 + direction * rows / 2;
    for (int row = 0; row < rows; row++) {
        const int y = tip - direction * row;
        const RECT line = { width / 2 - row, y, width / 2 + row + 1, y + 1 };
        FillRect(dc, &line, brush);
    }
    DeleteObject(brush);
    DeleteDC(dc);
    SendDlgItemMessageA(menu, holder, STM_SETIMAGE, IMAGE_BITMAP, LPARAM(face));
}

void MakeScrollFaces(HWND menu)
{
    for (const ScrollButton& each : { up, down }) {
        MakeFace(menu, each.face, each.direction, GetSysColor(COLOR_BTNTEXT));
        MakeFace(menu, each.dimFace, each.direction, GetSysColor(COLOR_GRAYTEXT));
    }
}

void FreeScrollFaces(HWND menu)
{
    for (const int holder : { up.face, up.dimFace, down.face, down.dimFace })
        DeleteObject(HBITMAP(SendDlgItemMessageA(menu, holder, STM_SETIMAGE, IMAGE_BITMAP, 0)));
}

void DrawScrollButton(HWND menu, const DRAWITEMSTRUCT& button)
{
    const ScrollButton& drawn = int(button.CtlID) == up.button ? up : down;
    const int holder = button.itemState & ODS_DISABLED ? drawn.dimFace : drawn.face;
    const HDC face = CreateCompatibleDC(button.hDC);
    SelectObject(face, HBITMAP(SendDlgItemMessageA(menu, holder, STM_GETIMAGE, IMAGE_BITMAP, 0)));
    RECT whole = button.rcItem;
    BitBlt(button.hDC, 0, 0, whole.right, whole.bottom, face, 0, 0, SRCCOPY);
    DeleteDC(face);
    if (button.itemState & ODS_SELECTED)
        DrawEdge(button.hDC, &whole, EDGE_SUNKEN, BF_RECT);
}

static void Show(HWND menu, const ScrollButton& shown, int x, int y, bool isEnabled)
{
    for (const int id : { shown.button, shown.face, shown.dimFace }) {
        SetWindowPos(GetDlgItem(menu, id), nullptr, x, y, 0, 0,
            SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_SHOWWINDOW);
    }
    EnableWindow(GetDlgItem(menu, shown.button), isEnabled);
}

void ShowScrollButtons(HWND menu, POINT corner, bool canGoUp, bool canGoDown)
{
    constexpr int gap = 2;
    Show(menu, up, corner.x, corner.y, canGoUp);
    Show(menu, down, corner.x + ScrollButtonSize(menu).cx + gap, corner.y, canGoDown);
}

void HideScrollButtons(HWND menu)
{
    for (const int id : { up.button, up.face, up.dimFace, down.button, down.face, down.dimFace })
        ShowWindow(GetDlgItem(menu, id), SW_HIDE);
}
