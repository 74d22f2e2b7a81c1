// The base class of the controls, and the window procedure that hands it their messages.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <winuser.h>

#include "platform/base/givetext.h"

namespace Layer {

class Control {
public:
    explicit Control(HWND window)
        : window(window)
    {
    }
    virtual ~Control() = default;

    // A message without an answer goes on to what all controls do alike, then to the default procedure.
    virtual std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) = 0;
    virtual void Paint(HDC dc) = 0; // all of it; the font is selected
    virtual void FontChanged() { }

    HFONT font = nullptr;

protected:
    virtual HWND Parent() const { return GetParent(window); } // gets the notifications
    DWORD Style() const { return DWORD(GetWindowLongA(window, GWL_STYLE)); }
    bool Has(DWORD bits) const { return (Style() & bits) == bits; }
    void SetStyle(DWORD mask, DWORD bits);
    RECT Client() const;
    std::string Text() const;
    SIZE TextSize(
        std::string_view text, UINT format = DT_SINGLELINE | DT_NOPREFIX, int width = 0) const; // in its font
    bool HasFocus() const { return GetFocus() == window; }
    void Repaint() const { InvalidateRect(window, nullptr, FALSE); }

    // The parent may destroy the control in answer: its object lives on until the message is done.
    LRESULT TellParent(UINT message, WPARAM wParam, LPARAM lParam) const;
    void TellByCommand(int code) const;
    // Any record that begins with an NMHDR.
    template <typename Record> LRESULT TellByNotify(UINT code, Record& record) const
    {
        const auto id = UINT_PTR(GetDlgCtrlID(window));
        reinterpret_cast<NMHDR&>(record) = { window, id, code };
        return TellParent(WM_NOTIFY, id, reinterpret_cast<LPARAM>(&record));
    }
    LRESULT TellByNotify(UINT code) const;

    // Lets the parent choose the colours (WM_CTLCOLOR...), else the usual ones.
    HBRUSH AskColors(HDC dc, UINT message) const;

    const HWND window;
};

using MakeControl = std::shared_ptr<Control> (*)(HWND);
LRESULT RunControl(MakeControl make, HWND window, UINT message, WPARAM wParam, LPARAM lParam);

// The procedure of a control's class, which needs room for one pointer.
template <typename Type> LRESULT ControlProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    MakeControl make
        = [](HWND created) -> std::shared_ptr<Control> { return std::make_shared<Type>(created); };
    return RunControl(make, window, message, wParam, lParam);
}

constexpr int controlBytes = sizeof(void*);
constexpr int wheelLines = 3; // that one notch of the mouse wheel scrolls
constexpr DWORD searchMs = 1000; // letters that are typed later begin a new search

// The text of an item or a tool: its own, or one that the parent is asked for whenever it is needed.
struct ItemText {
    std::string own;
    bool isOnRequest = false;

    bool Set(LPCSTR text); // or LPSTR_TEXTCALLBACKA; false: it is the same as before
};

// A text as a disabled control shows it: grey, with a light edge.
void DrawDisabledText(HDC dc, const std::string& text, RECT rect, UINT format);

inline POINT PointOf(LPARAM lParam)
{
    return { SHORT(LOWORD(ULONG_PTR(lParam))), SHORT(HIWORD(ULONG_PTR(lParam))) };
}

// Selects an object into a device context until the end of the scope.
class Selection {
public:
    Selection(HDC dc, HGDIOBJ object)
        : dc(dc)
        , previous(object ? SelectObject(dc, object) : nullptr)
    {
    }
    ~Selection()
    {
        if (previous)
            SelectObject(dc, previous);
    }
    Selection(const Selection&) = delete;

private:
    HDC dc;
    HGDIOBJ previous;
};

}
