// The window in which the display draws: it lies in the cockpit's panel, or else in a hidden container.
#include "kest/display/draw/device.h"
#include "kest/display/host/pfdhost.h"

constexpr char windowClass[] = "PFD_CONTAINER_CLASS";

static bool Failed(const char* text)
{
    PfdHost::Log(text, int(GetLastError()));
    return false;
}

bool PfdHost::CreateWindows()
{
    DisplayDevice::Instance().SetImageDirectory(imageFolder.c_str());
    WNDCLASSA description {};
    description.lpfnWndProc = DefWindowProcA;
    description.hbrBackground = static_cast<HBRUSH>(GetStockObject(BLACK_BRUSH));
    description.lpszClassName = windowClass;
    if (!RegisterClassA(&description))
        return Failed("Unable to register container window class");
    containerWindow = CreateWindowExA(
        0, windowClass, "PFD_CONTAINER_WINDOW", 0, 0, 0, 0, 0, nullptr, nullptr, nullptr, nullptr);
    return containerWindow ? CreateDrawWindow() : Failed("Unable to create container window");
}

// The window's thread must never wait for the panel's. So the window is disabled, which leaves the mouse to
// the panel, and sends no notifications.
bool PfdHost::CreateDrawWindow()
{
    drawWindow = CreateWindowExA(WS_EX_NOPARENTNOTIFY, windowClass, "PFD_DRAW_WINDOW",
        WS_CHILD | WS_VISIBLE | WS_DISABLED | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, 0, 0, 800, 600,
        containerWindow, nullptr, nullptr, nullptr);
    return drawWindow || Failed("Unable to create drawing window");
}

void PfdHost::DestroyWindows()
{
    DestroyWindow(drawWindow);
    DestroyWindow(containerWindow);
    UnregisterClassA(windowClass, nullptr);
    drawWindow = containerWindow = nullptr;
    std::lock_guard lock(targetLock);
    target = wanted = {};
}

int PfdHost::Reposition(HWND window)
{
    if (!running)
        return 0;
    Target place { window };
    if (!window || !GetClientRect(window, &place.area))
        place = {};
    std::lock_guard lock(targetLock);
    if (place.window != wanted.window || !EqualRect(&place.area, &wanted.area))
        SetEvent(changeEvent);
    wanted = place;
    return 0;
}

void PfdHost::FollowPanel()
{
    DisplayDevice& device = DisplayDevice::Instance();
    if (drawWindow && !IsWindow(drawWindow) && CreateDrawWindow()) { // it was destroyed with a closed panel
        device.AttachWindow(drawWindow);
        target = {};
    }

    std::unique_lock lock(targetLock);
    const Target place = wanted;
    lock.unlock();
    if (place.window == target.window && EqualRect(&place.area, &target.area))
        return;
    target = place;
    if (const RECT& area = place.area; place.window) {
        ShowWindow(drawWindow, SW_HIDE); // until the next picture begins in its new place
        SetWindowPos(drawWindow, nullptr, area.left, area.top, area.right - area.left, area.bottom - area.top,
            SWP_NOZORDER | SWP_NOACTIVATE);
    }
    device.SetTargetWindow(place.window ? place.window : containerWindow);
}
