// The base class of the control wrappers. A wrapper's destructor leaves the control alive.
#pragma once

#include "kest/VIWIN/windowhandle.h"

enum ControlKind { // in the order of the classes in iwindow.cpp
    noControl,
    listViewControl,
    treeViewControl,
    listBoxControl,
    comboBoxControl,
    buttonControl = 6,
    staticControl,
    headerControl,
    tabControl,
    editControl,
    calendarControl,
    reBarControl
};

class IWindow : public WindowHandle {
public:
    IWindow() = default;
    explicit IWindow(int kind)
        : kind(kind)
    {
    }
    explicit IWindow(HWND window, int kind = noControl)
        : kind(kind)
    {
        m_hWnd = window;
    }

    virtual BOOL EnableWindow(BOOL enable) { return ::EnableWindow(m_hWnd, enable); }

    // The control's handle; null when it couldn't be made. Without a rectangle it is 10 x 10.
    HWND Create(DWORD style, const RECT* rect, HWND parent, HINSTANCE instance, int id,
        DWORD extendedStyle = 0, const char* name = nullptr, void* parameter = nullptr);
    HWND CreateEx(const char* className, DWORD style, const RECT* rect, HWND parent, HINSTANCE instance,
        int id, DWORD extendedStyle = 0, const char* name = nullptr, void* parameter = nullptr);
    void Attach(HWND window) { m_hWnd = window; }
    HWND AttachDlgItem(HWND dialog, int id);
    BOOL Destroy();

    // Puts a procedure in front of the control's own. Returns the control's own, which the new one must call
    // for all that it doesn't handle. A second call changes nothing.
    WNDPROC Subclass(WNDPROC procedure);
    LONG_PTR Unsubclass();

    void SetKind(int newKind) { kind = newKind; }
    void SetId(int newId) { id = newId; }
    BOOL Move(int x, int y) const;
    BOOL Resize(int width, int height) const;
    using WindowHandle::MoveWindow;
    BOOL MoveWindow(const RECT& rect, BOOL repaint) const;
    BOOL AdjustRect(RECT* rect, DWORD style, BOOL hasMenu, DWORD extendedStyle) const; // 0: the control's own

    LRESULT SetRedraw(bool redraw) const { return SendMessage(WM_SETREDRAW, redraw, 0); }
    LRESULT SetFont(HFONT font, int redraw) const
    {
        return SendMessage(WM_SETFONT, WPARAM(font), LOWORD(ULONG_PTR(redraw)));
    }
    HFONT GetFont() const { return HFONT(SendMessage(WM_GETFONT, 0, 0)); }
    BOOL Invalidate(const RECT* rect, BOOL erase) const { return InvalidateRect(rect, erase); }
    HWND ChildFromPoint(int x, int y) const { return ChildWindowFromPoint(m_hWnd, { x, y }); }
    int MapWindowPoints(POINT* points, UINT count, HWND from) const
    {
        return ::MapWindowPoints(from, m_hWnd, points, count);
    }
    int MessageBox(const char* text, const char* caption, UINT type) const
    {
        return ::MessageBoxA(m_hWnd, text, caption, type);
    }
    LONG_PTR SetWindowLong(int index, LONG_PTR value) const { return ::SetWindowLongA(m_hWnd, index, value); }

protected:
    // Numbers, handles and pointers alike travel as a message's parameters and come back as its result.
    template <typename Result = int, typename First = int, typename Second = int>
    Result Send(UINT message, First wParam = 0, Second lParam = 0) const
    {
        return Result(SendMessage(message, WPARAM(wParam), LPARAM(lParam)));
    }
    void TellParent(int code) const; // by WM_COMMAND, as the control itself would

    int kind = noControl;
    int id = 0;
    WNDPROC controlProcedure = nullptr; // while another one stands in front of it
};
