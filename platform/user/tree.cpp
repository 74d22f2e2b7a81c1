// Calls that ask about the tree of windows.
#include <algorithm>

#include "platform/user/window.h"

namespace Layer {

// Visits without the lock, so that the visitor may do what it likes.
static BOOL VisitAll(const std::vector<HWND>& windows, WNDENUMPROC visit, LPARAM parameter)
{
    for (HWND window : windows) {
        if (IsWindow(window) && !visit(window, parameter))
            return FALSE;
    }
    return TRUE;
}

static BOOL HasStyle(HWND handle, DWORD style)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    return window && window->Has(style);
}

}

using namespace Layer;

BOOL IsWindow(HWND handle)
{
    WindowsLock lock;
    return Lookup(handle) != nullptr;
}

DWORD GetWindowThreadProcessId(HWND handle, DWORD* process)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    if (window && process)
        *process = GetCurrentProcessId();
    return window ? window->thread : 0;
}

HWND GetDesktopWindow()
{
    WindowsLock lock;
    return Desktop().handle;
}

HWND GetParent(HWND handle)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    if (!window || !window->parent)
        return nullptr;
    if (window->IsChild())
        return window->IsTopLevel() ? nullptr : window->parent->handle;
    return window->Has(WS_POPUP) ? window->owner : nullptr;
}

HWND GetWindow(HWND handle, UINT relation)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    if (!window)
        return nullptr;
    if (relation == GW_OWNER)
        return window->owner;
    if (relation == GW_CHILD)
        return window->children.empty() ? nullptr : window->children.front()->handle;
    if (!window->parent)
        return nullptr;
    const auto& siblings = window->parent->children;
    const size_t at = size_t(std::ranges::find(siblings, window) - siblings.begin());
    switch (relation) {
    case GW_HWNDFIRST:
        return siblings.front()->handle;
    case GW_HWNDLAST:
        return siblings.back()->handle;
    case GW_HWNDNEXT:
        return at + 1 < siblings.size() ? siblings[at + 1]->handle : nullptr;
    case GW_HWNDPREV:
        return at > 0 ? siblings[at - 1]->handle : nullptr;
    }
    SetLastError(ERROR_INVALID_PARAMETER);
    return nullptr;
}

HWND GetTopWindow(HWND window) { return GetWindow(window ? window : GetDesktopWindow(), GW_CHILD); }

HWND FindWindowExA(HWND parentHandle, HWND after, LPCSTR className, LPCSTR title)
{
    WindowsLock lock;
    const Window* parent = parentHandle ? Lookup(parentHandle) : &Desktop();
    if (!parent)
        return nullptr;
    const auto& children = parent->children;
    auto from = children.begin();
    if (after)
        from = std::ranges::find(children, after, &Window::handle);
    if (after && from != children.end())
        ++from;
    auto found = std::find_if(from, children.end(), [&](const Window* child) {
        return (!className || IsNamed(*child->windowClass, className)) && (!title || child->title == title);
    });
    return found == children.end() ? nullptr : (*found)->handle;
}

HWND FindWindowA(LPCSTR className, LPCSTR title) { return FindWindowExA(nullptr, nullptr, className, title); }

BOOL EnumChildWindows(HWND parent, WNDENUMPROC visit, LPARAM parameter)
{
    std::vector<HWND> all;
    {
        WindowsLock lock;
        Window* outer = parent ? Lookup(parent) : &Desktop();
        if (!outer)
            return FALSE;
        EachWithin(*outer, [&](const Window& window) {
            if (&window != outer)
                all.push_back(window.handle);
        });
    }
    return VisitAll(all, visit, parameter);
}

BOOL EnumThreadWindows(DWORD thread, WNDENUMPROC visit, LPARAM parameter)
{
    std::vector<HWND> all;
    {
        WindowsLock lock;
        for (const Window* window : Desktop().children) {
            if (window->thread == thread)
                all.push_back(window->handle);
        }
    }
    return VisitAll(all, visit, parameter);
}

BOOL IsChild(HWND parentHandle, HWND handle)
{
    WindowsLock lock;
    const Window* parent = Lookup(parentHandle);
    const Window* window = Lookup(handle);
    return parent && window && window != parent && IsWithin(*parent, window);
}

BOOL IsWindowVisible(HWND handle)
{
    WindowsLock lock;
    // An icon's content is still called visible.
    for (const Window* window = Lookup(handle); window; window = window->parent) {
        if (!window->Has(WS_VISIBLE))
            return FALSE;
        if (!window->parent)
            return TRUE;
    }
    return FALSE;
}

BOOL IsWindowEnabled(HWND window) { return IsWindow(window) && !HasStyle(window, WS_DISABLED); }

BOOL IsIconic(HWND window) { return HasStyle(window, WS_MINIMIZE); }

BOOL IsZoomed(HWND window) { return HasStyle(window, WS_MAXIMIZE); }
