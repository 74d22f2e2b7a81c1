// For a program's main window whose content has one size, on a desktop of any size.
#pragma once

#include <windef.h>

// A class style of the layer's own. Where such a window doesn't fit, everything shows smaller, so that all of
// it but its borders is seen. Maximized it keeps its size, and everything shows larger instead. Until there
// is one, the program counts the machine's pixels; so does the place at which the first is created.
#define CS_SEENWHOLE 0x01000000

#pragma GCC visibility push(default)

// The main monitor's size in such a window's pixels; for a program that hasn't created it yet.
SIZE SeenWholeScreen(void);

#pragma GCC visibility pop
