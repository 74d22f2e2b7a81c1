#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/ntsemaphore.h"

#include <cassert>
#include <windows.h>

NtSemaphore::~NtSemaphore()
{
    if (!_handle)
        return;
    [[maybe_unused]] BOOL status = CloseHandle(_handle);
    assert(status != 0);
}

bool NtSemaphore::Create(const char* name)
{
    _handle = CreateSemaphoreA(nullptr, 0, 10, name);
    return _handle;
}

bool NtSemaphore::Wait() { return WaitForSingleObject(_handle, INFINITE) == WAIT_OBJECT_0; }

bool NtSemaphore::Signal() { return ReleaseSemaphore(_handle, 1, nullptr); }
