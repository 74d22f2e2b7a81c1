// The mark where typed text appears. There is one in the program, in the window that has the focus.
#include <utility>

#include "platform/user/places.h"
#include "platform/user/window.h"

namespace Layer {

struct Caret {
    HWND window = nullptr;
    int width = 0, height = 0;
    POINT position = {};
    int hidden = 1; // as often as it was hidden, less the showings
    bool isDrawn = false;
};

static Caret& TheCaret()
{
    static Caret& caret = *new Caret;
    return caret;
}

constexpr UINT_PTR blinkTimer = 0xCA2E7; // not a number that the window's program uses for its own timers
constexpr UINT blinkTime = 530; // milliseconds

// Inverting twice restores what was there.
static void Draw(bool isOn)
{
    Caret caret;
    {
        WindowsLock lock;
        if (!TheCaret().window || TheCaret().isDrawn == isOn)
            return;
        TheCaret().isDrawn = isOn;
        caret = TheCaret();
    }
    const HDC dc = GetDC(caret.window);
    const RECT rect = Moved({ 0, 0, caret.width, caret.height }, caret.position.x, caret.position.y);
    InvertRect(dc, &rect);
    ReleaseDC(caret.window, dc);
}

static void Blink(HWND, UINT, UINT_PTR, DWORD)
{
    bool isOn;
    {
        WindowsLock lock;
        isOn = TheCaret().hidden <= 0 && !TheCaret().isDrawn;
    }
    Draw(isOn);
}

static bool IsCaretOf(HWND window)
{
    WindowsLock lock;
    return TheCaret().window && (!window || TheCaret().window == window);
}

}

using namespace Layer;

BOOL CreateCaret(HWND window, HBITMAP, int width, int height)
{
    DestroyCaret();
    if (!IsWindow(window))
        return FALSE;
    {
        WindowsLock lock;
        TheCaret() = { window, width ? width : GetSystemMetrics(SM_CXBORDER),
            height ? height : GetSystemMetrics(SM_CYBORDER) };
    }
    SetTimer(window, blinkTimer, blinkTime, Blink);
    return TRUE;
}

BOOL DestroyCaret()
{
    if (!IsCaretOf(nullptr))
        return FALSE;
    Draw(false);
    HWND window;
    {
        WindowsLock lock;
        window = std::exchange(TheCaret(), {}).window;
    }
    KillTimer(window, blinkTimer);
    return TRUE;
}

BOOL ShowCaret(HWND window)
{
    if (!IsCaretOf(window))
        return FALSE;
    bool isShown;
    {
        WindowsLock lock;
        isShown = --TheCaret().hidden == 0;
    }
    if (isShown)
        Draw(true);
    return TRUE;
}

BOOL HideCaret(HWND window)
{
    if (!IsCaretOf(window))
        return FALSE;
    Draw(false);
    WindowsLock lock;
    TheCaret().hidden++;
    return TRUE;
}

BOOL SetCaretPos(int x, int y)
{
    if (!IsCaretOf(nullptr))
        return FALSE;
    Draw(false);
    bool isShown;
    {
        WindowsLock lock;
        TheCaret().position = { x, y };
        isShown = TheCaret().hidden <= 0;
    }
    if (isShown)
        Draw(true);
    return TRUE;
}

BOOL GetCaretPos(POINT* point)
{
    if (!point)
        return FALSE;
    WindowsLock lock;
    *point = TheCaret().position;
    return TRUE;
}
