#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/ntthread.h"

#include "kest/display/host/join.h"

#include <cassert>

NtThread::~NtThread()
{
    if (!_handle)
        return;
    [[maybe_unused]] BOOL status = CloseHandle(_handle);
    assert(status != 0);
}

bool NtThread::Create(const char* threadName, Entry threadEntry, int data, void*, int stackSize, int priority)
{
    name = threadName;
    entry = threadEntry;
    userData = data;
    _handle = CreateThread(nullptr, stackSize, Main, this, 0, nullptr);
    assert(_handle != NULL);
    SetThreadPriority(_handle, 15 - priority); // the real display's priority; a desktop refuses it
    return _handle;
}

DWORD NtThread::Main(void* self)
{
    auto* thread = static_cast<NtThread*>(self);
    if (thread && thread->entry)
        thread->entry(thread->userData);
    return 0;
}

bool NtThread::IsRunning() const
{
    DWORD code = 0;
    return GetExitCodeThread(_handle, &code) && code == STILL_ACTIVE;
}

void NtThread::Join() { JoinThread(_handle); }
