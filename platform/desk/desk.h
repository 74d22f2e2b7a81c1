// The desktop on which the top-level windows stand: the machine's, or one that only pictures show.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/desk/monitor.h"

namespace Layer {

struct Surface;

// Call it when a top-level window came, went, moved or changed its size, order, shape or title, when another
// one is active, or the mouse has another pointer. What is drawn on surfaces is noticed by itself. Cheap;
// from any thread, under any lock.
void DesktopChanged();

// The monitor nearest to the place. The main one's corner is 0,0; others may lie left of it or above.
Monitor MonitorAt(POINT place);
inline Monitor MainMonitor() { return MonitorAt({}); }
std::vector<Monitor> AllMonitors(); // the main one first

// Scale the program's desktop until `seen`, what lies between a window's borders, fits on the monitor at the
// place, or fills it. A desktop that only pictures show isn't scaled.
POINT FitDesktopTo(SIZE seen, POINT place, int border); // answers where the place is at the new scale
RECT FillDesktopWith(SIZE seen, POINT place); // answers the monitor's free area; size 0 undoes the filling

// The main monitor's size at the user's own scale, whatever these two have changed
SIZE DesktopSizeAsSet();

// A part of the desktop with the program's windows. Null when the size is impossible; not under any lock.
std::shared_ptr<Surface> DesktopPicture(POINT corner, SIZE size);

// The text that was copied last in any program, in UTF-8; nothing where there is no desktop to share it.
void GiveDesktopText(const std::string& text); // from any thread, under any lock
std::optional<std::string> DesktopText(); // not under a lock

// Lets the desktop drag a window, held where the mouse has pressed; to the program the button is up at once.
// False where the program has to drag it. Not under a lock.
bool DesktopMoves(HWND window, POINT pressed);

// The windows show on the machine's desktop, so somebody may sit there.
bool HasScreen();
// Another program may click and type through the control socket.
bool IsControlled();

}
