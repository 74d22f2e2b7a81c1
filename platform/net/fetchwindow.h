// Tells a person what the program is waiting for, and lets them end the wait.
#pragma once

#include <string>
#include <winuser.h>

namespace Layer {

// Shows after a second, beside what somebody is doing. The window with the focus keeps all keys but Escape.
class FetchWindow {
public:
    explicit FetchWindow(std::string text);
    ~FetchWindow();
    FetchWindow(const FetchWindow&) = delete;

    // By Escape, its button or the close button, or because the program or this thread is to end. Of the
    // thread's other messages only paints are handled: it is in the middle of something.
    bool IsCancelled();

private:
    void Show();
    bool HearsCancel();

    const std::string text;
    const int64_t begin;
    DWORD shownAt = 0; // in the messages' time: an Escape from before it isn't taken
    HWND window = nullptr;
    bool isCancelled = false;
};

}
