// Tells a person what the program is waiting for, and lets them end the wait.
#pragma once

#include <string>
#include <winuser.h>

namespace Layer {

class FetchWindow {
public:
    explicit FetchWindow(const std::string& file);
    ~FetchWindow();
    FetchWindow(const FetchWindow&) = delete;

    // By Escape, the button or the close button. Of the thread's other messages only paints are handled: it
    // is in the middle of something.
    bool IsCancelled();

private:
    HWND window;
};

// The program or this thread is to end.
bool IsAskedToEnd();

}
