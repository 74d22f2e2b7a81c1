#include "platform/user/frame.h"

#include <algorithm>

#include "platform/user/menus/looks.h"
#include "platform/user/metrics.h"
#include "platform/user/modal.h"
#include "platform/user/places.h"
#include "platform/user/scrollbars.h"

namespace Layer {

static bool IsSizable(const Window& window) { return window.Has(WS_THICKFRAME) && !window.Has(WS_MAXIMIZE); }

FrameParts PartsOf(const Window& window)
{
    FrameParts parts = {};
    const RECT widths = FrameWidths(window.style, window.exStyle);
    const RECT& client = window.client;
    const int width = WidthOf(window.frame), height = HeightOf(window.frame);
    const int edge = window.exStyle & WS_EX_CLIENTEDGE ? GetSystemMetrics(SM_CXEDGE) : 0;

    if (window.Has(WS_CAPTION)) {
        const int border = widths.left - edge;
        parts.caption = { border, border, width - border, widths.top - edge - 1 };
        // The buttons from right to left, as far as the window has them.
        int right = parts.caption.right - 2;
        auto nextButton = [&] {
            const RECT button = { right - 16, parts.caption.top + 2, right, parts.caption.bottom - 2 };
            right = button.left;
            return button;
        };
        if (window.Has(WS_SYSMENU)) {
            parts.close = nextButton();
            right -= 2;
            if (window.style & (WS_MAXIMIZEBOX | WS_MINIMIZEBOX)) {
                parts.maximize = nextButton();
                parts.minimize = nextButton();
            }
        }
    }
    const RECT inner = { widths.left, MarginsOf(window).top, width - widths.right, height - widths.bottom };
    if (window.menu)
        parts.menu = { inner.left, widths.top, inner.right, inner.top };
    if (window.Has(WS_HSCROLL))
        parts.bars[SB_HORZ] = { inner.left, client.bottom, client.right, inner.bottom };
    if (window.Has(WS_VSCROLL))
        parts.bars[SB_VERT] = { client.right, inner.top, inner.right, client.bottom };
    parts.corner = { client.right, client.bottom, inner.right, inner.bottom };
    return parts;
}

// Near a corner both directions are sized.
static int BorderCode(const Window& window, POINT point)
{
    constexpr int corner = 16;
    constexpr int codes[3][3] = { { HTTOPLEFT, HTTOP, HTTOPRIGHT }, { HTLEFT, HTBORDER, HTRIGHT },
        { HTBOTTOMLEFT, HTBOTTOM, HTBOTTOMRIGHT } };
    if (!IsSizable(window))
        return HTBORDER;
    auto side = [](int at, int size) { return at < corner ? 0 : at >= size - corner ? 2 : 1; };
    return codes[side(point.y, HeightOf(window.frame))][side(point.x, WidthOf(window.frame))];
}

int HitCode(const Window& window, POINT point)
{
    const POINT corner = FrameOnDesktop(window);
    point = { point.x - corner.x, point.y - corner.y };
    if (!Holds({ 0, 0, WidthOf(window.frame), HeightOf(window.frame) }, point))
        return HTNOWHERE;
    if (Holds(window.client, point))
        return HTCLIENT;
    const FrameParts parts = PartsOf(window);
    const std::pair<const RECT&, int> codes[] = { { parts.close, HTCLOSE }, { parts.maximize, HTMAXBUTTON },
        { parts.minimize, HTMINBUTTON }, { parts.caption, HTCAPTION }, { parts.menu, HTMENU },
        { parts.bars[SB_HORZ], HTHSCROLL }, { parts.bars[SB_VERT], HTVSCROLL },
        { parts.corner, IsSizable(window) ? HTBOTTOMRIGHT : HTBORDER } };
    for (const auto& [rect, code] : codes) {
        if (Holds(rect, point))
            return code;
    }
    return BorderCode(window, point);
}

static HFONT CaptionFont()
{
    static HFONT font
        = CreateFontA(-11, 0, 0, 0, FW_BOLD, 0, 0, 0, DEFAULT_CHARSET, 0, 0, 0, 0, "MS Sans Serif");
    return font;
}

// What drawing needs of a window, so that no lock is held meanwhile.
struct FrameLook {
    DWORD style, exStyle;
    SIZE size;
    FrameParts parts;
    std::string title;
    bool isActive;
    HMENU menu;
    ScrollBarState bars[2]; // SB_HORZ, SB_VERT

