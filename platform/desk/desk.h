// The desktop on which the top-level windows stand: the machine's, or one that only pictures show.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/desk/monitor.h"

namespace Layer {

struct Surface;

// To be told when a top-level window came, went, moved or changed its size, order, shape or title, when
// another one is active, or the mouse has another pointer. What is drawn on surfaces is noticed by itself.
// Cheap; from any thread, under any lock.
void DesktopChanged();

// The nearest one. The main monitor's corner is 0,0; others may lie left of it or above.
Monitor MonitorAt(POINT place);
inline Monitor MainMonitor() { return MonitorAt({}); }
std::vector<Monitor> AllMonitors(); // the main one first

// On the machine's desktop the program's shows enlarged or reduced: no larger than lets this much be seen
// whole, or so large that this much fills the monitor there (0: as before). One that only pictures show stays
// as it is.
POINT FitDesktopTo(SIZE seen, POINT place, int border); // where a window that stood at the place is then
RECT FillDesktopWith(SIZE seen, POINT place); // that monitor's free area then

// The main monitor's, as large as people have set their desktop
SIZE DesktopSizeAsSet();

// A part of what the program's windows show on it. Null when the size is impossible; not under any lock.
std::shared_ptr<Surface> DesktopPicture(POINT corner, SIZE size);

// The text that was copied last in any program, in UTF-8; nothing where there is no desktop to share it.
void GiveDesktopText(const std::string& text); // from any thread, under any lock
std::optional<std::string> DesktopText(); // not under a lock

// The desktop moves the window that was pressed there with the mouse, and to the program the button is up.
// False where the program has to do it. Not under a lock.
bool DesktopMoves(HWND window, POINT pressed);

// Somebody may sit at the machine.
bool HasScreen();
// Another program may click and type through the control socket.
bool IsControlled();

}
