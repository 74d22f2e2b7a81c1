// A window handle, with the system calls on it under their usual names.
#pragma once

#include <windows.h>

class WindowHandle {
public:
    BOOL IsWindow() const { return ::IsWindow(m_hWnd); }
    BOOL ShowWindow(int show) const { return ::ShowWindow(m_hWnd, show); }
    BOOL IsWindowVisible() const { return ::IsWindowVisible(m_hWnd); }
    BOOL IsIconic() const { return ::IsIconic(m_hWnd); }
    BOOL IsZoomed() const { return ::IsZoomed(m_hWnd); }
    BOOL IsChild(HWND other) const { return ::IsChild(m_hWnd, other); }
    HWND GetParent() const { return ::GetParent(m_hWnd); }
    HWND SetParent(HWND parent) const { return ::SetParent(m_hWnd, parent); }

    LRESULT SendMessage(UINT message, WPARAM wParam, LPARAM lParam) const
    {
        return ::SendMessageA(m_hWnd, message, wParam, lParam);
    }
    BOOL PostMessage(UINT message, WPARAM wParam, LPARAM lParam) const
    {
        return ::PostMessageA(m_hWnd, message, wParam, lParam);
    }

    BOOL MoveWindow(int x, int y, int width, int height, BOOL repaint) const
    {
        return ::MoveWindow(m_hWnd, x, y, width, height, repaint);
    }
    BOOL SetWindowPos(HWND after, int x, int y, int width, int height, UINT flags) const
    {
        return ::SetWindowPos(m_hWnd, after, x, y, width, height, flags);
    }
    BOOL GetWindowPlacement(WINDOWPLACEMENT* placement) const
    {
        return ::GetWindowPlacement(m_hWnd, placement);
    }
    BOOL SetWindowPlacement(const WINDOWPLACEMENT* placement) const
    {
        return ::SetWindowPlacement(m_hWnd, placement);
    }
    BOOL CloseWindow() const { return ::CloseWindow(m_hWnd); }
    BOOL ShowOwnedPopups(BOOL show) const { return ::ShowOwnedPopups(m_hWnd, show); }
    BOOL BringWindowToTop() const { return ::BringWindowToTop(m_hWnd); }
    BOOL SetForegroundWindow() const { return ::SetForegroundWindow(m_hWnd); }
    HWND SetActiveWindow() const { return ::SetActiveWindow(m_hWnd); }
    HWND SetFocus() const { return ::SetFocus(m_hWnd); }
    HWND SetCapture() const { return ::SetCapture(m_hWnd); }

    int GetWindowText(char* buffer, int size) const { return ::GetWindowTextA(m_hWnd, buffer, size); }
    int GetWindowTextLength() const { return ::GetWindowTextLengthA(m_hWnd); }
    BOOL SetWindowText(const char* text) const { return ::SetWindowTextA(m_hWnd, text); }

    BOOL GetWindowRect(RECT* rect) const { return ::GetWindowRect(m_hWnd, rect); }
    BOOL GetClientRect(RECT* rect) const { return ::GetClientRect(m_hWnd, rect); }
    BOOL ScreenToClient(POINT* point) const { return ::ScreenToClient(m_hWnd, point); }
    BOOL ClientToScreen(POINT* point) const { return ::ClientToScreen(m_hWnd, point); }
    bool ScreenToClientRect(RECT* rect) const
    {
        ::MapWindowPoints(nullptr, m_hWnd, reinterpret_cast<POINT*>(rect), 2);
        return true;
    }
    bool ClientToScreenRect(RECT* rect) const
    {
        ::MapWindowPoints(m_hWnd, nullptr, reinterpret_cast<POINT*>(rect), 2);
        return true;
    }

    HDC GetDC() const { return ::GetDC(m_hWnd); }
    int ReleaseDC(HDC dc) const { return ::ReleaseDC(m_hWnd, dc); }
    BOOL InvalidateRect(const RECT* rect, BOOL erase) const { return ::InvalidateRect(m_hWnd, rect, erase); }
    BOOL UpdateWindow() const { return ::UpdateWindow(m_hWnd); }

    int SetScrollInfo(int bar, const SCROLLINFO* info, BOOL redraw) const
    {
        return ::SetScrollInfo(m_hWnd, bar, info, redraw);
    }
    BOOL GetScrollInfo(int bar, SCROLLINFO* info) const { return ::GetScrollInfo(m_hWnd, bar, info); }
    int SetScrollPos(int bar, int position, BOOL redraw) const
    {
        return ::SetScrollPos(m_hWnd, bar, position, redraw);
    }
    int GetScrollPos(int bar) const { return ::GetScrollPos(m_hWnd, bar); }
    BOOL SetScrollRange(int bar, int lowest, int highest, BOOL redraw) const
    {
        return ::SetScrollRange(m_hWnd, bar, lowest, highest, redraw);
    }
    BOOL GetScrollRange(int bar, int* lowest, int* highest) const
    {
        return ::GetScrollRange(m_hWnd, bar, lowest, highest);
    }
    BOOL ShowScrollBar(int bar, BOOL show) const { return ::ShowScrollBar(m_hWnd, bar, show); }
    BOOL EnableScrollBar(UINT bar, UINT arrows) const { return ::EnableScrollBar(m_hWnd, bar, arrows); }
    BOOL ScrollWindow(int x, int y, const RECT* scroll, const RECT* clip) const
    {
        return ::ScrollWindow(m_hWnd, x, y, scroll, clip);
    }

    HWND m_hWnd = nullptr;
};
