#include "platform/user/scrollbars.h"

#include <algorithm>

#include "platform/user/arrange.h"
#include "platform/user/frame.h"
#include "platform/user/metrics.h"
#include "platform/user/modal.h"
#include "platform/user/places.h"

namespace Layer {

static int HighestPosition(const ScrollBarState& state)
{
    return std::max(state.lowest, state.highest - std::max(int(state.page) - 1, 0));
}

// Positions along the bar, whichever way it lies.
struct ScrollBarParts {
    int start, end; // of the bar
    int track, trackEnd; // between the arrows
    int thumb, thumbEnd; // equal where there is no room, or nothing to scroll
};

static ScrollBarParts PartsOf(const ScrollBarState& state, const RECT& bar, bool isVertical)
{
    constexpr int smallestThumb = 8;
    ScrollBarParts parts = { isVertical ? bar.top : bar.left, isVertical ? bar.bottom : bar.right };
    const int arrow = std::min(GetSystemMetrics(SM_CYVSCROLL), (parts.end - parts.start) / 2);
    parts.track = parts.thumb = parts.thumbEnd = parts.start + arrow;
    parts.trackEnd = parts.end - arrow;
    const int room = parts.trackEnd - parts.track, highest = HighestPosition(state);
    if (state.isDisabled || room < smallestThumb || highest <= state.lowest)
        return parts;
    const int64_t range = int64_t(state.highest) - state.lowest + 1;
    const int size = state.page ? std::clamp(int(room * int64_t(state.page) / range), smallestThumb, room)
                                : std::min(GetSystemMetrics(SM_CYVSCROLL), room);
    parts.thumb += int(
        int64_t(room - size) * (int64_t(state.tracked) - state.lowest) / (int64_t(highest) - state.lowest));
    parts.thumbEnd = parts.thumb + size;
    return parts;
}

static void DrawArrow(HDC dc, const RECT& box, int directionX, int directionY, bool isDisabled)
{
    RECT face = box;
    FillRect(dc, &face, GetSysColorBrush(COLOR_BTNFACE));
    DrawEdge(dc, &face, EDGE_RAISED, BF_RECT);
    const HBRUSH ink = GetSysColorBrush(isDisabled ? COLOR_GRAYTEXT : COLOR_BTNTEXT);
    const int x = (box.left + box.right) / 2, y = (box.top + box.bottom) / 2;
    for (int i = 0; i < 4; i++) {
        const int at = i - 2; // the tip comes first
        RECT line = directionY ? RECT { x - i, y + (directionY < 0 ? at : -at), x + i + 1, 0 }
                               : RECT { x + (directionX < 0 ? at : -at), y - i, 0, y + i + 1 };
        (directionY ? line.bottom : line.right) = (directionY ? line.top : line.left) + 1;
        FillRect(dc, &line, ink);
    }
}

void DrawScrollBar(HDC dc, const ScrollBarState& state, const RECT& bar, bool isVertical)
{
    const ScrollBarParts parts = PartsOf(state, bar, isVertical);
    auto piece = [&](int from, int to) {
        return isVertical ? RECT { bar.left, from, bar.right, to } : RECT { from, bar.top, to, bar.bottom };
    };
    const RECT track = piece(parts.track, parts.trackEnd);
    FillRect(dc, &track, GetSysColorBrush(COLOR_SCROLLBAR));
    const bool isDead = state.isDisabled || HighestPosition(state) <= state.lowest;
    DrawArrow(dc, piece(parts.start, parts.track), isVertical ? 0 : -1, isVertical ? -1 : 0, isDead);
    DrawArrow(dc, piece(parts.trackEnd, parts.end), isVertical ? 0 : 1, isVertical ? 1 : 0, isDead);
    if (parts.thumbEnd > parts.thumb) {
        RECT thumb = piece(parts.thumb, parts.thumbEnd);
        FillRect(dc, &thumb, GetSysColorBrush(COLOR_BTNFACE));
        DrawEdge(dc, &thumb, EDGE_RAISED, BF_RECT);
    }
}

// A scroll bar that can be seen, in the coordinates of its window's frame.
struct ShownBar {
    ScrollBarState state;
    RECT rect;
    bool isVertical, isShown;
    POINT corner; // of the frame, on the desktop
    HWND receiver;
};

static ShownBar FindBar(HWND handle, int bar)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    if (!window || bar < SB_HORZ || bar > SB_CTL)
        return {};
    ShownBar found = { window->bars[bar] };
    found.corner = FrameOnDesktop(*window);
    if (bar == SB_CTL) {
        found.rect = window->client;
        found.isVertical = window->style & verticalStyle;
        found.receiver = GetParent(handle);
    } else {
        found.rect = PartsOf(*window).bars[bar];
        found.isVertical = bar == SB_VERT;
        found.receiver = handle;
    }
    found.isShown = IsShown(*window) && !IsRectEmpty(&found.rect);
    return found;
}

