// Pictures of the whole desktop, put together from the surfaces of its windows.
#include <algorithm>
#include <array>
#include <layertest.h>
#include <openfile.h>
#include <png.h>
#include <ranges>
#include <windowpicture.h>

#include "platform/desk/desk.h"
#include "platform/desk/shown.h"
#include "platform/gl/swap.h"
#include "platform/user/places.h"
#include "platform/user/seenwhole.h"

namespace Layer {

std::vector<ShownWindow> DesktopWindows()
{
    WindowsLock lock;
    std::vector<ShownWindow> shown;
    for (const Window* window : Desktop().children) {
        // Minimised windows stay for the task bar. Owned ones have no place there.
        const bool isIcon = window->Has(WS_MINIMIZE) && !window->owner;
        if (!window->Has(WS_VISIBLE) || !(window->surface || isIcon))
            continue;
        const HICON icon = window->icons[1] ? window->icons[1] : window->windowClass->description.hIcon;
        shown.push_back({ window->handle, window->owner, window->thread, window->style, window->exStyle,
            window->frame, window->shape, window->surface, window->title, icon, IsSeenWhole(*window) });
    }
    return shown;
}

std::vector<ShownWindow> ShownWindows()
{
    std::vector<ShownWindow> shown = DesktopWindows();
    std::erase_if(shown, [](const ShownWindow& window) { return window.IsMinimized(); });
    return shown;
}

bool ShownWindow::Covers(POINT point) const
{
    return Holds(frame, point) && (!shape || shape->Contains(point.x - frame.left, point.y - frame.top));
}

COLORREF PixelAt(int x, int y)
{
    DrawWaitingPictures();
    for (const ShownWindow& window : ShownWindows()) {
        if (!window.Covers({ x, y }))
            continue;
        std::lock_guard guard(window.surface->lock);
        return SwapRedAndBlue(window.surface->Row32(y - window.frame.top)[x - window.frame.left]);
    }
    return GetSysColor(COLOR_BACKGROUND);
}

static void Add(Surface& picture, POINT corner, const ShownWindow& window)
{
    const RECT whole = { 0, 0, picture.width, picture.height };
    const RECT surface = { 0, 0, window.surface->width, window.surface->height };
    Region seen = window.shape.value_or(Region(surface));
    const int left = window.frame.left - corner.x, top = window.frame.top - corner.y;
    seen.Intersect(Region(surface)).Move(left, top).Intersect(Region(whole));
    std::lock_guard guard(window.surface->lock);
    for (const auto& box : seen.Boxes()) {
        for (int y = box.y1; y < box.y2; y++)
            std::copy_n(
                window.surface->Row32(y - top) + box.x1 - left, box.x2 - box.x1, picture.Row32(y) + box.x1);
    }
}

static std::span<uint32_t> PixelsOf(const Surface& picture)
{
    return { picture.Row32(0), size_t(picture.width) * size_t(picture.height) };
}

std::shared_ptr<Surface> DesktopPicture(POINT corner, SIZE size)
{
    DrawWaitingPictures();
    std::shared_ptr<Surface> picture = MakeSurface(size.cx, size.cy, 32);
    if (!picture)
        return nullptr;
    std::ranges::fill(PixelsOf(*picture), SwapRedAndBlue(GetSysColor(COLOR_BACKGROUND)));
    const std::vector<ShownWindow> shown = ShownWindows();
    for (const ShownWindow& window : std::views::reverse(shown))
        Add(*picture, corner, window);
    return picture;
}

static bool Save(POINT corner, SIZE extent, const std::string& path)
{
    const std::shared_ptr<Surface> picture = DesktopPicture(corner, extent);
    if (!picture)
        return false;
    std::vector<std::array<uint8_t, 3>> colors(PixelsOf(*picture).size());
    std::ranges::transform(PixelsOf(*picture), colors.begin(), [](uint32_t pixel) {
        return std::array { uint8_t(pixel >> 16), uint8_t(pixel >> 8), uint8_t(pixel) };
    });

    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(picture->width);
    image.height = png_uint_32(picture->height);
    image.format = PNG_FORMAT_RGB;
    image.flags = PNG_IMAGE_FLAG_FAST;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string file(size, '\0');
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, colors.data(), 0, nullptr))
        return false;
    file.resize(size);
    return ReplaceWholeFile(path, file);
}

bool SavePicture(const std::string& path)
{
    const RECT screen = MainMonitor().whole;
    return Save({}, { screen.right, screen.bottom }, path);
}

bool SaveWindowPicture(HWND window, const std::string& path)
{
    RECT client;
    POINT corner = {};
    return GetClientRect(window, &client) && ClientToScreen(window, &corner)
        && Save(corner, { client.right, client.bottom }, path);
}

}
