#include "kest/VIWIN/helpers.h"

#include "kest/components/print.h"

#include <algorithm>
#include <openfile.h>

void CenterWindow(HWND window)
{
    RECT frame;
    if (!GetWindowRect(window, &frame))
        return;
    const int x = (GetSystemMetrics(SM_CXSCREEN) - (frame.right - frame.left)) / 2;
    const int y = (GetSystemMetrics(SM_CYSCREEN) - (frame.bottom - frame.top)) / 2;
    SetWindowPos(window, nullptr, x, y, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
}

void ScreenToClientRect(HWND window, RECT* rect)
{
    MapWindowPoints(nullptr, window, reinterpret_cast<POINT*>(rect), 2);
}

void ClientToScreenRect(HWND window, RECT* rect)
{
    MapWindowPoints(window, nullptr, reinterpret_cast<POINT*>(rect), 2);
}

static size_t FileNameStart(const std::string& path) { return path.find_last_of("\\/:") + 1; }

std::string SplitPathDirName(const std::string& path) { return path.substr(0, FileNameStart(path)); }
std::string SplitPathFileName(const std::string& path) { return path.substr(FileNameStart(path)); }

DWORD GetFileSizeByName(const std::string& name)
{
    const FilePointer file = OpenFilePath(name, "rb");
    return file && !fseek(file.get(), 0, SEEK_END) ? DWORD(ftell(file.get())) : 0;
}

static bool IsPrinted(char character) { return BYTE(character) > ' ' && character != 0x7F; }

void TrimLeadingNonPrintable(std::string& text)
{
    text.erase(text.begin(), std::ranges::find_if(text, IsPrinted));
}

void TrimTrailingNonPrintable(std::string& text)
{
    text.erase(std::find_if(text.rbegin(), text.rend(), IsPrinted).base(), text.end());
}

size_t ShowLastErrorBox(HWND owner, const char* caption)
{
    constexpr DWORD english = 1033;
    const DWORD error = GetLastError();
    if (!error)
        return 0;
    char text[1024] = "";
    const DWORD length
        = FormatMessageA(FORMAT_MESSAGE_FROM_SYSTEM, nullptr, error, english, text, sizeof text, nullptr);
    MessageBoxA(owner, text, caption, MB_ICONERROR | (owner ? 0 : MB_SYSTEMMODAL));
    return length;
}

void DebugPrintf(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    OutputDebugStringA(PrintedList(format, arguments).c_str());
    va_end(arguments);
}

HFONT CreateSimpleFont(int height, const char* face, int weight, bool isItalic)
{
    return CreateFontA(height, 0, 0, 0, weight, isItalic, FALSE, FALSE, DEFAULT_CHARSET, OUT_DEFAULT_PRECIS,
        CLIP_DEFAULT_PRECIS, DEFAULT_QUALITY, 0, face);
}

HFONT CreateSizedFont(int stockFont, int height, int width, int weight)
{
    LOGFONTA font = { .lfCharSet = ANSI_CHARSET, .lfFaceName = "Arial" };
    if (stockFont > 0)
        GetObjectA(GetStockObject(stockFont), sizeof font, &font);
    font.lfHeight = height;
    font.lfWidth = width;
    font.lfWeight = weight;
    return CreateFontIndirectA(&font);
}

template <typename Draw> static void DrawWith(HDC dc, HPEN pen, HBRUSH brush, const Draw& draw)
{
    const HGDIOBJ oldPen = SelectObject(dc, pen), oldBrush = SelectObject(dc, brush);
    draw();
    SelectObject(dc, oldPen);
    SelectObject(dc, oldBrush);
}

void DrawRectangle(HDC dc, HPEN pen, HBRUSH brush, int left, int top, int right, int bottom)
{
    DrawWith(dc, pen, brush, [&] { Rectangle(dc, left, top, right, bottom); });
}

void DrawLine(HDC dc, HPEN pen, int x1, int y1, int x2, int y2)
{
    const HGDIOBJ oldPen = SelectObject(dc, pen);
    MoveToEx(dc, x1, y1, nullptr);
    LineTo(dc, x2, y2);
    SelectObject(dc, oldPen);
}

void DrawCircle(HDC dc, HPEN pen, HBRUSH brush, int x, int y, int radius)
{
    DrawWith(dc, pen, brush, [&] { Ellipse(dc, x - radius, y - radius, x + radius, y + radius); });
}
