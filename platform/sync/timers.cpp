#include <atomic>
#include <map>
#include <mmsystem.h>
#include <mutex>

#include "platform/sync/objects.h"

namespace Layer {

constexpr UINT shortest = 1, longest = 1'000'000; // milliseconds

struct Timer {
    UINT id;
    int64_t period; // microseconds; 0: only once
    int64_t due;
    std::function<void()> expire;
    std::shared_ptr<Event> stop = std::make_shared<Event>(Event::State { true, false });
};

struct TimerTable {
    std::mutex lock;
    std::map<UINT, std::shared_ptr<Timer>> timers;
    UINT lastId = 0;
};

static TimerTable& Table()
{
    static TimerTable& table = *new TimerTable;
    return table;
}

// For a timer that can't be an Alarm (kernel.h). Each has a thread, so a slow function delays no other timer.
// Moments count from the start, not from the last expiry; those that have passed meanwhile melt into one.
static DWORD RunTimer(LPVOID given)
{
    std::shared_ptr<Timer> timer
        = *std::unique_ptr<std::shared_ptr<Timer>>(static_cast<std::shared_ptr<Timer>*>(given));
    std::shared_ptr<Waitable> stop[] = { timer->stop };
    while (WaitFor({ .objects = stop, .until = timer->due }) == WAIT_TIMEOUT) {
        timer->expire();
        if (timer->period == 0) {
            timeKillEvent(timer->id);
            break;
        }
        timer->due = NextMoment(timer->due, timer->period);
    }
    return 0;
}

// What the timer does at each expiry.
static std::function<void()> Expiry(
    UINT id, LPTIMECALLBACK callback, DWORD_PTR user, UINT flags, std::shared_ptr<Event> event)
{
    if (!event)
        return [=] { callback(id, 0, user, 0, 0); };
    if (flags & TIME_CALLBACK_EVENT_PULSE)
        return [event] { event->Pulse(); };
    return [event] { event->Set(); };
}

static bool Begin(const Timer& begun)
{
    auto timer = std::make_shared<Timer>(begun);
    {
        std::lock_guard guard(Table().lock);
        Table().timers[timer->id] = timer;
    }
    auto given = std::make_unique<std::shared_ptr<Timer>>(timer);
    HANDLE thread = CreateThread(nullptr, 0, RunTimer, given.get(), 0, nullptr);
    if (!thread) {
        timeKillEvent(timer->id);
        return false;
    }
    given.release();
    SetThreadPriority(thread, THREAD_PRIORITY_TIME_CRITICAL);
    CloseHandle(thread);
    return true;
}

void GiveAlarmsThreads()
{
    const std::vector<Alarm> alarms = KernelLock().TakeAlarms();
    for (const Alarm& alarm : alarms) {
        const auto event = std::static_pointer_cast<Event>(alarm.object);
        Begin({ alarm.id, alarm.period, alarm.due, [event] { event->Set(); } });
    }
}

}

using namespace Layer;

// Waits are always as exact as the system can make them.
MMRESULT timeBeginPeriod(UINT period) { return period < shortest ? TIMERR_NOCANDO : TIMERR_NOERROR; }

MMRESULT timeEndPeriod(UINT period) { return timeBeginPeriod(period); }

MMRESULT timeSetEvent(UINT delay, UINT, LPTIMECALLBACK callback, DWORD_PTR user, UINT flags)
{
    if (delay < shortest || delay > longest || !callback)
        return 0;
    const bool isForEvent = flags & (TIME_CALLBACK_EVENT_SET | TIME_CALLBACK_EVENT_PULSE);
    const auto event = isForEvent ? FindObject<Event>(reinterpret_cast<HANDLE>(callback)) : nullptr;
    if (isForEvent && !event)
        return 0;
    const int64_t length = int64_t { delay } * 1000, period = flags & TIME_PERIODIC ? length : 0;
    TimerTable& table = Table();
    std::unique_lock guard(table.lock);
    const UINT id = ++table.lastId;
    // Other processes that wait for an event by its name don't know when it is due, and a pulse wakes only
    // those who wait at its moment.
    if (event && !event->bell && !(flags & TIME_CALLBACK_EVENT_PULSE)) {
        KernelLock lock;
        if (!ClockIsStopped()) {
            lock.Arm({ id, event, ClockNow() + length, period });
            return id;
        }
    }
    guard.unlock();
    return Begin({ id, period, ClockNow() + length, Expiry(id, callback, user, flags, event) }) ? id : 0;
}

// No expiry begins after this; a function that runs just now comes to its end.
MMRESULT timeKillEvent(UINT id)
{
    if (KernelLock().Disarm(id))
        return TIMERR_NOERROR;
    TimerTable& table = Table();
    std::lock_guard guard(table.lock);
    auto found = table.timers.find(id);
    if (found == table.timers.end())
        return TIMERR_NOCANDO;
    found->second->stop->Set();
    table.timers.erase(found);
    return TIMERR_NOERROR;
}
