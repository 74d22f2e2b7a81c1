#include <gtest/gtest.h>

#include <algorithm>
#include <layertest.h>
#include <mmsystem.h>
#include <vector>

#include "start.h"

static LPTIMECALLBACK Signal(HANDLE event) { return reinterpret_cast<LPTIMECALLBACK>(event); }

TEST(StoppedClock, MovesOnlyWithTheTest)
{
    Layer::StopClock();
    int64_t start = ProcessClockMs();
    SYSTEMTIME before, after;
    GetLocalTime(&before);
    HANDLE tick = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    std::vector<int64_t> frames;
    HANDLE stop = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    HANDLE thread = Start([&] {
        HANDLE both[] = { stop, tick };
        while (WaitForMultipleObjects(2, both, FALSE, INFINITE) == WAIT_OBJECT_0 + 1)
            frames.push_back(ProcessClockMs() - start);
    });
    UINT timer = timeSetEvent(100, 1, Signal(tick), 0, TIME_PERIODIC | TIME_CALLBACK_EVENT_SET);
    Layer::Advance(99);
    EXPECT_EQ(frames.size(), 0u);
    Layer::Advance(1);
    EXPECT_EQ(frames, std::vector<int64_t> { 100 });
    Layer::Advance(59'900);
    EXPECT_EQ(frames.size(), 600u);
    EXPECT_EQ(frames.back(), 60'000);
    GetLocalTime(&after);
    EXPECT_EQ((after.wMinute + 60 - before.wMinute) % 60, 1);
    EXPECT_EQ(after.wMilliseconds, before.wMilliseconds);

    EXPECT_EQ(timeKillEvent(timer), MMRESULT { TIMERR_NOERROR });
    EXPECT_EQ(timeKillEvent(timer), MMRESULT { TIMERR_NOCANDO });
    Layer::Advance(1000);
    EXPECT_EQ(frames.size(), 600u);
    SetEvent(stop);
    EXPECT_EQ(WaitForSingleObject(thread, INFINITE), WAIT_OBJECT_0);
}

TEST(StoppedClock, GoesOnWhenTheTestItselfWaits)
{
    Layer::StopClock();
    int64_t start = ProcessClockMs();
    HANDLE done = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    Start([&] {
        Sleep(3000);
        SetEvent(done);
    });
    EXPECT_EQ(WaitForSingleObject(done, 2000), WAIT_TIMEOUT);
    EXPECT_EQ(ProcessClockMs() - start, 2000);
    EXPECT_EQ(WaitForSingleObject(done, 2000), WAIT_OBJECT_0);
    EXPECT_EQ(ProcessClockMs() - start, 3000);
}

// Threads that are due at the same moment run one after another; the first is who has waited longest.
TEST(StoppedClock, RunsRepeatExactly)
{
    Layer::StopClock();
    std::string order;
    HANDLE threads[3];
    for (int i = 0; i < 3; i++) {
        threads[i] = Start([&order, i] {
            for (int round = 0; round < 200; round++) {
                order += char('a' + i);
                Sleep(10 * (i + 1));
            }
        });
        Layer::WaitUntilIdle();
    }
    Layer::Advance(60);
    EXPECT_EQ(order, "abcabacabaacba");
    Layer::Advance(6000);
    EXPECT_EQ(WaitForMultipleObjects(3, threads, TRUE, 0), WAIT_OBJECT_0);
}

// Whoever waits for a timer's event may have been busy with something else: the timer's turn stays.
TEST(StoppedClock, ATimersEventKeepsItsTurn)
{
    Layer::StopClock();
    std::string order;
    HANDLE events[] = { CreateEventA(nullptr, FALSE, FALSE, nullptr),
        CreateEventA(nullptr, FALSE, FALSE, nullptr), CreateEventA(nullptr, TRUE, FALSE, nullptr) };
    HANDLE worker = Start([&] {
        for (DWORD woken; (woken = WaitForMultipleObjects(3, events, FALSE, INFINITE)) != WAIT_OBJECT_0 + 2;)
            order += char('0' + woken);
    });
    const UINT timer = timeSetEvent(10, 1, Signal(events[0]), 0, TIME_PERIODIC | TIME_CALLBACK_EVENT_SET);
    Layer::WaitUntilIdle();
    HANDLE sleeper = Start([&] {
        for (int round = 0; round < 3; round++) {
            Sleep(10);
            order += 's';
        }
    });
    Layer::Advance(15);
    SetEvent(events[1]);
    Layer::Advance(15);
    EXPECT_EQ(order, "0s10s0s");
    timeKillEvent(timer);
    SetEvent(events[2]);
    HANDLE threads[] = { worker, sleeper };
    EXPECT_EQ(WaitForMultipleObjects(2, threads, TRUE, INFINITE), WAIT_OBJECT_0);
}

// A function that takes 35 ms of a 10 ms timer.
TEST(Timers, LateExpiriesMeltIntoOneAndDontDrift)
{
    Layer::StopClock();
    static int64_t start;
    static std::vector<int64_t> expiries;
    start = ProcessClockMs();
    auto slow = [](UINT, UINT, DWORD_PTR user, DWORD_PTR, DWORD_PTR) {
        expiries.push_back(ProcessClockMs() - start);
        Sleep(DWORD(user));
    };
    UINT timer = timeSetEvent(10, 1, slow, 35, TIME_PERIODIC);
    Layer::Advance(100);
    timeKillEvent(timer);
    EXPECT_EQ(expiries, (std::vector<int64_t> { 10, 50, 90 }));

    expiries.clear();
    timeSetEvent(10, 1, slow, 0, TIME_ONESHOT);
    Layer::Advance(100);
    EXPECT_EQ(expiries, std::vector<int64_t> { 110 });
}

TEST(Timers, TicksMeetNobodyMeltIntoOneSignal)
{
    Layer::StopClock();
    HANDLE tick = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    timeSetEvent(5, 1, Signal(tick), 0, TIME_PERIODIC | TIME_CALLBACK_EVENT_SET);
    Layer::Advance(23);
    EXPECT_EQ(WaitForSingleObject(tick, 0), WAIT_OBJECT_0);
    EXPECT_EQ(WaitForSingleObject(tick, 0), WAIT_TIMEOUT);
    EXPECT_EQ(timeSetEvent(5, 1, Signal(nullptr), 0, TIME_PERIODIC | TIME_CALLBACK_EVENT_SET), 0u);
    EXPECT_EQ(timeSetEvent(0, 1, Signal(tick), 0, TIME_PERIODIC | TIME_CALLBACK_EVENT_SET), 0u);
}

TEST(Timers, WakeOneWhoWaitedBeforeTheyBegan)
{
    HANDLE tick = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    HANDLE waiter = Start([=] { WaitForSingleObject(tick, INFINITE); });
    Layer::WaitUntilIdle();
    const UINT timer = timeSetEvent(5, 1, Signal(tick), 0, TIME_ONESHOT | TIME_CALLBACK_EVENT_SET);
    EXPECT_EQ(WaitForSingleObject(waiter, 10'000), WAIT_OBJECT_0);
    EXPECT_EQ(timeKillEvent(timer), MMRESULT { TIMERR_NOCANDO }) << "it has ended by itself";
}

// On the running clock: ten ticks of 5 ms end 50 ms after the start and never earlier. A busy machine delays
// some of them, but not in every try.
TEST(Timers, KeepRealTime)
{
    int64_t shortest = INT64_MAX;
    for (int tries = 0; tries < 200 && shortest > 55; tries++) {
        HANDLE tick = CreateEventA(nullptr, FALSE, FALSE, nullptr);
        const int64_t start = ProcessClockMs();
        const UINT timer = timeSetEvent(5, 1, Signal(tick), 0, TIME_PERIODIC | TIME_CALLBACK_EVENT_SET);
        for (int i = 0; i < 10; i++)
            ASSERT_EQ(WaitForSingleObject(tick, 10'000), WAIT_OBJECT_0);
        shortest = std::min(shortest, ProcessClockMs() - start);
        timeKillEvent(timer);
        CloseHandle(tick);
    }
    EXPECT_GE(shortest, 50);
    EXPECT_LE(shortest, 55);

    const int64_t start = ProcessClockMs();
    EXPECT_EQ(WaitForSingleObject(CreateEventA(nullptr, TRUE, FALSE, nullptr), 30), WAIT_TIMEOUT);
    EXPECT_GE(ProcessClockMs() - start, 29);
}

TEST(StoppedClock, ThreadsTakeTurnsInTheOrderInWhichTheyWereWoken)
{
    Layer::StopClock();
    std::string order; // no lock: only one of them runs at a time
    std::vector<HANDLE> gates, threads;
    for (char name : std::string("abcd")) {
        HANDLE gate = gates.emplace_back(CreateSemaphoreA(nullptr, 0, 1, std::string(1, name).c_str()));
        threads.push_back(Start([&order, name, gate] {
            for (int round = 0; round < 100; round++) {
                WaitForSingleObject(gate, INFINITE);
                order += name;
            }
        }));
    }
    Layer::WaitUntilIdle();
    threads.push_back(Start([&] {
        for (int round = 0; round < 100; round++, Sleep(5)) {
            for (int gate : { 2, 0, 3, 1 })
                ReleaseSemaphore(gates[gate], 1, nullptr);
            Sleep(0);
            order += '-';
        }
    }));
    WaitForMultipleObjects(5, threads.data(), TRUE, INFINITE);
    for (size_t at = 0; at < 500; at += 5)
        ASSERT_EQ(order.substr(at, 5), "-cadb");
}
