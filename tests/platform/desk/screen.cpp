// The same windows on a real desktop.
#include <gtest/gtest.h>

#include <seenwhole.h>

#include "tests/platform/desk/xserver.h"
#include "tests/platform/sync/start.h"
#include "tests/platform/user/stage.h"

static void Click(HWND window, int x, int y)
{
    POINT point = { x, y };
    ClientToScreen(window, &point);
    Do({ "mousemove", std::to_string(point.x), std::to_string(point.y), "click", "1" });
}

// A window with a button and a text, a round one on a thread of its own, and a third thread that draws into a
// child of the first, twenty times a second.
TEST(Screen, ShowsTheSamePixelsAndTakesRealInput)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    setenv("LC_ALL", "C.UTF-8", 1); // xdotool types accents only then
    int clicks = 0;
    HWND main = Open(
        WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN | WS_VISIBLE, { 100, 100, 400, 300 }, nullptr,
        [&](HWND, UINT message, WPARAM wParam, LPARAM) -> std::optional<LRESULT> {
            clicks += message == WM_COMMAND && wParam == MAKEWPARAM(7, BN_CLICKED);
            return {};
        },
        red);
    auto addControl = [&](const char* kind, int id, int y) {
        return CreateWindowExA(0, kind, "", WS_CHILD | WS_VISIBLE | WS_BORDER, 10, y, 100, 24, main,
            reinterpret_cast<HMENU>(intptr_t(id)), nullptr, nullptr);
    };
    HWND button = addControl("BUTTON", 7, 10), edit = addControl("EDIT", 8, 40);

    HANDLE opened = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    HANDLE leave = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    HANDLE stop = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    HWND round = nullptr;
    HANDLE splash = Start([&] {
        round = Open(WS_POPUP | WS_VISIBLE, { 300, 200, 200, 200 }, nullptr, {}, green);
        SetWindowRgn(round, CreateEllipticRgn(0, 0, 200, 200), TRUE);
        SetEvent(opened);
        HandleMessagesUntil(leave);
    });
    HandleMessagesUntil(opened);
    HWND canvas = Open(WS_CHILD | WS_VISIBLE, { 150, 10, 100, 100 }, main, {}, white);
    HANDLE painter = Start([&] {
        for (int picture = 0; WaitForSingleObject(stop, 50) == WAIT_TIMEOUT; picture++) {
            HDC dc = GetDC(canvas);
            RECT area = { picture % 100, 0, picture % 100 + 1, 100 };
            HBRUSH brush = CreateSolidBrush(RGB(picture, 0, 255));
            FillRect(dc, &area, brush);
            DeleteObject(brush);
            ReleaseDC(canvas, dc);
        }
    });

    EXPECT_TRUE(
        Becomes([&] { return server.PixelAt(120, 300) == red && server.PixelAt(400, 300) == green; }));
    Click(button, 30, 10);
    EXPECT_TRUE(Becomes([&] { return clicks == 1; }));
    Click(edit, 30, 10);
    EXPECT_TRUE(Becomes([&] { return GetFocus() == edit; }));
    Do({ "type", "FL 350" });
    char text[200] = "";
    EXPECT_TRUE(Becomes([&] { return GetWindowTextA(edit, text, sizeof text) == 6; })) << text;
    EXPECT_STREQ(text, "FL 350");
    // For a letter that no key has, one gets it for a moment, which a busy machine may miss.
    EXPECT_TRUE(Becomes([&] {
        Do({ "type", "\xC3\xA9" });
        GetWindowTextA(edit, text, sizeof text);
        return text[6] == '\xE9';
    }));
    SetFocus(main); // a caret blinks

    HWND box = Open(WS_POPUP | WS_CAPTION | WS_VISIBLE, { 50, 50, 200, 100 }, main, {}, blue);
    SetWindowPos(round, HWND_TOP, 120, 70, 0, 0, SWP_NOSIZE);
    Do({ "mousemove", "1200", "1000" }); // its arrow covers pixels
    SetEvent(stop);
    EXPECT_EQ(WaitForSingleObject(painter, 10'000), WAIT_OBJECT_0);
    auto isSame = [&] {
        for (int y = 0; y < 500; y++) {
            for (int x = y % 7; x < 600; x += 7) { // all of them would take the checkers too long
                const COLORREF expected = Layer::PixelAt(x, y);
                if (expected != GetSysColor(COLOR_BACKGROUND) && server.PixelAt(x, y) != expected)
                    return false;
            }
        }
        return true;
    };
    EXPECT_TRUE(Becomes(isSame));
    EXPECT_EQ(server.PixelAt(220, 80), green); // the round window over the box's caption

    SetEvent(leave);
    EXPECT_EQ(WaitForSingleObject(splash, 10'000), WAIT_OBJECT_0);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(220, 140) == blue; }))
        << "its thread's end takes a window along";
    DestroyWindow(box);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(60, 60) == 0; }));

    // Whoever clicks on a disabled window leaves the active one in front.
    HWND other = Open(WS_POPUP | WS_VISIBLE, { 600, 100, 200, 200 }, nullptr, {}, green);
    EnableWindow(main, FALSE);
    Click(main, 10, 250);
    Click(main, 30, 250);
    POINT clicked = { 30, 250 }, mouse {};
    ClientToScreen(main, &clicked);
    EXPECT_TRUE(Becomes([&] { return GetCursorPos(&mouse) && mouse.x == clicked.x; }));
    EXPECT_EQ(GetActiveWindow(), other);
}

