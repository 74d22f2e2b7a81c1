#include "platform/sync/queue.h"

#include <gtest/gtest.h>

#include <layertest.h>
#include <vector>
#include <waitedfor.h>

#include "start.h"

static bool Any(const MSG&) { return true; }

TEST(Queues, MessagesWaitForTheirThread)
{
    HANDLE go = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    std::vector<UINT> taken;
    DWORD id = 0;
    HANDLE thread = Start(
        [&] {
            WaitForSingleObject(go, INFINITE);
            MSG message;
            EXPECT_TRUE(Layer::TakePosted(
                &message, [](const MSG& one) { return one.message == 123450; }, true));
            taken.push_back(message.message);
            EXPECT_TRUE(Layer::TakePosted(&message, Any, false)); // stays
            while (Layer::TakePosted(&message, Any, true))
                taken.push_back(message.message);
        },
        &id);
    for (UINT message : { 0x8001u, 123450u, 0x8002u })
        EXPECT_TRUE(PostThreadMessageA(id, message, 0, 0));
    SetEvent(go);
    WaitForSingleObject(thread, INFINITE);
    EXPECT_EQ(taken, (std::vector<UINT> { 123450, 0x8001, 0x8002 }));
    EXPECT_FALSE(PostThreadMessageA(id, WM_NULL, 0, 0));
    EXPECT_EQ(GetLastError(), ERROR_INVALID_THREAD_ID);
    EXPECT_FALSE(Layer::CallOnThread(id, [] { FAIL(); }));
}

TEST(Queues, OnlyNewInputEndsAWait)
{
    Layer::StopClock();
    HANDLE event = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    DWORD self = GetCurrentThreadId();
    auto wait = [&](DWORD mask) { return MsgWaitForMultipleObjects(1, &event, FALSE, 50, mask); };
    PostThreadMessageA(self, WM_APP, 0, 0);
    EXPECT_EQ(wait(QS_TIMER), WAIT_TIMEOUT);
    EXPECT_EQ(wait(QS_ALLINPUT), WAIT_OBJECT_0 + 1);
    EXPECT_EQ(wait(QS_ALLINPUT), WAIT_OBJECT_0 + 1); // not looked at yet
    MSG message;
    EXPECT_TRUE(Layer::TakePosted(&message, Any, false));
    EXPECT_EQ(wait(QS_ALLINPUT), WAIT_TIMEOUT) << "still in the queue, but seen";
    Layer::WakeForNews(self, QS_PAINT);
    SetEvent(event);
    EXPECT_EQ(wait(QS_ALLINPUT), WAIT_OBJECT_0);
    EXPECT_EQ(wait(QS_PAINT), WAIT_OBJECT_0 + 1);

    Layer::TakePosted(&message, Any, true);
    Layer::SetNextDeadline(ProcessClockMs() + 20);
    int64_t start = ProcessClockMs();
    EXPECT_EQ(wait(QS_ALLINPUT), WAIT_OBJECT_0 + 1);
    EXPECT_EQ(ProcessClockMs() - start, 20);
}

TEST(Queues, CallsAreServedInOrderWhileWaiting)
{
    std::string order;
    DWORD id = 0;
    HANDLE leave = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    HANDLE thread = Start(
        [&] {
            while (MsgWaitForMultipleObjects(1, &leave, FALSE, INFINITE, QS_KEY) != WAIT_OBJECT_0) { }
        },
        &id);
    DWORD ranOn = 0;
    Layer::TellThread(id, [&] { order += 'a'; });
    Layer::TellThread(id, [&] { order += 'b'; });
    EXPECT_TRUE(Layer::CallOnThread(id, [&] {
        order += 'c';
        ranOn = GetCurrentThreadId();
    }));
    EXPECT_EQ(order, "abc");
    EXPECT_EQ(ranOn, id);
    EXPECT_TRUE(Layer::CallOnThread(id, [&] { ExitThread(0); })) << "the caller goes on all the same";
    EXPECT_EQ(WaitForSingleObject(thread, INFINITE), WAIT_OBJECT_0);
}

TEST(Queues, AThreadKnowsWhoWaitsForIt)
{
    HANDLE leave = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    DWORD id = 0;
    const DWORD self = GetCurrentThreadId();
    HANDLE thread = Start(
        [&] {
            while (MsgWaitForMultipleObjects(1, &leave, FALSE, INFINITE, QS_KEY) != WAIT_OBJECT_0) { }
        },
        &id);
    std::vector<BOOL> answers;
    Layer::CallOnThread(id, [&] { answers = { IsWaitedForBy(self), IsWaitedForBy(id) }; });
    Layer::TellThread(id, [&] { answers.push_back(IsWaitedForBy(self)); });
    Layer::CallOnThread(id, [] {});
    EXPECT_EQ(answers, (std::vector<BOOL> { TRUE, FALSE, FALSE }));
    SetEvent(leave);
    WaitForSingleObject(thread, INFINITE);
}

// Whoever waits for an answer serves the others meanwhile: three threads ask in a ring, three deep.
TEST(Queues, CrossingCallsNeverLockUp)
{
    constexpr int rounds = 2000;
    DWORD ids[3];
    HANDLE threads[3], go = CreateEventA(nullptr, TRUE, FALSE, nullptr),
                       leave = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    LONG wrong = 0, finished = 0;
    std::function<int(int, int)> ask = [&](int who, int depth) {
        int answer = 0;
        Layer::CallOnThread(ids[who], [&] { answer = depth ? ask((who + 1) % 3, depth - 1) + 1 : 0; });
        return answer;
    };
    for (int i = 0; i < 3; i++)
        threads[i] = Start(
            [&, i] {
                WaitForSingleObject(go, INFINITE);
                for (int round = 0; round < rounds; round++) {
                    if (ask((i + 1) % 3, 3) != 3)
                        __atomic_fetch_add(&wrong, 1, __ATOMIC_SEQ_CST);
                }
                if (__atomic_add_fetch(&finished, 1, __ATOMIC_SEQ_CST) == 3)
                    SetEvent(leave);
                while (MsgWaitForMultipleObjects(1, &leave, FALSE, INFINITE, QS_ALLINPUT) != WAIT_OBJECT_0) {
                }
            },
            &ids[i]);
    SetEvent(go);
    EXPECT_EQ(WaitForMultipleObjects(3, threads, TRUE, INFINITE), WAIT_OBJECT_0);
    EXPECT_EQ(wrong, 0);
}
