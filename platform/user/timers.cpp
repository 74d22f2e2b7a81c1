#include <algorithm>

#include "platform/base/clock.h"
#include "platform/sync/queue.h"
#include "platform/user/threads.h"
#include "platform/user/window.h"

namespace Layer {

static int64_t Now() { return ClockNow() / 1000; }

// The thread is woken for the next timer that runs out, not for those that already have.
static void ExpectNextTimer()
{
    int64_t next = never;
    for (const WindowTimer& timer : ThisThread().timers) {
        if (timer.due > Now())
            next = std::min(next, timer.due);
    }
    SetNextDeadline(next);
}

bool TakeTimer(MSG* message, const MessageFilter& filter, bool remove)
{
    WindowsLock lock;
    auto& timers = ThisThread().timers;
    if (timers.empty())
        return false;
    const int64_t now = Now();
    WindowTimer* first = nullptr;
    for (WindowTimer& timer : timers) {
        if (timer.due <= now && filter.Fits(timer.window, WM_TIMER) && (!first || timer.due < first->due))
            first = &timer;
    }
    if (first) {
        *message = { first->window, WM_TIMER, first->id, reinterpret_cast<LPARAM>(first->procedure) };
        // Turns that were missed count as one, and the next ones keep the pace.
        if (remove)
            first->due += (1 + (now - first->due) / first->period) * first->period;
    }
    ExpectNextTimer();
    return first != nullptr;
}

void ForgetTimers(const Window& window)
{
    if (WindowThread* thread = FindThread(window.thread))
        std::erase_if(
            thread->timers, [&](const WindowTimer& timer) { return timer.window == window.handle; });
}

}

using namespace Layer;

UINT_PTR SetTimer(HWND handle, UINT_PTR id, UINT milliseconds, TIMERPROC procedure)
{
    constexpr UINT shortest = 10;
    WindowsLock lock;
    auto& timers = ThisThread().timers;
    if (handle) {
        const Window* window = Lookup(handle);
        if (!window || window->thread != GetCurrentThreadId())
            return 0;
    } else if (std::ranges::none_of(timers, [&](auto& timer) { return !timer.window && timer.id == id; })) {
        // A timer without a window gets a number of its own.
        id = 1;
        for (const WindowTimer& timer : timers)
            id = std::max(id, timer.window ? 0 : timer.id + 1);
    }
    std::erase_if(timers, [&](const WindowTimer& timer) { return timer.window == handle && timer.id == id; });
    const int64_t period = std::max(milliseconds, shortest);
    timers.push_back({ handle, id, period, Now() + period, procedure });
    ExpectNextTimer();
    return handle && id == 0 ? 1 : id;
}

BOOL KillTimer(HWND window, UINT_PTR id)
{
    WindowsLock lock;
    auto isIt = [&](const WindowTimer& timer) { return timer.window == window && timer.id == id; };
    const bool isKilled = std::erase_if(ThisThread().timers, isIt) > 0;
    if (isKilled)
        ExpectNextTimer();
    return isKilled;
}
