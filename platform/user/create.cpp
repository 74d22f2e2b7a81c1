#include "platform/user/create.h"

#include <algorithm>
#include <atomic>
#include <ole2.h>

#include "platform/desk/desk.h"
#include "platform/sync/queue.h"
#include "platform/user/activation.h"
#include "platform/user/arrange.h"
#include "platform/user/contexts.h"
#include "platform/user/dialog.h"
#include "platform/user/hooks.h"
#include "platform/user/metrics.h"
#include "platform/user/picture.h"
#include "platform/user/places.h"
#include "platform/user/seenwhole.h"
#include "platform/user/threads.h"

namespace Layer {

// Sends WM_PARENTNOTIFY to each parent, with detail(parent) as its lParam. Parents on other threads aren't
// waited for: they may be waiting for this one.
template <typename Detail> static void TellParents(HWND handle, UINT event, const Detail& detail)
{
    const int id = GetDlgCtrlID(handle);
    for (HWND at = handle;;) {
        {
            WindowsLock lock;
            const Window* window = Lookup(at);
            if (!window || !window->IsChild() || window->exStyle & WS_EX_NOPARENTNOTIFY
                || window->IsTopLevel())
                return;
            at = window->parent->handle;
        }
        SendNotifyMessageA(at, WM_PARENTNOTIFY, MAKEWPARAM(int(event), id), detail(at));
    }
}

void NotifyParents(HWND window, UINT event)
{
    TellParents(window, event, [&](HWND) { return reinterpret_cast<LPARAM>(window); });
}

void NotifyParentsOfPress(HWND window, UINT event, POINT position)
{
    TellParents(window, event, [&](HWND parent) {
        POINT inParent = position;
        ScreenToClient(parent, &inParent);
        return MAKELPARAM(inParent.x, inParent.y);
    });
}

// Overlapped windows without a place get the next one of a cascade.
static void ChooseDefaults(CREATESTRUCTA& create)
{
    static std::atomic<int> step;
    const bool isFree = !(create.style & LONG(WS_CHILD | WS_POPUP));
    if (create.x == CW_USEDEFAULT || create.y == CW_USEDEFAULT)
        create.x = create.y = isFree ? 26 * (step++ % 8) : 0;
    if (create.cx == CW_USEDEFAULT || create.cy == CW_USEDEFAULT) {
        const RECT screen = MainMonitor().whole;
        create.cx = isFree ? WidthOf(screen) * 3 / 4 : 0;
        create.cy = isFree ? HeightOf(screen) * 3 / 4 : 0;
    }
}

// A child needs a parent; for others the parent's top-level window is the owner.
static bool FindParent(const CREATESTRUCTA& create, HWND* parent, HWND* owner)
{
    WindowsLock lock;
    Window* given = create.hwndParent ? Lookup(create.hwndParent) : nullptr;
    const bool isChild = (DWORD(create.style) & (WS_CHILD | WS_POPUP)) == WS_CHILD;
    if (create.hwndParent && !given)
        return false;
    if (isChild && !given) {
        SetLastError(ERROR_TLW_WITH_WSCHILD);
        return false;
    }
    const bool isFree = !given || !given->parent;
    *parent = isChild ? given->handle : Desktop().handle;
    *owner = isChild || isFree ? nullptr : TopLevelOf(*given).handle;
    return true;
}

static HMENU MenuFor(const WindowClass& windowClass, const CREATESTRUCTA& create)
{
    if (IsMenu(create.hMenu))
        return create.hMenu;
    const WNDCLASSEXA& description = windowClass.description;
    return description.lpszMenuName ? LoadMenuA(description.hInstance, description.lpszMenuName) : nullptr;
}

static HWND AddFor(const std::shared_ptr<WindowClass>& windowClass, const CREATESTRUCTA& create, HWND owner)
{
    WindowsLock lock;
    auto window = std::make_unique<Window>();
    window->thread = ThisThread().id;
    window->windowClass = windowClass;
    window->procedure = windowClass->description.lpfnWndProc;
    window->instance = create.hInstance;
    window->id = reinterpret_cast<LONG_PTR>(create.hMenu);
    window->extra.resize(windowClass->description.cbWndExtra);
    window->owner = owner;
    window->style = DWORD(create.style) & ~WS_VISIBLE;
    window->exStyle = create.dwExStyle;
    if (!window->IsChild()) {
        window->style |= WS_CLIPSIBLINGS;
        window->menu = MenuFor(*windowClass, create);
    }
    if (!(window->style & (WS_CHILD | WS_POPUP)))
        window->style |= WS_CAPTION;
    windowClass->windows++;
    return AddWindow(std::move(window));
}

// Only its own thread can destroy a window. The empty message wakes a modal loop that runs for the window.
static void EndElsewhere(const Window& window)
{
    TellThread(window.thread, [handle = window.handle] {
        DestroyWindow(handle);
        PostThreadMessageA(GetCurrentThreadId(), WM_NULL, 0, 0);
    });
}

// The window leaves its parent at once; its own thread destroys it later.
static void HandBack(Window& window)
{
    window.style &= ~WS_VISIBLE;
    Unlink(window);
    Link(window, Desktop(), HWND_BOTTOM);
    EndElsewhere(window);
}

// Other threads may put windows into this one, or let it own some, until it has gone.
static void EndWhatOthersAdded(const Window& window)
{
    for (Window* child : std::vector(window.children))
        HandBack(*child);
    for (const Window* other : Desktop().children) {
        if (other->owner == window.handle && other->thread != window.thread)
            EndElsewhere(*other);
    }
}

static void Forget(HWND handle)
{
    WindowsLock lock;
    Window* window = Lookup(handle);
    if (!window)
        return;
    EndWhatOthersAdded(*window);
    DropCallsAbout(handle);
    ForgetTimers(*window);
    ForgetInput(handle);
    PassOnFocus(*window);
    CloseWindowDCs(*window);
    DestroyMenu(window->menu);
    Unlink(*window);
    RemoveWindow(*window);
}

// Of a window that is too large for the desktop only the borders may lie outside: the caption must be within
// reach, and the desktop's bars stay free.
static void KeepWithinWorkArea(Window& window)
{
    const int border = FrameWidths(window.style, window.exStyle).left;
    RECT& frame = window.frame;
    const RECT area = MonitorAt({ frame.left + border, frame.top }).free;
    if (WidthOf(frame) > WidthOf(area) + 2 * border) {
        frame.left = area.left;
        frame.right = area.right;
    }
    if (HeightOf(frame) > HeightOf(area) + border) {
        frame.top = area.top;
        frame.bottom = area.bottom;
    }
}

static bool Place(HWND handle, const CREATESTRUCTA& create, HWND parentHandle)
{
    WindowsLock lock;
    Window* window = Lookup(handle);
    Window* parent = Lookup(parentHandle);
    if (!window || !parent || (window->owner && !Lookup(window->owner)))
        return false;
    window->frame
        = { create.x, create.y, create.x + std::max(create.cx, 0), create.y + std::max(create.cy, 0) };
    if (IsSeenWhole(*window))
        FitDesktop(*window);
    if (!window->IsChild() && (window->style & WS_CAPTION) == WS_CAPTION) {
        KeepWithinWorkArea(*window);
        window->frame = OnSomeMonitor(window->frame);
    }
    window->normal = window->frame;
    // A new child comes last in the z-order, any other window first.
    Link(*window, *parent, window->IsChild() ? HWND_BOTTOM : HWND_TOP);
    if (window->Has(WS_MAXIMIZE))
        window->frame = Maximized(*window);
    FitClient(*window);
    return true;
}

// The children of this thread; those of others are handed back.
static std::vector<HWND> OwnChildren(HWND handle)
{
    WindowsLock lock;
    std::vector<HWND> own;
    const Window* window = Lookup(handle);
    for (Window* child : window ? std::vector(window->children) : std::vector<Window*>()) {
        if (child->thread == GetCurrentThreadId())
            own.push_back(child->handle);
        else
            HandBack(*child);
    }
    return own;
}

static void SendDestroy(HWND handle)
{
    SendMessageA(handle, WM_DESTROY, 0, 0);
    for (HWND child : OwnChildren(handle))
        SendDestroy(child);
}

static void Finish(HWND handle)
{
    for (HWND child : OwnChildren(handle))
        Finish(child);
    SendMessageA(handle, WM_NCDESTROY, 0, 0);
    RevokeDragDrop(handle);
    Forget(handle);
}

// The owned windows of this thread. Those of other threads are ended there.
static std::vector<HWND> OwnedBy(HWND owner)
{
    WindowsLock lock;
    std::vector<HWND> owned;
    for (const Window* window : Desktop().children) {
        if (window->owner != owner)
            continue;
        if (window->thread == GetCurrentThreadId())
            owned.push_back(window->handle);
        else
            EndElsewhere(*window);
    }
    return owned;
}

// The program has no other sign that a thread has gone down with its window.
static void TellParentOfLoss(HWND handle)
{
    HWND parent;
    int id;
    {
        WindowsLock lock;
        const Window* window = Lookup(handle);
        if (!window || window->IsTopLevel() || window->parent->thread == window->thread)
            return;
        parent = window->parent->handle;
        id = int(window->id);
    }
    SendNotifyMessageA(parent, WM_PARENTNOTIFY, MAKEWPARAM(WM_DESTROY, id), reinterpret_cast<LPARAM>(handle));
}

static void Hide(HWND handle)
{
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window)
            return;
        const Appearance before(*window);
        window->style &= ~WS_VISIBLE;
        Repair(*window, before, Redraw::All);
    }
    LeaveWindow(handle);
}

