// What the X server knows of the keyboard, and SDL doesn't.
#pragma once

#include "platform/desk/xnative.h"

namespace Layer {

// What a key is called under the layout in use. SDL knows only the layout that was in use when the program
// got the focus.
int KeycodeInUse(const XKeyEvent& press, int ofSdl);

// Which of SDL's modifiers (KMOD_...) were held at the event. The desktop may have kept a release for itself,
// as that of the Alt key that has opened its window menu.
unsigned HeldModifiers(const XKeyEvent& event, unsigned ofSdl);

}
