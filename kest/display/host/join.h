#pragma once

#include <windows.h>

// Waits for a thread's end. Messages that it sends to the caller's windows are answered, against a deadlock.
inline void JoinThread(HANDLE thread)
{
    MSG message;
    while (MsgWaitForMultipleObjects(1, &thread, FALSE, INFINITE, QS_SENDMESSAGE) == WAIT_OBJECT_0 + 1)
        PeekMessageA(&message, nullptr, 0, 0, PM_NOREMOVE);
}
