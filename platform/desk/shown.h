// What stands on the desktop at this moment.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/user/window.h"

namespace Layer {

// A copy that needs no lock; only the surface is shared with the window.
struct ShownWindow {
    HWND handle, owner;
    DWORD thread, style, exStyle;
    RECT frame;
    std::optional<Region> shape; // counted from the frame's corner
    std::shared_ptr<Surface> surface;
    std::string title; // the task bar shows it, also for windows without a caption
    HICON icon;
    bool isSeenWhole; // the desktop is scaled until all of it fits (class style CS_SEENWHOLE)

    bool IsMinimized() const { return style & WS_MINIMIZE; } // it has no surface then
    bool Covers(POINT point) const;
};

std::vector<ShownWindow> ShownWindows(); // without the minimized ones; the uppermost first
std::vector<ShownWindow> DesktopWindows(); // the same with the minimized ones

}
