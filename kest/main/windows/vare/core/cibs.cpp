// The module's start and end, its options, and what it takes from other modules.
#include "kest/main/windows/vare/core/cibs.h"

#include "kest/blocks/app.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/snap.h"
#include "kest/components/warning.h"
#include "kest/generic/include/bmpcodec.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/core/bulkconversion.h"
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/panelfile.h"
#include "kest/main/windows/vare/files/paths.h"
#include "kest/main/windows/vare/navigator/navigator.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

#include <utility>

void CIBS::PreRun()
{
    if (*SharedData.GRTX)
        ReadOptions();
    CopyRequests();
}

static std::string ReadConversionList(const std::string& folder)
{
    int count = 0;
    OptionsDat.GetIntDef("BULKCONV", "NUMBEROFCONFIGS", &count, 0);
    std::string list;
    for (int i = 0; count > 0 && i <= std::min(count, 1000); i++) {
        std::string path;
        OptionsDat.GetString(("BULKCONV" + std::to_string(i)).c_str(), "PATHNAME", &path);
        if (path.starts_with(".\\") || path.starts_with(".."))
            path = IBISresolvePath(folder, path);
        if (!path.empty())
            list += path + ";";
    }
    return list;
}

void CIBS::ReadOptions()
{
    const std::string& folder = SharedData.GAPP->appFolder;
    VARE_SETTINGS& settings = panelSettings = {};
    options = {};
    settings.screenWidth = GetSystemMetrics(SM_CXSCREEN);
    settings.screenHeight = GetSystemMetrics(SM_CYSCREEN);
    GetOptionPathList(OptionsDat, folder, "DIRECTORY", "PATH_IBS", &settings.folder);

    int hidesCursor = 0, itemHeight = 0;
    OptionsDat.GetInt("ENABLE/DISABLE", "HIDE_CURSOR_ON_HOLD", &hidesCursor);
    OptionsDat.GetInt("IOS_NAVIGATOR", "ITEM_HEIGHT", &itemHeight);
    settings.hideCursorOnHold = hidesCursor != 0;
    settings.navigatorItemHeight = itemHeight > 0 ? itemHeight : settings.screenHeight * 36 / 1024;

    int hasMap = 0;
    OptionsDat.GetIntDef("VARE", "NAVIGATOR_VFD_WINDOW", &hasMap, 0);
    OptionsDat.GetInt("VARE", "VFD_WINDOW_BASED_PANNING", &settings.windowBasedPanning);
    options.navigatorHasMap = hasMap != 0;

    char showsLayout = 1;
    OptionsDat.GetCharDef("ENABLE/DISABLE", "DISPLAY_CONFIG_ON_STARTUP", &showsLayout, 1);
    options.showsLayoutAtStart = showsLayout != 0;
    OptionsDat.GetString("FILE", "FILE_IBISCFG", &options.configFile);
    OptionsDat.GetString("FILE", "FILE_IBS", &options.panelFile);
    options.fliesWithoutPanels = OptionsDat.IsLeftEmpty("FILE", "FILE_IBS");
    options.conversionList = ReadConversionList(folder);

    std::string key;
    if (OptionsDat.GetString("VARE", "BITMAP_KEY", &key) == 0)
        SetEnvironmentVariableA(bitmapKeySetting, key.c_str());
}

void CIBS::CopyRequests()
{
    requests.lesson = *SharedData.GLPN;
    requests.editor = *SharedData.GLAYOUT;
    requests.selector = *SharedData.GSCREENSELECTOR;
    requests.instructorOverrides = SharedData.GIOS->lessonFreezeReplay;
    requests.instructorAsksForNavigator = SharedData.GIOS->navigatorToggle;
    requests.snapshotRestored = SharedData.GSNAP->restoreDone;
    requests.keepsPanels = SharedData.GSNAP->restoreSimulationOnly;

    AppInterface& app = *SharedData.GAPP;
    std::scoped_lock lock(app.hostLock);
    panelSettings.inputDevices = app.inputDeviceCount;
    requests.hasDeviceMessage = !app.inputQueue.empty() && app.inputDeviceCount > 0;
    requests.device = 0;
    if (requests.hasDeviceMessage) {
        requests.device = app.inputQueue.front().device;
        requests.deviceMessage = app.inputQueue.front().message;
    }
    if (!app.inputQueue.empty())
        app.inputQueue.pop_front();
}

