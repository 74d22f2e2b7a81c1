#include "platform/base/clock.h"

#include <atomic>
#include <ctime>
#include <mmsystem.h>
#include <winbase.h>

namespace Layer {

static int64_t Microseconds(clockid_t clock)
{
    timespec time;
    clock_gettime(clock, &time);
    return time.tv_sec * int64_t { 1'000'000 } + time.tv_nsec / 1000;
}

static const int64_t startOfProgram = Microseconds(CLOCK_MONOTONIC);
static std::atomic<int64_t> stoppedAt = never;
static std::atomic<int64_t> dateAtStop; // real date minus the clock, held while the clock stands

int64_t ClockNow()
{
    int64_t stopped = stoppedAt;
    return stopped != never ? stopped : Microseconds(CLOCK_MONOTONIC) - startOfProgram;
}

bool ClockIsStopped() { return stoppedAt != never; }

void SetStoppedClock(int64_t now)
{
    if (!ClockIsStopped())
        dateAtStop = Microseconds(CLOCK_REALTIME) - now;
    stoppedAt = now;
}

void StopClockAtFixedDate()
{
    constexpr int64_t noonOfMidsummer2020 = 1'592'740'800; // seconds, UTC
    dateAtStop = noonOfMidsummer2020 * 1'000'000;
    stoppedAt = 0;
}

static int64_t Date() { return ClockIsStopped() ? dateAtStop + ClockNow() : Microseconds(CLOCK_REALTIME); }

}

using namespace Layer;

int64_t ProcessClockMs() { return ClockNow() / 1000; }

// As if the machine had been on for a day: callers keep 0 for "never".
DWORD GetTickCount() { return DWORD(ProcessClockMs() + 24 * 3600 * 1000); }

DWORD timeGetTime() { return GetTickCount(); }

static void SplitDate(tm* (*split)(const time_t*, tm*), SYSTEMTIME* time)
{
    int64_t date = Date();
    time_t seconds = date / 1'000'000;
    tm parts;
    split(&seconds, &parts);
    *time = { WORD(parts.tm_year + 1900), WORD(parts.tm_mon + 1), WORD(parts.tm_wday), WORD(parts.tm_mday),
        WORD(parts.tm_hour), WORD(parts.tm_min), WORD(parts.tm_sec), WORD(date / 1000 % 1000) };
}

void GetLocalTime(SYSTEMTIME* time) { SplitDate(localtime_r, time); }

void GetSystemTime(SYSTEMTIME* time) { SplitDate(gmtime_r, time); }

BOOL QueryPerformanceCounter(LARGE_INTEGER* count)
{
    count->QuadPart = ClockNow();
    return TRUE;
}

BOOL QueryPerformanceFrequency(LARGE_INTEGER* frequency)
{
    frequency->QuadPart = 1'000'000;
    return TRUE;
}
