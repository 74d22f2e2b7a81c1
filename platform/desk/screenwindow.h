// A top-level window on the machine's desktop, which gives it no frame: captions and borders are part of the
// surface, so pixels and places are the same with and without a display.
#pragma once

#include <SDL2/SDL.h>
#include <atomic>

#include "platform/desk/drawnparts.h"
#include "platform/desk/shown.h"
#include "platform/desk/zoom.h"

namespace Layer {

class Screen;

constexpr int patience = 1000; // milliseconds for the desktop to show a window, before it is asked again

class ScreenWindow {
public:
    ScreenWindow(Screen& screen, const ShownWindow& shown, Zoom zoom, const ScreenWindow* owner);
    ~ScreenWindow();
    ScreenWindow(const ScreenWindow&) = delete;

    // False when the desktop's window can't be changed into this one: a new one is needed.
    bool MayBecome(const ShownWindow& next) const;
    bool Update(const ShownWindow& next, Zoom newZoom); // true when it was resized: SDL may have raised it
    void Damage(); // all of it is to be presented
    // Shows what was drawn since the last time. False when that has to wait, for somebody still draws.
    bool Present(bool atOnce);
    bool FollowSight(); // true when it can be seen again
    void Follow(); // the machine's desktop says that it has moved
    // The desktop was asked to show or minimise it and hasn't yet, as far as known.
    bool IsOwed() const { return isOwed; }
    void AskAgain(); // when the desktop has owed it for a while
    bool HasArrived(); // now that it shows: true when the desktop owed it
    void ShowAnew(); // hides and shows it, for desktops that bring only new windows to the front
    void Restore(); // the desktop has brought it back from its task bar
    void StayWithinReach(); // whatever became of the monitor on which it stands
    POINT Place() const { return place; } // on the machine's desktop
    RECT Frame() const; // there, too; with the class style CS_SEENWHOLE, without the borders
    bool TakesFocus() const; // unlike lists, menus, tips and what asks for none

    SDL_Window* window = nullptr;
    ShownWindow shown;

private:
    bool Appears(); // asks the desktop to show it; true when it soon does
    void Minimize();
    void MoveTo(POINT to);
    SIZE Size() const; // on the machine's desktop
    void TellPlace(void (*move)(HWND, POINT));
    void Watch(std::shared_ptr<Surface> surface);
    bool IsWhole();
    void SetShape();
    void SetIcon();

    Screen& screen;
    Zoom zoom;
    bool isOwed = false;
    uint32_t askedAt = 0;
    POINT place = {}; // on the machine's desktop, as far as known
    std::shared_ptr<std::atomic<int>> following = std::make_shared<std::atomic<int>>(0);
    std::shared_ptr<std::atomic<bool>> isInSight = std::make_shared<std::atomic<bool>>(false);
    std::shared_ptr<Surface> watched;
    std::optional<uint32_t> waitsSince; // when a half-drawn picture began to wait
    bool isBlank = true; // the desktop has no picture of it yet, or one of another size
    std::shared_ptr<DrawnParts> drawn
        = std::make_shared<DrawnParts>(); // since the last time; under the surface's lock
};

}
