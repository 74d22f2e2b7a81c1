// A link's thread, which does its work on a timer of its own.
#pragma once

#include <functional>
#include <windows.h>

class TickWorker {
public:
    void Start(double period, std::function<void()> work); // seconds
    void Stop(); // waits for the tick that is running, so that one must wait for nobody

private:
    static DWORD Main(void* self);

    std::function<void()> tick;
    HANDLE thread = nullptr, tickEvent = nullptr, stopEvent = nullptr;
    UINT timer = 0;
};
