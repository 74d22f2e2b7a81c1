#include "kest/VIWIN/iwindow.h"

#include <cassert>
#include <iterator>

static constexpr const char* classes[] = { nullptr, "SysListView32", "SysTreeView32", "LISTBOX", "COMBOBOX",
    nullptr, "BUTTON", "STATIC", "SysHeader32", "SysTabControl32", "EDIT", "SysMonthCal32", "ReBarWindow32" };

HWND IWindow::Create(DWORD style, const RECT* rect, HWND parent, HINSTANCE instance, int newId,
    DWORD extendedStyle, const char* name, void* parameter)
{
    id = newId;
    if (kind < 1 || kind >= int(std::size(classes)))
        return m_hWnd;
    if (!classes[kind])
        return nullptr;
    return CreateEx(classes[kind], style, rect, parent, instance, newId, extendedStyle, name, parameter);
}

HWND IWindow::CreateEx(const char* className, DWORD style, const RECT* rect, HWND parent, HINSTANCE instance,
    int newId, DWORD extendedStyle, const char* name, void* parameter)
{
    RECT place = rect ? *rect : RECT { 0, 0, 10, 10 };
    m_hWnd = CreateWindowExA(extendedStyle, className, name, style, place.left, place.top,
        place.right - place.left, place.bottom - place.top, parent, reinterpret_cast<HMENU>(intptr_t(newId)),
        instance, parameter);
    return m_hWnd;
}

HWND IWindow::AttachDlgItem(HWND dialog, int newId)
{
    id = newId;
    return m_hWnd = GetDlgItem(dialog, newId);
}

BOOL IWindow::Destroy()
{
    Unsubclass();
    return DestroyWindow(m_hWnd);
}

WNDPROC IWindow::Subclass(WNDPROC procedure)
{
    assert(m_hWnd != NULL);
    if (!controlProcedure)
        controlProcedure
            = reinterpret_cast<WNDPROC>(SetWindowLong(GWL_WNDPROC, reinterpret_cast<LONG_PTR>(procedure)));
    return controlProcedure;
}

LONG_PTR IWindow::Unsubclass()
{
    if (!controlProcedure)
        return 0;
    LONG_PTR replaced = SetWindowLong(GWL_WNDPROC, reinterpret_cast<LONG_PTR>(controlProcedure));
    controlProcedure = nullptr;
    return replaced;
}

void IWindow::TellParent(int code) const
{
    SendMessageA(GetParent(), WM_COMMAND, MAKEWPARAM(id, code), reinterpret_cast<LPARAM>(m_hWnd));
}

BOOL IWindow::Move(int x, int y) const
{
    return SetWindowPos(nullptr, x, y, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
}

BOOL IWindow::Resize(int width, int height) const
{
    return SetWindowPos(nullptr, 0, 0, width, height, SWP_NOMOVE | SWP_NOZORDER);
}

BOOL IWindow::MoveWindow(const RECT& rect, BOOL repaint) const
{
    return MoveWindow(rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top, repaint);
}

BOOL IWindow::AdjustRect(RECT* rect, DWORD style, BOOL hasMenu, DWORD extendedStyle) const
{
    return AdjustWindowRectEx(rect, style ? style : DWORD(GetWindowLongA(m_hWnd, GWL_STYLE)), hasMenu,
        extendedStyle ? extendedStyle : DWORD(GetWindowLongA(m_hWnd, GWL_EXSTYLE)));
}
