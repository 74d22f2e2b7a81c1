// The editor as a module: what it reads, what it does in a frame, and the requests that it publishes.
#include "kest/layout/editor/clayout.h"

#include "kest/blocks/app.h"
#include "kest/blocks/screenselector.h"
#include "kest/layout/editor/controls.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/windows/vare/core/panel.h"

#include <ole2.h>
#include <utility>

void CLAYOUT::ReadSettings()
{
    if (*SharedData.GRTX)
        ReadOptions();
    const AppInterface& app = *SharedData.GAPP;
    instance = app.instance;
    mainWindow = app.mainWindow;
    f11Pressed = app.functionKeys[VK_F11 - VK_F1];
    mainWidth = app.clientRect.right;
    mainHeight = app.clientRect.bottom;
    screenWidth = GetSystemMetrics(SM_CXSCREEN);
    screenHeight = GetSystemMetrics(SM_CYSCREEN);
    runEnabled = runEnabled || (f11Pressed && GetKeyState(VK_SHIFT) < 0);
    if (runEnabled)
        CopyInputs();
}

// Of a list of folders the first is written to.
static std::string FirstFolder(const std::string& folders)
{
    const std::string first = folders.substr(0, folders.find(','));
    char full[MAX_PATH] = "";
    const DWORD length = GetFullPathNameA(first.empty() ? "." : first.c_str(), MAX_PATH, full, nullptr);
    return length > 0 && length < MAX_PATH ? full : first;
}

void CLAYOUT::ReadOptions()
{
    constexpr int usualThumbnail = 32, largestThumbnail = 512;
    auto option = [](const char* key, int missing) {
        OptionsDat.GetInt("LAYOUTEDITOR", key, &missing);
        return missing;
    };
    clipFormatName = "LAYOUTEDITOR_TORVANE";
    runEnabled = option("RUN", 0) != 0;
    thumbWidth = std::clamp(option("THUMBNAILWIDTH", usualThumbnail), 1, largestThumbnail);
    thumbHeight = std::clamp(option("THUMBNAILHEIGHT", usualThumbnail), 1, largestThumbnail);
    useRebar = option("REBAR", 0) != 0;
    panelFolder = FirstFolder(SimSettings.PATH_IBS);
}

void CLAYOUT::CopyInputs()
{
    // The panel system has measured before the selector scrolled in this frame: the old offset goes with it.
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
    keyDown = panels.keyDown;
    keyCode = panels.keyCode;
    withControl = panels.withControl;
    withShift = panels.withShift;
    doubleClicked = panels.doubleClick;
    contextClicked = panels.rightButton;
    popupPosition = panels.mouse;
    if (contextClicked)
        ClientToScreen(panels.mouseWindow, &popupPosition);
}

bool CLAYOUT::Run(RtxMode mode, double)
{
    if (mode == RtxMode::Initialise)
        Init();
    else if (mode == RtxMode::Shutdown)
        Shutdown();
    else if (runEnabled)
        Step();
    else
        return true;
    PublishRequests();
    return true;
}

void CLAYOUT::Init()
{
    only = this;
    OleInitialize(nullptr);
    m_uiMsgPanelLostFocus = RegisterWindowMessageA("m_uiMsgPanelLostFocus");
    m_uiMsgPanelMove = RegisterWindowMessageA("m_uiMsgPanelMove");
    m_uiMsgPanelViewChange = RegisterWindowMessageA("m_uiMsgPanelViewChange");
    m_uiMsgPanelScaleChange = RegisterWindowMessageA("m_uiMsgPanelScaleChange");
    dragListMessage = RegisterWindowMessageA(DRAGLISTMSGSTRING);
    clipFormat = RegisterClipboardFormatA(clipFormatName.c_str());
    published = {};
    SetEditable(false);
    SetModified(false);
}

// The panels are gone by now; nothing that points at them may stay.
void CLAYOUT::Shutdown()
{
    hiddenPanels.clear();
    DestroyWindow(window);
    IBIScfgFree(config);
    copyBuffer = {};
    ClearUndo();
    selectedPanel.clear();
    loadConfigCountdown = showLayoutCountdown = placePanelCountdown = removePanelCountdown = hideAllCountdown
        = openedCountdown = restoreCountdown = savedCountdown = 0;
    OleUninitialize();
}

