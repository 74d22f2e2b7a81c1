#include "platform/desk/xlayout.h"

#include <SDL2/SDL_keycode.h>
#include <X11/XKBlib.h>
#include <X11/keysym.h>

namespace Layer {

static bool IsLetter(KeySym symbol) { return symbol >= 'a' && symbol <= 'z'; }

int KeycodeInUse(const XKeyEvent& press, int ofSdl)
{
    const int layout = int(XkbGroupForCoreState(press.state));
    const KeySym symbol = XkbKeycodeToKeysym(press.display, KeyCode(press.keycode), layout, 0);
    const bool isPlain = symbol > ' ' && symbol <= '~'; // there, both count alike
    return isPlain && (IsLetter(symbol) || IsLetter(KeySym(ofSdl))) ? int(symbol) : ofSdl;
}

struct Modifier {
    unsigned sdl;
    KeySym symbol, other; // the right Alt key may be either
};

constexpr Modifier modifiers[] = {
    { KMOD_LALT, XK_Alt_L, XK_Meta_L },
    { KMOD_RALT, XK_Alt_R, XK_ISO_Level3_Shift },
    { KMOD_CTRL, XK_Control_L, XK_Control_R },
    { KMOD_SHIFT, XK_Shift_L, XK_Shift_R },
};

unsigned HeldModifiers(const XKeyEvent& event, unsigned ofSdl)
{
    for (const auto& [sdl, symbol, other] : modifiers) {
        const unsigned bits
            = XkbKeysymToModifiers(event.display, symbol) | XkbKeysymToModifiers(event.display, other);
        if (bits && !(event.state & bits))
            ofSdl &= ~sdl;
    }
    return ofSdl;
}

}
