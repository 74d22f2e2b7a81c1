// The machine's desktop, reached through SDL. One thread of its own does all that: SDL allows no other.
#pragma once

#include <atomic>
#include <memory>
#include <vector>

#include "platform/desk/screenwindow.h"

namespace Layer {

class Screen {
public:
    static Screen* Open(); // null when there is no display after all

    // From any thread, under any lock
    void Change(); // the windows are to be arranged anew
    void Wake(); // there is something to present

    SIZE size = {};

private:
    bool Begin();
    void Run();
    void Arrange();
    void Restack(const std::vector<HWND>& order);
    void ShowPointer();
    void FollowFocus();

    void Handle(const SDL_Event& event);
    void HandleWindow(const SDL_WindowEvent& event);
    void HandleKey(const SDL_KeyboardEvent& event);
    ScreenWindow* Find(uint32_t id);
    void MoveMouseTo(uint32_t window, int x, int y);

    std::atomic<bool> isChanged = false, isWoken = false;
    std::vector<std::unique_ptr<ScreenWindow>> windows; // the lowest first, as the desktop has them
    HWND active = nullptr; // as the desktop was told last
    bool mayHaveFocus = false; // an event has told something new
    HCURSOR pointer = nullptr;
    SDL_Cursor* cursor = nullptr;
};

}
