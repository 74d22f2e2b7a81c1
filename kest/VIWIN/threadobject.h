// A thread whose starter can ask whether it still runs.
#pragma once

#include <windows.h>

class ThreadObject {
public:
    ThreadObject() = default;
    ThreadObject(const ThreadObject&) = delete;
    ~ThreadObject() { CloseHandles(); }

    bool Begin(unsigned (*function)(void*), void* argument, unsigned flags = 0,
        SECURITY_ATTRIBUTES* security = nullptr, unsigned stackSize = 0);
    void End(unsigned exitCode); // ends the thread when it calls this itself, else does nothing
    bool IsActive() const;
    void CloseHandles();

    HANDLE handle = nullptr;
    unsigned id = 0;
};
