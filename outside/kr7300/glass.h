// The display's own window, within the one that the host names.
#pragma once

#include "outside/kr7300/canvas.h"

#include <windows.h>

namespace Mfd {

class Glass {
public:
    // Fits the window to its parent, and makes it anew if a closed panel took it along. False if unseen.
    bool Fit(HWND parent);
    void Close();

    bool Shows(uint64_t fingerprint) const { return shown == fingerprint; }
    cairo_surface_t* Pixels() const { return pixels.get(); }
    void Show(uint64_t fingerprint); // what has been drawn into the pixels

private:
    static LRESULT Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    void Paint();

    HWND window = nullptr;
    Image pixels;
    SIZE size = {};
    uint64_t shown = 0;
};

}
