// For tests and tools that want to see one window.
#pragma once

#include <string>
#include <windef.h>

#pragma GCC visibility push(default)

namespace Layer {

// What the desktop shows where the window's client area is, as PNG.
bool SaveWindowPicture(HWND window, const std::string& path);

}

#pragma GCC visibility pop
