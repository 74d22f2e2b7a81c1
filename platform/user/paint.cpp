#include "platform/user/paint.h"

#include <algorithm>
#include <utility>

#include "platform/gdi/objects.h"
#include "platform/sync/queue.h"
#include "platform/user/contexts.h"
#include "platform/user/places.h"
#include "platform/user/threads.h"

namespace Layer {

static bool IsDue(const Window& window) { return window.mustDrawFrame || !window.update.IsEmpty(); }

void Invalidate(Window& window, const Region& area, UINT flags)
{
    if (area.IsEmpty() || !IsShown(window))
        return;
    const RECT frame = FrameOnSurface(window), client = ClientOnSurface(window);
    const Region inside = Region(area).Intersect(Region(client));
    if (!inside.IsEmpty()) {
        window.update.Unite(Region(inside).Move(-client.left, -client.top));
        window.mustErase |= (flags & RDW_ERASE) != 0;
    }
    if (flags & RDW_FRAME && !Region(area).Intersect(Region(frame)).Subtract(Region(client)).IsEmpty())
        window.mustDrawFrame = true;
    if (IsDue(window))
        AnnouncePaint(window.thread);
    if (flags & RDW_ALLCHILDREN) {
        for (Window* child : window.children)
            Invalidate(*child, inside, flags);
    }
}

// Lower siblings come first, so that what overlaps them is drawn over them.
static Window* FindDue(Window& window, DWORD thread, const MessageFilter& filter)
{
    if (!window.Has(WS_VISIBLE) || window.Has(WS_MINIMIZE))
        return nullptr;
    if (window.thread == thread && IsDue(window) && filter.Fits(window.handle, WM_PAINT))
        return &window;
    for (size_t i = window.children.size(); i-- > 0;) {
        if (Window* due = FindDue(*window.children[i], thread, filter))
            return due;
    }
    return nullptr;
}

HWND NextToPaint(DWORD thread, const MessageFilter& filter)
{
    WindowsLock lock;
    const Window* due = FindDue(Desktop(), thread, filter);
    return due ? due->handle : nullptr;
}

bool DrawFrameOnly(HWND handle)
{
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window || !window->update.IsEmpty())
            return false;
        window->mustDrawFrame = false;
    }
    CallWindow(handle, WM_NCPAINT, 1, 0); // 1: the whole frame
    return true;
}

// Paints the window and what stands in it, as far as that belongs to this thread.
static void PaintNow(HWND handle)
{
    std::vector<HWND> children;
    bool isDue;
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window || window->thread != GetCurrentThreadId() || !IsShown(*window))
            return;
        isDue = IsDue(*window);
    }
    if (isDue && !DrawFrameOnly(handle))
        CallWindow(handle, WM_PAINT, 0, 0);
    {
        WindowsLock lock;
        if (const Window* window = Lookup(handle)) {
            for (size_t i = window->children.size(); i-- > 0;)
                children.push_back(window->children[i]->handle);
        }
    }
    for (HWND child : children)
        PaintNow(child);
}

bool StoreRegion(HRGN handle, const Region& region)
{
    if (!Find<RegionObject>(handle))
        return false;
    auto object = std::make_shared<RegionObject>();
    object->region = region;
    ReplaceGraphic(handle, object);
    return true;
}

// Erases what is due without painting it.
static void EraseNow(HWND handle)
{
    HDC dc;
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window || !window->mustErase)
            return;
        window->mustErase = false;
        dc = OpenWindowDC(*window, false, window->update);
    }
    SendMessageA(handle, WM_ERASEBKGND, reinterpret_cast<WPARAM>(dc), 0);
    ReleaseDC(handle, dc);
}

}

using namespace Layer;

HDC BeginPaint(HWND handle, PAINTSTRUCT* paint)
{
    if (!paint || !IsWindow(handle))
        return nullptr;
    HideCaret(handle);
    bool mustDrawFrame = false;
    {
        WindowsLock lock;
        if (Window* window = Lookup(handle))
            mustDrawFrame = std::exchange(window->mustDrawFrame, false);
    }
    if (mustDrawFrame)
        SendMessageA(handle, WM_NCPAINT, 1, 0); // 1: the whole frame

    *paint = {};
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window)
            return nullptr;
        const Region due = std::exchange(window->update, {});
        paint->fErase = std::exchange(window->mustErase, false);
        paint->hdc = OpenWindowDC(*window, false, due);
        // Without WS_CLIPCHILDREN the children are painted over, so they have to follow.
        if (!window->Has(WS_CLIPCHILDREN)) {
            const RECT client = ClientOnSurface(*window);
            const Region onSurface = Region(due).Move(client.left, client.top);
            for (Window* child : window->children)
                Invalidate(*child, onSurface, RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
        }
    }
    GetClipBox(paint->hdc, &paint->rcPaint);
    if (paint->fErase)
        paint->fErase = !SendMessageA(handle, WM_ERASEBKGND, reinterpret_cast<WPARAM>(paint->hdc), 0);
    return paint->hdc;
}

BOOL EndPaint(HWND handle, const PAINTSTRUCT* paint)
{
    if (!paint || !ReleaseDC(handle, paint->hdc))
        return FALSE;
    ShowCaret(handle);
    return TRUE;
}

static BOOL RedrawAll(UINT flags)
{
    for (HWND window : TopLevels())
        RedrawWindow(window, nullptr, nullptr, flags | RDW_ALLCHILDREN);
    return TRUE;
}

BOOL RedrawWindow(HWND handle, const RECT* rect, HRGN regionHandle, UINT flags)
{
    if (!handle || handle == GetDesktopWindow())
        return RedrawAll(flags);
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window)
            return FALSE;
        const RECT frame = FrameOnSurface(*window), client = ClientOnSurface(*window);
        Region area(flags & RDW_FRAME ? frame : client);
        if (const auto region = regionHandle ? Find<RegionObject>(regionHandle) : nullptr)
            area = Region(region->region).Move(client.left, client.top);
        else if (rect)
            area = Region(Moved(*rect, client.left, client.top));

        if (flags & RDW_INVALIDATE)
            Invalidate(*window, area, flags);
        if (flags & RDW_NOERASE)
            window->mustErase = false;
    }
    if (flags & RDW_ERASENOW)
        EraseNow(handle);
    if (flags & RDW_UPDATENOW)
        UpdateWindow(handle);
    return TRUE;
}

BOOL InvalidateRect(HWND window, const RECT* rect, BOOL erase)
{
    return RedrawWindow(window, rect, nullptr, RDW_INVALIDATE | (erase ? RDW_ERASE : 0));
}

BOOL UpdateWindow(HWND handle)
{
    const DWORD thread = GetWindowThreadProcessId(handle, nullptr);
    if (thread == GetCurrentThreadId())
        PaintNow(handle);
    else if (thread)
        CallOnThreadOf(handle, [=] { PaintNow(handle); });
    return thread != 0;
}

int GetUpdateRgn(HWND handle, HRGN result, BOOL erase)
{
    if (erase)
        EraseNow(handle);
    WindowsLock lock;
    const Window* window = Lookup(handle);
    if (!window || !StoreRegion(result, window->update))
        return ERROR_REGION;
    return Complexity(window->update);
}
