#include "platform/desk/pointer.h"

#include <algorithm>
#include <iterator>
#include <winuser.h>

#include "platform/desk/zoom.h"
#include "platform/gdi/icons.h"

namespace Layer {

struct SystemPointer {
    LPCSTR name;
    SDL_SystemCursor cursor;
};

static const SystemPointer pointers[] = {
    { IDC_ARROW, SDL_SYSTEM_CURSOR_ARROW },
    { IDC_IBEAM, SDL_SYSTEM_CURSOR_IBEAM },
    { IDC_WAIT, SDL_SYSTEM_CURSOR_WAIT },
    { IDC_CROSS, SDL_SYSTEM_CURSOR_CROSSHAIR },
    { IDC_SIZENWSE, SDL_SYSTEM_CURSOR_SIZENWSE },
    { IDC_SIZENESW, SDL_SYSTEM_CURSOR_SIZENESW },
    { IDC_SIZEWE, SDL_SYSTEM_CURSOR_SIZEWE },
    { IDC_SIZENS, SDL_SYSTEM_CURSOR_SIZENS },
    { IDC_SIZEALL, SDL_SYSTEM_CURSOR_SIZEALL },
    { IDC_NO, SDL_SYSTEM_CURSOR_NO },
    { IDC_HAND, SDL_SYSTEM_CURSOR_HAND },
};

static SDL_Cursor* MakeDrawn(Sprite sprite, double scale)
{
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormatFrom(
        sprite.pixels.data(), sprite.width, sprite.height, 32, sprite.width * 4, SDL_PIXELFORMAT_ARGB8888);
    SDL_SetSurfaceBlendMode(picture, SDL_BLENDMODE_NONE);
    const Zoom zoom { scale };
    const SIZE size = zoom.Out(SIZE { sprite.width, sprite.height });
    SDL_Surface* shown = SDL_CreateRGBSurfaceWithFormat(0, size.cx, size.cy, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_BlitScaled(picture, nullptr, shown, nullptr);
    const POINT hotSpot = zoom.Out(sprite.hotSpot);
    SDL_Cursor* cursor = SDL_CreateColorCursor(shown, hotSpot.x, hotSpot.y);
    SDL_FreeSurface(shown);
    SDL_FreeSurface(picture);
    return cursor;
}

SDL_Cursor* MakePointer(HCURSOR handle, double scale)
{
    std::shared_ptr<Icon> icon = FindIcon(handle);
    if (icon && !icon->sprite.pixels.empty())
        return MakeDrawn(icon->sprite, scale);
    const LPCSTR name = MAKEINTRESOURCEA(icon ? icon->systemNumber : 0);
    auto found = std::ranges::find(pointers, name, &SystemPointer::name);
    return SDL_CreateSystemCursor(found == std::end(pointers) ? SDL_SYSTEM_CURSOR_ARROW : found->cursor);
}

}
