#include "kest/layout/editor/inputs.h"

#include "kest/blocks/app.h"
#include "kest/blocks/screenselector.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/lastpress.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/simsettings.h"

#include <algorithm>

// Of a list of folders the first is written to.
static std::string FirstFolder(const std::string& folders)
{
    const std::string first = folders.substr(0, folders.find(','));
    char full[MAX_PATH] = "";
    const DWORD length = GetFullPathNameA(first.empty() ? "." : first.c_str(), MAX_PATH, full, nullptr);
    return length > 0 && length < MAX_PATH ? full : first;
}

void LayoutEditorSettings::Read()
{
    constexpr int usualThumbnail = 32, largestThumbnail = 512;
    auto option = [](const char* key, int missing) {
        OptionsDat.GetInt("LAYOUTEDITOR", key, &missing);
        return missing;
    };
    runEnabled = option("RUN", 0) != 0;
    thumbWidth = std::clamp(option("THUMBNAILWIDTH", usualThumbnail), 1, largestThumbnail);
    thumbHeight = std::clamp(option("THUMBNAILHEIGHT", usualThumbnail), 1, largestThumbnail);
    useRebar = option("REBAR", 0) != 0;
    panelFolder = FirstFolder(SimSettings.PATH_IBS);
}

void LayoutEditorInputs::ReadShell()
{
    const AppInterface& app = *SharedData.GAPP;
    instance = app.instance;
    mainWindow = app.mainWindow;
    mainWidth = app.clientRect.right;
    mainHeight = app.clientRect.bottom;
    f11Pressed = app.functionKeys[VK_F11 - VK_F1] && MayKeep();
}

void LayoutEditorInputs::ReadPanelSystem()
{
    screenWidth = GetSystemMetrics(SM_CXSCREEN);
    screenHeight = GetSystemMetrics(SM_CYSCREEN);

    // The panel system measured before the selector scrolled in this frame: the old offset fits its values.
    const CIBSInterface& panels = *SharedData.GIBS;
    panelX = panels.x + layoutOffsetX;
    panelY = panels.y + layoutOffsetY;
    const ScreenSelectorInterface& selector = *SharedData.GSCREENSELECTOR;
    offsetChanged = selector.offsetX != layoutOffsetX || selector.offsetY != layoutOffsetY;
    layoutOffsetX = selector.offsetX;
    layoutOffsetY = selector.offsetY;

    configListChanged = panels.configurationLoaded;
    runningLayoutNames = panels.layoutNames;
    catalogue = &panels.panels;
    selectedPanel = panels.placedPanel;
    panelW = panels.width;
    panelH = panels.height;
    panelViewX = panels.scrollX;
    panelViewY = panels.scrollY;
    panelScaleX = panels.scaleX;
    panelScaleY = panels.scaleY;
    keyDown = panels.keyDown && MayKeep();
    keyIsNew = panels.keyIsNew;
    keyCode = panels.keyCode;
    withControl = panels.withControl;
    withShift = panels.withShift;
    doubleClicked = panels.doubleClick;
    contextClicked = panels.rightButton;
    popupPosition = panels.mouse;
    if (contextClicked)
        ClientToScreen(panels.mouseWindow, &popupPosition);
}
