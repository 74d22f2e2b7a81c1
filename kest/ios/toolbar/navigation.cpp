#include "kest/ios/toolbar/navigation.h"

#include "kest/main/windows/vare/navigator/navigator.h"

#include <utility>

static bool IsUp() { return layoutNavigator.showRequested && IsWindowVisible(layoutNavigator.window); }

void Navigation::Show() { layoutNavigator.showRequested = true; }

bool Navigation::Hide()
{
    if (!IsUp())
        return false;
    layoutNavigator.showRequested = false;
    return true;
}

void Navigation::RequestNavigator()
{
    if (!Hide())
        countdown.navigator = pulseFrames;
}

void Navigation::UpdateNavigatorAutoHide()
{
    if (!items.navigator.enable || !IsUp()) {
        lastVisit.reset();
        return;
    }
    RECT window {};
    POINT pointer {};
    GetWindowRect(layoutNavigator.window, &window);
    GetCursorPos(&pointer);
    const DWORD now = GetTickCount();
    if (!lastVisit || PtInRect(&window, pointer))
        lastVisit = now;
    if (now - *lastVisit < items.navigator.maximum * 1000)
        return;
    Hide();
    published.navigatorToggle = false;
    lastVisit.reset();
}

void Navigation::GiveWayToPages(bool pagesAreOpen)
{
    if (pagesAreOpen && !config.VPT)
        gaveWay |= Hide();
    if (!pagesAreOpen && std::exchange(gaveWay, false))
        Show();
}
