// The tree of windows, and what is kept of each.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>
#include <winbase.h>
#include <winuser.h>

#include "platform/gdi/region.h"
#include "platform/gdi/surface.h"

#define WS_EX_NOACTIVATE 0x8000000u // shown beside what somebody is doing, and never gets the keyboard

namespace Layer {

// Guards the tree and all other state of this folder: never held while a window procedure or a hook runs.
// It is recursive, and taken before the locks of contexts, surfaces and the kernel. A Window* is valid for as
// long as it is held.
class WindowsLock {
public:
    WindowsLock();
    ~WindowsLock();
    WindowsLock(const WindowsLock&) = delete;
    static bool IsHeldHere();
};

struct WindowClass {
    std::string name;
    ATOM atom;
    WNDCLASSEXA description;
    LPCSTR systemCursor = nullptr; // to be loaded when the class is first asked for
    int windows = 0; // of this class
};

struct ScrollBarState {
    int lowest = 0, highest = 100, position = 0, tracked = 0;
    UINT page = 0;
    bool isDisabled = false;
};

struct OpenWindowContext {
    HDC dc;
    bool hasFrame; // its 0,0 is the frame's corner, and the frame can be drawn on
    std::optional<Region> limit; // of a paint context: what was invalid, in the client area
};

struct Window {
    HWND handle;
    DWORD thread;
    std::shared_ptr<WindowClass> windowClass;
    WNDPROC procedure;
    HINSTANCE instance;
    DWORD style, exStyle;
    LONG_PTR id = 0, userData = 0;
    std::string title;
    std::vector<BYTE> extra;
    std::map<std::string, HANDLE> properties;
    HICON icons[2] = {}; // ICON_SMALL, ICON_BIG
    HMENU menu = nullptr; // of a window that is no child
    bool isDestroyed = false; // its end has begun
    bool looksActive = false; // its caption is drawn as the active window's
    bool isHiddenWithOwner = false; // and comes back with it

    Window* parent = nullptr; // only the desktop has none
    HWND owner = nullptr;
    HWND lastFocus = nullptr; // of a top-level window: what in it had the keyboard last
    std::vector<Window*> children; // the uppermost first

    RECT frame = {}; // the outer edges, in the parent's client area
    RECT client = {}; // counted from the frame's corner
    RECT normal = {}; // the frame while neither minimized nor maximized
    std::optional<Region> shape; // counted from the frame's corner
    ScrollBarState bars[3]; // SB_HORZ, SB_VERT, and SB_CTL of a window that is a scroll bar itself

    std::shared_ptr<Surface> surface; // of a top-level window that is shown
    DWORD heldUntil = 0; // tick count until which the machine's desktop keeps its old picture; 0: none
    bool isInSight = true; // of a top-level window: false while no part of it shows on the machine's desktop
    std::vector<OpenWindowContext> contexts;
    Region update; // what is to be painted, in the client area
    bool mustErase = false, mustDrawFrame = false;

    bool Has(DWORD bits) const { return (style & bits) == bits; } // all of them
    bool IsChild() const { return (style & (WS_CHILD | WS_POPUP)) == WS_CHILD; }
    bool IsTopLevel() const { return parent && !parent->parent; }
};

Window& Desktop();
// Null, with the last error set, for a handle that is unknown or stale.
Window* Lookup(HWND handle);
HWND AddWindow(std::unique_ptr<Window> window); // gives it its handle
void RemoveWindow(Window& window);

std::vector<HWND> TopLevels(); // the uppermost first; needs no lock
Window& TopLevelOf(Window& window);
bool IsWithin(const Window& outer, const Window* window); // the same one or further inside
bool IsShown(const Window& window); // visible and not minimized, like all its parents
bool IsPopUp(DWORD style, DWORD exStyle); // a menu, a list or a tip: it leaves the keyboard where it is

// Puts the window among its parent's children: below another one, or at HWND_TOP and the like.
void Link(Window& window, Window& parent, HWND after);
void Unlink(Window& window);

// Calls visit for the window and all in it, parents first.
template <typename Visit> void EachWithin(Window& window, const Visit& visit)
{
    visit(window);
    for (size_t i = 0; i < window.children.size(); i++)
        EachWithin(*window.children[i], visit);
}

// Runs the window's procedure, which must belong to the calling thread.
LRESULT CallWindow(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

// For another thread's window: has that thread do the work, and waits until it is done or the window ends.
void CallOnThreadOf(HWND window, const std::function<void()>& work);

std::shared_ptr<WindowClass> FindClass(HINSTANCE instance, LPCSTR name);
bool IsNamed(const WindowClass& windowClass, LPCSTR name); // or numbered

}
