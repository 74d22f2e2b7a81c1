// For a program in a window of somebody else's.
#pragma once

// A message box of this type lies before its owner, but doesn't block it. A type of the layer's own.
#define MB_USABLEOWNER 0x01000000
