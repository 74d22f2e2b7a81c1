#include <gtest/gtest.h>

#include "tests/platform/files/folder.h"
#include "tests/platform/user/stage.h"

class Pictures : public InFolder { };

static COLORREF InFile(const char* file, int x, int y)
{
    HDC dc = CreateCompatibleDC(nullptr);
    HANDLE picture = LoadImageA(nullptr, file, IMAGE_BITMAP, 0, 0, LR_LOADFROMFILE);
    HGDIOBJ old = SelectObject(dc, picture);
    const COLORREF color = GetPixel(dc, x, y);
    SelectObject(dc, old);
    DeleteObject(picture);
    DeleteDC(dc);
    return color;
}

TEST_F(Pictures, ShowWindowsAsTheyCoverEachOther)
{
    HWND lower = Open(WS_POPUP | WS_VISIBLE, { 100, 100, 200, 200 }, nullptr, {}, red);
    HWND upper = Open(WS_POPUP | WS_VISIBLE, { 200, 200, 200, 200 }, nullptr, {}, blue);
    HWND outside = Open(WS_POPUP | WS_VISIBLE, { -50, 900, 100, 300 }, nullptr, {}, green);
    SetWindowRgn(upper, CreateEllipticRgn(0, 0, 200, 200), TRUE);
    Layer::WaitUntilIdle();

    const COLORREF ground = GetSysColor(COLOR_BACKGROUND);
    struct {
        int x, y;
        COLORREF color;
    } points[] = { { 99, 100, ground }, { 100, 100, red }, { 210, 210, red }, { 290, 290, blue },
        { 310, 310, blue }, { 399, 200, ground }, { 0, 1023, green } };
    ASSERT_TRUE(Layer::SavePicture("desk.png"));
    for (auto [x, y, color] : points) {
        EXPECT_EQ(Layer::PixelAt(x, y), color) << x << ", " << y;
        EXPECT_EQ(InFile("desk.png", x, y), color) << x << ", " << y;
    }

    BringWindowToTop(lower);
    EXPECT_EQ(Layer::PixelAt(290, 290), red);
    ShowWindow(lower, SW_HIDE);
    EXPECT_EQ(Layer::PixelAt(290, 290), blue);
    DestroyWindow(outside);
    EXPECT_EQ(Layer::PixelAt(0, 1023), ground);
    EXPECT_FALSE(Layer::SavePicture("missing/desk.png"));
}
