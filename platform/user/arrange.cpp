#include "platform/user/arrange.h"

#include <algorithm>

#include "platform/desk/desk.h"
#include "platform/gdi/objects.h"
#include "platform/gl/swap.h"
#include "platform/user/activation.h"
#include "platform/user/picture.h"
#include "platform/user/places.h"
#include "platform/user/seenwhole.h"

namespace Layer {

// More of WINDOWPOS::flags: no WM_WINDOWPOSCHANGING; what stayed the same; minimized, maximized or restored.
constexpr UINT noSendChanging = 0x400, sameClientSize = 0x800, sameClientPlace = 0x1000, newState = 0x8000;

RECT Maximized(const Window& window)
{
    if (IsSeenWhole(window))
        return FillDesktop(window);
    if (window.IsTopLevel())
        return MonitorAt(MiddleOf(window.frame)).free;
    const RECT& client = window.parent->client;
    return { 0, 0, WidthOf(client), HeightOf(client) };
}

static RECT WithinReach(const RECT& frame)
{
    const RECT room = MonitorAt(MiddleOf(frame)).free;
    const int left = std::max(std::min(frame.left, room.right - WidthOf(frame)), room.left);
    const int top = std::max(std::min(frame.top, room.bottom - HeightOf(frame)), room.top);
    return Moved(frame, left - frame.left, top - frame.top);
}

RECT OnSomeMonitor(const RECT& frame)
{
    const POINT middle = MiddleOf(frame);
    return Holds(MonitorAt(middle).whole, middle) ? frame : WithinReach(frame);
}

static RECT Restored(const Window& window)
{
    if (IsSeenWhole(window))
        FillDesktopWith({}, {});
    return window.IsTopLevel() ? OnSomeMonitor(window.normal) : window.normal;
}

static WPARAM SizeKind(HWND window)
{
    return IsIconic(window) ? SIZE_MINIMIZED : IsZoomed(window) ? SIZE_MAXIMIZED : SIZE_RESTORED;
}

// Owned windows stand above their owner.
static void RaiseOwned(Window& owner)
{
    for (Window* owned : std::vector(owner.parent->children)) {
        if (owned->owner != owner.handle)
            continue;
        auto& siblings = owner.parent->children;
        if (std::ranges::find(siblings, owned) > std::ranges::find(siblings, &owner)) {
            Unlink(*owned);
            Link(*owned, *owner.parent, HWND_TOP);
        }
        RaiseOwned(*owned);
    }
}

static void Reorder(Window& window, HWND after)
{
    Window& parent = *window.parent;
    if (after == window.handle)
        return;
    Unlink(window);
    Link(window, parent, after);
    if (window.IsTopLevel())
        RaiseOwned(window);
}

// Changes the window as asked for and notes in the flags what stayed the same. False when it is unknown.
static bool Apply(WINDOWPOS& position)
{
    WindowsLock lock;
    Window* window = Lookup(position.hwnd);
    if (!window || !window->parent)
        return false;
    const Appearance before(*window);
    const RECT oldFrame = window->frame, oldClient = Moved(window->client, oldFrame.left, oldFrame.top);
    const auto oldOrder = window->parent->children;

    RECT frame = window->frame;
    if (!(position.flags & SWP_NOMOVE))
        frame = Moved(frame, position.x - frame.left, position.y - frame.top);
    if (!(position.flags & SWP_NOSIZE)) {
        frame.right = frame.left + std::max(position.cx, 0);
        frame.bottom = frame.top + std::max(position.cy, 0);
    }
    window->frame = frame;
    if (!(window->style & (WS_MINIMIZE | WS_MAXIMIZE)))
        window->normal = frame;
    FitClient(*window);
    if (!(position.flags & SWP_NOZORDER))
        Reorder(*window, position.hwndInsertAfter);

    const bool wasVisible = window->Has(WS_VISIBLE);
    if (position.flags & (SWP_SHOWWINDOW | SWP_HIDEWINDOW))
        window->isHiddenWithOwner = false;
    if (position.flags & SWP_SHOWWINDOW)
        window->style |= WS_VISIBLE;
    if (position.flags & SWP_HIDEWINDOW)
        window->style &= ~WS_VISIBLE;

    const RECT client = Moved(window->client, window->frame.left, window->frame.top);
    if (client.left == oldClient.left && client.top == oldClient.top)
        position.flags |= sameClientPlace;
    if (WidthOf(client) == WidthOf(oldClient) && HeightOf(client) == HeightOf(oldClient))
        position.flags |= sameClientSize;
    const bool isSame = EqualRect(&window->frame, &oldFrame) && wasVisible == window->Has(WS_VISIBLE)
        && oldOrder == window->parent->children && !(position.flags & SWP_FRAMECHANGED);
    if (!isSame)
        Repair(*window, before,
            position.flags & SWP_NOREDRAW                              ? Redraw::Nothing
                : position.flags & (SWP_NOCOPYBITS | SWP_FRAMECHANGED) ? Redraw::All
                                                                       : Redraw::WhatChanged);
    return true;
}

static bool Arrange(WINDOWPOS position)
{
    const HWND handle = position.hwnd;
    if (!IsWindow(handle))
        return false;
    if (!(position.flags & noSendChanging))
        SendMessageA(handle, WM_WINDOWPOSCHANGING, 0, reinterpret_cast<LPARAM>(&position));
    position.hwnd = handle;
    if (!Apply(position))
        return false;
    if (position.flags & SWP_HIDEWINDOW)
        LeaveWindow(handle);
    SendMessageA(handle, WM_WINDOWPOSCHANGED, 0, reinterpret_cast<LPARAM>(&position));
    if (!(position.flags & (SWP_NOACTIVATE | SWP_HIDEWINDOW)))
        ActivateIfShown(handle);
    return true;
}

void ChangeFrame(HWND window)
{
    Arrange({ window, nullptr, 0, 0, 0, 0,
        SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED | noSendChanging });
}

// Minimizes, maximizes or restores.
static void ChangeState(HWND handle, DWORD state, UINT flags)
{
    RECT frame;
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window)
            return;
        // A window that was minimized while maximized becomes maximized again.
        const bool wasMaximized = window->Has(WS_MINIMIZE) && window->Has(WS_MAXIMIZE);
        const Appearance before(*window);
        if (state == WS_MINIMIZE) {
            window->style |= WS_MINIMIZE;
        } else {
            window->style &= ~(WS_MINIMIZE | WS_MAXIMIZE);
            if (state == WS_MAXIMIZE || wasMaximized)
                window->style |= WS_MAXIMIZE;
        }
        Repair(*window, before, Redraw::All);
        frame = window->Has(WS_MINIMIZE) ? window->frame
            : window->Has(WS_MAXIMIZE)   ? Maximized(*window)
                                         : Restored(*window);
    }
    Arrange({ handle, HWND_TOP, frame.left, frame.top, WidthOf(frame), HeightOf(frame),
        flags | SWP_NOCOPYBITS | newState });
}

