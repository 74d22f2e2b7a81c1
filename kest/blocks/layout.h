// What the layout editor publishes. A request stands for one frame.
#pragma once

#include <cstdint>
#include <string>
#include <windef.h>

struct LayoutEditorInterface {
    bool editorOpen = false, editing = false;
    bool showLayout = false, loadConfig = false;
    std::string layoutName, configFile;
    bool saved = false; // savedFile has changed; the layout named above is the one that shows
    std::string savedFile;
    std::string panelName;
    bool placePanel = false, removePanel = false, hideAll = false;
    bool panelSelected = false;
    int32_t x = 0, y = 0, width = 0, height = 0, viewX = 0, viewY = 0;
    double scaleX = 0, scaleY = 0;
    bool keepAspect = true;
    bool opened = false, restore = false; // save the flight that the editor found; bring it back
    bool changed = false;
    HWND window = nullptr; // the editor's
    HWND dialog = nullptr; // its open modeless dialog, which gets its own keys, Escape too
};
