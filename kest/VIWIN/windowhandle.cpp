#include "kest/VIWIN/windowhandle.h"

bool WindowHandle::ScreenToClientRect(RECT* rect) const
{
    POINT corners[] = { { rect->left, rect->top }, { rect->right, rect->bottom } };
    ScreenToClient(&corners[0]);
    ScreenToClient(&corners[1]);
    *rect = { corners[0].x, corners[0].y, corners[1].x, corners[1].y };
    return true;
}

bool WindowHandle::ClientToScreenRect(RECT* rect) const
{
    POINT corners[] = { { rect->left, rect->top }, { rect->right, rect->bottom } };
    ClientToScreen(&corners[0]);
    ClientToScreen(&corners[1]);
    *rect = { corners[0].x, corners[0].y, corners[1].x, corners[1].y };
    return true;
}
