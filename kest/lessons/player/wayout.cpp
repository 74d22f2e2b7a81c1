#include "kest/lessons/player/wayout.h"

#include "kest/lessons/engine/displaywindow.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/hotspots.h"

#include <optional>
#include <utility>

constexpr auto toolbar = "TIMTLB";

namespace {

struct Click {
    HWND window;
    bool isForToolbar;
};

}

static std::optional<Click> lastClick; // on a lesson's window, on the simulation thread

static HWND ToolbarWindow()
{
    const VARE_PANEL* panel = IBISgetVisiblePanel(toolbar);
    return panel ? panel->window : nullptr;
}

static bool IsButton(HWND control) { return SendMessageA(control, WM_GETDLGCODE, 0, 0) & DLGC_BUTTON; }

static LRESULT HearMouse(int code, WPARAM message, LPARAM detail)
{
    const LRESULT isDropped = CallNextHookEx(nullptr, code, message, detail);
    const auto& mouse = *reinterpret_cast<const MOUSEHOOKSTRUCT*>(detail);
    const HWND window = message == WM_LBUTTONDOWN && !isDropped ? DisplayWindowAt(mouse.pt) : nullptr;
    RECT place {};
    if (window)
        lastClick = Click { window,
            GetWindowRect(ToolbarWindow(), &place) && PtInRect(&place, mouse.pt) && !IsButton(mouse.hwnd) };
    return isDropped;
}

void WayOut::Listen(bool isOn)
{
    if (isOn == bool(hook))
        return;
    UnhookWindowsHookEx(std::exchange(hook, nullptr));
    if (isOn)
        hook = SetWindowsHookExA(WH_MOUSE, HearMouse, nullptr, GetCurrentThreadId());
    lastClick.reset();
    choice = Choice::none;
    isRaised = false;
}

void WayOut::FollowClicks()
{
    constexpr DWORD longEnough = 10'000; // ms
    if (GetKeyState(VK_LBUTTON) < 0) // the release is for what was pressed
        return;
    if (GetTickCount() - chosenAt >= longEnough)
        choice = Choice::none;
    if (!lastClick)
        return;
    const Click click = *std::exchange(lastClick, {});
    if (!IsWindowVisible(click.window)) { // it was an answer, and the next picture is another one
        choice = Choice::none;
    } else if (click.isForToolbar || isRaised) {
        choice = click.isForToolbar ? Choice::toolbar : Choice::picture;
        chosenAt = GetTickCount();
    }
}

static bool IsCovered(const char* key)
{
    RECT place {};
    return IBISgetHotspotRectByName(toolbar, key, &place)
        && DisplayWindowAt({ (place.left + place.right) / 2, (place.top + place.bottom) / 2 });
}

void WayOut::Follow(const LessonInterface& lesson, bool standsStill)
{
    Listen(lesson.running);
    if (!lesson.running)
        return;
    FollowClicks();
    const bool needsContinue = choice == Choice::none ? lesson.waitingForContinue : choice == Choice::toolbar,
               needsLessons = choice == Choice::none ? standsStill : choice == Choice::toolbar;
    if ((needsContinue && IsCovered("TBPAUS")) || (needsLessons && IsCovered("TBEXIT"))) {
        BringWindowToTop(ToolbarWindow());
        isRaised = true;
    } else if (!needsContinue && !needsLessons && std::exchange(isRaised, false)) {
        PutBelowDisplayWindows(ToolbarWindow());
    }
}
