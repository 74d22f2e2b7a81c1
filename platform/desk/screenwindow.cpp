#include "platform/desk/screenwindow.h"

#include <algorithm>
#include <utility>
#include <windows.h>

#include "platform/base/codepage.h"
#include "platform/desk/screen.h"
#include "platform/desk/showscaled.h"
#include "platform/desk/xname.h"
#include "platform/desk/xplace.h"
#include "platform/desk/xshape.h"
#include "platform/desk/xshow.h"
#include "platform/desk/xsight.h"
#include "platform/desk/xvisual.h"
#include "platform/gdi/icons.h"
#include "platform/sync/kernel.h"
#include "platform/sync/queue.h"
#include "platform/user/arrange.h"
#include "platform/user/keptpicture.h"
#include "platform/user/metrics.h"
#include "platform/user/places.h"

namespace Layer {

static POINT CornerOf(const RECT& rect) { return { rect.left, rect.top }; }

static bool IsPopUp(const ShownWindow& shown) { return IsPopUp(shown.style, shown.exStyle); }

static uint32_t FlagsFor(const ShownWindow& shown)
{
    uint32_t flags = SDL_WINDOW_BORDERLESS;
    if (shown.owner || (shown.exStyle & WS_EX_TOOLWINDOW))
        flags |= SDL_WINDOW_SKIP_TASKBAR;
    if (shown.exStyle & WS_EX_TOPMOST)
        flags |= SDL_WINDOW_ALWAYS_ON_TOP;
    return flags;
}

// No window manager hears of a pop-up. SDL's own flag for menus would do that too, but SDL 3, which may be
// behind SDL 2, takes the keyboard for them, and gives it back to the window under the mouse.
static SDL_Window* Create(const ShownWindow& shown, POINT corner, SIZE size)
{
    SDL_SetHint(SDL_HINT_X11_FORCE_OVERRIDE_REDIRECT, IsPopUp(shown) ? "1" : "0");
    SDL_Window* window = SDL_CreateWindow(ToUtf8(shown.title).c_str(), corner.x, corner.y, size.cx, size.cy,
        FlagsFor(shown) | SDL_WINDOW_HIDDEN);
    if (IsPopUp(shown))
        CallMenu(window);
    return window;
}

ScreenWindow::ScreenWindow(Screen& screen, const ShownWindow& shown, Zoom zoom, const ScreenWindow* owner)
    : shown(shown)
    , screen(screen)
    , zoom(zoom)
{
    const POINT corner = zoom.Out(CornerOf(shown.frame));
    window = Create(shown, corner, Size());
    if (shown.shape)
        SetShape();
    if (owner)
        SDL_SetWindowModalFor(window, owner->window); // this only keeps it above its owner
    SetProgramName(window);
    SetIcon();
    HearOfCovers(window);
    KeepPictureWhenSized(window);
    SetInSight(shown.handle, false); // until the desktop has it
    place = corner;
    SDL_SetWindowPosition(window, corner.x, corner.y);
    const bool comesAlong = owner && shown.handle != GetActiveWindow(); // as when its owner is restored
    if (shown.exStyle & WS_EX_NOACTIVATE || screen.IsLeft() || comesAlong)
        ShowWithoutFocus(window);
    if (Appears())
        SDL_ShowWindow(window);
    if (shown.IsMinimized())
        Minimize();
    Watch(shown.surface);
}

ScreenWindow::~ScreenWindow()
{
    Watch(nullptr);
    DestroyWithColors(window);
}

bool ScreenWindow::Appears()
{
    isOwed = !IsShownWithin(patience, window);
    askedAt = SDL_GetTicks();
    return !isOwed;
}

void ScreenWindow::Minimize()
{
    isOwed = true;
    askedAt = SDL_GetTicks();
    SDL_MinimizeWindow(window);
}

// Some desktops can't minimise: there the window would stay in view, and answer nothing.
void ScreenWindow::AskAgain()
{
    if (!isOwed || SDL_GetTicks() - askedAt < patience)
        return;
    askedAt = SDL_GetTicks();
    const bool isIcon = IsIcon(window);
    isOwed = !isIcon && !shown.IsMinimized();
    if (isOwed)
        IsShownWithin(0, window); // an event will tell
    else if (!isIcon)
        Restore();
}

void ScreenWindow::ShowAnew()
{
    SDL_HideWindow(window);
    if (Appears())
        SDL_ShowWindow(window);
}

bool ScreenWindow::HasArrived() { return std::exchange(isOwed, false); }

bool ScreenWindow::MayBecome(const ShownWindow& next) const
{
    return FlagsFor(next) == FlagsFor(shown) && IsPopUp(next) == IsPopUp(shown)
        && next.shape.has_value() == shown.shape.has_value();
}

bool ScreenWindow::Update(const ShownWindow& next, Zoom newZoom)
{
    const SIZE oldSize = Size();
    const ShownWindow before = std::exchange(shown, next);
    const Zoom oldZoom = std::exchange(zoom, newZoom);
    const bool isZoomed = oldZoom.scale != newZoom.scale;
    const bool isCountedAnew = !IsSame(oldZoom.origin, newZoom.origin);
    const SIZE size = Size();
    const bool isSized = size.cx != oldSize.cx || size.cy != oldSize.cy;
    if (isSized)
        SDL_SetWindowSize(window, size.cx, size.cy);
    if (before.shape != next.shape || (next.shape && (isSized || isZoomed)))
        SetShape();
    const POINT corner = CornerOf(next.frame);
    // While a person moves the window by the desktop's means, the program follows, not the desktop.
    const bool isFollowing = *following > 0;
    if ((isCountedAnew || (isZoomed && !next.isSeenWhole))
        && (isFollowing || oldZoom.IsShownAt(corner, place)))
        StayWithinReach();
    else if (!isFollowing && !zoom.IsShownAt(corner, place))
        MoveTo(zoom.Out(corner));
    if (isZoomed)
        Damage();
    if (before.title != next.title)
        SDL_SetWindowTitle(window, ToUtf8(next.title).c_str());
    if (before.icon != next.icon)
        SetIcon();
    if (next.IsMinimized() && !before.IsMinimized())
        Minimize();
    if (!next.IsMinimized() && before.IsMinimized() && Appears())
        SDL_RestoreWindow(window);
    if (watched != next.surface)
        Watch(next.surface);
    return isSized;
}

bool ScreenWindow::TakesFocus() const { return !IsPopUp(shown) && !(shown.exStyle & WS_EX_NOACTIVATE); }

SIZE ScreenWindow::Size() const { return zoom.Out(SIZE { WidthOf(shown.frame), HeightOf(shown.frame) }); }

RECT ScreenWindow::Frame() const
{
    const auto [width, height] = Size();
    const int border = shown.isSeenWhole ? zoom.Out(FrameWidths(shown.style, shown.exStyle).left) : 0;
    return { place.x + border, place.y, place.x + width - 2 * border, place.y + height - 2 * border };
}

void ScreenWindow::StayWithinReach() { TellPlace(StayOnDesktop); }

void ScreenWindow::MoveTo(POINT to)
{
    place = to;
    SDL_SetWindowPosition(window, to.x, to.y);
    Follow(); // the desktop may have put it elsewhere
}

// An event may tell of a place that the window has left again.
void ScreenWindow::Follow()
{
    const POINT now = PlaceOf(window);
    if (IsSame(now, std::exchange(place, now)))
        return;
    TellPlace([](HWND handle, POINT to) {
        SetWindowPos(handle, nullptr, to.x, to.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    });
}

// On the window's own thread
void ScreenWindow::TellPlace(void (*move)(HWND, POINT))
{
    ++*following;
    TellThread(shown.thread, [following = following, handle = shown.handle, to = zoom.In(place), move] {
        move(handle, to);
        --*following;
    });
}

void ScreenWindow::Restore()
{
    if (!shown.IsMinimized())
        return;
    TellThread(shown.thread, [handle = shown.handle] {
        if (IsIconic(handle))
            ShowWindow(handle, SW_RESTORE);
    });
}

void ScreenWindow::SetIcon()
{
    const std::shared_ptr<Icon> icon = shown.icon ? FindIcon(shown.icon) : nullptr;
    if (!icon || icon->sprite.pixels.empty())
        return;
    Sprite sprite = icon->sprite;
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormatFrom(
        sprite.pixels.data(), sprite.width, sprite.height, 32, sprite.width * 4, SDL_PIXELFORMAT_ARGB8888);
    SDL_SetWindowIcon(window, picture);
    SDL_FreeSurface(picture);
}

void ScreenWindow::SetShape()
{
    std::vector<RECT> parts;
    for (const auto& box : shown.shape->Boxes())
        parts.push_back({ zoom.Out(box.x1), zoom.Out(box.y1), zoom.Out(box.x2), zoom.Out(box.y2) });
    ShowOnly(parts, window);
}

// The threads that draw only take note of where, and wake the screen's thread.
void ScreenWindow::Watch(std::shared_ptr<Surface> surface)
{
    if (watched) {
        std::lock_guard guard(watched->lock);
        watched->drawn = {};
    }
    watched = std::move(surface);
    isBlank = true;
    if (!watched)
        return;
    {
        std::lock_guard guard(watched->lock);
        watched->drawn = [&screen = screen, drawn = drawn, isInSight = isInSight](const RECT& rect) {
            drawn->Add(rect);
            if (*isInSight)
                screen.Wake();
        };
    }
    Damage();
}

void ScreenWindow::Damage()
{
    if (!watched)
        return;
    std::lock_guard guard(watched->lock);
    drawn->Add({ 0, 0, watched->width, watched->height });
}

bool ScreenWindow::FollowSight()
{
    const bool isHidden = SDL_GetWindowFlags(window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED);
    const bool isSeen = !isHidden && !IsCovered(window);
    if (isInSight->exchange(isSeen) == isSeen)
        return false;
    SetInSight(shown.handle, isSeen);
    return isSeen;
}

// The window's thread rests, and nobody holds the picture back as unfinished. Some threads never rest.
bool ScreenWindow::IsWhole()
{
    constexpr uint32_t longest = 500; // milliseconds
    const uint32_t now = SDL_GetTicks();
    waitsSince = waitsSince.value_or(now);
    return now - *waitsSince >= longest || !(IsAtWork(shown.thread) || IsPictureHeld(shown.handle));
}

bool ScreenWindow::Present(bool atOnce)
{
    if (!watched || !*isInSight)
        return true;
    {
        std::lock_guard guard(watched->lock);
        if (drawn->IsEmpty())
            return true;
    }
    if (!IsWhole() && !atOnce && !isBlank)
        return false;
    waitsSince.reset();
    isBlank = false;
    SDL_Surface* target = SDL_GetWindowSurface(window);
    if (!target)
        return true;
    const RECT whole = { 0, 0, target->w, target->h };
    std::vector<SDL_Rect> changed;
    {
        std::lock_guard guard(watched->lock);
        const RECT known = { 0, 0, watched->width, watched->height };
        for (RECT part : *drawn) {
            if (!IntersectRect(&part, &part, &known))
                continue;
            part = zoom.Around(part);
            if (!IntersectRect(&part, &part, &whole))
                continue;
            ShowScaled(*watched, zoom.scale, part, *target);
            changed.push_back({ part.left, part.top, WidthOf(part), HeightOf(part) });
        }
        drawn->Clear();
    }
    if (!changed.empty())
        SDL_UpdateWindowSurfaceRects(window, changed.data(), int(changed.size()));
    return true;
}

}
