// What the pointer looks like while data are dragged.
#pragma once

#include <windef.h>

namespace Layer {

HCURSOR DragCursor(DWORD effect);

}
