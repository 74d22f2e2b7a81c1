// The thread of a rate group.
#pragma once

#include <windef.h>

class NtThread {
public:
    using Entry = void (*)(int userData);

    NtThread() = default;
    NtThread(const NtThread&) = delete;
    ~NtThread();

    // The given stack is not used: the system allocates its own. Priority 1 is the highest.
    bool Create(const char* name, Entry entry, int userData, void* stack, int stackSize, int priority);
    const char* GetName() const { return name; }
    bool IsRunning() const; // it has not ended
    bool IsRunning(int /* timeout */) const { return IsRunning(); }
    void Join();

private:
    static DWORD Main(void* self);

    HANDLE _handle = nullptr;
    const char* name = "";
    Entry entry = nullptr;
    int userData = 0;
};
