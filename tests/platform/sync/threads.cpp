#include <gtest/gtest.h>

#include <layertest.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <thread>
#include <unistd.h>

#include "platform/sync/queue.h"
#include "start.h"

TEST(Threads, ExitCodesAreKept)
{
    static HANDLE leave = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    static bool unwound;
    struct Unwound {
        ~Unwound() { unwound = true; }
    };
    auto byReturn = [](LPVOID) -> DWORD { return WaitForSingleObject(leave, INFINITE) + 7; };
    auto byExit = [](LPVOID) -> DWORD {
        Unwound object;
        WaitForSingleObject(leave, INFINITE);
        ExitThread(8);
    };
    HANDLE threads[] = {
        CreateThread(nullptr, 20480, byReturn, nullptr, 0, nullptr),
        reinterpret_cast<HANDLE>(_beginthreadex(nullptr, 0, byExit, nullptr, 0, nullptr)),
    };
    DWORD code = 0;
    EXPECT_TRUE(GetExitCodeThread(threads[0], &code));
    EXPECT_EQ(code, STILL_ACTIVE);
    SetEvent(leave);
    EXPECT_EQ(WaitForMultipleObjects(2, threads, TRUE, INFINITE), WAIT_OBJECT_0);
    for (DWORD i : { 0, 1 }) {
        EXPECT_TRUE(GetExitCodeThread(threads[i], &code));
        EXPECT_EQ(code, 7 + i);
    }
    EXPECT_TRUE(unwound);
    EXPECT_FALSE(GetExitCodeThread(leave, &code));
}

// Windows end with their thread, before anybody who waits for it goes on.
TEST(Threads, EndWorkRunsLastRegisteredFirst)
{
    std::string order;
    auto work = [&] {
        Layer::AtThreadEnd([&] { order += 'a'; });
        Layer::AtThreadEnd([&] { order += 'b'; });
    };
    WaitForSingleObject(Start(work), INFINITE);
    WaitForSingleObject(Start([&] {
        work();
        ExitThread(0);
    }),
        INFINITE);
    std::thread(work).join();
    EXPECT_EQ(order, "bababa");
}

TEST(Threads, PrioritiesReachTheSystem)
{
    setpriority(PRIO_PROCESS, 0, 5); // as if the program had been started to stand back
    static int niceness[2];
    HANDLE go = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    HANDLE thread = Start([&] {
        WaitForSingleObject(go, INFINITE);
        niceness[0] = getpriority(PRIO_PROCESS, id_t(syscall(SYS_gettid)));
        EXPECT_TRUE(SetThreadPriority(thread, THREAD_PRIORITY_LOWEST));
        niceness[1] = getpriority(PRIO_PROCESS, id_t(syscall(SYS_gettid)));
    });
    EXPECT_TRUE(SetThreadPriority(thread, THREAD_PRIORITY_BELOW_NORMAL));
    EXPECT_FALSE(SetThreadPriority(thread, 14));
    SetEvent(go);
    WaitForSingleObject(thread, INFINITE);
    constexpr int highest = 19; // where tests that were started with "nice" may stand already
    const int own = getpriority(PRIO_PROCESS, 0);
    EXPECT_GE(niceness[0], std::min(own + 1, highest));
    EXPECT_GE(niceness[1], std::min(niceness[0] + 1, highest));
}
