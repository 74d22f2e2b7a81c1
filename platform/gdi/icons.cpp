#include "platform/gdi/icons.h"

#include <algorithm>
#include <winuser.h>

#include "platform/gdi/canvas.h"

namespace Layer {

std::shared_ptr<Icon> FindIcon(HICON handle) { return Find<Icon>(handle); }

}

using namespace Layer;

BOOL DrawIcon(HDC dc, int x, int y, HICON handle)
{
    auto icon = FindIcon(handle);
    Canvas canvas(dc);
    if (!icon || !canvas)
        return FALSE;
    const Sprite& sprite = icon->sprite;
    POINT at = canvas->At(x, y);
    Surface& surface = *canvas->surface;
    for (int i = 0; i < sprite.width * sprite.height; i++) {
        uint32_t pixel = sprite.pixels[size_t(i)], opacity = pixel >> 24;
        POINT to = { at.x + i % sprite.width, at.y + i / sprite.width };
        if (!opacity || !canvas->drawable.Contains(to.x, to.y))
            continue;
        uint32_t below;
        ReadRow(surface, to.x, to.y, 1, &below);
        uint32_t value = ValueOf(surface, Mix(ColorOf(surface, below), pixel & 0xFFFFFF, opacity));
        WriteRow(surface, to.x, to.y, 1, &value);
    }
    canvas.Touch(at.x, at.y, at.x + sprite.width, at.y + sprite.height);
    return TRUE;
}

// Shared ones stay.
BOOL DestroyIcon(HICON handle) { return FindIcon(handle) && DeleteObject(handle); }
