// The editor as a module: what it reads, what it does in a frame, and the requests that it publishes.
#include "kest/layout/editor/clayout.h"

#include "kest/blocks/app.h"
#include "kest/layout/editor/controls.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/core/panel.h"

#include <ole2.h>
#include <utility>

void CLAYOUT::ReadSettings()
{
    if (*SharedData.GRTX)
        settings.Read();
    input.ReadShell();
    settings.runEnabled = settings.runEnabled || (input.f11Pressed && GetKeyState(VK_SHIFT) < 0);
    if (settings.runEnabled)
        input.ReadPanelSystem();
}

bool CLAYOUT::Run(RtxMode mode, double)
{
    if (mode == RtxMode::Initialise)
        Init();
    else if (mode == RtxMode::Shutdown)
        Shutdown();
    else if (settings.runEnabled)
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
    panelProps.m_uiMsgPanelLostFocus = RegisterWindowMessageA("m_uiMsgPanelLostFocus");
    panelProps.m_uiMsgPanelMove = RegisterWindowMessageA("m_uiMsgPanelMove");
    panelProps.m_uiMsgPanelViewChange = RegisterWindowMessageA("m_uiMsgPanelViewChange");
    panelProps.m_uiMsgPanelScaleChange = RegisterWindowMessageA("m_uiMsgPanelScaleChange");
    clipFormat = RegisterClipboardFormatA(settings.clipFormatName.c_str());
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
    input.selectedPanel.clear();
    requests = {};
    OleUninitialize();
}

void CLAYOUT::Step()
{
    for (const VARE_PANEL* panel : hiddenPanels)
        ShowWindow(panel->window, SW_HIDE);
    if (input.f11Pressed) {
        const HCURSOR cursor = SetCursor(LoadCursorA(nullptr, IDC_WAIT));
        if (IsWindowVisible(window)) {
            ShowWindow(window, SW_SHOWNORMAL);
        } else if (OpenWindow()) {
            windowOpen = true;
            requests.openedCountdown = requestFrames;
            OfferUnsaved();
        }
        SetCursor(cursor);
    }
    if (!isOpen)
        return SetStatusText("Not Editable");
    KeepUnsaved();
    if (!input.selectedPanel.empty() || !config->layouts.empty())
        SetStatusText(input.selectedPanel.empty() ? "Ready" : input.selectedPanel.c_str());
    if (managerDialog || insertDialog)
        return; // the frame is only for their preview

    if (input.configListChanged) {
        ListLayouts();
        if (config->currentName.empty() || SameIgnoringCase(config->currentName, config->defaultLayout))
            ShowDefaultLayout();
    }
    AnswerClicks();
    SetShowPanelCoords(!input.selectedPanel.empty());
    FollowSelectedPanel();
    HandleKeys();
    HandOverProperties();
}

void CLAYOUT::AnswerClicks()
{
    if (input.doubleClicked && !panelPropsDialog)
        input.selectedPanel.empty() ? ShowLayoutProperties() : PanelPropertiesIfEditable();
    if (input.contextClicked && !panelPropsDialog)
        input.selectedPanel.empty() ? LayoutPopupMenu() : PanelPopupMenu();
}

static bool CountDown(int& frames)
{
    const bool isRunning = frames > 0;
    frames -= isRunning;
    return isRunning;
}

void CLAYOUT::PublishRequests()
{
    published.showLayout = CountDown(requests.showLayoutCountdown) && requests.showLayoutCountdown == 0;
    if (published.showLayout) {
        if (const int index = IBIScfgIndexOf(published.layoutName, config); index >= 0 && !insertDialog)
            Send(layoutCombo, CB_SETCURSEL, index);
        ForgetHiddenPanels();
    }
    published.loadConfig = CountDown(requests.loadConfigCountdown);
    published.changed = published.showLayout || published.loadConfig;
    published.placePanel = CountDown(requests.placePanelCountdown);
    if (!published.placePanel && !panelPropsDialog) {
        published.panelName = input.selectedPanel;
        published.x = input.panelX;
        published.y = input.panelY;
        published.width = input.panelW;
        published.height = input.panelH;
    }
    published.panelSelected = showPanelCoords;
    published.removePanel = CountDown(requests.removePanelCountdown);
    published.hideAll = CountDown(requests.hideAllCountdown);
    published.editorOpen = windowOpen;
    published.opened = CountDown(requests.openedCountdown);
    published.restore = CountDown(requests.restoreCountdown);
    published.saved = CountDown(requests.savedCountdown);
    published.editing = fileLoaded && !std::exchange(letsGoOfPanel, false);
    published.window = window;
}

void CLAYOUT::RequestLoad(const std::string& file)
{
    published.configFile = file;
    requests.loadConfigCountdown = requestFrames;
}

void CLAYOUT::RequestLayout(const std::string& name, int framesLater)
{
    published.layoutName = name;
    requests.showLayoutCountdown = requestFrames + framesLater;
}

// The panel system takes hidden panels for shown, and wouldn't show them again by itself.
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
