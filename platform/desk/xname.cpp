#include "platform/desk/xname.h"

#include <X11/Xutil.h>

#include "platform/desk/xnative.h"

void Layer::SetProgramName(SDL_Window* window)
{
    const NativeWindow native(window);
    char instance[] = "trainer", name[] = "Trainer";
    XClassHint hint = { instance, name };
    if (native.display)
        XSetClassHint(native.display, native.window, &hint);
}