static void Redraw(HWND handle, int bar)
{
    const ShownBar shown = FindBar(handle, bar);
    if (!shown.isShown)
        return;
    const HDC dc = GetWindowDC(handle);
    DrawScrollBar(dc, shown.state, shown.rect, shown.isVertical);
    ReleaseDC(handle, dc);
}

static void SetTracked(HWND handle, int bar, int position)
{
    {
        WindowsLock lock;
        if (Window* window = Lookup(handle))
            window->bars[bar].tracked = position;
    }
    Redraw(handle, bar);
}

static int CodeAt(const ScrollBarParts& parts, int at)
{
    if (at < parts.track)
        return SB_LINEUP;
    if (at >= parts.trackEnd)
        return SB_LINEDOWN;
    if (parts.thumbEnd <= parts.thumb)
        return SB_ENDSCROLL;
    return at < parts.thumb ? SB_PAGEUP : at >= parts.thumbEnd ? SB_PAGEDOWN : SB_THUMBTRACK;
}

void TrackScrollBar(HWND handle, int bar, POINT start)
{
    constexpr UINT_PTR repeatTimer = 0xF5CB; // not one that the window's program uses for its own timers
    constexpr UINT firstRepeat = 250, nextRepeats = 50; // milliseconds
    const ShownBar pressed = FindBar(handle, bar);
    if (!pressed.isShown || pressed.state.isDisabled
        || HighestPosition(pressed.state) <= pressed.state.lowest)
        return;
    auto along = [&](POINT point) {
        return pressed.isVertical ? point.y - pressed.corner.y : point.x - pressed.corner.x;
    };
    auto tell = [&](int code, int position) {
        SendMessageA(pressed.receiver, pressed.isVertical ? WM_VSCROLL : WM_HSCROLL,
            MAKEWPARAM(code, position), bar == SB_CTL ? reinterpret_cast<LPARAM>(handle) : 0);
    };
    const ScrollBarParts parts = PartsOf(pressed.state, pressed.rect, pressed.isVertical);
    const int code = CodeAt(parts, along(start));
    if (code == SB_ENDSCROLL)
        return;
    const bool dragsThumb = code == SB_THUMBTRACK;
    int position = pressed.state.position;
    auto drag = [&](POINT point) {
        const int room = parts.trackEnd - parts.track - (parts.thumbEnd - parts.thumb);
        const int64_t range = int64_t(HighestPosition(pressed.state)) - pressed.state.lowest;
        const int thumb
            = std::clamp(parts.thumb - parts.track + along(point) - along(start), 0, std::max(room, 0));
        const int next = room > 0 ? int(pressed.state.lowest + (thumb * range + room / 2) / room) : position;
        if (next == position)
            return;
        position = next;
        SetTracked(handle, bar, position);
        tell(SB_THUMBTRACK, position);
    };
    // Repeats only while the mouse is still over what was pressed.
    auto repeat = [&](POINT point) {
        const ShownBar now = FindBar(handle, bar);
        if (CodeAt(PartsOf(now.state, now.rect, now.isVertical), along(point)) == code)
            tell(code, 0);
    };

    bool isReleased = false;
    SetCapture(handle);
    if (!dragsThumb) {
        tell(code, 0);
        SetTimer(handle, repeatTimer, firstRepeat, nullptr);
    }
    RunModal([&] { return !isReleased && GetCapture() == handle; },
        [&](const MSG& message) {
            if (message.hwnd == handle && message.message == WM_TIMER && message.wParam == repeatTimer) {
                SetTimer(handle, repeatTimer, nextRepeats, nullptr);
                POINT cursor;
                GetCursorPos(&cursor);
                repeat(cursor);
                return true;
            }
            if (message.message != WM_MOUSEMOVE && message.message != WM_LBUTTONUP)
                return false;
            if (dragsThumb)
                drag(message.pt);
            isReleased = message.message == WM_LBUTTONUP;
            return true;
        });
    KillTimer(handle, repeatTimer);
    if (GetCapture() == handle)
        ReleaseCapture();
    if (dragsThumb) {
        tell(SB_THUMBPOSITION, position);
        // The program decides where the thumb rests.
        SetTracked(handle, bar, GetScrollPos(handle, bar));
    }
    tell(SB_ENDSCROLL, 0);
}

}

