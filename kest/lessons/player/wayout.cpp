#include "kest/lessons/player/wayout.h"

#include "kest/lessons/engine/displaywindow.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/hotspots.h"

#include <optional>
#include <utility>

constexpr auto toolbar = "TIMTLB";

static std::optional<bool> isClickForToolbar; // the last one on a lesson's window, on the simulation thread

static HWND ToolbarWindow()
{
    const VARE_PANEL* panel = IBISgetVisiblePanel(toolbar);
    return panel ? panel->window : nullptr;
}

static LRESULT HearMouse(int code, WPARAM message, LPARAM detail)
{
    const POINT point = reinterpret_cast<const MOUSEHOOKSTRUCT*>(detail)->pt;
    RECT place {};
    if (message == WM_LBUTTONDOWN && DisplayWindowAt(point))
        isClickForToolbar = GetWindowRect(ToolbarWindow(), &place) && PtInRect(&place, point);
    return CallNextHookEx(nullptr, code, message, detail);
}

void WayOut::Listen(bool isOn)
{
    if (isOn == bool(hook))
        return;
    UnhookWindowsHookEx(std::exchange(hook, nullptr));
    if (isOn)
        hook = SetWindowsHookExA(WH_MOUSE, HearMouse, nullptr, GetCurrentThreadId());
    isClickForToolbar.reset();
    choice = Choice::none;
    isRaised = false;
}

void WayOut::FollowClicks()
{
    constexpr DWORD longEnough = 10'000; // ms
    if (GetTickCount() - chosenAt >= longEnough)
        choice = Choice::none;
    if (!isClickForToolbar || GetKeyState(VK_LBUTTON) < 0) // the release is still the lesson's
        return;
    const bool isForToolbar = *std::exchange(isClickForToolbar, {});
    if (isForToolbar || isRaised) {
        choice = isForToolbar ? Choice::toolbar : Choice::picture;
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
