// An end that comes from outside: a signal (SIGTERM, Ctrl+C, SIGHUP) or the loss of the display.
#pragma once

#include <windef.h>

#define WM_ENDSESSION 0x0016

#pragma GCC visibility push(default)

// The window gets WM_ENDSESSION then, and the program has five seconds to end by itself. A second signal ends
// it at once, as does the first in a program that never called this.
void TellEndOfSessionTo(HWND window);

#pragma GCC visibility pop
