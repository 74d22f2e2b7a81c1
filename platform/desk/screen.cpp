#include "platform/desk/screen.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <future>
#include <sys/timerfd.h>
#include <thread>
#include <unistd.h>
#include <utility>

#include "platform/desk/pointer.h"
#include "platform/desk/session.h"
#include "platform/desk/xerrors.h"
#include "platform/desk/xmonitors.h"
#include "platform/desk/xmove.h"
#include "platform/desk/xname.h"
#include "platform/desk/xplace.h"
#include "platform/desk/xsight.h"
#include "platform/desk/xvisual.h"
#include "platform/gl/swap.h"
#include "platform/user/activation.h"
#include "platform/user/input.h"
#include "platform/user/places.h"

namespace Layer {

// Microseconds in which most windows are painted: shown half, they'd flicker.
constexpr int64_t paintTime = 5000;

constexpr int timeToRaise = 200; // milliseconds that the desktop has to raise a window

// For a desktop that has stopped answering when the program ends.
constexpr std::chrono::seconds patienceAtEnd { 5 };

struct Hint {
    const char *name, *value;
};

constexpr Hint hints[] = {
    { SDL_HINT_FRAMEBUFFER_ACCELERATION, "0" }, // else each update goes through OpenGL, at 20 times the work
    { SDL_HINT_VIDEODRIVER, "x11" }, // Wayland lets no program place its windows
    { SDL_HINT_NO_SIGNAL_HANDLERS, "1" },
    { SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0" }, // SDL_QUIT means a lost display then
    { SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1" }, // a click that activates a window also counts in it
    { "SDL_VIDEO_X11_XINPUT2", "0" }, // SDL 3, which may be behind SDL 2, counts a quick click twice with it
    { SDL_HINT_VIDEO_X11_XRANDR, "0" }, // else it crashes when a window closes while no monitor is connected
    { SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1" },
    { SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0" }, // else KDE turns off its desktop effects
};

Screen::Screen()
    : wakeUp(timerfd_create(CLOCK_MONOTONIC, TFD_CLOEXEC | TFD_NONBLOCK))
{
}

Screen* Screen::Open()
{
    static auto* screen = new Screen; // for as long as the program runs
    CatchDisplayErrors([] { screen->Lose(); });
    std::promise<void> begun;
    std::thread([&begun] {
        screen->Begin();
        begun.set_value();
        screen->Run();
    }).detach();
    begun.get_future().get();
    atexit([] { screen->Close(); }); // the X library's own end takes its locks away, whoever uses them
    return screen;
}

void Screen::Begin()
{
    for (const Hint& hint : hints)
        SDL_SetHint(hint.name, hint.value);
    auto makeHidden = [] {
        return SDL_CreateWindow(
            "", 0, 0, 1, 1, SDL_WINDOW_HIDDEN | SDL_WINDOW_BORDERLESS | SDL_WINDOW_SKIP_TASKBAR);
    };
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0)
        hidden = makeHidden();
    if (hidden && !SDL_GetWindowSurface(hidden) && ChooseUsualColors(hidden))
        hidden = makeHidden();
    if (!hidden || !SDL_GetWindowSurface(hidden)) {
        fprintf(stderr,
            "No desktop to show windows on (%s). It takes an X server, on Wayland XWayland. Is DISPLAY "
            "right?\n",
            SDL_GetError());
        _exit(1); // unseen, the program could neither be used nor closed
    }
    Measure();
}

void Screen::Lose()
{
    if (!isOver.exchange(true)) {
        fputs("The desktop is gone.\n", stderr);
        LetWaitersGo();
        EndSession();
    }
    Rest();
}

void Screen::Close()
{
    isOver = true;
    LetWaitersGo();
    WakeIn(0);
    (void)resting.try_acquire_for(patienceAtEnd);
}

void Screen::Rest()
{
    resting.release();
    RestForEver();
}

// Talks to nobody but this machine's kernel: the display may be gone, and the caller hold locks.
void Screen::WakeIn(int64_t microseconds)
{
    const itimerspec moment = { {}, { 0, std::max<int64_t>(microseconds, 1) * 1000 } };
    timerfd_settime(wakeUp, 0, &moment, nullptr);
}

void Screen::Wake()
{
    if (!isWoken.exchange(true))
        WakeIn(paintTime);
}

void Screen::Change()
{
    isChanged = true;
    Wake();
}

void Screen::WaitUntilShown()
{
    auto shown = std::make_shared<Event>(Event::State { .manualReset = true, .set = false });
    {
        std::lock_guard guard(waitersLock);
        if (isOver)
            return;
        waiters.push_back(shown);
    }
    isWoken = true;
    WakeIn(0);
    const std::shared_ptr<Waitable> objects[] = { shown };
    WaitFor({ .objects = objects });
}

void Screen::GiveText(const std::string& text)
{
    {
        std::lock_guard guard(textLock);
        given = text;
    }
    Wake();
}

std::string Screen::TakeText()
{
    isTextWanted = true;
    WaitUntilShown();
    std::lock_guard guard(textLock);
    return taken;
}

// No lock is held while another program is asked for its text: that may take a second.
void Screen::ExchangeTexts()
{
    std::unique_lock guard(textLock);
    const std::optional<std::string> next = std::exchange(given, {});
    guard.unlock();
    if (next)
        SDL_SetClipboardText(next->c_str());
    if (!isTextWanted.exchange(false))
        return;
    char* text = SDL_GetClipboardText();
    guard.lock();
    taken = text;
    SDL_free(text);
}

bool Screen::Moves(HWND window, POINT pressed)
{
    {
        std::lock_guard guard(moveLock);
        moved = window;
        pressedAt = pressed;
    }
    WaitUntilShown();
    std::lock_guard guard(moveLock);
    return std::exchange(moved, nullptr) != window;
}

// The desktop drags only windows that its window manager knows, and only while the button is held.
void Screen::PassOnMove()
{
    std::lock_guard guard(moveLock);
    const ScreenWindow* window = Find(moved);
    if (window && window->TakesFocus() && heldButtons & SDL_BUTTON_LMASK
        && LetDesktopMove(window->window, CurrentZoom().Out(pressedAt)))
        moved = nullptr;
}

std::vector<std::shared_ptr<Event>> Screen::TakeWaiters()
{
    std::lock_guard guard(waitersLock);
    return std::exchange(waiters, {});
}

void Screen::LetWaitersGo()
{
    for (const auto& waiter : TakeWaiters())
        waiter->Set();
}

void Screen::AwaitNews()
{
    if (SDL_HasEvents(SDL_FIRSTEVENT, SDL_LASTEVENT)) // from the program's own calls: the wait misses them
        return;
    const bool isOwed = std::ranges::any_of(windows, [](const auto& window) { return window->IsOwed(); });
    const OutsideWait waiting;
    AwaitEvents(hidden, wakeUp, brought ? timeToRaise : isOwed ? patience : -1);
    uint64_t count;
    (void)!read(wakeUp, &count, sizeof count); // resets the timer
}

// A window that nobody sees isn't updated, and its OpenGL pictures aren't even drawn.
void Screen::FollowSight()
{
    bool hasAppeared = false;
    for (const auto& window : windows)
        hasAppeared |= window->FollowSight();
    if (hasAppeared)
        DrawWaitingPictures();
}

void Screen::Run()
{
    for (;;) {
        AwaitNews();
        if (isOver)
            Rest();
        for (SDL_Event event; TakeEvent(event);)
            Handle(event);
        FollowButtons();
        FollowFocus();
        isWoken = false; // before all that follows: what changes from here on wakes this thread again
        const std::vector<std::shared_ptr<Event>> told = TakeWaiters(); // later ones wait for the next round
        ExchangeTexts();
        PassOnMove();
        if (isChanged.exchange(false))
            Arrange();
        InsistOnOrder();
        FollowSight();
        for (const auto& window : windows) {
            window->AskAgain();
            if (!window->Present(!told.empty()))
                Wake();
        }
        for (const auto& waiter : told)
            waiter->Set();
    }
}

ScreenWindow* Screen::Find(uint32_t id)
{
    auto found = std::ranges::find(windows, id, [](const auto& one) { return SDL_GetWindowID(one->window); });
    return found == windows.end() ? nullptr : found->get();
}

ScreenWindow* Screen::Find(HWND handle)
{
    auto found = std::ranges::find(windows, handle, [](const auto& one) { return one->shown.handle; });
    return found == windows.end() ? nullptr : found->get();
}

void Screen::Arrange()
{
    std::vector<ShownWindow> shown = DesktopWindows();
    std::ranges::reverse(shown);
    std::erase_if(windows, [&](const auto& window) {
        auto next = std::ranges::find(shown, window->shown.handle, &ShownWindow::handle);
        return next == shown.end() || !window->MayBecome(*next);
    });
    std::erase_if(awaited, [&](HWND handle) { return !Find(handle); });
    const Zoom zoom = CurrentZoom();
    const bool isZoomed = std::exchange(shownScale, zoom.scale) != zoom.scale;
    std::vector<HWND> order;
    for (const ShownWindow& next : shown) {
        if (!next.IsMinimized())
            order.push_back(next.handle);
        ScreenWindow* known = Find(next.handle);
        if (known && known->Update(next, zoom))
            NoteRaised(*known);
        if (!known)
            windows.push_back(std::make_unique<ScreenWindow>(*this, next, zoom, Find(next.owner)));
    }
    Restack(order);
    GiveFocus();
    ShowPointer(isZoomed);
    ConfinePointer();
    if (isZoomed)
        FollowMouse(); // the mouse rests, but the program's desktop has moved under it
}

// Brings the desktop's z-order in line with the program's, raising as few windows as possible: some desktops
// put a raised window that has an owner above everything, even the taskbar.
void Screen::Restack(const std::vector<HWND>& order)
{
    size_t kept = 0, from = 0;
    auto placeOf = [&](HWND handle) {
        auto place = std::ranges::find(windows, handle, [](const auto& one) { return one->shown.handle; });
        return size_t(place - windows.begin());
    };
    for (; kept < order.size() && placeOf(order[kept]) >= from; kept++)
        from = placeOf(order[kept]) + 1;
    for (; kept < order.size(); kept++) {
        auto place = windows.begin() + ptrdiff_t(placeOf(order[kept]));
        SDL_Window* lower = Find(order[kept - 1])->window;
        const bool hasCome = Find((*place)->shown.owner) && IsAbove((*place)->window, lower);
        if (!hasCome)
            PutAbove(lower, (*place)->window);
        std::rotate(place, place + 1, windows.end());
    }
}

// Where the program has made another window the active one, the desktop follows. A user who is in another
// program stays there: the window gets the keyboard when he comes back.
void Screen::GiveFocus()
{
    const HWND wanted = GetActiveWindow();
    if (std::exchange(active, wanted) == wanted || !wanted)
        return;
    const ScreenWindow* window = Find(wanted);
    if (!window || (window->window == SDL_GetKeyboardFocus() && awaited.empty()))
        return;
    if (isLeft) {
        active = nullptr;
        ApplicationDeactivated();
        return;
    }
    awaited.push_back(wanted);
    BringForward(*window);
}

void Screen::BringForward(const ScreenWindow& window)
{
    SDL_RaiseWindow(window.window);
    GiveKeyboard(window.window); // SDL only asks the window manager, and there may be none
    brought = window.shown.handle;
    broughtAt = SDL_GetTicks();
    NoteRaised(window);
}

// Some desktops raise no window that asks for it, only those that are new.
void Screen::InsistOnOrder()
{
    if (!brought || SDL_GetTicks() - broughtAt < timeToRaise)
        return;
    const auto first = std::ranges::find(
        windows, std::exchange(brought, nullptr), [](const auto& one) { return one->shown.handle; });
    const bool isCovered = first != windows.end()
        && SDL_GetKeyboardFocus() // else another program is in front
        && std::any_of(windows.begin(), first, [&](const auto& lower) {
               return !lower->shown.IsMinimized() && IsAbove(lower->window, (*first)->window);
           });
    if (!isCovered)
        return;
    for (auto window = first; window != windows.end(); ++window) {
        if ((*window)->TakesFocus() && !(*window)->shown.IsMinimized())
            (*window)->ShowAnew();
    }
    GiveKeyboard((*first)->window);
}

// The desktop holds the mouse only within the window that has the focus.
void Screen::ConfinePointer()
{
    std::optional<RECT> limits;
    {
        WindowsLock lock;
        limits = Input().cursorLimits;
    }
    const HWND wanted = limits ? active : nullptr;
    if (wanted == confining)
        return;
    if (const ScreenWindow* before = Find(std::exchange(confining, wanted)))
        SDL_SetWindowMouseRect(before->window, nullptr);
    if (const ScreenWindow* window = Find(wanted)) {
        const Zoom zoom = CurrentZoom();
        const POINT corner = zoom.Out(POINT { limits->left, limits->top });
        const SIZE size = zoom.Out(SIZE { WidthOf(*limits), HeightOf(*limits) });
        const SDL_Rect part
            = { corner.x - window->Place().x, corner.y - window->Place().y, size.cx, size.cy };
        SDL_WarpMouseInWindow(window->window, part.x + part.w / 2, part.y + part.h / 2);
        SDL_SetWindowMouseRect(window->window, &part);
    }
}

void Screen::ShowPointer(bool isZoomed)
{
    HCURSOR wanted;
    {
        WindowsLock lock;
        wanted = Input().pointerHidden > 0 ? nullptr : Input().pointer;
    }
    if (wanted == pointer && !isZoomed)
        return;
    pointer = wanted;
    SDL_Cursor* old = std::exchange(cursor, wanted ? MakePointer(wanted, shownScale) : nullptr);
    SDL_ShowCursor(cursor ? SDL_ENABLE : SDL_DISABLE);
    if (cursor)
        SDL_SetCursor(cursor);
    if (old)
        SDL_FreeCursor(old);
}

}
