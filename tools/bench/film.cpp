// The VOR lesson's film in an MCI window, at its own size and in real time.
#include "tools/bench/bench.h"

#include <ctime>
#include <vfw.h>
#include <windows.h>

static Bench::Area film("Film", [] {
    constexpr int frames = 50, frameTime = 40;
    const HWND window = MCIWndCreateA(nullptr, nullptr, WS_POPUP | WS_VISIBLE | MCIWNDF_NOPLAYBAR, nullptr);
    MoveWindow(window, 0, 0, 640, 480, FALSE);
    Bench::Measure("opening 14 seconds of AVI", [&] {
        SendMessageA(window, MCIWNDM_OPEN, 0, LPARAM(PROGRAM_FOLDER "/data/lessons/vor/approach.avi"));
    });
    const clock_t before = clock();
    SendMessageA(window, MCI_PLAY, 0, 0);
    Sleep(frames * frameTime);
    Bench::Report("a frame of 640 x 480, on the film's own thread",
        1000.0 * (clock() - before) / CLOCKS_PER_SEC / frames, "ms");
    DestroyWindow(window);
});