void StayOnDesktop(HWND handle, POINT place)
{
    RECT frame;
    {
        WindowsLock lock;
        const Window* window = Lookup(handle);
        if (!window || window->Has(WS_MINIMIZE))
            return;
        frame = window->Has(WS_MAXIMIZE)
            ? Maximized(*window)
            : WithinReach(Moved(window->frame, place.x - window->frame.left, place.y - window->frame.top));
    }
    SetWindowPos(handle, nullptr, frame.left, frame.top, WidthOf(frame), HeightOf(frame),
        SWP_NOZORDER | SWP_NOACTIVATE);
}

void Raise(HWND window)
{
    WINDOWPOS position = { window, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE };
    Apply(position);
}

void TellPlace(const WINDOWPOS& position)
{
    RECT client;
    POINT corner;
    {
        WindowsLock lock;
        const Window* window = Lookup(position.hwnd);
        if (!window)
            return;
        client = window->Has(WS_MINIMIZE) ? RECT {} : window->client;
        corner = { window->frame.left + window->client.left, window->frame.top + window->client.top };
    }
    if (!(position.flags & sameClientPlace))
        SendMessageA(position.hwnd, WM_MOVE, 0, MAKELPARAM(corner.x, corner.y));
    if (!(position.flags & sameClientSize) || position.flags & newState)
        SendMessageA(
            position.hwnd, WM_SIZE, SizeKind(position.hwnd), MAKELPARAM(WidthOf(client), HeightOf(client)));
}

}

using namespace Layer;

BOOL SetWindowPos(HWND window, HWND after, int x, int y, int width, int height, UINT flags)
{
    return Arrange({ window, after, x, y, width, height, flags });
}

BOOL MoveWindow(HWND window, int x, int y, int width, int height, BOOL repaint)
{
    return SetWindowPos(
        window, nullptr, x, y, width, height, SWP_NOZORDER | SWP_NOACTIVATE | (repaint ? 0 : SWP_NOREDRAW));
}

