// The base class of the dialogs for colours and for fonts.
#pragma once

#include <optional>
#include <windows.h>

#include "platform/user/template.h"

namespace Layer {

class Chooser {
public:
    bool Run(HWND owner); // true after OK

protected:
    Chooser(const char* title, int width, int height); // pixels; OK and Cancel stand at the lower right
    ~Chooser() = default;

    void Add(int id, const char* kind, const char* text, DWORD style, RECT place, DWORD exStyle = 0);
    template <typename Second = LPARAM>
    LRESULT Send(int id, UINT message, INT_PTR wParam = 0, Second lParam = 0) const
    {
        return SendDlgItemMessageA(dialog, id, message, WPARAM(wParam), LPARAM(lParam));
    }
    int NumberIn(int id) const;
    static void DrawWell(HDC dc, RECT place, COLORREF color);

    virtual void Start() = 0;
    virtual void Paint(HDC dc) = 0;
    virtual void OnCommand(int id, int code) = 0;
    virtual void OnMouse(POINT /* point */, bool /* isPress */) { } // while the left button is down

    HWND dialog = nullptr;

private:
    static INT_PTR Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    bool Handle(UINT message, WPARAM wParam, LPARAM lParam);

    DialogTemplate described;
};

}