// On a screen of 1280 x 1024. All but the main window keep their place and stay within reach.
TEST(Screen, EnlargesEverythingForTheMainWindow)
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
        BringWindowToTop(other);
        EXPECT_TRUE(Becomes([&] {
            return showsAt(red, { 0, 32, 1280, 850 }) && showsAt(green, { 480, 512, 640, 672 })
                && showsAt(blue, { 1120, 864, 1280, 1024 });
        }));
        const RECT frame = frameOf(main), reached = { 700, 540, 800, 640 };
        EXPECT_EQ(frame.right - frame.left, 800);
        EXPECT_TRUE(Becomes([&] {
            const RECT place = frameOf(other);
            return EqualRect(&place, &reached);
        }));
        Do({ "mousemove", "482", "514", "click", "1" });
        Do({ "mousemove", "637", "669", "click", "1" });
        EXPECT_TRUE(Becomes([&] { return presses == 2 * round; }));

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

// The keys c and v under a Greek keyboard, and 7 of the number pad
TEST(Screen, CommandsWorkOnEveryKeyboard)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    waitpid(StartProgram({ "setxkbmap", "-display", getenv("DISPLAY"), "gr" }), nullptr, 0);
    HWND main = Open(WS_POPUP | WS_VISIBLE, { 100, 100, 400, 300 });
    HWND edit = CreateWindowExA(
        0, "EDIT", "abc", WS_CHILD | WS_VISIBLE, 10, 10, 100, 24, main, nullptr, nullptr, nullptr);
    Click(edit, 90, 10);
    ASSERT_TRUE(Becomes([&] { return GetFocus() == edit; }));
    auto textAfter = [&](std::vector<std::string> keys, const std::string& expected) {
        keys.insert(keys.begin(), "key");
        Do(keys);
        char text[40] = "";
        Becomes([&] { return GetWindowTextA(edit, text, sizeof text), text == expected; });
        return std::string(text);
    };
    const std::string c = "54", v = "55", seven = "79", numLock = "77";
    EXPECT_EQ(textAfter({ "shift+Home", "ctrl+" + c, "End", "ctrl+" + v }, "abcabc"), "abcabc");
    EXPECT_EQ(textAfter({ seven, "ctrl+" + v }, "abcabcabc"), "abcabcabc");
    EXPECT_EQ(textAfter({ "Home", numLock, seven, numLock }, "7abcabcabc"), "7abcabcabc");
    EXPECT_EQ(textAfter({ seven, "Delete" }, "abcabcabc"), "abcabcabc");
}

class Sound : public InFolder { };

TEST_F(Sound, OfABeepIsSoft)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    setenv("SDL_AUDIODRIVER", "disk", 1); // it goes into a file, 16 bits a sample
    setenv("SDL_DISKAUDIOFILE", "sound", 1);
    EXPECT_TRUE(MessageBeep(0));
    EXPECT_TRUE(Becomes([&] {
        const std::string sound = Read("sound");
        int loudest = 0;
        for (size_t i = 0; i + 1 < sound.size(); i += 2)
            loudest = std::max(loudest, std::abs(int16_t(uint8_t(sound[i]) | sound[i + 1] << 8)));
        return loudest > 1000 && loudest < 8000;
    }));
}
