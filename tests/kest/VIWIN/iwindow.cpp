#include "kest/VIWIN/iwindow.h"

#include "tests/kest/VIWIN/controls.h"

class Control : public IWindow {
public:
    using IWindow::IWindow;
};

TEST_F(Controls, KindsDecideTheWindowClass)
{
    struct {
        int kind;
        const char* className;
    } cases[] = { { listBoxControl, "LISTBOX" }, { buttonControl, "BUTTON" }, { editControl, "EDIT" } };
    for (auto& [kind, className] : cases) {
        Control control(kind);
        ASSERT_TRUE(control.Create(WS_CHILD, nullptr, parent, instance, 7)) << className;
        char name[20] = "";
        GetClassNameA(control.m_hWnd, name, sizeof name);
        EXPECT_EQ(lstrcmpiA(name, className), 0) << name;
        EXPECT_EQ(GetDlgItem(parent, 7), control.m_hWnd);
        RECT rect;
        control.GetWindowRect(&rect);
        EXPECT_EQ(rect.right - rect.left, 10);
        control.Destroy();
        EXPECT_FALSE(control.IsWindow());
    }
    Control held(parent);
    EXPECT_EQ(held.Create(WS_CHILD, nullptr, parent, instance, 7), parent) << "no kind, nothing made";
    held.SetKind(5);
    EXPECT_EQ(held.Create(WS_CHILD, nullptr, parent, instance, 7), nullptr);
}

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
