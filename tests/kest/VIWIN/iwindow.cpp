#include "kest/VIWIN/iwindow.h"

#include <gtest/gtest.h>

class Control : public IWindow {
public:
    using IWindow::IWindow;
};

class Controls : public testing::Test {
protected:
    Controls()
    {
        WNDCLASSA description
            = { .lpfnWndProc = DefWindowProcA, .hInstance = instance, .lpszClassName = "Plain" };
        RegisterClassA(&description);
        parent
            = CreateWindowExA(0, "Plain", "", WS_POPUP, 0, 0, 200, 100, nullptr, nullptr, instance, nullptr);
    }
    ~Controls() override
    {
        DestroyWindow(parent);
        UnregisterClassA("Plain", instance);
    }

    const HINSTANCE instance = GetModuleHandleA(nullptr);
    HWND parent;
};

static LRESULT CALLBACK Front(HWND, UINT, WPARAM, LPARAM) { return 77; }
static LRESULT CALLBACK Other(HWND, UINT, WPARAM, LPARAM) { return 88; }

TEST_F(Controls, OneProcedureStandsInFront)
{
    Control control;
    ASSERT_TRUE(control.CreateEx("Plain", WS_CHILD, nullptr, parent, instance, 1));
    auto own = reinterpret_cast<WNDPROC>(GetWindowLongA(control.m_hWnd, GWL_WNDPROC));
    EXPECT_EQ(control.Unsubclass(), 0);
    EXPECT_EQ(control.Subclass(Front), own);
    EXPECT_EQ(control.Subclass(Other), own);
    EXPECT_EQ(control.SendMessage(WM_USER, 0, 0), 77);
    control.Unsubclass();
    EXPECT_EQ(reinterpret_cast<WNDPROC>(GetWindowLongA(control.m_hWnd, GWL_WNDPROC)), own);
}
