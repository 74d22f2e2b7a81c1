// For a window in which several threads draw.
#pragma once

#include <windef.h>

#pragma GCC visibility push(default)

constexpr DWORD untilNextFrame = 130, untilDisplaysFollow = 250; // milliseconds

// After a change that others have yet to follow: until they have had the time, the machine's desktop shows
// the window, with all around it, as it was before.
void HoldPicture(HWND window, DWORD milliseconds);

#pragma GCC visibility pop
