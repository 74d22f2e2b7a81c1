// The machine's desktop, reached through SDL. One thread of its own does all that: SDL allows no other.
#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <optional>
#include <semaphore>
#include <string>
#include <vector>

#include "platform/desk/monitor.h"
#include "platform/desk/screenwindow.h"
#include "platform/desk/zoom.h"
#include "platform/sync/objects.h"

namespace Layer {

class Screen {
public:
    Screen();
    static Screen* Open(); // ends the program when there is no display after all

    // From any thread, under any lock
    void Change(); // the windows are to be arranged anew
    void Wake(); // there is something to present

    void WaitUntilShown(); // not under a lock

    bool Moves(HWND window, POINT pressed); // as DesktopMoves

    // The desktop's clipboard, in UTF-8
    void GiveText(const std::string& text); // from any thread, under any lock
    std::string TakeText(); // not under a lock; empty when the display is gone

    // The program's desktop
    Monitor MonitorAt(POINT place);
    std::vector<Monitor> Monitors();
    // As FitDesktopTo, FillDesktopWith and DesktopSizeAsSet
    POINT FitTo(SIZE seen, POINT place, int border);
    RECT FillWith(SIZE seen, POINT place);
    SIZE SizeAsSet();
    Zoom CurrentZoom();
    bool IsLeft() const { return isLeft; }

private:
    void Begin();
    const Monitor& Nearest(POINT onMachine) const;
    Zoom ZoomNow() const;
    void Measure();
    bool LearnMonitors(); // true when they have changed
    void FollowMonitors();
    bool HasLostPlace(const ScreenWindow& window) const;
    [[noreturn]] void Lose();
    void Close(); // at the program's end: from now on nobody talks to the display
    [[noreturn]] void Rest();
    void WakeIn(int64_t microseconds);
    void AwaitNews();
    void Run();
    void FollowSight();
    void Arrange();
    std::vector<std::shared_ptr<Event>> TakeWaiters();
    void LetWaitersGo();
    void ExchangeTexts();
    void PassOnMove();
    void Restack(const std::vector<HWND>& order);
    void GiveFocus();
    void BringForward(const ScreenWindow& window);
    void InsistOnOrder();
    void ShowPointer(bool isZoomed);
    void ConfinePointer();
    bool IsOverPopUp();
    void FollowFocus();
    static bool IsUnexpected(const ScreenWindow& underMouse);
    void FollowRaise(const ScreenWindow& window);
    void NoteRaised(const ScreenWindow& window);
    void BringBoxForward(const ScreenWindow& window);
    bool IsOwnWish(const ScreenWindow* focus);

    void Handle(const SDL_Event& event);
    void HandleWindow(const SDL_WindowEvent& event);
    void FollowMouse();
    void MoveMouseTo(POINT place);
    void Return(const ScreenWindow& window);
    void HandleButton(const SDL_MouseButtonEvent& event);
    void FollowButtons();
    void LetGoOfModifiers(const SDL_Keysym& now);
    void HandleKey(const SDL_KeyboardEvent& event);
    ScreenWindow* Find(uint32_t id);
    ScreenWindow* Find(HWND handle);

    SDL_Window* hidden = nullptr; // without any window SDL can't sleep until something happens
    std::mutex sizeLock;
    std::vector<Monitor> monitors; // on the machine's desktop, the main one first
    double wantedScale = 1;
    SIZE fitted = {}, filling = {}; // 0: nothing
    POINT fittedAt = {}, filledAt = {}; // on the machine's desktop
    bool isRearranged = false; // the monitors have changed, and nobody has touched a window since
    std::vector<HWND> wereWhole; // windows that each lay on a single monitor before that

    std::atomic<bool> isChanged = false, isWoken = false;
    std::atomic<bool> isOver = false; // the display is gone, or the program ends
    std::binary_semaphore resting { 0 }; // released when the thread that talks to the display has stopped
    const int wakeUp; // a timerfd: readable from the moment in which there is something to show
    std::mutex waitersLock;
    std::vector<std::shared_ptr<Event>> waiters; // to be told when all is shown
    std::mutex moveLock;
    HWND moved = nullptr; // the window that the desktop is to drag, until it was asked
    POINT pressedAt = {};
    std::mutex textLock;
    std::optional<std::string> given; // text for the clipboard, until the desktop has it
    std::atomic<bool> isTextWanted = false;
    std::string taken;
    std::vector<std::unique_ptr<ScreenWindow>> windows; // the lowest first, as the desktop has them
    HWND active = nullptr; // as the desktop was told last
    std::vector<HWND> awaited; // windows for which the desktop was asked to give the focus, and hasn't yet
    HWND lastFocus = nullptr; // the window that got the focus last, until FollowFocus looks at it
    HWND brought = nullptr; // the window that the desktop was asked to raise, until InsistOnOrder checks that
    uint32_t broughtAt = 0;
    bool mayHaveFocus = false; // the focus may have changed since FollowFocus looked
    bool isLeft = false; // the user has gone to another program, and nothing that opens here takes him away
    unsigned heldButtons = 0; // of a mouse; a touch holds none
    int heldKeys[SDL_NUM_SCANCODES] = {}; // the virtual key that each was when it was pressed
    HCURSOR pointer = nullptr;
    double shownScale = 1;
    HWND confining = nullptr; // the window within which the mouse is held
    SDL_Cursor* cursor = nullptr;
};

}
