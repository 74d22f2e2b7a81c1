#include "tools/bench/bench.h"

#include <cstdio>
#include <cstdlib>
#include <layertest.h>
#include <windows.h>

static Bench::Area desktop("Desktop", [] {
    if (!getenv("DISPLAY") && !getenv("WAYLAND_DISPLAY"))
        return (void)puts("  none here: start with xvfb-run to measure one");
    WNDCLASSA windowClass = {};
    windowClass.lpfnWndProc = DefWindowProcA;
    windowClass.lpszClassName = "Bench";
    RegisterClassA(&windowClass);
    HWND window = CreateWindowExA(
        0, "Bench", "", WS_POPUP | WS_VISIBLE, 0, 0, 1280, 1024, nullptr, nullptr, nullptr, nullptr);
    HDC dc = GetDC(window);
    auto show = [&](int width, int height) {
        PatBlt(dc, 0, 0, width, height, DSTINVERT);
        Layer::WaitUntilShown();
    };
    Bench::Measure("full window drawn and shown", [&] { show(1280, 1024); });
    Bench::Measure("200 x 150 of it", [&] { show(200, 150); });
    ReleaseDC(window, dc);
    DestroyWindow(window);
});