void DestroyWindowsOfThread()
{
    std::vector<HWND> all;
    {
        WindowsLock lock;
        EachWithin(Desktop(), [&](Window& window) {
            if (window.thread != GetCurrentThreadId())
                return;
            all.push_back(window.handle);
            window.isDestroyed = true;
            // What the procedures work with may be gone already.
            window.procedure = DefWindowProcA;
        });
    }
    for (HWND handle : all) {
        Hide(handle);
        TellParentOfLoss(handle);
    }
    for (auto handle = all.rbegin(); handle != all.rend(); ++handle)
        Forget(*handle);
}

}

using namespace Layer;

HWND CreateWindowExA(DWORD exStyle, LPCSTR className, LPCSTR title, DWORD style, int x, int y, int width,
    int height, HWND parent, HMENU menu, HINSTANCE instance, LPVOID parameter)
{
    CREATESTRUCTA create
        = { parameter, instance, menu, parent, height, width, y, x, LONG(style), title, className, exStyle };
    std::shared_ptr<WindowClass> windowClass;
    {
        WindowsLock lock;
        windowClass = FindClass(instance, className);
    }
    HWND owner = nullptr;
    if (!windowClass || !FindParent(create, &parent, &owner))
        return nullptr;
    ChooseDefaults(create);

    const HWND handle = AddFor(windowClass, create, owner);
    CBT_CREATEWNDA seen = { &create, HWND_TOP };
    const bool isRefused
        = RunHooks(WH_CBT, HCBT_CREATEWND, reinterpret_cast<WPARAM>(handle), reinterpret_cast<LPARAM>(&seen))
        != 0;
    const LPARAM created = reinterpret_cast<LPARAM>(&create);
    if (isRefused || !Place(handle, create, parent) || !SendMessageA(handle, WM_NCCREATE, 0, created)) {
        Forget(handle);
        return nullptr;
    }
    if (SendMessageA(handle, WM_CREATE, 0, created) == -1) {
        DestroyWindow(handle);
        return nullptr;
    }
    TellPlace({ handle });
    NotifyParents(handle, WM_CREATE);
    if (style & WS_VISIBLE)
        ShowWindow(handle, style & WS_CHILD ? SW_SHOWNA : SW_SHOW);
    return IsWindow(handle) ? handle : nullptr;
}

BOOL DestroyWindow(HWND handle)
{
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window || window->isDestroyed)
            return FALSE;
        if (window->thread != GetCurrentThreadId()) {
            SetLastError(ERROR_ACCESS_DENIED);
            return FALSE;
        }
    }
    if (RunHooks(WH_CBT, HCBT_DESTROYWND, reinterpret_cast<WPARAM>(handle), 0))
        return FALSE;
    {
        WindowsLock lock;
        if (Window* window = Lookup(handle))
            window->isDestroyed = true;
    }
    NotifyParents(handle, WM_DESTROY);
    for (HWND owned : OwnedBy(handle))
        DestroyWindow(owned);
    ShowWindow(handle, SW_HIDE);
    SendDestroy(handle);
    Finish(handle);
    return TRUE;
}
