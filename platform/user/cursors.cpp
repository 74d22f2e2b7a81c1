// What the mouse looks like.
#include <utility>

#include "platform/desk/desk.h"
#include "platform/user/activation.h"

using namespace Layer;

HCURSOR SetCursor(HCURSOR cursor)
{
    WindowsLock lock;
    if (cursor != Input().pointer)
        DesktopChanged();
    return std::exchange(Input().pointer, cursor);
}

int ShowCursor(BOOL show)
{
    WindowsLock lock;
    DesktopChanged();
    Input().pointerHidden += show ? -1 : 1;
    return -Input().pointerHidden;
}
