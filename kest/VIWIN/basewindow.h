// A window whose messages go to the object that made it. The object must outlive its window.
#pragma once

#include <string>

#include "kest/VIWIN/windowhandle.h"

class BaseWindow : public WindowHandle {
public:
    explicit BaseWindow(HINSTANCE instance, const WNDCLASSEXA* description = nullptr);

    // The named and the styled form succeed for a class that exists already.
    virtual bool RegisterClass(const WNDCLASSEXA& description);
    virtual bool RegisterClassNamed(const char* name, UINT style, const char* icon, const char* cursor,
        HBRUSH background, const char* menu, const char* smallIcon);
    virtual bool RegisterClassStyled(UINT style, HICON icon, HCURSOR cursor, HBRUSH background,
        const char* menu, const char* name, HICON smallIcon);
    virtual bool RegisterDefaultClass();
    virtual BOOL UnregisterClass();

    virtual bool Create(DWORD style, const RECT& rect, HWND parent);
    virtual bool CreateDefault(); // visible, 600 x 400
    virtual bool CreateEx(DWORD style, const RECT& rect, HWND parent, DWORD extendedStyle);

    virtual LRESULT WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) = 0;

    bool IsClassRegistered(const char* name);
    BOOL DestroyWindow() { return ::DestroyWindow(m_hWnd); }
    BOOL EnableWindow(BOOL enable) { return ::EnableWindow(m_hWnd, enable); }
    static HWND WindowFromPoint(POINT onScreen) { return ::WindowFromPoint(onScreen); }
    HWND ChildFromPoint(const POINT* point = nullptr) const; // the mouse's place when none is given

    static LRESULT StaticWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

    HINSTANCE instance;
    std::string className; // known from the registration on
    std::string title;

protected:
    ~BaseWindow() = default;
};
