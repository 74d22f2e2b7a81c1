#include "platform/user/contexts.h"

#include <algorithm>

#include "platform/user/keptpicture.h"
#include "platform/user/places.h"

namespace Layer {

// What is drawn for a window that nobody sees goes nowhere.
static std::shared_ptr<Surface> Nowhere()
{
    static std::shared_ptr<Surface>& surface = *new std::shared_ptr<Surface>(MakeSurface(1, 1, 32));
    return surface;
}

struct Target {
    std::shared_ptr<Surface> surface;
    POINT origin;
    Region visible;
};

static Target TargetOf(Window& window, const OpenWindowContext& context)
{
    const RECT client = ClientOnSurface(window);
    const RECT area = context.hasFrame ? FrameOnSurface(window) : client;
    Target target = { TopLevelOf(window).surface, { area.left, area.top } };
    if (!target.surface) {
        target.surface = Nowhere();
        return target;
    }
    target.visible = context.hasFrame ? VisibleFrame(window) : VisibleClient(window);
    SubtractKeptPictures(target.visible, TopLevelOf(window));
    if (context.limit)
        target.visible.Intersect(Region(*context.limit).Move(client.left, client.top));
    return target;
}

HDC OpenWindowDC(Window& window, bool hasFrame, std::optional<Region> limit)
{
    OpenWindowContext context = { nullptr, hasFrame, std::move(limit) };
    const Target target = TargetOf(window, context);
    context.dc = OpenContext(target.surface, target.origin, target.visible);
    if (context.dc)
        window.contexts.push_back(context);
    return context.dc;
}

void CloseWindowDCs(Window& window)
{
    for (const OpenWindowContext& context : window.contexts)
        CloseContext(context.dc);
    window.contexts.clear();
    ForgetKeptPicture(window);
}

HWND WindowOfContext(HDC dc)
{
    WindowsLock lock;
    HWND found = nullptr;
    EachWithin(Desktop(), [&](const Window& window) {
        if (std::ranges::count(window.contexts, dc, &OpenWindowContext::dc))
            found = window.handle;
    });
    return found;
}

void RetargetContexts(Window& topLevel)
{
    EachWithin(topLevel, [](Window& window) {
        for (const OpenWindowContext& context : window.contexts) {
            const Target target = TargetOf(window, context);
            RetargetContext(context.dc, target.surface, target.origin, target.visible);
        }
    });
    ShowKeptPictures(topLevel);
}

static HDC Open(HWND handle, bool hasFrame)
{
    if (!handle)
        return CreateDCA("DISPLAY", nullptr, nullptr, nullptr);
    WindowsLock lock;
    Window* window = Lookup(handle);
    return window ? OpenWindowDC(*window, hasFrame) : nullptr;
}

}

using namespace Layer;

HDC GetDC(HWND window) { return Open(window, false); }

HDC GetWindowDC(HWND window) { return Open(window, true); }

int ReleaseDC(HWND handle, HDC dc)
{
    if (!handle)
        return DeleteDC(dc);
    WindowsLock lock;
    Window* window = Lookup(handle);
    if (!window)
        return 0;
    if (std::erase_if(window->contexts, [&](const auto& context) { return context.dc == dc; }) == 0)
        return 0;
    CloseContext(dc);
    return 1;
}
