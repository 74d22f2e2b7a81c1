#include "kest/links/common/tickworker.h"

#include "kest/generic/include/toint32.h"

#include <mmsystem.h>

void TickWorker::Start(double period, std::function<void()> work)
{
    tick = std::move(work);
    stopEvent = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    tickEvent = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    thread = CreateThread(nullptr, 0, Main, this, 0, nullptr);
    timeBeginPeriod(1);
    timer = timeSetEvent(ToInt32(period * 1000), 1, reinterpret_cast<LPTIMECALLBACK>(tickEvent), 0,
        TIME_PERIODIC | TIME_CALLBACK_EVENT_SET);
}

void TickWorker::Stop()
{
    timeKillEvent(timer);
    timeEndPeriod(1);
    SetEvent(stopEvent);
    WaitForSingleObject(thread, INFINITE);
    for (HANDLE handle : { thread, tickEvent, stopEvent })
        CloseHandle(handle);
}

DWORD TickWorker::Main(void* self)
{
    const TickWorker& worker = *static_cast<TickWorker*>(self);
    const HANDLE events[] = { worker.stopEvent, worker.tickEvent };
    while (WaitForMultipleObjects(2, events, FALSE, INFINITE) == WAIT_OBJECT_0 + 1)
        worker.tick();
    return 0;
}
