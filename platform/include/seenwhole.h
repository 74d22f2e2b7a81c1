// For a program's main window whose content has one size, on a desktop of any size.
#pragma once

// A class style of the layer's own. Where such a window doesn't fit, everything shows smaller, so that all of
// it but its borders is seen. Maximized it keeps its size, and everything shows larger instead.
#define CS_SEENWHOLE 0x01000000
