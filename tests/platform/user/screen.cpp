// The screen as a whole: copies from it, and the mouse held in a part of it.
#include "platform/user/input.h"
#include "tests/platform/user/stage.h"

TEST(Screen, ACopyFromItHasWhatTheWindowsShowTogether)
{
    Open(WS_POPUP | WS_VISIBLE, { 100, 100, 50, 50 }, nullptr, {}, red);
    Open(WS_POPUP | WS_VISIBLE, { 120, 100, 50, 50 }, nullptr, {}, blue);
    Layer::WaitUntilIdle();
    const BITMAPINFO info = { { sizeof(BITMAPINFOHEADER), 40, 2, 1, 32 } };
    const std::vector<uint32_t> pixels(80, 0x00FF00);
    const HDC screen = GetDC(nullptr), memory = CreateCompatibleDC(screen);
    const HBITMAP bitmap
        = CreateDIBitmap(screen, &info.bmiHeader, CBM_INIT, pixels.data(), &info, DIB_RGB_COLORS);
    SelectObject(memory, bitmap);

    ASSERT_TRUE(BitBlt(memory, 0, 0, 30, 2, screen, 95, 110, SRCCOPY));
    EXPECT_EQ(GetPixel(memory, 4, 1), GetSysColor(COLOR_BACKGROUND));
    EXPECT_EQ(GetPixel(memory, 24, 1), red);
    EXPECT_EQ(GetPixel(memory, 25, 1), blue);
    EXPECT_EQ(GetPixel(memory, 30, 1), green);
    DeleteDC(memory);
    DeleteObject(bitmap);
    ReleaseDC(nullptr, screen);
}

TEST(Screen, AConfinedMouseIsFreeAgainWhenAnotherProgramComesUp)
{
    auto reached = [](int x, int y) {
        POINT cursor;
        Layer::MoveMouse(x, y);
        GetCursorPos(&cursor);
        return std::pair(cursor.x, cursor.y);
    };
    const RECT limits = { 10, 20, 30, 40 };
    ClipCursor(&limits);
    EXPECT_EQ(reached(0, 100), std::pair(10, 39));
    EXPECT_EQ(reached(15, 25), std::pair(15, 25));
    Layer::ApplicationDeactivated();
    EXPECT_EQ(reached(0, 100), std::pair(0, 100));
}
