// Windows whose messages a test hears and may answer.
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <layertest.h>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <vector>
#include <windows.h>

// No answer leaves the message to the system.
using Answer = std::function<std::optional<LRESULT>(HWND, UINT, WPARAM, LPARAM)>;

// The answers of the running test. What is left open when it ends is closed without asking them.
class Answers : testing::EmptyTestEventListener {
public:
    Answers() { testing::UnitTest::GetInstance()->listeners().Append(this); }

    LPVOID Add(Answer answer)
    {
        std::lock_guard guard(lock);
        all[++last] = std::make_shared<Answer>(std::move(answer));
        return reinterpret_cast<LPVOID>(last);
    }

    std::shared_ptr<Answer> Find(LONG_PTR number)
    {
        std::lock_guard guard(lock);
        auto found = all.find(number);
        return found == all.end() ? nullptr : found->second;
    }

private:
    void OnTestEnd(const testing::TestInfo&) override
    {
        {
            std::lock_guard guard(lock);
            all.clear();
        }
        EnumThreadWindows(
            GetCurrentThreadId(), [](HWND window, LPARAM) { return DestroyWindow(window), TRUE; }, 0);
    }

    std::mutex lock;
    std::map<LONG_PTR, std::shared_ptr<Answer>> all;
    LONG_PTR last = 0;
};

inline Answers& answers = *new Answers;

inline LRESULT StageProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_NCCREATE)
        SetWindowLongA(window, GWL_USERDATA,
            reinterpret_cast<LONG_PTR>(reinterpret_cast<CREATESTRUCTA*>(lParam)->lpCreateParams));
    const auto answer = answers.Find(GetWindowLongA(window, GWL_USERDATA));
    if (answer && *answer) {
        if (auto result = (*answer)(window, message, wParam, lParam))
            return *result;
    }
    return DefWindowProcA(window, message, wParam, lParam);
}

// Handles this thread's messages until the object is signalled.
inline void HandleMessagesUntil(HANDLE object)
{
    while (MsgWaitForMultipleObjects(1, &object, FALSE, 60'000, QS_ALLINPUT) == WAIT_OBJECT_0 + 1) {
        MSG message;
        while (PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE)) {
            TranslateMessage(&message);
            DispatchMessageA(&message);
        }
    }
}

struct Place {
    int x, y, width, height;
};

// Opens a window of a class "Stage" with the colour as its ground.
inline HWND Open(DWORD style, Place place, HWND parent = nullptr, Answer answer = {},
    COLORREF ground = RGB(255, 255, 255), UINT classStyle = CS_DBLCLKS)
{
    const std::string name = "Stage" + std::to_string(ground) + "/" + std::to_string(classStyle);
    WNDCLASSA windowClass = { classStyle, StageProcedure };
    windowClass.hbrBackground = CreateSolidBrush(ground);
    windowClass.hCursor = LoadCursorA(nullptr, IDC_ARROW);
    windowClass.lpszClassName = name.c_str();
    RegisterClassA(&windowClass); // fails for the second window of a kind, which needs no other class
    return CreateWindowExA(0, name.c_str(), "", style, place.x, place.y, place.width, place.height, parent,
        nullptr, nullptr, answers.Add(std::move(answer)));
}

// What the window shows at a point of its client area, whoever has drawn it.
inline COLORREF Shown(HWND window, int x, int y)
{
    HWND top = window;
    POINT point = { x, y };
    while (GetWindowLongA(top, GWL_STYLE) & WS_CHILD)
        top = GetParent(top);
    ClientToScreen(window, &point);
    RECT frame;
    GetWindowRect(top, &frame);
    // Without its clipping styles the window may read what its children have drawn.
    const LONG_PTR style = GetWindowLongA(top, GWL_STYLE);
    SetWindowLongA(top, GWL_STYLE, style & ~LONG_PTR(WS_CLIPCHILDREN));
    HDC dc = GetWindowDC(top);
    const COLORREF color = GetPixel(dc, point.x - frame.left, point.y - frame.top);
    ReleaseDC(top, dc);
    SetWindowLongA(top, GWL_STYLE, style);
    return color;
}

constexpr COLORREF red = RGB(255, 0, 0), green = RGB(0, 255, 0), blue = RGB(0, 0, 255),
                   white = RGB(255, 255, 255);
