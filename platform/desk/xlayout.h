// Which of the keyboard's layouts is in use, where it has several.
#pragma once

#include "platform/desk/xnative.h"

namespace Layer {

// What a key is called under it. SDL knows only the layout that was in use when the program got the focus.
int KeycodeInUse(const XKeyEvent& press, int ofSdl);

}
