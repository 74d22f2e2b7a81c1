// The stopped clock, and the moments at which a test may look.
#include <layertest.h>

#include "platform/sync/kernel.h"
#include "platform/sync/queue.h"

namespace Layer {

// Whole milliseconds, as the callers see them.
void StopClock()
{
    Thread::Current();
    {
        KernelLock lock;
        lock.RingAlarms();
        SetStoppedClock((ClockNow() + 999) / 1000 * 1000);
    }
    GiveAlarmsThreads();
}

// The calling thread may own windows too. False when it has been told to quit: that message stays.
static bool HandleOwnMessages()
{
    MSG message;
    TakePosted(
        &message, [](const MSG&) { return false; }, false); // what comes from now on is new
    while (PeekMessageA(&message, nullptr, 0, 0, PM_NOREMOVE)) {
        if (message.message == WM_QUIT)
            return false;
        if (PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE)) {
            TranslateMessage(&message);
            DispatchMessageA(&message);
        }
    }
    return true;
}

static void HandleMessagesDuring(Wait wait)
{
    wait.servesCalls = true;
    bool quits = false;
    DWORD result;
    do {
        quits = quits || !HandleOwnMessages();
        wait.news = quits ? 0u : QS_ALLINPUT;
        result = WaitFor(wait);
    } while (result == 0);
}

void WaitUntilIdle() { HandleMessagesDuring({ .untilIdle = true }); }

void Advance(int milliseconds)
{
    int64_t end = ClockNow() + int64_t { milliseconds } * 1000;
    if (!ClockIsStopped())
        return HandleMessagesDuring({ .until = end });
    HandleMessagesDuring({ .untilIdle = true, .drivesClockTo = end });
    SetStoppedClock(end);
}

}
