// A form that notes what its views tell it, and pictures for them.
#pragma once

#include <commctrl.h>

#include "tests/platform/controls/form.h"

// A bitmap of square fields in these colours, side by side.
inline HBITMAP Fields(int side, std::initializer_list<COLORREF> colors)
{
    std::vector<DWORD> pixels;
    for (int y = 0; y < side; y++) {
        for (COLORREF color : colors)
            pixels.insert(
                pixels.end(), size_t(side), RGB(GetBValue(color), GetGValue(color), GetRValue(color)));
    }
    return CreateBitmap(side * int(colors.size()), side, 1, 32, pixels.data());
}

inline HIMAGELIST Images(int side, std::initializer_list<COLORREF> colors)
{
    HIMAGELIST list = ImageList_Create(side, side, ILC_COLOR24 | ILC_MASK, 0, 0);
    HBITMAP bitmap = Fields(side, colors);
    ImageList_AddMasked(list, bitmap, white);
    DeleteObject(bitmap);
    return list;
}

class ViewForm : public Form {
protected:
    using Codes = std::vector<UINT>;

    ViewForm()
    {
        StopClock();
        answer = [this](HWND, UINT message, WPARAM, LPARAM lParam) -> std::optional<LRESULT> {
            if (message != WM_NOTIFY)
                return {};
            auto& header = *reinterpret_cast<NMHDR*>(lParam);
            if (header.code != NM_CUSTOMDRAW && header.code != NM_SETFOCUS && header.code != NM_KILLFOCUS)
                codes.push_back(header.code);
            return notified ? notified(header) : 0;
        };
    }

    Codes Heard() { return std::exchange(codes, {}); }

    template <typename Record> LRESULT SendRecord(UINT message, LONG_PTR wParam, const Record& record)
    {
        return Send(view, message, wParam, reinterpret_cast<LONG_PTR>(&record));
    }

    POINT MiddleOf(const RECT& rect)
    {
        POINT middle = { (rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2 };
        ClientToScreen(view, &middle);
        return middle;
    }

    // Late enough to be no second one.
    static void ClickAt(POINT point, int button = VK_LBUTTON)
    {
        Advance(600);
        MoveMouse(point.x, point.y);
        PressButton(button, true);
        PressButton(button, false);
        WaitUntilIdle();
    }

    bool Shows(COLORREF color, const RECT& rect)
    {
        WaitUntilIdle();
        for (int y = rect.top; y < rect.bottom; y++) {
            for (int x = rect.left; x < rect.right; x++) {
                if (Shown(view, x, y) == color)
                    return true;
            }
        }
        return false;
    }

    // The text of the tip that is shown.
    static std::string Tip()
    {
        HWND tip = FindWindowA(TOOLTIPS_CLASSA, nullptr);
        return IsWindowVisible(tip) ? TextOf(tip) : "";
    }

    static void Rest(POINT point, int milliseconds)
    {
        MoveMouse(point.x, point.y);
        WaitUntilIdle();
        Advance(milliseconds);
    }

    HWND view = nullptr;
    std::function<LRESULT(NMHDR&)> notified;

private:
    Codes codes;
};
