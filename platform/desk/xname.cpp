#include "platform/desk/xname.h"

#include <X11/Xatom.h>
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

void Layer::CallMenu(SDL_Window* window)
{
    const NativeWindow native(window);
    if (!native.display)
        return;
    const Atom menu = XInternAtom(native.display, "_NET_WM_WINDOW_TYPE_POPUP_MENU", False);
    XChangeProperty(native.display, native.window, XInternAtom(native.display, "_NET_WM_WINDOW_TYPE", False),
        XA_ATOM, 32, PropModeReplace, reinterpret_cast<const unsigned char*>(&menu), 1);
}

void Layer::ShowWithoutFocus(SDL_Window* window)
{
    const NativeWindow native(window);
    if (!native.display)
        return;
    const long never = 0;
    XChangeProperty(native.display, native.window, XInternAtom(native.display, "_NET_WM_USER_TIME", False),
        XA_CARDINAL, 32, PropModeReplace, reinterpret_cast<const unsigned char*>(&never), 1);
}

void Layer::GiveKeyboard(SDL_Window* window)
{
    const NativeWindow native(window);
    if (native.display)
        XSetInputFocus(native.display, native.window, RevertToNone, CurrentTime);
}