using namespace Layer;

int SetScrollInfo(HWND handle, int bar, const SCROLLINFO* info, BOOL redraw)
{
    bool canScroll;
    int position;
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window || !info || bar < SB_HORZ || bar > SB_CTL)
            return 0;
        ScrollBarState& state = window->bars[bar];
        if (info->fMask & SIF_RANGE) {
            state.lowest = info->nMin;
            state.highest = std::max(info->nMin, info->nMax);
        }
        if (info->fMask & SIF_PAGE)
            state.page = UINT(std::clamp<int64_t>(info->nPage, 0, int64_t(state.highest) - state.lowest + 1));
        if (info->fMask & SIF_POS)
            state.position = info->nPos;
        state.position = state.tracked = position
            = std::clamp(state.position, state.lowest, HighestPosition(state));
        canScroll = HighestPosition(state) > state.lowest;
        if (info->fMask & SIF_DISABLENOSCROLL)
            state.isDisabled = !canScroll;
    }
    // A bar in a window's frame hides while there is nothing to scroll.
    if (bar != SB_CTL && info->fMask & (SIF_RANGE | SIF_PAGE) && !(info->fMask & SIF_DISABLENOSCROLL))
        ShowScrollBar(handle, bar, canScroll);
    if (redraw)
        Redraw(handle, bar);
    return position;
}

BOOL GetScrollInfo(HWND handle, int bar, SCROLLINFO* info)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    if (!window || !info || bar < SB_HORZ || bar > SB_CTL)
        return FALSE;
    const ScrollBarState& state = window->bars[bar];
    if (info->fMask & SIF_RANGE) {
        info->nMin = state.lowest;
        info->nMax = state.highest;
    }
    if (info->fMask & SIF_PAGE)
        info->nPage = state.page;
    if (info->fMask & SIF_POS)
        info->nPos = state.position;
    if (info->fMask & SIF_TRACKPOS)
        info->nTrackPos = state.tracked;
    return TRUE;
}

int SetScrollPos(HWND window, int bar, int position, BOOL redraw)
{
    const int previous = GetScrollPos(window, bar);
    const SCROLLINFO info = { sizeof(SCROLLINFO), SIF_POS, 0, 0, 0, position };
    SetScrollInfo(window, bar, &info, redraw);
    return previous;
}

int GetScrollPos(HWND window, int bar)
{
    SCROLLINFO info = { sizeof(SCROLLINFO), SIF_POS };
    return GetScrollInfo(window, bar, &info) ? info.nPos : 0;
}

BOOL SetScrollRange(HWND window, int bar, int lowest, int highest, BOOL redraw)
{
    const SCROLLINFO info = { sizeof(SCROLLINFO), SIF_RANGE, lowest, highest };
    SetScrollInfo(window, bar, &info, redraw);
    return IsWindow(window);
}

BOOL GetScrollRange(HWND window, int bar, int* lowest, int* highest)
{
    SCROLLINFO info = { sizeof(SCROLLINFO), SIF_RANGE };
    if (!GetScrollInfo(window, bar, &info))
        return FALSE;
    *lowest = info.nMin;
    *highest = info.nMax;
    return TRUE;
}

BOOL ShowScrollBar(HWND handle, int bar, BOOL show)
{
    if (bar == SB_CTL) {
        ShowWindow(handle, show ? SW_SHOW : SW_HIDE);
        return IsWindow(handle);
    }
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window)
            return FALSE;
        const DWORD bars = (bar != SB_VERT ? WS_HSCROLL : 0) | (bar != SB_HORZ ? WS_VSCROLL : 0);
        const DWORD style = show ? window->style | bars : window->style & ~bars;
        if (style == window->style)
            return TRUE;
        window->style = style;
    }
    ChangeFrame(handle);
    return TRUE;
}

BOOL EnableScrollBar(HWND handle, UINT bar, UINT arrows)
{
    for (int each : { SB_HORZ, SB_VERT, SB_CTL }) {
        if (each != int(bar) && (bar != SB_BOTH || each == SB_CTL))
            continue;
        {
            WindowsLock lock;
            Window* window = Lookup(handle);
            if (!window)
                return FALSE;
            window->bars[each].isDisabled = arrows == ESB_DISABLE_BOTH;
        }
        Redraw(handle, each);
    }
    return TRUE;
}