BOOL BringWindowToTop(HWND window)
{
    return SetWindowPos(window, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
}

static void ReturnFromIcon(HWND handle)
{
    ShowOwnedPopups(handle, TRUE);
    ReturnKeyboard(handle);
}

BOOL ShowWindow(HWND handle, int command)
{
    DWORD style;
    {
        WindowsLock lock;
        const Window* window = Lookup(handle);
        if (!window || !window->parent)
            return FALSE;
        style = window->style;
    }
    const bool wasVisible = style & WS_VISIBLE, isChild = (style & (WS_CHILD | WS_POPUP)) == WS_CHILD;
    const bool isShown = command != SW_HIDE;
    const bool isQuiet = isChild || command == SW_SHOWNA || command == SW_SHOWNOACTIVATE
        || command == SW_SHOWMINNOACTIVE || command == SW_MINIMIZE || command == SW_SHOWMINIMIZED;
    UINT flags = SWP_NOMOVE | SWP_NOSIZE | (isShown ? SWP_SHOWWINDOW : SWP_HIDEWINDOW);
    if (isQuiet || !isShown)
        flags |= SWP_NOACTIVATE | SWP_NOZORDER;

    if (isChild && isShown && !wasVisible)
        DrawWaitingPictures(); // OpenGL draws no picture that is covered, but it may show through the child
    if (isShown != wasVisible)
        SendMessageA(handle, WM_SHOWWINDOW, isShown, 0);
    const UINT placed = flags & ~(SWP_NOMOVE | SWP_NOSIZE);
    switch (command) {
    case SW_SHOWMINIMIZED:
    case SW_MINIMIZE:
    case SW_SHOWMINNOACTIVE:
        if (!(style & WS_MINIMIZE)) {
            ShowOwnedPopups(handle, FALSE);
            ChangeState(handle, WS_MINIMIZE, placed);
        }
        LeaveWindow(handle);
        return wasVisible;
    case SW_SHOWMAXIMIZED:
        if (!(style & WS_MAXIMIZE) || style & WS_MINIMIZE) {
            ChangeState(handle, WS_MAXIMIZE, placed);
            if (style & WS_MINIMIZE)
                ReturnFromIcon(handle);
            return wasVisible;
        }
        break;
    case SW_SHOWNORMAL:
    case SW_RESTORE:
    case SW_SHOWNOACTIVATE:
        if (style & (WS_MAXIMIZE | WS_MINIMIZE)) {
            ChangeState(handle, 0, placed);
            if (style & WS_MINIMIZE)
                ReturnFromIcon(handle);
            return wasVisible;
        }
        break;
    }
    if (isShown != wasVisible || !isQuiet)
        Arrange({ handle, HWND_TOP, 0, 0, 0, 0, flags });
    return wasVisible;
}

BOOL CloseWindow(HWND window)
{
    ShowWindow(window, SW_MINIMIZE);
    return IsWindow(window);
}

static void HideWithOwner(HWND handle)
{
    ShowWindow(handle, SW_HIDE);
    WindowsLock lock;
    if (Window* window = Lookup(handle))
        window->isHiddenWithOwner = true;
}

// Shows only what was hidden with the owner, not what the program has hidden itself.
BOOL ShowOwnedPopups(HWND owner, BOOL show)
{
    std::vector<HWND> owned;
    {
        WindowsLock lock;
        if (!Lookup(owner))
            return FALSE;
        for (const Window* window : Desktop().children) {
            if (window->owner == owner && (show ? window->isHiddenWithOwner : window->Has(WS_VISIBLE)))
                owned.push_back(window->handle);
        }
    }
    for (HWND window : owned) {
        if (show)
            ShowWindow(window, SW_SHOWNA);
        ShowOwnedPopups(window, show);
        if (!show)
            HideWithOwner(window);
    }
    return TRUE;
}

BOOL GetWindowPlacement(HWND handle, WINDOWPLACEMENT* placement)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    if (!window || !placement)
        return FALSE;
    const UINT show = window->Has(WS_MINIMIZE) ? SW_SHOWMINIMIZED
        : window->Has(WS_MAXIMIZE)             ? SW_SHOWMAXIMIZED
                                               : SW_SHOWNORMAL;
    *placement = { sizeof(WINDOWPLACEMENT), 0, show, { -1, -1 }, { -1, -1 }, window->normal };
    return TRUE;
}

BOOL SetWindowPlacement(HWND handle, const WINDOWPLACEMENT* placement)
{
    if (!placement)
        return FALSE;
    const RECT normal = placement->rcNormalPosition;
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window)
            return FALSE;
        window->normal = normal;
    }
    if (!IsIconic(handle) && !IsZoomed(handle))
        MoveWindow(handle, normal.left, normal.top, WidthOf(normal), HeightOf(normal), TRUE);
    ShowWindow(handle, int(placement->showCmd));
    return TRUE;
}

HWND SetParent(HWND handle, HWND parentHandle)
{
    WindowsLock lock;
    Window* window = Lookup(handle);
    Window* parent = parentHandle ? Lookup(parentHandle) : &Desktop();
    if (!window || !parent || !window->parent || IsWithin(*window, parent)) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return nullptr;
    }
    const HWND previous = window->parent->handle;
    const Appearance before(*window);
    Unlink(*window);
    Link(*window, *parent, HWND_TOP);
    if (!window->IsTopLevel())
        window->surface.reset();
    Repair(*window, before, Redraw::All);
    return previous;
}

int SetWindowRgn(HWND handle, HRGN regionHandle, BOOL redraw)
{
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        const auto region = regionHandle ? Find<RegionObject>(regionHandle) : nullptr;
        if (!window || (regionHandle && !region))
            return FALSE;
        const Appearance before(*window);
        window->shape = region ? std::optional(region->region) : std::nullopt;
        Repair(*window, before, redraw ? Redraw::All : Redraw::Nothing);
    }
    // The region is the system's from now on.
    if (regionHandle)
        DeleteObject(regionHandle);
    return TRUE;
}