bool CIBS::Run(RtxMode mode, double)
{
    switch (mode) {
    case RtxMode::Initialise:
        return Start();
    case RtxMode::Step:
        Frame();
        break;
    case RtxMode::Shutdown:
        Stop();
        break;
    }
    return true;
}

static SIZE ApplicationSize()
{
    const AppInterface& app = *SharedData.GAPP;
    return app.windowWidth && app.windowHeight ? SIZE { app.windowWidth, app.windowHeight }
                                               : SIZE { 1024, 768 };
}

// Layouts are drawn for one of two sizes; the one nearer to the main window's is taken, if any is near.
static SIZE LayoutSize(SIZE window)
{
    constexpr SIZE drawnFor[] = { { 1024, 768 }, { 1280, 960 } };
    SIZE chosen = ApplicationSize();
    int nearest = 1000; // pixels; what is farther isn't near
    for (const SIZE& size : drawnFor) {
        int distance = std::abs(size.cx - window.cx) + std::abs(size.cy - window.cy);
        bool fits = size.cx <= panelSettings.screenWidth && size.cy <= panelSettings.screenHeight;
        if (fits && distance <= nearest) {
            nearest = distance;
            chosen = size;
        }
    }
    return chosen;
}

void CIBS::ChooseDesignSize()
{
    RECT client {};
    GetClientRect(panelSystem.mainWindow, &client);
    SIZE application = ApplicationSize(), chosen = LayoutSize({ client.right, client.bottom });
    published.designWidth = chosen.cx;
    published.designHeight = chosen.cy;
    IBISsetScreenSize(chosen.cx, chosen.cy);
    SetWindowPos(panelSystem.mainWindow, nullptr, 0, 0, application.cx, application.cy,
        SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

bool CIBS::RunBulkConversion()
{
    BulkConvLibrary converter;
    if (!converter.Load(SharedData.GAPP->appFolder))
        return false;
    std::string configurations = FindInPanelFolders(options.configFile);
    if (!options.conversionList.empty())
        configurations += ";" + options.conversionList;
    bool isControlDown = GetAsyncKeyState(VK_CONTROL) < 0;
    return converter.Run(configurations.c_str(), isControlDown, options.panelFile.c_str(), 0) == 1;
}

bool CIBS::Start()
{
    const AppInterface& app = *SharedData.GAPP;
    isFirstFrame = true;
    published = {};
    SIZE size = ApplicationSize();
    IBISsetScreenSize(size.cx, size.cy);

    if (options.fliesWithoutPanels)
        return true;
    RunBulkConversion();

    if (options.panelFile.empty() || !IBISload(options.panelFile, nullptr)) {
        ShowMessage("ERROR Message", "IBISload failed");
        return false;
    }
    IBISprepareTree();
    IBISinit(app.instance, app.mainWindow);
    const std::string& barFile = panelSettings.bar.file;
    const std::string& configFile = barFile.empty() ? options.configFile : barFile;
    if (!configFile.empty())
        IBISloadConfig(FindInPanelFolders(configFile), &ownConfig);
    else if (options.showsLayoutAtStart)
        ShowMessage("ERROR Message", "The window stays empty: FILE_IBISCFG in options.dat names no layouts");
    panelSystem.config = panelSystem.ownConfig = &ownConfig;
    ChooseDesignSize();
    IBISsetNavigatorStyle(options.navigatorHasMap);
    if (!messageHook)
        messageHook = SetWindowsHookExA(WH_GETMESSAGE, IBISmessageHook, nullptr, GetCurrentThreadId());
    return true;
}

void CIBS::Stop()
{
    if (messageHook)
        UnhookWindowsHookEx(std::exchange(messageHook, nullptr));
    // The layouts go first: their rows point at panels.
    panelSystem.config = panelSystem.ownConfig = nullptr;
    IBIScfgFree(&ownConfig);
    IBIScfgFree(&requestedConfig);
    IBIScfgFree(&configBeforeEditor);
    IBISdestroyPanel(panelSystem.root);
    published = {};
}