    bool Has(DWORD bits) const { return (style & bits) == bits; }
};

static std::optional<FrameLook> LookOf(HWND handle)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    if (!window || !IsShown(*window))
        return {};
    const SIZE size = { WidthOf(window->frame), HeightOf(window->frame) };
    return FrameLook { window->style, window->exStyle, size, PartsOf(*window), window->title,
        window->looksActive, window->menu, { window->bars[SB_HORZ], window->bars[SB_VERT] } };
}

static void DrawCaption(HDC dc, const FrameLook& look)
{
    const FrameParts& parts = look.parts;
    FillRect(
        dc, &parts.caption, GetSysColorBrush(look.isActive ? COLOR_ACTIVECAPTION : COLOR_INACTIVECAPTION));
    const RECT* buttons[] = { &parts.close, &parts.maximize, &parts.minimize };
    int right = parts.caption.right;
    for (const RECT* button : buttons) {
        if (button->right > button->left)
            right = button->left;
    }
    RECT text = { parts.caption.left + 3, parts.caption.top, right - 2, parts.caption.bottom };
    const HGDIOBJ font = SelectObject(dc, CaptionFont());
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, GetSysColor(look.isActive ? COLOR_CAPTIONTEXT : COLOR_INACTIVECAPTIONTEXT));
    DrawTextA(dc, look.title.c_str(), int(look.title.size()), &text,
        DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    SelectObject(dc, font);
}

static void DrawButton(HDC dc, const RECT& button, int hit, bool isPressed)
{
    if (button.right <= button.left)
        return;
    RECT face = button;
    FillRect(dc, &face, GetSysColorBrush(COLOR_BTNFACE));
    DrawEdge(dc, &face, isPressed ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT);
    const int push = isPressed ? 1 : 0;
    const int left = button.left + 4 + push, top = button.top + 3 + push, bottom = button.bottom - 5 + push;
    const HGDIOBJ pen = SelectObject(dc, GetStockObject(BLACK_PEN));
    const HBRUSH black = static_cast<HBRUSH>(GetStockObject(BLACK_BRUSH));
    switch (hit) {
    case HTCLOSE:
        for (int i = 0; i < 7; i++) {
            const RECT down = { left + i, top + i, left + i + 2, top + i + 1 };
            const RECT up = { left + i, top + 6 - i, left + i + 2, top + 7 - i };
            FillRect(dc, &down, black);
            FillRect(dc, &up, black);
        }
        break;
    case HTMAXBUTTON: {
        const RECT box = { left - 1, top - 1, left + 8, bottom + 1 },
                   bar = { left - 1, top - 1, left + 8, top + 1 };
        FrameRect(dc, &box, black);
        FillRect(dc, &bar, black);
        break;
    }
    case HTMINBUTTON: {
        const RECT bar = { left, bottom - 1, left + 6, bottom + 1 };
        FillRect(dc, &bar, black);
        break;
    }
    }
    SelectObject(dc, pen);
}

static void DrawBorders(HDC dc, const FrameLook& look)
{
    RECT rect = { 0, 0, look.size.cx, look.size.cy };
    const HBRUSH face = GetSysColorBrush(COLOR_BTNFACE);
    const RECT widths = FrameWidths(look.style, look.exStyle);
    const int edge = look.exStyle & WS_EX_CLIENTEDGE ? GetSystemMetrics(SM_CXEDGE) : 0;
    if (look.style & (WS_THICKFRAME | WS_DLGFRAME) || look.exStyle & WS_EX_DLGMODALFRAME) {
        DrawEdge(dc, &rect, EDGE_RAISED, BF_RECT | BF_ADJUST);
        for (int i = GetSystemMetrics(SM_CXEDGE); i < widths.left - edge; i++) {
            FrameRect(dc, &rect, face);
            InflateRect(&rect, -1, -1);
        }
        if (look.Has(WS_CAPTION)) {
            // The line under the caption.
            const RECT line = { rect.left, widths.top - edge - 1, rect.right, widths.top - edge };
            FillRect(dc, &line, face);
            rect.top = line.bottom;
        }
    } else if (look.Has(WS_BORDER)) {
        FrameRect(dc, &rect, GetSysColorBrush(COLOR_WINDOWFRAME));
        InflateRect(&rect, -1, -1);
    }
    if (edge)
        DrawEdge(dc, &rect, EDGE_SUNKEN, BF_RECT);
    else if (look.exStyle & WS_EX_STATICEDGE)
        DrawEdge(dc, &rect, BDR_SUNKENOUTER, BF_RECT);
}

