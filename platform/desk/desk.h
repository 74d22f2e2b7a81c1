// The desktop on which the top-level windows stand: the machine's, or one that only pictures show.
#pragma once

#include <windef.h>

namespace Layer {

// To be told when a top-level window came, went, moved or changed its size, order, shape or title, when
// another one is active, or the mouse has another pointer. What is drawn on surfaces is noticed by itself.
// Cheap; from any thread, under any lock.
void DesktopChanged();

SIZE DesktopSize();
RECT WorkArea(); // what the desktop's own bars leave of it

// Somebody may sit at the machine.
bool HasScreen();
// Another program may click and type through the control socket.
bool IsControlled();

}
