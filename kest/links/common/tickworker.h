// The worker thread of a display link, with its periodic timer.
#pragma once

#include <functional>
#include <windows.h>

class TickWorker {
public:
    void Start(double period, std::function<void()> work); // seconds
    void Stop(); // waits for a running tick, so no tick may wait for the caller

private:
    static DWORD Main(void* self);

    std::function<void()> tick;
    HANDLE thread = nullptr, tickEvent = nullptr, stopEvent = nullptr;
    UINT timer = 0;
};
