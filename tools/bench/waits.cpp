#include "platform/sync/queue.h"
#include "tools/bench/bench.h"

#include <functional>
#include <windows.h>

static DWORD RunFunction(LPVOID function)
{
    (*static_cast<std::function<void()>*>(function))();
    return 0;
}

static double Microseconds()
{
    LARGE_INTEGER count, frequency;
    QueryPerformanceCounter(&count);
    QueryPerformanceFrequency(&frequency);
    return double(count.QuadPart) * 1e6 / double(frequency.QuadPart);
}

constexpr int rounds = 20'000;

// Two threads wake each other in turn.
static void MeasureEvents()
{
    HANDLE ask = CreateEventA(nullptr, FALSE, FALSE, nullptr),
           answer = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    std::function<void()> other = [&] {
        for (int i = 0; i < rounds; i++) {
            WaitForSingleObject(ask, INFINITE);
            SetEvent(answer);
        }
    };
    HANDLE thread = CreateThread(nullptr, 0, RunFunction, &other, 0, nullptr);
    double start = Microseconds();
    for (int i = 0; i < rounds; i++) {
        SetEvent(ask);
        WaitForSingleObject(answer, INFINITE);
    }
    Bench::Report("event wake-up", (Microseconds() - start) / rounds / 2, "us");
    WaitForSingleObject(thread, INFINITE);
    for (HANDLE handle : { ask, answer, thread })
        CloseHandle(handle);
}

static void MeasureCalls()
{
    HANDLE leave = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    std::function<void()> other = [&] {
        while (MsgWaitForMultipleObjects(1, &leave, FALSE, INFINITE, QS_PAINT) != WAIT_OBJECT_0) { }
    };
    DWORD id = 0;
    HANDLE thread = CreateThread(nullptr, 0, RunFunction, &other, 0, &id);
    double start = Microseconds();
    for (int i = 0; i < rounds; i++)
        Layer::CallOnThread(id, [] {});
    Bench::Report("message and answer between threads", (Microseconds() - start) / rounds, "us");
    SetEvent(leave);
    WaitForSingleObject(thread, INFINITE);
    CloseHandle(leave);
    CloseHandle(thread);
}

static Bench::Area waits("Threads", [] {
    MeasureEvents();
    MeasureCalls();
});
