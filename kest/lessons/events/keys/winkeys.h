// The Windows keystrokes event. It comes only from lesson files: nothing records its keys or plays them.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_WinKey {
    int32_t message = 0, lParam = 0, wParam = 0;
    int32_t time = 0;
    RECT rect {};
    std::string caption; // of the window that got the message
};

struct YLPE_WinKeySeqEvData {
    bool isInteractive = false;
    int32_t value = 0; // no control shows it
    std::vector<YLPE_WinKey> keys;
};

extern const EventKind windowsKeystrokesKind;
