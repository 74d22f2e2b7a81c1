// What the mouse looks like.
#include <utility>

#include "platform/user/activation.h"

using namespace Layer;

HCURSOR LoadCursorA(HINSTANCE library, LPCSTR name)
{
    // The system's own cursors are known by their number.
    if (!library && IS_INTRESOURCE(name))
        return reinterpret_cast<HCURSOR>(reinterpret_cast<uintptr_t>(name));
    return nullptr;
}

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
