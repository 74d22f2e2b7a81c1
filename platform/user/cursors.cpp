// What the mouse looks like.
#include <utility>

#include "platform/user/activation.h"

using namespace Layer;

HCURSOR SetCursor(HCURSOR cursor)
{
    WindowsLock lock;
    return std::exchange(Input().pointer, cursor);
}

HCURSOR GetCursor()
{
    WindowsLock lock;
    return Input().pointer;
}

int ShowCursor(BOOL show)
{
    WindowsLock lock;
    Input().pointerHidden += show ? -1 : 1;
    return -Input().pointerHidden;
}
