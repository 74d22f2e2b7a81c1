// The semaphore that releases a rate group.
#pragma once

#include <windef.h>

class NtSemaphore {
public:
    NtSemaphore() = default;
    NtSemaphore(const NtSemaphore&) = delete;
    ~NtSemaphore();

    bool Create(const char* name);
    bool Wait();
    bool Signal();

private:
    HANDLE _handle = nullptr;
};
