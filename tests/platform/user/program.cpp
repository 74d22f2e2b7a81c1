// A whole program in small: a host window, a splash that shows it, and the simulation's window inside the
// host, each on a thread of its own.
#include <atomic>

#include "tests/platform/sync/start.h"
#include "tests/platform/user/stage.h"

using namespace Layer;

class Program : public testing::Test {
protected:
    void SetUp() override
    {
        StopClock();
        AnswerBoxes(0);
        threads[0] = Start([&] { RunHost(); });
    }

    void TearDown() override { EXPECT_EQ(WaitForMultipleObjects(3, threads, TRUE, 10'000), WAIT_OBJECT_0); }

    // Starts the others, then goes on until one of them or the user says stop.
    void RunHost()
    {
        HANDLE exit = CreateEventA(nullptr, FALSE, FALSE, nullptr);
        host = Open(WS_POPUP | WS_CLIPCHILDREN, { 100, 100, 400, 300 }, nullptr,
            [&, exit](HWND window, UINT message, WPARAM wParam, LPARAM lParam) -> std::optional<LRESULT> {
                switch (message) {
                case WM_CLOSE:
                    if (MessageBoxA(window, "Exit?", "Warning", MB_YESNO) == IDYES)
                        SetEvent(exit);
                    return 0;
                case WM_KEYDOWN:
                    return SendMessageA(simulation, message, wParam, lParam);
                case WM_PARENTNOTIFY:
                    if (LOWORD(wParam) == WM_DESTROY && reinterpret_cast<HWND>(lParam) == simulation)
                        SetEvent(exit);
                    return 0;
                case WM_DESTROY:
                    PostQuitMessage(0);
                    return 0;
                }
                return {};
            });
        threads[1] = Start([&] { RunSplash(); });
        threads[2] = Start([&] { RunSimulation(); });
        for (;;) {
            if (MsgWaitForMultipleObjects(1, &exit, FALSE, 10, QS_ALLINPUT) == WAIT_OBJECT_0)
                isStopping = true;
            if (isStopping && !isSimulationRunning)
                PostMessageA(host, WM_DESTROY, 0, 0); // only a message: it ends the loop
            MSG message;
            while (PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE)) {
                if (message.message == WM_QUIT)
                    return;
                TranslateMessage(&message);
                DispatchMessageA(&message);
            }
        }
    }

    void RunSplash()
    {
        HWND splash = Open(
            WS_POPUP | WS_VISIBLE, { 200, 200, 100, 100 }, nullptr,
            [&](HWND window, UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
                if (message == WM_TIMER) {
                    ShowWindow(host, SW_SHOW);
                    SetFocus(host);
                    DestroyWindow(window);
                    PostQuitMessage(0);
                }
                return {};
            },
            blue);
        SetTimer(splash, 1, 500, nullptr);
        HandleAll();
    }

    void RunSimulation()
    {
        isSimulationRunning = true;
        simulation = Open(WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN, { 0, 0, 400, 300 }, host,
            [&](HWND window, UINT message, WPARAM wParam, LPARAM) -> std::optional<LRESULT> {
                if (message == WM_KEYDOWN)
                    key = int(wParam);
                if (message == WM_LBUTTONDOWN)
                    clicks++;
                if (message == WM_TIMER && isStopping)
                    DestroyWindow(window);
                else if (message == WM_TIMER)
                    DrawFrame(window);
                if (message == WM_DESTROY)
                    PostQuitMessage(0);
                return {};
            });
        SetTimer(simulation, 1, 100, nullptr);
        HandleAll();
        isSimulationRunning = false;
    }

    // A bar that grows by a pixel each frame, drawn outside WM_PAINT.
    void DrawFrame(HWND window)
    {
        const RECT bar = { 0, 0, ++frames, 10 };
        HDC dc = GetDC(window);
        HBRUSH brush = CreateSolidBrush(red);
        FillRect(dc, &bar, brush);
        DeleteObject(brush);
        ReleaseDC(window, dc);
    }

    static void HandleAll()
    {
        MSG message;
        while (GetMessageA(&message, nullptr, 0, 0)) {
            TranslateMessage(&message);
            DispatchMessageA(&message);
        }
    }

    std::atomic<HWND> host = nullptr, simulation = nullptr;
    std::atomic<bool> isStopping = false, isSimulationRunning = false;
    std::atomic<int> key = 0, clicks = 0, frames = 0;
    HANDLE threads[3] = {};
};

TEST_F(Program, LivesOnThreeThreads)
{
    WaitUntilIdle();
    EXPECT_EQ(PixelAt(250, 250), blue);
    EXPECT_FALSE(IsWindowVisible(simulation));
    Advance(500);
    EXPECT_TRUE(IsWindowVisible(simulation));
    EXPECT_EQ(GetActiveWindow(), host);
    EXPECT_EQ(PixelAt(250, 250), white) << "the splash has gone and the simulation shows";

    Advance(1000);
    EXPECT_EQ(frames, 15);
    EXPECT_EQ(PixelAt(114, 105), red);
    EXPECT_EQ(PixelAt(115, 105), white);
    Click(300, 300);
    EXPECT_EQ(clicks, 1);
    TypeKey(VK_F7);
    EXPECT_EQ(key, VK_F7) << "the host hands its keys on";

    // The question keeps only the host's thread busy.
    PostMessageA(host, WM_CLOSE, 0, 0);
    Advance(1000);
    EXPECT_EQ(frames, 25);
    Click(300, 350);
    EXPECT_EQ(clicks, 1) << "the host waits for its box, and so does all in it";
    TypeKey(VK_RETURN);
    Advance(200);
    EXPECT_FALSE(isSimulationRunning);
    EXPECT_FALSE(IsWindow(simulation));
}

TEST_F(Program, EndsWhenTheSimulationDoes)
{
    Advance(600);
    EXPECT_TRUE(IsWindow(simulation));
    PostMessageA(simulation, WM_CLOSE, 0, 0);
    Advance(100);
    EXPECT_TRUE(isStopping) << "the host hears of it and stops too";
}
