#include "bootscreen/progressbar.h"

#include "kest/VIWIN/helpers.h"

#include <algorithm>
#include <commctrl.h>
#include <cstring>

static constexpr int margin = 10;

static bool KeepText(std::string& kept, const char* text)
{
    if (!text || strlen(text) >= MAX_PATH)
        return false;
    kept = text;
    return true;
}

CProgressBar::CProgressBar()
    : frame(*this)
{
    INITCOMMONCONTROLSEX wanted = { sizeof wanted, ICC_PROGRESS_CLASS };
    InitCommonControlsEx(&wanted);
}

bool CProgressBar::KeepTexts(int newFlags, const char* newCaption, const char* newTitle)
{
    flags = newFlags;
    return (!(flags & progressCaption) || KeepText(caption, newCaption))
        && (!(flags & progressTitle) || KeepText(title, newTitle));
}

bool CProgressBar::CreateControl(HWND parent, const RECT& place, DWORD style)
{
    return CreateEx("msctls_progress32", WS_CHILD | WS_VISIBLE | style, &place, parent, frame.instance, 0);
}

bool CProgressBar::Create(HWND parent, int x, int y, int width, int height, int newFlags,
    const char* newCaption, const char* newTitle)
{
    if (!::IsWindow(parent) || width <= 0 || height <= 0 || !KeepTexts(newFlags, newCaption, newTitle))
        return false;
    container = parent;
    bool smooth = flags & (progressTitle | progressSmooth);
    return CreateControl(parent, { x, y, x + width, y + height }, smooth ? PBS_SMOOTH : 0);
}

bool CProgressBar::CreatePopup(
    HWND owner, int width, int height, int newFlags, const char* newCaption, const char* newTitle)
{
    if (!::IsWindow(owner) || width <= 0 || height <= 0 || !KeepTexts(newFlags, newCaption, newTitle))
        return false;
    SIZE size = { width + 2 * GetSystemMetrics(SM_CXDLGFRAME) + 20,
        height + 2 * GetSystemMetrics(SM_CYDLGFRAME) + 10 };
    POINT place = { margin, 5 };
    if (flags & progressCaption) {
        SIZE text = frame.Measure(caption);
        if (text.cx > size.cx)
            size.cx = text.cx + 20;
        size.cy += text.cy + 2;
        place.y = text.cy + 7;
        if (width < text.cx)
            place.x = text.cx / 2 - width / 2 + margin;
    }
    if (flags & progressTitleBar)
        size.cy += GetSystemMetrics(SM_CYCAPTION);
    if (!frame.Open(owner, size))
        return false;
    container = frame.m_hWnd;
    return CreateControl(container, { place.x, place.y, place.x + width, place.y + height }, 0);
}

bool CProgressBar::ClosePopup()
{
    if (frame.m_hWnd)
        frame.SendMessage(WM_CLOSE, 0, 0);
    return true;
}

bool CProgressBar::SetRange(int maximum, int step)
{
    if (maximum <= 0 || step <= 0)
        return false;
    SendMessage(PBM_SETRANGE, 0, MAKELPARAM(0, maximum));
    SendMessage(PBM_SETSTEP, WPARAM(step), 0);
    return true;
}

void CProgressBar::StepIt() { SendMessage(PBM_STEPIT, 0, 0); }

bool CProgressBar::SetPos(int position)
{
    if (position < 0)
        return false;
    SendMessage(PBM_SETPOS, WPARAM(position), 0);
    return true;
}

bool CProgressBar::SetText(const char* text)
{
    if (!(flags & progressCaption) || !KeepText(caption, text))
        return false;
    RECT area;
    ::GetClientRect(container, &area);
    area.bottom = frame.Measure(caption).cy;
    area.left = margin;
    ::InvalidateRect(container, &area, TRUE);
    ::UpdateWindow(container);
    return true;
}

bool CProgressBar::SetTitle(const char* text)
{
    return flags & progressTitle && KeepText(title, text) && ::SetWindowTextA(container, title.c_str());
}

CProgressBar::Frame::Frame(CProgressBar& bar)
    : BaseWindow(GetModuleHandleA(nullptr))
    , bar(bar)
{
}

static HFONT MakeFont()
{
    HDC screen = GetDC(nullptr);
    int height = -9 * GetDeviceCaps(screen, LOGPIXELSY) / 72;
    ReleaseDC(nullptr, screen);
    return CreateSimpleFont(height, "Verdana", FW_NORMAL, false);
}

SIZE CProgressBar::Frame::Measure(const std::string& text)
{
    if (!font)
        font = MakeFont();
    HDC screen = ::GetDC(nullptr);
    HGDIOBJ before = SelectObject(screen, font);
    SIZE size {};
    GetTextExtentPoint32A(screen, text.c_str(), int(text.size()), &size);
    SelectObject(screen, before);
    ::ReleaseDC(nullptr, screen);
    return size;
}

// Centred over its owner.
bool CProgressBar::Frame::Open(HWND owner, SIZE size)
{
    if (!RegisterClassStyled(CS_HREDRAW | CS_VREDRAW, nullptr, LoadCursorA(nullptr, IDC_ARROW),
            HBRUSH(intptr_t(COLOR_BTNFACE + 1)), nullptr, "progbarparent", nullptr))
        return false;
    RECT around;
    ::GetWindowRect(owner, &around);
    int left = (around.left + around.right) / 2 - size.cx / 2,
        top = (around.top + around.bottom) / 2 - size.cy / 2;
    RECT place = { left, top, left + size.cx, top + size.cy };
    title = bar.title;
    if (bar.flags & progressPlainFrame)
        return Create(WS_POPUP | WS_DLGFRAME | WS_VISIBLE, place, owner);
    return CreateEx(WS_POPUP | WS_CLIPSIBLINGS | WS_CAPTION | WS_SYSMENU | WS_VISIBLE, place, owner,
        WS_EX_CONTROLPARENT | WS_EX_WINDOWEDGE | WS_EX_DLGMODALFRAME);
}

LRESULT CProgressBar::Frame::WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_PAINT:
        if (!(bar.flags & progressCaption))
            break;
        Paint(window);
        return 0;
    case WM_CLOSE:
        ::DestroyWindow(window); // and the bar with it
        return 0;
    case WM_DESTROY:
        DeleteObject(font);
        font = nullptr;
        m_hWnd = bar.m_hWnd = bar.container = nullptr;
        break;
    }
    return DefWindowProcA(window, message, wParam, lParam);
}

void CProgressBar::Frame::Paint(HWND window)
{
    PAINTSTRUCT paint;
    HDC dc = BeginPaint(window, &paint);
    RECT area;
    ::GetClientRect(window, &area);
    OffsetRect(&area, margin, 0);
    SetBkMode(dc, TRANSPARENT);
    HGDIOBJ before = SelectObject(dc, font);
    DrawTextA(dc, bar.caption.c_str(), -1, &area, DT_LEFT);
    SelectObject(dc, before);
    EndPaint(window, &paint);
}
