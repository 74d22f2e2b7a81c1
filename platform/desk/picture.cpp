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

namespace Layer {

std::vector<ShownWindow> DesktopWindows()
{
    WindowsLock lock;
    std::vector<ShownWindow> shown;
    for (const Window* window : Desktop().children) {
        if (!window->Has(WS_VISIBLE) || !(window->surface || window->Has(WS_MINIMIZE)))
            continue;
        const HICON icon = window->icons[1] ? window->icons[1] : window->windowClass->description.hIcon;
        shown.push_back({ window->handle, window->owner, window->thread, window->style, window->exStyle,
            window->frame, window->shape, window->surface, window->title, icon });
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

struct Picture {
    POINT corner; // on the desktop
    int width, height;
    std::vector<uint32_t> pixels;
};

static void Add(Picture& picture, const ShownWindow& window)
{
    const RECT whole = { 0, 0, picture.width, picture.height };
    const RECT surface = { 0, 0, window.surface->width, window.surface->height };
    Region seen = window.shape.value_or(Region(surface));
    const int left = window.frame.left - picture.corner.x, top = window.frame.top - picture.corner.y;
    seen.Intersect(Region(surface)).Move(left, top).Intersect(Region(whole));
    std::lock_guard guard(window.surface->lock);
    for (const auto& box : seen.Boxes()) {
        for (int y = box.y1; y < box.y2; y++)
            std::copy_n(window.surface->Row32(y - top) + box.x1 - left, box.x2 - box.x1,
                &picture.pixels[size_t(y) * size_t(picture.width) + size_t(box.x1)]);
    }
}

static Picture TakePicture(POINT corner, SIZE size)
{
    DrawWaitingPictures();
    Picture picture = { corner, size.cx, size.cy, {} };
    picture.pixels.assign(size_t(size.cx) * size_t(size.cy), SwapRedAndBlue(GetSysColor(COLOR_BACKGROUND)));
    const std::vector<ShownWindow> shown = ShownWindows();
    for (const ShownWindow& window : std::views::reverse(shown))
        Add(picture, window);
    return picture;
}

static bool Save(const Picture& picture, const std::string& path)
{
    std::vector<std::array<uint8_t, 3>> colors(picture.pixels.size());
    std::ranges::transform(picture.pixels, colors.begin(), [](uint32_t pixel) {
        return std::array { uint8_t(pixel >> 16), uint8_t(pixel >> 8), uint8_t(pixel) };
    });

    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(picture.width);
    image.height = png_uint_32(picture.height);
    image.format = PNG_FORMAT_RGB;
    image.flags = PNG_IMAGE_FLAG_FAST;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string file(size, '\0');
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, colors.data(), 0, nullptr))
        return false;
    file.resize(size);
    return ReplaceWholeFile(path, file);
}

bool SavePicture(const std::string& path) { return Save(TakePicture({}, DesktopSize()), path); }

bool SaveWindowPicture(HWND window, const std::string& path)
{
    RECT client;
    POINT corner = {};
    return GetClientRect(window, &client) && ClientToScreen(window, &corner)
        && Save(TakePicture(corner, { client.right, client.bottom }), path);
}

}
