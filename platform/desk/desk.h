// The desktop on which the top-level windows stand: the machine's, or one that only pictures show.
#pragma once

#include <memory>
#include <windef.h>

namespace Layer {

struct Surface;

// To be told when a top-level window came, went, moved or changed its size, order, shape or title, when
// another one is active, or the mouse has another pointer. What is drawn on surfaces is noticed by itself.
// Cheap; from any thread, under any lock.
void DesktopChanged();

SIZE DesktopSize();
RECT WorkArea(); // what the desktop's own bars leave of it

// A part of what the program's windows show on it. Null when the size is impossible; not under any lock.
std::shared_ptr<Surface> DesktopPicture(POINT corner, SIZE size);

// Somebody may sit at the machine.
bool HasScreen();
// Another program may click and type through the control socket.
bool IsControlled();

}
