#include "platform/gdi/icons.h"

#include <algorithm>
#include <winuser.h>

#include "platform/gdi/canvas.h"

namespace Layer {

std::shared_ptr<Icon> FindIcon(HICON handle) { return Find<Icon>(handle); }

bool DrawSprite(HDC dc, int x, int y, const Sprite& sprite)
{
    Canvas canvas(dc);
    if (!canvas)
        return false;
    const POINT at = canvas->At(x, y);
    Surface& surface = *canvas->surface;
    Region shown(RECT { at.x, at.y, at.x + sprite.width, at.y + sprite.height });
    shown.Intersect(canvas->drawable);
    std::vector<uint32_t> values(size_t(sprite.width));
    for (const pixman_box32_t& box : shown.Boxes()) {
        const int count = box.x2 - box.x1;
        for (int row = box.y1; row < box.y2; row++) {
            const uint32_t* pixels = &sprite.pixels[size_t((row - at.y) * sprite.width + box.x1 - at.x)];
            ReadRow(surface, box.x1, row, count, values.data());
            for (size_t i = 0; i < size_t(count); i++) {
                if (const uint32_t opacity = pixels[i] >> 24)
                    values[i]
                        = ValueOf(surface, Mix(ColorOf(surface, values[i]), pixels[i] & 0xFFFFFF, opacity));
            }
            WriteRow(surface, box.x1, row, count, values.data());
        }
        canvas.Touch(box.x1, box.y1, box.x2, box.y2);
    }
    return true;
}

}

using namespace Layer;

BOOL DrawIcon(HDC dc, int x, int y, HICON handle)
{
    auto icon = FindIcon(handle);
    return icon && DrawSprite(dc, x, y, icon->sprite);
}

// Shared icons stay.
BOOL DestroyIcon(HICON handle) { return FindIcon(handle) && DeleteObject(handle); }
