#include "platform/user/keptpicture.h"

#include <algorithm>
#include <heldpicture.h>
#include <span>

#include "platform/user/contexts.h"
#include "platform/user/places.h"

namespace Layer {

static auto& pictures = *new std::map<Window*, std::shared_ptr<Surface>>;

static Region SeenClient(const Window& window)
{
    Region seen = UncoveredFrame(window);
    seen.Intersect(Region(ClientOnSurface(window)));
    SubtractChildren(seen, window);
    return seen;
}

// A picture from before a change of size covers only a part.
static Region Covered(const Window& window, const Surface& picture)
{
    const RECT client = ClientOnSurface(window);
    Region covered = SeenClient(window);
    covered.Intersect(Region(Moved({ 0, 0, picture.width, picture.height }, client.left, client.top)));
    return covered;
}

// False when it looks as before.
static bool CopyRow(std::span<const uint32_t> from, uint32_t* to)
{
    constexpr uint32_t color = 0x00FFFFFF;
    if (std::ranges::equal(from, std::span(to, from.size()),
            [](uint32_t pixel, uint32_t before) { return (pixel & color) == before; }))
        return false;
    std::ranges::transform(from, to, [](uint32_t pixel) { return pixel & color; });
    return true;
}

static void Show(Window& window, const Surface& picture)
{
    const auto& surface = TopLevelOf(window).surface;
    const Region covered = Covered(window, picture);
    if (!surface || covered.IsEmpty())
        return;
    const RECT client = ClientOnSurface(window);
    std::lock_guard lock(surface->lock);
    constexpr int nearRows = 16; // closer changes are reported as one
    RECT changed = {};
    auto tell = [&] {
        if (surface->drawn && !IsRectEmpty(&changed))
            surface->drawn(changed);
        changed = {};
    };
    for (const auto& box : covered.Boxes()) {
        for (int row = box.y1; row < box.y2; row++) {
            const uint32_t* from = picture.Row32(row - client.top) + box.x1 - client.left;
            if (!CopyRow({ from, size_t(box.x2 - box.x1) }, surface->Row32(row) + box.x1))
                continue;
            if (row > changed.bottom + nearRows)
                tell();
            const RECT line = { box.x1, row, box.x2, row + 1 };
            UnionRect(&changed, &changed, &line);
        }
    }
    tell();
}

std::shared_ptr<Surface> KeepPicture(HWND handle, std::shared_ptr<Surface> picture)
{
    WindowsLock lock;
    Window* window = Lookup(handle);
    if (!window)
        return nullptr;
    std::shared_ptr<Surface>& kept = pictures[window];
    const bool coversTheSame = kept && kept->width == picture->width && kept->height == picture->height;
    std::swap(kept, picture);
    if (coversTheSame)
        Show(*window, *kept);
    else
        RetargetContexts(TopLevelOf(*window));
    return picture;
}

bool IsClientSeen(HWND handle)
{
    WindowsLock lock;
    Window* window = Lookup(handle);
    return window && TopLevelOf(*window).surface && !SeenClient(*window).IsEmpty();
}

bool IsInSight(HWND handle)
{
    WindowsLock lock;
    Window* window = Lookup(handle);
    return window && TopLevelOf(*window).isInSight;
}

void SetInSight(HWND topLevel, bool isInSight)
{
    WindowsLock lock;
    if (Window* window = Lookup(topLevel))
        window->isInSight = isInSight;
}

bool IsPictureHeld(HWND topLevel)
{
    WindowsLock lock;
    Window* window = Lookup(topLevel);
    if (window && window->heldUntil && int32_t(GetTickCount() - window->heldUntil) >= 0)
        window->heldUntil = 0;
    return window && window->heldUntil;
}

void ShowKeptPictures(Window& topLevel)
{
    for (const auto& [window, picture] : pictures) {
        if (IsWithin(topLevel, window))
            Show(*window, *picture);
    }
}

void SubtractKeptPictures(Region& region, Window& topLevel)
{
    for (const auto& [window, picture] : pictures) {
        if (IsWithin(topLevel, window))
            region.Subtract(Covered(*window, *picture));
    }
}

void ForgetKeptPicture(Window& window) { pictures.erase(&window); }

}

void HoldPicture(HWND handle, DWORD milliseconds)
{
    using namespace Layer;
    WindowsLock lock;
    Window* window = Lookup(handle);
    if (!window)
        return;
    DWORD& until = TopLevelOf(*window).heldUntil;
    const DWORD wanted = std::max<DWORD>(GetTickCount() + milliseconds, 1);
    if (!until || int32_t(wanted - until) > 0)
        until = wanted;
}
