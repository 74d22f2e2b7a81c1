#include "outside/reel/screen.h"

#include <algorithm>
#include <cmath>
#include <openfile.h>

static HINSTANCE instance;
static const char* windowClass;

int ReelScreen::Attach(HINSTANCE library, DWORD reason, const char* className)
{
    if (reason == DLL_PROCESS_ATTACH) {
        instance = library;
        windowClass = className;
        const WNDCLASSA description = { .style = CS_HREDRAW | CS_VREDRAW,
            .lpfnWndProc = Procedure,
            .hInstance = instance,
            .hCursor = LoadCursorA(nullptr, IDC_ARROW),
            .lpszClassName = windowClass };
        RegisterClassA(&description);
        OpenImaging();
    } else if (reason == DLL_PROCESS_DETACH) {
        CloseImaging();
        UnregisterClassA(windowClass, instance);
    }
    return TRUE;
}

ReelScreen::ReelScreen(const char* notice, bool isTransparent)
    : notice(notice)
    , isTransparent(isTransparent)
{
}

ReelScreen::~ReelScreen()
{
    if (!window)
        return;
    SetWindowLongA(window, GWL_USERDATA, 0);
    DestroyWindow(window);
}

// Reads only as much as shows that a file is too large: a real movie may have any size.
static std::string BeginningOf(FILE* file)
{
    std::string bytes;
    char block[16'384];
    while (const size_t count = bytes.size() <= Reel::largestFile ? fread(block, 1, sizeof block, file) : 0)
        bytes.append(block, count);
    return bytes;
}

bool ReelScreen::Open(HWND parent, const std::string& path, int x, int y, int width, int height)
{
    const FilePointer file = OpenFilePath(path, "rb");
    if (!file)
        return false;
    reel = ReadReel(BeginningOf(file.get()));
    folder = path.substr(0, path.find_last_of("\\/") + 1);
    window = CreateWindowExA(
        0, windowClass, "", WS_CHILD | WS_VISIBLE, x, y, width, height, parent, nullptr, instance, nullptr);
    SetWindowLongA(window, GWL_USERDATA, LONG_PTR(this));
    return window;
}

LRESULT ReelScreen::Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (auto* self = reinterpret_cast<ReelScreen*>(GetWindowLongA(window, GWL_USERDATA))) {
        if (message == WM_PAINT) {
            self->Paint();
            return 0;
        }
        if (message == WM_NCDESTROY)
            self->window = nullptr;
        else if (const std::optional<LRESULT> answer = self->Handle(message, wParam, lParam))
            return *answer;
    }
    return DefWindowProcA(window, message, wParam, lParam);
}

void ReelScreen::Move(int x, int y, int width, int height)
{
    SetWindowPos(window, nullptr, x, y, width, height, SWP_NOZORDER | SWP_NOACTIVATE);
}

void ReelScreen::SetScaled(bool fillsWindow)
{
    isScaled = fillsWindow;
    Repaint();
}

const std::string* ReelScreen::Variable(std::string_view name) const
{
    const auto found = reel.variables.find(name);
    return found == reel.variables.end() ? nullptr : &found->second;
}

void ReelScreen::SetVariable(std::string_view name, std::string_view value)
{
    reel.variables[std::string(name)] = value.substr(0, Reel::longestValue);
    Repaint();
}

void ReelScreen::Reach(size_t index)
{
    current = index;
    for (const auto& [name, value] : reel.frames[current].settings)
        SetVariable(name, Expanded(value));
    Repaint();
}

// Lessons give their numbers with six decimals, which nobody wants to read.
static std::string_view WithoutIdleZeros(std::string_view value)
{
    constexpr size_t decimals = 6;
    const size_t point = value.find('.');
    if (point == value.npos || value.size() - point != decimals + 1
        || value.find_first_not_of("-.0123456789") != value.npos)
        return value;
    const size_t last = value.find_last_not_of('0');
    return value.substr(0, last == point ? point : last + 1);
}

std::string ReelScreen::Expanded(std::string_view text) const
{
    std::string expanded;
    while (!text.empty() && expanded.size() < Reel::longestValue) {
        const size_t end = text[0] == '$' ? text.find('$', 1) : text.npos;
        const std::string* value = end == text.npos ? nullptr : Variable(text.substr(1, end - 1));
        expanded += value ? WithoutIdleZeros(*value) : text.substr(0, 1);
        text.remove_prefix(value ? end + 1 : 1);
    }
    return expanded;
}

