#include "platform/desk/xlayout.h"

#include <X11/XKBlib.h>

namespace Layer {

static bool IsLetter(KeySym symbol) { return symbol >= 'a' && symbol <= 'z'; }

int KeycodeInUse(const XKeyEvent& press, int ofSdl)
{
    const int layout = int(XkbGroupForCoreState(press.state));
    const KeySym symbol = XkbKeycodeToKeysym(press.display, KeyCode(press.keycode), layout, 0);
    const bool isPlain = symbol > ' ' && symbol <= '~'; // there, both count alike
    return isPlain && (IsLetter(symbol) || IsLetter(KeySym(ofSdl))) ? int(symbol) : ofSdl;
}

}
