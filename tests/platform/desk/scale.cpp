// The program's desktop shown larger or smaller on a real one.
#include <gtest/gtest.h>

#include <seenwhole.h>

#include "tests/platform/desk/xserver.h"
#include "tests/platform/user/stage.h"

// On a screen of 1280 x 1024. All but the main window keep their place and stay within reach.
TEST(Scale, GrowsWithTheMainWindow)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    setenv("LAYER_SCALE", "1.25", 1);
    HWND main
        = Open(WS_POPUP | WS_CLIPCHILDREN | WS_VISIBLE, { 0, 0, 800, 600 }, nullptr, {}, red, CS_SEENWHOLE);
    int presses = 0;
    auto countPresses = [&](HWND, UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
        presses += message == WM_LBUTTONDOWN;
        return {};
    };
    HWND child = Open(WS_CHILD | WS_VISIBLE, { 300, 300, 100, 100 }, main, countPresses, green);
    HWND other = Open(WS_POPUP | WS_VISIBLE, { 900, 700, 100, 100 }, nullptr, {}, blue);
    auto showsAt = [&](COLORREF color, RECT area) { // to its last pixels, but for those that are mixed
        return server.PixelAt(area.left + 2, area.top + 2) == color
            && server.PixelAt(area.right - 3, area.bottom - 3) == color;
    };
    auto frameOf = [](HWND window) {
        RECT frame;
        GetWindowRect(window, &frame);
        return frame;
    };
    auto isUsual = [&] {
        return showsAt(red, { 0, 0, 1000, 750 }) && showsAt(green, { 375, 375, 500, 500 });
    };
    EXPECT_TRUE(Becomes([&] { return isUsual() && showsAt(blue, { 1125, 875, 1250, 1000 }); }));
    EXPECT_EQ(server.PixelAt(1010, 10), 0u);

    for (int round = 1; round <= 2; round++) {
        ShowWindow(main, SW_MAXIMIZE);
        const RECT frame = frameOf(main), reached = { 700, 540, 800, 640 };
        EXPECT_EQ(frame.right - frame.left, 800);
        EXPECT_TRUE(Becomes([&] {
            const RECT place = frameOf(other);
            return EqualRect(&place, &reached);
        }));
        Layer::WaitUntilShown();
        EXPECT_TRUE(showsAt(red, { 0, 32, 1280, 992 })) << "it lies above the other one";
        EXPECT_TRUE(showsAt(green, { 480, 512, 640, 672 }));
        BringWindowToTop(other);
        EXPECT_TRUE(Becomes([&] { return showsAt(blue, { 1120, 864, 1280, 1024 }); }));
        Do({ "mousemove", "482", "514", "click", "1" });
        Do({ "mousemove", "637", "669", "click", "1" });
        EXPECT_TRUE(Becomes([&] { return presses == 2 * round; }));

        const RECT whereChildIs = frameOf(child);
        SetForegroundWindow(main);
        ClipCursor(&whereChildIs); // brings the mouse to its middle
        EXPECT_TRUE(Becomes([&] {
            POINT mouse {};
            GetCursorPos(&mouse);
            return mouse.x == whereChildIs.left + 50 && mouse.y == whereChildIs.top + 50;
        }));
        ClipCursor(nullptr);

        // A part that is drawn anew leaves no seams: all of it looks the same.
        Do({ "mousemove", "5", "5" });
        HDC dc = GetDC(child);
        for (int i = 0; i < 20; i++) {
            const RECT part = { 10 + i, 3 * i, 13 + i, 3 * i + 2 };
            HBRUSH brush = CreateSolidBrush(i % 2 ? white : red);
            FillRect(dc, &part, brush);
            DeleteObject(brush);
            Layer::WaitUntilShown();
        }
        auto picture = [&] {
            std::vector<COLORREF> pixels;
            for (int y = 500; y < 690; y++) {
                for (int x = 470; x < 650; x++)
                    pixels.push_back(server.PixelAt(x, y));
            }
            return pixels;
        };
        const std::vector<COLORREF> inParts = picture();
        HDC all = GetDC(main);
        BitBlt(all, 0, 0, 800, 600, all, 0, 0, SRCCOPY);
        ReleaseDC(main, all);
        ReleaseDC(child, dc);
        Layer::WaitUntilShown();
        EXPECT_EQ(picture(), inParts);

        ShowWindow(main, SW_RESTORE);
        EXPECT_TRUE(Becomes(isUsual));
        EXPECT_EQ(frameOf(main).right, 800);
    }
}

