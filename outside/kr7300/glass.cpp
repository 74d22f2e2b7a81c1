#include "outside/kr7300/glass.h"

namespace Mfd {

constexpr char className[] = "KR7300";
constexpr int longestSide = 4096;

bool Glass::Fit(HWND parent)
{
    RECT area = {};
    if (!parent || !IsWindowVisible(parent) || !GetClientRect(parent, &area) || IsRectEmpty(&area))
        return false;
    if (!IsWindow(window) || GetParent(window) != parent) {
        Close();
        const WNDCLASSA description = { .lpfnWndProc = Procedure, .lpszClassName = className };
        RegisterClassA(&description); // fails harmlessly the second time
        // Disabled, so that it takes neither clicks nor the keyboard.
        window = CreateWindowExA(0, className, "", WS_CHILD | WS_VISIBLE | WS_DISABLED, 0, 0, 0, 0, parent,
            nullptr, nullptr, nullptr);
        SetWindowLongA(window, GWL_USERDATA, reinterpret_cast<LONG_PTR>(this));
    }
    const SIZE wanted = { std::min<LONG>(area.right, longestSide), std::min<LONG>(area.bottom, longestSide) };
    if (wanted.cx != size.cx || wanted.cy != size.cy) {
        size = wanted;
        pixels.reset(cairo_image_surface_create(CAIRO_FORMAT_RGB24, size.cx, size.cy));
        shown = 0;
        MoveWindow(window, 0, 0, size.cx, size.cy, TRUE);
    }
    return true;
}

void Glass::Close()
{
    if (IsWindow(window))
        DestroyWindow(window);
    window = nullptr;
    size = {};
}

void Glass::Show(uint64_t fingerprint)
{
    shown = fingerprint;
    cairo_surface_flush(Pixels());
    InvalidateRect(window, nullptr, FALSE);
}

LRESULT Glass::Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    auto* glass = reinterpret_cast<Glass*>(GetWindowLongA(window, GWL_USERDATA));
    if (message != WM_PAINT || !glass)
        return DefWindowProcA(window, message, wParam, lParam);
    glass->Paint();
    return 0;
}

void Glass::Paint()
{
    PAINTSTRUCT paint;
    HDC dc = BeginPaint(window, &paint);
    const BITMAPINFO format = { { sizeof(BITMAPINFOHEADER), size.cx, -size.cy, 1, 32, BI_RGB } };
    if (const uint8_t* bits = pixels ? cairo_image_surface_get_data(Pixels()) : nullptr)
        SetDIBitsToDevice(dc, 0, 0, size.cx, size.cy, 0, 0, 0, size.cy, bits, &format, DIB_RGB_COLORS);
    EndPaint(window, &paint);
}

}
