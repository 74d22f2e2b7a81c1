#include "kest/VIWIN/basewindow.h"

#include <gtest/gtest.h>

#include <vector>

class TestWindow : public BaseWindow {
public:
    TestWindow()
        : BaseWindow(GetModuleHandleA(nullptr))
    {
    }
    ~TestWindow()
    {
        DestroyWindow();
        UnregisterClass();
    }

    LRESULT WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) override
    {
        messages.push_back(message);
        return DefWindowProcA(window, message, wParam, lParam);
    }

    std::vector<UINT> messages;
};

TEST(BaseWindow, TheObjectGetsItsMessagesFromCreationOn)
{
    TestWindow window;
    EXPECT_FALSE(window.CreateDefault()) << "no class yet";
    ASSERT_TRUE(window.RegisterDefaultClass());
    ASSERT_TRUE(window.CreateDefault());
    EXPECT_EQ(window.messages.front(), UINT(WM_NCCREATE));
    window.SendMessage(WM_USER + 5, 0, 0);
    EXPECT_EQ(window.messages.back(), UINT(WM_USER + 5));
    RECT rect;
    window.GetWindowRect(&rect);
    EXPECT_EQ(rect.right, 600);
    EXPECT_EQ(rect.bottom, 400);
    EXPECT_TRUE(window.IsWindowVisible());
}

TEST(BaseWindow, ObjectsShareARegisteredClass)
{
    TestWindow first, second;
    EXPECT_FALSE(second.IsClassRegistered("Shared"));
    for (TestWindow* window : { &first, &second }) {
        EXPECT_TRUE(window->RegisterClassNamed(
            "Shared", CS_DBLCLKS, IDI_APPLICATION, IDC_ARROW, nullptr, nullptr, nullptr));
        EXPECT_TRUE(window->Create(WS_POPUP, { 10, 20, 30, 50 }, nullptr));
    }
    RECT corners = { 0, 0, 20, 30 };
    EXPECT_TRUE(second.ClientToScreenRect(&corners));
    EXPECT_EQ(corners.left, 10);
    EXPECT_EQ(corners.bottom, 50);
}
