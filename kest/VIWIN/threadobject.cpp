#include "kest/VIWIN/threadobject.h"

bool ThreadObject::Begin(unsigned (*function)(void*), void* argument, unsigned flags,
    SECURITY_ATTRIBUTES* security, unsigned stackSize)
{
    CloseHandles();
    handle = reinterpret_cast<HANDLE>(_beginthreadex(security, stackSize, function, argument, flags, &id));
    return handle != nullptr;
}

void ThreadObject::End(unsigned exitCode)
{
    if (GetCurrentThreadId() == id)
        _endthreadex(exitCode);
}

bool ThreadObject::IsActive() const
{
    DWORD exitCode = 0;
    return handle && GetExitCodeThread(handle, &exitCode) && exitCode == STILL_ACTIVE;
}

void ThreadObject::CloseHandles()
{
    if (handle)
        CloseHandle(handle);
    handle = nullptr;
}
