#include "platform/user/window.h"

#include <algorithm>
#include <cassert>
#include <mutex>
#include <unordered_map>

#include "platform/desk/desk.h"

namespace Layer {

static std::recursive_mutex windowsMutex;
static thread_local int held;

WindowsLock::WindowsLock()
{
    windowsMutex.lock();
    held++;
}

WindowsLock::~WindowsLock()
{
    held--;
    windowsMutex.unlock();
}

bool WindowsLock::IsHeldHere() { return held > 0; }

// Never freed: threads may still look for their windows while the process ends.
struct Windows {
    std::unordered_map<HWND, std::unique_ptr<Window>> all;
    uint32_t last = 0;
    Window* desktop = nullptr;
};

static Windows& TheWindows()
{
    static Windows& windows = *new Windows;
    return windows;
}

// Handles fit into the 32 bits that snapshots keep, and begin above HWND_BROADCAST and the like. They rise:
// BoxBefore takes the greatest for the newest window, and a stale one stays stale until all are used up.
HWND AddWindow(std::unique_ptr<Window> window)
{
    Windows& windows = TheWindows();
    HWND handle;
    do
        handle = reinterpret_cast<HWND>(uintptr_t(windows.last = std::max(windows.last + 1, 0x10001u)));
    while (windows.all.contains(handle));
    window->handle = handle;
    windows.all.emplace(handle, std::move(window));
    return handle;
}

void RemoveWindow(Window& window)
{
    if (window.windowClass)
        window.windowClass->windows--;
    TheWindows().all.erase(window.handle);
}

Window& Desktop()
{
    Windows& windows = TheWindows();
    if (!windows.desktop) {
        auto desktop = std::make_unique<Window>();
        desktop->style = WS_VISIBLE | WS_CLIPCHILDREN;
        desktop->procedure = DefWindowProcA;
        windows.desktop = desktop.get();
        AddWindow(std::move(desktop));
    }
    windows.desktop->frame = windows.desktop->client = MainMonitor().whole; // which may have changed
    return *windows.desktop;
}

Window* Lookup(HWND handle)
{
    auto& all = TheWindows().all;
    auto found = all.find(handle);
    if (found != all.end())
        return found->second.get();
    SetLastError(ERROR_INVALID_WINDOW_HANDLE);
    return nullptr;
}

std::vector<HWND> TopLevels()
{
    WindowsLock lock;
    std::vector<HWND> handles;
    for (const Window* window : Desktop().children)
        handles.push_back(window->handle);
    return handles;
}

Window& TopLevelOf(Window& window)
{
    Window* top = &window;
    while (top->parent && top->parent->parent)
        top = top->parent;
    return *top;
}

bool IsWithin(const Window& outer, const Window* window)
{
    while (window && window != &outer)
        window = window->parent;
    return window != nullptr;
}

bool IsShown(const Window& window)
{
    for (const Window* at = &window; at; at = at->parent) {
        if (!at->Has(WS_VISIBLE) || at->Has(WS_MINIMIZE))
            return false;
    }
    return true;
}

bool IsPopUp(DWORD style, DWORD exStyle)
{
    return exStyle & WS_EX_TOOLWINDOW && style & WS_POPUP && (style & WS_CAPTION) != WS_CAPTION;
}

// Topmost top-level windows stay above the others.
static size_t PlaceFor(const Window& window, const std::vector<Window*>& siblings, HWND after)
{
    auto isTopmost = [](const Window* sibling) { return (sibling->exStyle & WS_EX_TOPMOST) != 0; };
    size_t lowestTopmost = std::ranges::count_if(siblings, isTopmost);
    size_t highest = 0, lowest = siblings.size();
    if (window.IsTopLevel())
        (isTopmost(&window) ? lowest : highest) = lowestTopmost;

    if (after == HWND_BOTTOM)
        return lowest;
    auto above = std::ranges::find(siblings, after, &Window::handle);
    if (above == siblings.end())
        return highest;
    return std::clamp(size_t(above - siblings.begin()) + 1, highest, lowest);
}

void Link(Window& window, Window& parent, HWND after)
{
    window.parent = &parent;
    if (after == HWND_TOPMOST)
        window.exStyle |= WS_EX_TOPMOST;
    if (after == HWND_NOTOPMOST)
        window.exStyle &= ~WS_EX_TOPMOST;
    auto& siblings = parent.children;
    siblings.insert(siblings.begin() + PlaceFor(window, siblings, after), &window);
    if (window.IsTopLevel())
        DesktopChanged();
}

void Unlink(Window& window)
{
    if (window.parent)
        std::erase(window.parent->children, &window);
    if (window.IsTopLevel())
        DesktopChanged();
}

LRESULT CallWindow(HWND handle, UINT message, WPARAM wParam, LPARAM lParam)
{
    assert(!WindowsLock::IsHeldHere());
    WNDPROC procedure;
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window)
            return 0;
        procedure = window->procedure;
    }
    return CallWindowProcA(procedure, handle, message, wParam, lParam);
}

}
