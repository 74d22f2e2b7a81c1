// What loops see, and in which order.
#include <atomic>

#include "tests/platform/sync/start.h"
#include "tests/platform/user/stage.h"

static std::vector<UINT> TakeAll()
{
    std::vector<UINT> taken;
    MSG message;
    while (PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE))
        taken.push_back(message.message);
    return taken;
}

TEST(Messages, QuitComesAfterAllThatWasPosted)
{
    PostQuitMessage(7);
    PostThreadMessageA(GetCurrentThreadId(), WM_USER, 0, 0);
    MSG message;
    EXPECT_TRUE(GetMessageA(&message, nullptr, 0, 0));
    EXPECT_EQ(message.message, UINT(WM_USER));
    EXPECT_TRUE(PeekMessageA(&message, nullptr, 0, 0, PM_NOREMOVE)) << "looking leaves it there";
    EXPECT_FALSE(GetMessageA(&message, nullptr, 0, 0));
    EXPECT_EQ(message.wParam, 7u);
    EXPECT_TRUE(TakeAll().empty());
}

TEST(Messages, APostedDestroyIsOnlyAMessage)
{
    HWND window = Open(WS_POPUP, {});
    PostMessageA(window, WM_DESTROY, 0, 0);
    Layer::WaitUntilIdle();
    EXPECT_TRUE(IsWindow(window));
}

TEST(Messages, OfAWindowThatEndedAreDropped)
{
    HWND window = Open(WS_POPUP, {});
    PostMessageA(window, WM_USER, 0, 0);
    PostMessageA(nullptr, WM_USER + 1, 0, 0);
    DestroyWindow(window);
    EXPECT_EQ(TakeAll(), std::vector<UINT> { WM_USER + 1 });
}

TEST(Messages, NobodyWaitsForAWindowThatHasEnded)
{
    Layer::StopClock();
    const std::function<void(HWND)> questions[] = {
        [](HWND window) { SendMessageA(window, WM_USER, 0, 0); },
        [](HWND window) { UpdateWindow(window); },
    };
    for (const auto& ask : questions) {
        HWND window = Open(WS_POPUP, {});
        HANDLE asker = Start([&] { ask(window); });
        EXPECT_EQ(WaitForSingleObject(asker, 10), DWORD(WAIT_TIMEOUT)) << "the window may still answer";
        DestroyWindow(window);
        EXPECT_EQ(WaitForSingleObject(asker, 5000), WAIT_OBJECT_0);
    }
}

TEST(Messages, AreFoundByWindowAndNumber)
{
    HWND outer = Open(WS_POPUP, {}), inner = Open(WS_CHILD, {}, outer), other = Open(WS_POPUP, {});
    PostMessageA(other, 123450, 1, 0);
    PostMessageA(inner, 123450, 2, 0);
    MSG message;
    EXPECT_FALSE(PeekMessageA(&message, nullptr, WM_USER, WM_USER, PM_REMOVE));
    EXPECT_TRUE(PeekMessageA(&message, outer, 0, 0, PM_REMOVE));
    EXPECT_EQ(message.wParam, 2u);
    EXPECT_TRUE(PeekMessageA(&message, nullptr, 123450, 123450, PM_REMOVE));
    EXPECT_EQ(message.hwnd, other);

    HWND shown[]
        = { Open(WS_POPUP | WS_VISIBLE, { 0, 0, 9, 9 }), Open(WS_POPUP | WS_VISIBLE, { 0, 0, 9, 9 }) };
    for (HWND window : shown) { // both wait for being painted
        EXPECT_TRUE(PeekMessageA(&message, window, WM_PAINT, WM_PAINT, PM_NOREMOVE));
        EXPECT_EQ(message.hwnd, window);
    }
}

TEST(Timers, MeltLateTurnsIntoOneAndKeepTheirPace)
{
    Layer::StopClock();
    std::vector<DWORD> turns;
    const DWORD start = GetTickCount();
    HWND window = Open(WS_POPUP, {}, nullptr, [&](HWND, UINT message, WPARAM id, LPARAM) {
        if (message == WM_TIMER && id == 101)
            turns.push_back(GetTickCount() - start);
        return std::optional<LRESULT>();
    });
    SetTimer(window, 101, 100, nullptr);
    Layer::Advance(250);
    EXPECT_EQ(turns, (std::vector<DWORD> { 100, 200 }));
    // A thread that doesn't look for long sees one turn.
    HANDLE other = Start([] { Layer::Advance(500); });
    WaitForSingleObject(other, INFINITE);
    Layer::WaitUntilIdle();
    EXPECT_EQ(turns.size(), 3u);
    Layer::Advance(60);
    EXPECT_EQ(turns.back(), 800u);
    KillTimer(window, 101);
    Layer::Advance(300);
    EXPECT_EQ(turns.size(), 4u);
}

