#include <windows.h>

#include "tests/platform/otherprocess.h"

class Names : public WithOther {
protected:
    void SetUp() override
    {
        if (!isOther)
            setenv("LAYER_NAMES", ("test " + std::to_string(getpid())).c_str(), 1);
    }
};

static const char* const mutexName = "C:\\Program Files\\kest.dll ($1)";

TEST_F(Names, AMutexIsFreeWhenItsOwnerIsKilled)
{
    HANDLE up = CreateEventA(nullptr, FALSE, FALSE, "up");
    if (isOther) {
        EXPECT_NE(CreateMutexA(nullptr, TRUE, mutexName), nullptr);
        SetEvent(up);
        return Sleep(60'000);
    }
    StartOther();
    ASSERT_EQ(WaitForSingleObject(up, 10'000), WAIT_OBJECT_0);
    HANDLE mutex = CreateMutexA(nullptr, FALSE, mutexName);
    EXPECT_EQ(GetLastError(), ERROR_ALREADY_EXISTS);
    EXPECT_EQ(WaitForSingleObject(mutex, 50), WAIT_TIMEOUT);
    KillOther();
    EXPECT_EQ(WaitForSingleObject(mutex, 10'000), WAIT_ABANDONED);
    EXPECT_TRUE(ReleaseMutex(mutex));
    EXPECT_TRUE(CloseHandle(mutex));

    mutex = CreateMutexA(nullptr, FALSE, mutexName);
    EXPECT_EQ(GetLastError(), NO_ERROR) << "the name outlived everybody who held it";
    CloseHandle(mutex);
}

// A wait for several names sleeps until one of them changes, in this process or the other.
TEST_F(Names, ProcessesAnswerEachOther)
{
    constexpr int rounds = 500;
    HANDLE ask = CreateSemaphoreA(nullptr, 0, 10, "ask $");
    HANDLE objects[]
        = { CreateEventA(nullptr, FALSE, FALSE, "never"), CreateEventA(nullptr, FALSE, FALSE, "answer") };
    if (isOther) {
        while (WaitForSingleObject(ask, 10'000) == WAIT_OBJECT_0)
            SetEvent(objects[1]);
        return;
    }
    StartOther();
    for (int i = 0; i < rounds; i++) {
        EXPECT_TRUE(ReleaseSemaphore(ask, 1, nullptr));
        ASSERT_EQ(WaitForMultipleObjects(2, objects, FALSE, 10'000), WAIT_OBJECT_0 + 1);
    }
}
