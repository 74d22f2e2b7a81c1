#include <gtest/gtest.h>

#include <atomic>
#include <layertest.h>
#include <mmsystem.h>
#include <string>

#include "start.h"

TEST(Waits, InvalidHandlesFailAtOnce)
{
    HANDLE closed = CreateEventA(nullptr, TRUE, TRUE, nullptr);
    HANDLE mutex = CreateMutexA(nullptr, FALSE, nullptr);
    EXPECT_TRUE(CloseHandle(closed));
    for (HANDLE handle : { HANDLE { nullptr }, INVALID_HANDLE_VALUE, closed }) {
        SetLastError(0);
        EXPECT_EQ(WaitForSingleObject(handle, INFINITE), WAIT_FAILED);
        EXPECT_EQ(GetLastError(), ERROR_INVALID_HANDLE);
        EXPECT_FALSE(CloseHandle(handle));
    }
    HANDLE both[] = { mutex, closed };
    EXPECT_EQ(WaitForMultipleObjects(2, both, FALSE, INFINITE), WAIT_FAILED);
    EXPECT_FALSE(SetEvent(mutex)); // another kind
    EXPECT_EQ(GetLastError(), ERROR_INVALID_HANDLE);
}

static BOOL PulseByTimer(HANDLE event)
{
    timeSetEvent(1, 1, reinterpret_cast<LPTIMECALLBACK>(event), 0, TIME_CALLBACK_EVENT_PULSE);
    Layer::Advance(1);
    return TRUE;
}

TEST(Waits, AnEventReleasesOneWaiterOrAll)
{
    Layer::StopClock();
    struct {
        BOOL manualReset;
        BOOL (*release)(HANDLE);
        int released;
        DWORD leftSet;
    } cases[] = {
        { FALSE, SetEvent, 1, WAIT_TIMEOUT },
        { TRUE, SetEvent, 3, WAIT_OBJECT_0 },
        { FALSE, PulseByTimer, 1, WAIT_TIMEOUT },
        { TRUE, PulseByTimer, 3, WAIT_TIMEOUT },
    };
    for (const auto& one : cases) {
        HANDLE event = CreateEventA(nullptr, one.manualReset, FALSE, nullptr);
        std::atomic<int> released = 0;
        HANDLE threads[3];
        for (HANDLE& thread : threads)
            thread = Start([&] {
                WaitForSingleObject(event, INFINITE);
                released++;
            });
        Layer::WaitUntilIdle();
        one.release(event);
        Layer::WaitUntilIdle();
        EXPECT_EQ(released, one.released);
        EXPECT_EQ(WaitForSingleObject(event, 0), one.leftSet);
        while (WaitForMultipleObjects(3, threads, TRUE, 0) == WAIT_TIMEOUT)
            SetEvent(event);
    }
}

TEST(Waits, AllAreTakenOrNone)
{
    Layer::StopClock();
    HANDLE objects[]
        = { CreateEventA(nullptr, FALSE, TRUE, nullptr), CreateSemaphoreA(nullptr, 0, 2, nullptr) };
    EXPECT_EQ(WaitForMultipleObjects(2, objects, TRUE, 100), WAIT_TIMEOUT);
    EXPECT_EQ(WaitForSingleObject(objects[0], 0), WAIT_OBJECT_0) << "the event was taken by the failed wait";

    HANDLE waiter
        = Start([&] { EXPECT_EQ(WaitForMultipleObjects(2, objects, TRUE, INFINITE), WAIT_OBJECT_0); });
    Layer::WaitUntilIdle();
    ReleaseSemaphore(objects[1], 1, nullptr);
    EXPECT_EQ(WaitForSingleObject(waiter, 100), WAIT_TIMEOUT);
    SetEvent(objects[0]);
    EXPECT_EQ(WaitForSingleObject(waiter, 100), WAIT_OBJECT_0);
    EXPECT_EQ(WaitForMultipleObjects(2, objects, FALSE, 0), WAIT_TIMEOUT);
}

TEST(Waits, ASemaphoreRefusesMoreThanItsMaximum)
{
    HANDLE semaphore = CreateSemaphoreA(nullptr, 1, 3, nullptr);
    LONG previous = -1;
    EXPECT_FALSE(ReleaseSemaphore(semaphore, 3, &previous));
    EXPECT_EQ(previous, -1);
    EXPECT_TRUE(ReleaseSemaphore(semaphore, 2, &previous));
    EXPECT_EQ(previous, 1);
    EXPECT_FALSE(ReleaseSemaphore(semaphore, 0x7FFFFFFF, nullptr));
    for (DWORD expected : { WAIT_OBJECT_0, WAIT_OBJECT_0, WAIT_OBJECT_0, WAIT_TIMEOUT })
        EXPECT_EQ(WaitForSingleObject(semaphore, 0), expected);
    EXPECT_EQ(CreateSemaphoreA(nullptr, 4, 3, nullptr), nullptr);
}

TEST(Waits, AMutexBelongsToItsThreadAndGoesRound)
{
    HANDLE mutex = CreateMutexA(nullptr, TRUE, nullptr);
    EXPECT_EQ(WaitForSingleObject(mutex, 0), WAIT_OBJECT_0); // again
    std::string order;
    auto take = [&](char name) {
        return Start([&, name] {
            EXPECT_FALSE(ReleaseMutex(mutex));
            EXPECT_EQ(GetLastError(), ERROR_NOT_OWNER);
            for (int i = 0; i < 3; i++) {
                WaitForSingleObject(mutex, INFINITE);
                order += name;
                ReleaseMutex(mutex);
            }
        });
    };
    HANDLE threads[] = { take('a'), take('b') };
    Layer::WaitUntilIdle();
    EXPECT_TRUE(ReleaseMutex(mutex));
    Layer::WaitUntilIdle();
    EXPECT_EQ(order, "") << "released once, taken twice";
    EXPECT_TRUE(ReleaseMutex(mutex));
    EXPECT_EQ(WaitForMultipleObjects(2, threads, TRUE, INFINITE), WAIT_OBJECT_0);
    EXPECT_EQ(order.size(), 6u);

    HANDLE leaver = Start([&] { WaitForSingleObject(mutex, INFINITE); });
    WaitForSingleObject(leaver, INFINITE);
    EXPECT_EQ(WaitForSingleObject(mutex, INFINITE), WAIT_ABANDONED);
    EXPECT_TRUE(ReleaseMutex(mutex));
    EXPECT_EQ(WaitForSingleObject(mutex, INFINITE), WAIT_OBJECT_0);
}