// Three threads send to one another in a ring, each send three deep.
TEST(Messages, CrossingSendsDoNotLockUp)
{
    constexpr int rounds = 200;
    HWND windows[3] = {};
    std::atomic<int> ready = 0, wrong = 0, finished = 0;
    auto run = [&](int self) {
        HWND& next = windows[(self + 1) % 3];
        windows[self] = Open(WS_POPUP, {}, nullptr, [&](HWND, UINT message, WPARAM depth, LPARAM value) {
            if (message != WM_USER)
                return std::optional<LRESULT>();
            return std::optional<LRESULT>(depth ? SendMessageA(next, WM_USER, depth - 1, value) + 1 : value);
        });
        ready++;
        MSG message;
        auto pump = [&] {
            while (PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE))
                DispatchMessageA(&message);
        };
        while (ready < 3)
            pump();
        for (int i = 0; i < rounds; i++)
            wrong += SendMessageA(next, WM_USER, 3, i) != i + 3;
        finished++;
        while (finished < 3)
            pump();
    };
    HANDLE threads[] = { Start([&] { run(0); }), Start([&] { run(1); }), Start([&] { run(2); }) };
    EXPECT_EQ(WaitForMultipleObjects(3, threads, TRUE, 60'000), WAIT_OBJECT_0);
    EXPECT_EQ(wrong, 0);
}

static std::string hooked;
static HHOOK hookToLeave;

TEST(Hooks, SeeMessagesLatestFirstAndMayLeaveWhileTheyRun)
{
    const DWORD self = GetCurrentThreadId();
    HWND window = Open(WS_POPUP, {});
    auto below = [](int code, WPARAM wParam, LPARAM lParam) {
        hooked += "below ";
        return CallNextHookEx(nullptr, code, wParam, lParam);
    };
    auto above = [](int code, WPARAM wParam, LPARAM lParam) {
        hooked += "above ";
        UnhookWindowsHookEx(hookToLeave);
        return CallNextHookEx(hookToLeave, code, wParam, lParam);
    };
    SetWindowsHookExA(WH_CALLWNDPROC, below, nullptr, self);
    hookToLeave = SetWindowsHookExA(WH_CALLWNDPROC, above, nullptr, self);
    SendMessageA(window, WM_USER, 0, 0);
    SendMessageA(window, WM_USER, 0, 0);
    EXPECT_EQ(hooked, "above below below ");
}

TEST(Hooks, MayChangeWhereAWindowBeginsOrForbidIt)
{
    static int seen;
    auto hook = SetWindowsHookExA(
        WH_CBT,
        [](int code, WPARAM, LPARAM lParam) -> LRESULT {
            if (code != HCBT_CREATEWND)
                return 0;
            reinterpret_cast<CBT_CREATEWNDA*>(lParam)->lpcs->x = 20;
            return ++seen == 2;
        },
        nullptr, GetCurrentThreadId());
    HWND window = Open(WS_POPUP, { 1, 2, 3, 4 });
    RECT frame = {};
    GetWindowRect(window, &frame);
    EXPECT_EQ(frame.left, 20);
    EXPECT_EQ(frame.top, 2);
    EXPECT_EQ(Open(WS_POPUP, {}), nullptr);
    UnhookWindowsHookEx(hook);
    EXPECT_NE(Open(WS_POPUP, {}), nullptr);
}

TEST(Hooks, MayKeepInputToThemselves)
{
    static int keys, presses;
    HWND window
        = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 50, 50 }, nullptr, [&](HWND, UINT message, WPARAM, LPARAM) {
              keys += message == WM_KEYDOWN;
              presses += message == WM_LBUTTONDOWN;
              return std::optional<LRESULT>();
          });
    const HOOKPROC eat
        = [](int, WPARAM what, LPARAM) -> LRESULT { return what == 'X' || what == WM_LBUTTONDOWN; };
    SetWindowsHookExA(WH_KEYBOARD, eat, nullptr, GetCurrentThreadId());
    HHOOK mouse = SetWindowsHookExA(WH_MOUSE, eat, nullptr, GetCurrentThreadId());
    Layer::TypeKey('X');
    Layer::TypeKey('Y');
    Layer::Click(5, 5);
    EXPECT_EQ(keys, 1);
    EXPECT_EQ(presses, 0);
    UnhookWindowsHookEx(mouse);
    Layer::Click(5, 5);
    EXPECT_EQ(presses, 1);
    EXPECT_TRUE(IsWindow(window));
}
