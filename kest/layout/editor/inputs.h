// What the layout editor reads: its options at the start, and the other modules' blocks in every frame.
#pragma once

#include "kest/blocks/ibs.h"

#include <string>
#include <vector>
#include <windows.h>

struct LayoutEditorSettings {
    void Read();
    std::string InPanelFolder(const std::string& file) const { return panelFolder + "\\" + file; }

    bool runEnabled = false; // else there is no editor until somebody presses Shift+F11
    bool useRebar = false;
    int thumbWidth = 0, thumbHeight = 0;
    std::string panelFolder; // where configurations are written
    std::string clipFormatName = "LAYOUTEDITOR_TORVANE"; // under which a panel is copied and dragged
};

struct LayoutEditorInputs {
    void ReadShell();
    void ReadPanelSystem();

    HINSTANCE instance = nullptr;
    HWND mainWindow = nullptr;
    int mainWidth = 0, mainHeight = 0, screenWidth = 0, screenHeight = 0;
    bool f11Pressed = false;

    int layoutOffsetX = 0, layoutOffsetY = 0; // how far the main window is scrolled over the layout
    bool offsetChanged = false, configListChanged = false;
    std::vector<std::string> runningLayoutNames;
    const std::vector<PanelTableRow>* catalogue = nullptr;

    std::string selectedPanel; // empty for none
    int panelX = 0, panelY = 0, panelW = 0, panelH = 0; // in pixels of the virtual screen
    int panelViewX = 0, panelViewY = 0;
    double panelScaleX = 0, panelScaleY = 0;

    bool doubleClicked = false, contextClicked = false;
    POINT popupPosition {}; // on the screen
    bool keyDown = false, keyIsNew = false, withControl = false, withShift = false;
    int keyCode = 0;
};
