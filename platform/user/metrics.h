// Sizes that every window shares.
#pragma once

#include <winuser.h>

namespace Layer {

// What the frame takes from each side of a window, scroll bars apart.
RECT FrameWidths(DWORD style, DWORD exStyle);

}
