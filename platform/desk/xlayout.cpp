#include "platform/desk/xlayout.h"

#include <SDL2/SDL_keycode.h>
#include <X11/XKBlib.h>

namespace Layer {

static bool IsLetter(KeySym symbol) { return symbol >= 'a' && symbol <= 'z'; }

int KeycodeInUse(const XKeyEvent& press, int ofSdl)
{
    const int layout = int(XkbGroupForCoreState(press.state));
    const KeySym symbol = XkbKeycodeToKeysym(press.display, KeyCode(press.keycode), layout, 0);
    const bool isPlain = symbol > ' ' && symbol <= '~'; // ASCII, where X and SDL use the same numbers
    return isPlain && (IsLetter(symbol) || IsLetter(KeySym(ofSdl))) ? int(symbol) : ofSdl;
}

unsigned HeldModifiers(const XKeyEvent& event, unsigned ofSdl)
{
    const unsigned up = (event.state & Mod1Mask ? 0 : KMOD_LALT) | (event.state & ControlMask ? 0 : KMOD_CTRL)
        | (event.state & ShiftMask ? 0 : KMOD_SHIFT);
    return ofSdl & ~up;
}

}
