#include "kest/VIWIN/basewindow.h"

BaseWindow::BaseWindow(HINSTANCE instance, const WNDCLASSEXA* description)
    : instance(instance)
{
    if (description)
        BaseWindow::RegisterClass(*description);
}

bool BaseWindow::RegisterClass(const WNDCLASSEXA& description)
{
    className = description.lpszClassName;
    return RegisterClassExA(&description) != 0;
}

bool BaseWindow::RegisterClassNamed(const char* name, UINT style, const char* icon, const char* cursor,
    HBRUSH background, const char* menu, const char* smallIcon)
{
    return RegisterClassStyled(style, LoadIconA(nullptr, icon), LoadCursorA(nullptr, cursor), background,
        menu, name, LoadIconA(nullptr, smallIcon ? smallIcon : icon));
}

bool BaseWindow::RegisterClassStyled(UINT style, HICON icon, HCURSOR cursor, HBRUSH background,
    const char* menu, const char* name, HICON smallIcon)
{
    if (IsClassRegistered(name))
        return true;
    return RegisterClass({ .cbSize = sizeof(WNDCLASSEXA),
        .style = style,
        .lpfnWndProc = StaticWndProc,
        .hInstance = instance,
        .hIcon = icon,
        .hCursor = cursor,
        .hbrBackground = background,
        .lpszMenuName = menu,
        .lpszClassName = name,
        .hIconSm = smallIcon });
}

bool BaseWindow::RegisterDefaultClass()
{
    HICON icon = LoadIconA(nullptr, IDI_APPLICATION);
    return RegisterClass({ .cbSize = sizeof(WNDCLASSEXA),
        .style = CS_HREDRAW | CS_VREDRAW,
        .lpfnWndProc = StaticWndProc,
        .hInstance = instance,
        .hIcon = icon,
        .hCursor = LoadCursorA(nullptr, IDC_ARROW),
        .hbrBackground = HBRUSH(GetStockObject(WHITE_BRUSH)),
        .lpszClassName = "BaseWindow",
        .hIconSm = icon });
}

BOOL BaseWindow::UnregisterClass() { return UnregisterClassA(className.c_str(), instance); }

bool BaseWindow::IsClassRegistered(const char* name)
{
    WNDCLASSEXA description = { .cbSize = sizeof description };
    if (!GetClassInfoExA(instance, name, &description))
        return false;
    className = name;
    return true;
}

bool BaseWindow::Create(DWORD style, const RECT& rect, HWND parent)
{
    return CreateEx(style, rect, parent, 0);
}

bool BaseWindow::CreateDefault()
{
    return Create(WS_OVERLAPPEDWINDOW | WS_VISIBLE, { 0, 0, 600, 400 }, nullptr);
}

bool BaseWindow::CreateEx(DWORD style, const RECT& rect, HWND parent, DWORD extendedStyle)
{
    m_hWnd = CreateWindowExA(extendedStyle, className.c_str(), title.c_str(), style, rect.left, rect.top,
        rect.right - rect.left, rect.bottom - rect.top, parent, nullptr, instance, this);
    return m_hWnd != nullptr;
}

HWND BaseWindow::ChildFromPoint(const POINT* point) const
{
    POINT place {};
    if (point) {
        place = *point;
    } else {
        GetCursorPos(&place);
        ScreenToClient(&place);
    }
    return ChildWindowFromPoint(m_hWnd, place);
}

// The messages before WM_NCCREATE find no object yet.
LRESULT BaseWindow::StaticWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_NCCREATE) {
        auto creation = reinterpret_cast<const CREATESTRUCTA*>(lParam);
        SetWindowLongA(window, GWL_USERDATA, reinterpret_cast<LONG_PTR>(creation->lpCreateParams));
    }
    auto object = reinterpret_cast<BaseWindow*>(GetWindowLongA(window, GWL_USERDATA));
    if (!object)
        return DefWindowProcA(window, message, wParam, lParam);
    return object->WindowProc(window, message, wParam, lParam);
}