void DrawFrame(HWND handle)
{
    const std::optional<FrameLook> look = LookOf(handle);
    if (!look)
        return;
    const HDC dc = GetWindowDC(handle);
    const FrameParts& parts = look->parts;
    DrawBorders(dc, *look);
    if (look->Has(WS_CAPTION)) {
        DrawCaption(dc, *look);
        DrawButton(dc, parts.close, HTCLOSE, false);
        DrawButton(dc, parts.maximize, HTMAXBUTTON, false);
        DrawButton(dc, parts.minimize, HTMINBUTTON, false);
    }
    if (look->menu)
        PaintMenuBar(dc, look->menu, parts.menu);
    for (int bar : { SB_HORZ, SB_VERT }) {
        if (!IsRectEmpty(&parts.bars[bar]))
            DrawScrollBar(dc, look->bars[bar], parts.bars[bar], bar == SB_VERT);
    }
    if (!IsRectEmpty(&parts.corner))
        FillRect(dc, &parts.corner, GetSysColorBrush(COLOR_BTNFACE));
    ReleaseDC(handle, dc);
}

// The button follows the mouse while it is held; only a release over it counts.
static bool IsButtonClicked(HWND handle, int hit)
{
    auto draw = [&](bool isPressed) {
        FrameParts parts;
        {
            WindowsLock lock;
            const Window* window = Lookup(handle);
            if (!window)
                return;
            parts = PartsOf(*window);
        }
        const HDC dc = GetWindowDC(handle);
        const RECT& button = hit == HTCLOSE ? parts.close
            : hit == HTMAXBUTTON            ? parts.maximize
                                            : parts.minimize;
        DrawButton(dc, button, hit, isPressed);
        ReleaseDC(handle, dc);
    };
    auto isOver = [&](POINT point) {
        WindowsLock lock;
        const Window* window = Lookup(handle);
        return window && HitCode(*window, point) == hit;
    };
    bool isOn = true, isReleased = false;
    draw(true);
    SetCapture(handle);
    RunModal([&] { return !isReleased && GetCapture() == handle; },
        [&](const MSG& message) {
            if (message.message != WM_MOUSEMOVE && message.message != WM_LBUTTONUP)
                return false;
            isOn = isOver(message.pt);
            isReleased = message.message == WM_LBUTTONUP;
            draw(isOn && !isReleased);
            return true;
        });
    if (GetCapture() == handle)
        ReleaseCapture();
    return isReleased && isOn;
}

void PressFrame(HWND handle, int hit, POINT point)
{
    const LPARAM position = MAKELPARAM(point.x, point.y);
    switch (hit) {
    case HTCAPTION:
        SendMessageA(handle, WM_SYSCOMMAND, SC_MOVE | HTCAPTION, position);
        return;
    case HTMENU:
        SendMessageA(handle, WM_SYSCOMMAND, SC_MOUSEMENU, position);
        return;
    case HTCLOSE:
        if (IsButtonClicked(handle, hit))
            SendMessageA(handle, WM_SYSCOMMAND, SC_CLOSE, position);
        return;
    case HTMAXBUTTON:
        if (IsButtonClicked(handle, hit))
            SendMessageA(handle, WM_SYSCOMMAND, IsZoomed(handle) ? SC_RESTORE : SC_MAXIMIZE, position);
        return;
    case HTMINBUTTON:
        if (IsButtonClicked(handle, hit))
            SendMessageA(handle, WM_SYSCOMMAND, SC_MINIMIZE, position);
        return;
    case HTHSCROLL:
    case HTVSCROLL:
        TrackScrollBar(handle, hit == HTVSCROLL ? SB_VERT : SB_HORZ, point);
        return;
    }
    if (hit >= HTLEFT && hit <= HTBOTTOMRIGHT)
        SendMessageA(handle, WM_SYSCOMMAND, WPARAM(SC_SIZE + hit - HTLEFT + 1), position);
}

}