void CLAYOUT::Step()
{
    for (const VARE_PANEL* panel : hiddenPanels)
        ShowWindow(panel->window, SW_HIDE);
    if (f11Pressed) {
        const HCURSOR cursor = SetCursor(LoadCursorA(nullptr, IDC_WAIT));
        if (IsWindowVisible(window)) {
            ShowWindow(window, SW_SHOWNORMAL);
        } else if (OpenWindow()) {
            windowOpen = true;
            openedCountdown = requestFrames;
            OfferUnsaved();
        }
        SetCursor(cursor);
    }
    if (!isOpen)
        return SetStatusText("Not Editable");
    KeepUnsaved();
    if (!selectedPanel.empty() || !config->layouts.empty())
        SetStatusText(selectedPanel.empty() ? "Ready" : selectedPanel.c_str());
    if (managerDialog || insertDialog)
        return; // the frame is only for their preview

    if (configListChanged) {
        ListLayouts();
        if (config->currentName.empty() || SameIgnoringCase(config->currentName, config->defaultLayout))
            ShowDefaultLayout();
    }
    AnswerClicks();
    SetShowPanelCoords(!selectedPanel.empty());
    FollowSelectedPanel();
    HandleKeys();
    HandOverProperties();
}

void CLAYOUT::AnswerClicks()
{
    if (doubleClicked && !panelPropsDialog)
        selectedPanel.empty() ? ShowLayoutProperties() : PanelPropertiesIfEditable();
    if (contextClicked && !panelPropsDialog)
        selectedPanel.empty() ? LayoutPopupMenu() : PanelPopupMenu();
}

static bool CountDown(int& frames)
{
    const bool isRunning = frames > 0;
    frames -= isRunning;
    return isRunning;
}

void CLAYOUT::PublishRequests()
{
    published.showLayout = CountDown(showLayoutCountdown) && showLayoutCountdown == 0;
    if (published.showLayout) {
        if (const int index = IBIScfgIndexOf(published.layoutName, config); index >= 0 && !insertDialog)
            Send(layoutCombo, CB_SETCURSEL, index);
        ForgetHiddenPanels();
    }
    published.loadConfig = CountDown(loadConfigCountdown);
    published.changed = published.showLayout || published.loadConfig;
    published.placePanel = CountDown(placePanelCountdown);
    if (!published.placePanel && !panelPropsDialog) {
        published.panelName = selectedPanel;
        published.x = panelX;
        published.y = panelY;
        published.width = panelW;
        published.height = panelH;
    }
    published.panelSelected = showPanelCoords;
    published.removePanel = CountDown(removePanelCountdown);
    published.hideAll = CountDown(hideAllCountdown);
    published.editorOpen = windowOpen;
    published.opened = CountDown(openedCountdown);
    published.restore = CountDown(restoreCountdown);
    published.saved = CountDown(savedCountdown);
    published.editing = fileLoaded;
    published.window = window;
}

void CLAYOUT::RequestLoad(const std::string& file)
{
    published.configFile = file;
    loadConfigCountdown = requestFrames;
}

void CLAYOUT::RequestLayout(const std::string& name, int framesLater)
{
    published.layoutName = name;
    showLayoutCountdown = requestFrames + framesLater;
}

// For the panel system they have been open all the time.
void CLAYOUT::ForgetHiddenPanels()
{
    for (const VARE_PANEL* panel : std::exchange(hiddenPanels, {})) {
        if (panel->isVisible)
            ShowWindow(panel->window, SW_SHOWNA);
    }
}

void CLAYOUT::SetModified(bool flag)
{
    modified = hasUnkeptChanges = flag;
    if (!flag && isOpen)
        ForgetUnsavedChanges();
    SharedData.GAPP->hasUnsavedLayouts = flag && isOpen;
    UpdateTitle(config->fileName);
}