TEST(Scale, ShapedWindowsKeepTheirPlaceAtTheEdge)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    setenv("LAYER_SCALE", "1", 1);
    const HWND main = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 800, 600 }, nullptr, {}, red, CS_SEENWHOLE);
    const HWND round = Open(WS_POPUP, { 0, 200, 100, 100 }, nullptr, {}, blue);
    SetWindowRgn(round, CreateEllipticRgn(0, 0, 100, 100), FALSE);
    ShowWindow(round, SW_SHOW);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 250) == blue; }));
    for (const int state : { SW_MAXIMIZE, SW_RESTORE }) {
        ShowWindow(main, state);
        BringWindowToTop(round);
        EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 250) == blue; })) << state;
        RECT frame {};
        GetWindowRect(round, &frame);
        EXPECT_EQ(frame.left, 0) << state;
    }
    for (const int left : { 0, 300 }) {
        SetWindowPos(round, nullptr, left, 200, 120 + left / 10, 120, SWP_NOZORDER);
        Layer::WaitUntilShown();
        EXPECT_TRUE(Becomes([&] { return server.PixelAt(left + 50, 250) == blue; })) << left;
    }
    SetWindowPos(round, nullptr, 0, 0, 140, 140, SWP_NOMOVE | SWP_NOZORDER);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(350, 250) == blue; }));
}

// Its left border lies on the monitor beside it.
TEST(Scale, AWindowThatFillsTheMainMonitorStaysThere)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    waitpid(StartProgram({ "sh", "-c",
                "xrandr --setmonitor '*main' 780/200x1024/256+500+0 screen"
                " --setmonitor left 500/160x1024/256+0+0 none" }),
        nullptr, 0);
    const HWND main
        = Open(WS_OVERLAPPEDWINDOW | WS_VISIBLE, { 0, 0, 1288, 987 }, nullptr, {}, red, CS_SEENWHOLE);
    RECT frame = {};
    GetWindowRect(main, &frame);
    EXPECT_EQ(frame.right - frame.left, 1288);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(510, 300) == red && server.PixelAt(1270, 300) == red; }));
    EXPECT_EQ(server.PixelAt(490, 300), 0u);
}

// Its place is given in the machine's pixels: until it is there, the program has no others.
TEST(Scale, TheMainWindowOpensOnTheMonitorOfItsPlaceAndFitsThat)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    setenv("LAYER_SCALE", "2", 1);
    waitpid(StartProgram({ "sh", "-c",
                "xrandr --setmonitor '*small' 300/80x1024/256+0+0 screen"
                " --setmonitor large 980/240x1024/256+300+0 none" }),
        nullptr, 0);
    const HWND guest = Open(WS_POPUP | WS_VISIBLE, { 10, 10, 110, 110 }, nullptr, {}, blue);
    EXPECT_EQ(GetSystemMetrics(SM_CXSCREEN), 300);
    EXPECT_EQ(SeenWholeScreen().cx, 150);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(118, 118) == blue; }));
    EXPECT_EQ(server.PixelAt(122, 122), 0u);
    DestroyWindow(guest);

    Open(WS_POPUP | WS_VISIBLE, { 320, 20, 400, 300 }, nullptr, {}, red, CS_SEENWHOLE);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(323, 23) == red && server.PixelAt(1116, 616) == red; }));
    EXPECT_EQ(server.PixelAt(316, 23), 0u);
    EXPECT_EQ(server.PixelAt(1124, 616), 0u);
}
