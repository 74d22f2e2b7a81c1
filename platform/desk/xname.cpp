// A file of its own: the X library's names collide with the layer's.
#include "platform/desk/xname.h"

#include <SDL2/SDL_syswm.h>
#include <X11/Xutil.h>

void Layer::SetProgramName(SDL_Window* window)
{
    SDL_SysWMinfo native;
    SDL_VERSION(&native.version);
    if (!SDL_GetWindowWMInfo(window, &native) || native.subsystem != SDL_SYSWM_X11)
        return;
    char instance[] = "trainer", name[] = "Trainer";
    XClassHint hint = { instance, name };
    XSetClassHint(native.info.x11.display, native.info.x11.window, &hint);
}