void ReelScreen::Repaint() const
{
    if (window)
        InvalidateRect(window, nullptr, FALSE);
}

// Composes the invalid part in memory, so that nothing flickers.
void ReelScreen::Paint()
{
    PAINTSTRUCT paint;
    const HDC dc = BeginPaint(window, &paint), memory = CreateCompatibleDC(dc);
    const RECT part = paint.rcPaint;
    const HBITMAP bitmap = CreateCompatibleBitmap(dc, part.right - part.left, part.bottom - part.top);
    SelectObject(memory, bitmap);
    SetViewportOrgEx(memory, -part.left, -part.top, nullptr);
    RECT client {};
    GetClientRect(window, &client);
    DrawBackground(memory, client);
    SetBkMode(memory, TRANSPARENT);
    if (reel.frames.empty())
        DrawNotice(memory, client, reel.damage.empty() ? notice : reel.damage);
    else
        DrawFrame(memory, client);
    BitBlt(dc, part.left, part.top, part.right - part.left, part.bottom - part.top, memory, part.left,
        part.top, SRCCOPY);
    DeleteDC(memory);
    DeleteObject(bitmap);
    EndPaint(window, &paint);
}

void ReelScreen::DrawBackground(HDC dc, const RECT& client) const
{
    const HBRUSH paper = CreateSolidBrush(reel.paper);
    FillRect(dc, &client, paper);
    DeleteObject(paper);
    if (!isTransparent || reel.frames.empty())
        return;
    POINT inParent {}, origin {};
    MapWindowPoints(window, GetParent(window), &inParent, 1);
    SetViewportOrgEx(dc, 0, 0, &origin);
    SetViewportOrgEx(dc, origin.x - inParent.x, origin.y - inParent.y, nullptr);
    SendMessageA(GetParent(window), WM_ERASEBKGND, WPARAM(dc), 0);
    SetViewportOrgEx(dc, origin.x, origin.y, nullptr);
}

static HFONT FontOf(int height)
{
    constexpr int tallest = 1000;
    return CreateFontA(-std::clamp(height, 1, tallest), 0, 0, 0, FW_NORMAL, 0, 0, 0, 0, 0, 0,
        ANTIALIASED_QUALITY, 0, "Arial");
}

void ReelScreen::DrawNotice(HDC dc, RECT client, const std::string& text)
{
    constexpr int margin = 6, height = 13;
    InflateRect(&client, -margin, -margin);
    const HGDIOBJ previous = SelectObject(dc, FontOf(height));
    DrawTextA(dc, text.c_str(), -1, &client, DT_WORDBREAK);
    DeleteObject(SelectObject(dc, previous));
}

static int Scaled(int length, double scale) { return int(std::lround(length * scale)); }

void ReelScreen::DrawFrame(HDC dc, const RECT& client)
{
    const double scale
        = isScaled ? std::min(double(client.right) / reel.width, double(client.bottom) / reel.height) : 1;
    const int width = Scaled(reel.width, scale), height = Scaled(reel.height, scale);
    const POINT corner = { (client.right - width) / 2, (client.bottom - height) / 2 };
    const ReelFrame& frame = reel.frames[current];
    const RECT place = { corner.x, corner.y, corner.x + width, corner.y + height };
    if (!frame.picture.empty() && !picture.Draw(dc, folder + frame.picture, place))
        DrawNotice(dc, place, "The picture " + frame.picture + " can't be shown.");
    for (const ReelText& text : reel.texts)
        DrawLine(dc, text, corner, scale);
    for (const ReelText& text : frame.texts)
        DrawLine(dc, text, corner, scale);
}

void ReelScreen::DrawLine(HDC dc, const ReelText& text, POINT corner, double scale) const
{
    const std::string line = Expanded(text.text);
    const HGDIOBJ previous = SelectObject(dc, FontOf(Scaled(text.height, scale)));
    SetTextColor(dc, text.color);
    SetTextAlign(dc, text.alignment);
    TextOutA(dc, corner.x + Scaled(text.x, scale), corner.y + Scaled(text.y, scale), line.data(),
        int(line.size()));
    DeleteObject(SelectObject(dc, previous));
}
