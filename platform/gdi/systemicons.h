// The icons of message boxes and the desktop's own cursors.
#pragma once

#include "platform/gdi/icons.h"

namespace Layer {

// kind: IMAGE_ICON or IMAGE_CURSOR. Null when there is none of that number.
HICON MakeSystemIcon(int number, UINT kind);

}
