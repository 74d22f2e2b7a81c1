#include "platform/desk/xvisual.h"

#include <SDL2/SDL_hints.h>
#include <SDL2/SDL_video.h>
#include <X11/Xutil.h>
#include <string>

#include "platform/desk/xnative.h"

bool Layer::ChooseUsualColors(SDL_Window* window)
{
    const NativeWindow native(window);
    XVisualInfo wanted = {};
    wanted.c_class = TrueColor;
    wanted.red_mask = 0xFF0000;
    wanted.green_mask = 0xFF00;
    wanted.blue_mask = 0xFF;
    int count = 0;
    XVisualInfo* found = native.display
        ? XGetVisualInfo(native.display,
            VisualClassMask | VisualRedMaskMask | VisualGreenMaskMask | VisualBlueMaskMask, &wanted, &count)
        : nullptr;
    if (!found)
        return false;
    SDL_SetHint(SDL_HINT_VIDEO_X11_WINDOW_VISUALID, std::to_string(found->visualid).c_str());
    XFree(found);
    return true;
}

void Layer::DestroyWithColors(SDL_Window* window)
{
    const NativeWindow native(window);
    XWindowAttributes last = {};
    if (native.display)
        XGetWindowAttributes(native.display, native.window, &last);
    SDL_DestroyWindow(window);
    if (last.colormap && last.colormap != DefaultColormapOfScreen(last.screen))
        XFreeColormap(native.display, last.colormap);
}
