// A window with controls on it, which notes what they tell it.
#pragma once

#include <string>

#include "tests/platform/user/stage.h"

using namespace Layer;

class Form : public testing::Test {
protected:
    Form()
        : parent(Open(WS_POPUP | WS_VISIBLE, { 0, 0, 400, 300 }, nullptr,
            [this](
                HWND, UINT message, WPARAM wParam, LPARAM lParam) { return Hear(message, wParam, lParam); }))
    {
    }
    ~Form() override
    {
        answer = {};
        DestroyWindow(parent);
    }

    HWND Add(const char* kind, const char* text, DWORD style, Place place, int id = 1)
    {
        HWND control = CreateWindowExA(0, kind, text, WS_CHILD | WS_VISIBLE | style, place.x, place.y,
            place.width, place.height, parent, reinterpret_cast<HMENU>(intptr_t { id }), nullptr, nullptr);
        SendMessageA(control, WM_SETFONT, reinterpret_cast<WPARAM>(GetStockObject(DEFAULT_GUI_FONT)), FALSE);
        WaitUntilIdle();
        log.clear();
        return control;
    }

    // What was told since the last look: "id:code " for each WM_COMMAND.
    std::string Told() { return std::exchange(log, {}); }

    static std::string TextOf(HWND window)
    {
        char text[200];
        GetWindowTextA(window, text, sizeof text);
        return text;
    }

    static LRESULT Send(HWND window, UINT message, LONG_PTR wParam = 0, LONG_PTR lParam = 0)
    {
        return SendMessageA(window, message, WPARAM(wParam), lParam);
    }
    static LRESULT SendText(HWND window, UINT message, LONG_PTR wParam, const char* text)
    {
        return SendMessageA(window, message, WPARAM(wParam), reinterpret_cast<LPARAM>(text));
    }

    static void Drag(int fromX, int fromY, int toX, int toY)
    {
        MoveMouse(fromX, fromY);
        PressButton(VK_LBUTTON, true);
        WaitUntilIdle();
        MoveMouse(toX, toY);
        WaitUntilIdle();
        PressButton(VK_LBUTTON, false);
        WaitUntilIdle();
    }

    static void TypeWith(int held, int key)
    {
        PressKey(held, true);
        TypeKey(key);
        PressKey(held, false);
        WaitUntilIdle();
    }

    std::string log;
    Answer answer; // the test's own, before that of the form
    const HWND parent;

private:
    std::optional<LRESULT> Hear(UINT message, WPARAM wParam, LPARAM lParam)
    {
        if (message == WM_COMMAND)
            log += std::to_string(LOWORD(wParam)) + ":" + std::to_string(HIWORD(wParam)) + " ";
        return answer ? answer(parent, message, wParam, lParam) : std::nullopt;
    }
};
