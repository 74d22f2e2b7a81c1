// An end that comes from outside: a signal (SIGTERM, Ctrl+C, SIGHUP) or the loss of the display.
#pragma once

#include <windef.h>

#define WM_QUERYENDSESSION 0x0011 // sent before an end that may still be refused
#define WM_ENDSESSION 0x0016
#define SM_SHUTTINGDOWN 0x2000

#pragma GCC visibility push(default)

// Every top window gets WM_ENDSESSION then, and the program has five seconds to end by itself, without a
// question: GetSystemMetrics(SM_SHUTTINGDOWN) tells. A second signal ends it at once, as does the first in a
// program that never called this.
void TellEndOfSessionTo(HWND window);

#pragma GCC visibility pop
