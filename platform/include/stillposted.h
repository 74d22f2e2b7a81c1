// Sent messages overtake posted ones. Who needs their order waits until the posted one has been taken.
#pragma once

#include <windef.h>

#pragma GCC visibility push(default)

// Whether the window's thread has yet to take such a message.
BOOL IsStillPosted(HWND window, UINT message);

#pragma GCC visibility pop
