// What happens between the start and the first frame, and after the last one.
#include "kest/components/tables/lfitable.h"
#include "kest/components/warning.h"
#include "kest/display/sound/sound.h"
#include "kest/lessons/editor/editor.h"
#include "kest/main/application.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/crtx.h"
#include "kest/main/core/lmsbridge.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/folders.h"
#include "kest/vlx2/backend.h"

#include <plainnumbers.h>

constexpr int defaultWidth = 1024, defaultHeight = 768;

void CApplication::Attach(HMODULE libraryHandle)
{
    library = libraryHandle;
    char path[MAX_PATH] = "";
    GetModuleFileNameA(library, path, sizeof path);
    std::string folder = path;
    SetDirectory(folder.substr(0, folder.find_last_of('\\')).c_str());
}

static void SayAlreadyRunning()
{
    MessageBoxA(nullptr, "Application is already running.", "Error", MB_SYSTEMMODAL | MB_ICONWARNING);
}

// A second start must leave the first one alone.
bool CApplication::RefuseSecondStart() const
{
    const bool isFirst = !isOpen && (!IsRunning() || GetCurrentThreadId() == threadId);
    if (!isFirst)
        SayAlreadyRunning();
    return !isFirst;
}

bool CApplication::Init(HMODULE libraryHandle, int show)
{
    if (RefuseSecondStart())
        return false;
    const PlainNumbers plain;
    library = published.instance = libraryHandle;
    showCommand = show;
    isOpen = true;
    published.closed = false;
    published.initializing = true;
    bool (CApplication::*const steps[])() = {
        &CApplication::TakeInstance,
        &CApplication::RegisterWindowClass,
        &CApplication::Configure,
        &CApplication::CreateMainWindow,
        &CApplication::StartGraphics,
        &CApplication::StartSound,
        &CApplication::InitialiseModules,
        &CApplication::ShowAndStartFrames,
    };
    for (auto step : steps) {
        if (stopping || !(this->*step)()) {
            CloseDown();
            return false;
        }
    }
    return true;
}

// One simulation for each user: all copies of the trainer take the same name.
bool CApplication::TakeInstance()
{
    SetLastError(NO_ERROR);
    instanceMutex = CreateMutexA(nullptr, FALSE, "Template");
    if (GetLastError() != ERROR_ALREADY_EXISTS)
        return true;
    SayAlreadyRunning();
    return false;
}

static std::string FontFolder()
{
    std::string folder = SimSettings.PATH_IBS;
    UserCfg.GetString("GRAPHICS", "PATH", &folder);
    return folder;
}

bool CApplication::Configure()
{
    if (published.windowWidth <= 0 || published.windowHeight <= 0)
        SetWindowSize(defaultWidth, defaultHeight);
    if (!LoadConfiguration())
        return false;
    LFIsetSearchPath(lfiPath.c_str());

    temporaryFolder = TakeTemporaryFolder(SimSettings.PATH_TMP);
    SimSettings.PATH_TMP = temporaryFolder.path;
    UserCfg.Set(
        "DIRECTORY", "PATH_TMP", SimSettings.PATH_TMP.c_str()); // where the instructor station reads it
    return true;
}

// Which back end draws for which kind of graphics card.
static int BackEndOf(int graphicsCard)
{
    switch (graphicsCard) {
    case 0:
        return vlxOnlyGDI;
    case 1:
    case 7:
        return vlxPreferGL;
    case 2:
        return vlxGDIandGL;
    }
    return -1;
}

bool CApplication::StartGraphics()
{
    SetLmsHostWindow(hostWindow);
    int card = 0;
    UserCfg.GetIntDef("GRAPHICS", "GFX_CARD", &card, 0);
    int mode = BackEndOf(card);
    if (mode < 0 || VLXinit(library, published.mainWindow, mode, published.appFolder.c_str()) != 1) {
        MessageBoxA(nullptr, "Unable to initialize: vlxg*.dll not found.  ABORTING...",
            "Torvane Simulation Loading: ERROR", MB_SYSTEMMODAL | MB_ICONWARNING);
        return false;
    }
    VLXsetFontDirectory(FontFolder().c_str());
    return true;
}

bool CApplication::StartSound()
{
    return LoadSoundLibrary(published.appFolder.c_str(), published.mainWindow);
}

bool CApplication::InitialiseModules()
{
    if (CRtx::Execute(RtxMode::Initialise, framePeriod / 1000.0, false))
        return true;
    if (!stopping) {
        MessageBoxA(MainWindowHandle, "unable to initialize... ABORTED.", "ERROR Message",
            MB_SYSTEMMODAL | MB_ICONINFORMATION);
    }
    return false;
}

bool CApplication::ShowAndStartFrames()
{
    published.initializing = false;
    ShowWindow(published.mainWindow, showCommand);
    InvalidateRect(published.mainWindow, nullptr, FALSE);
    UpdateWindow(published.mainWindow);
    StartFrameTimer();
    return true;
}

// Also ends what a start that failed had begun.
void CApplication::CloseDown()
{
    if (!isOpen.exchange(false))
        return;
    CloseLessonEditor(); // its question is asked while the cockpit still shows
    published.closed = true;
    UnloadSoundLibrary();
    StopFrameTimer();
    MainWindowHandle = nullptr;
    if (HWND window = published.mainWindow.exchange(nullptr))
        DestroyWindow(window);
    UnregisterClassA(published.className.c_str(), library);
    CRtx::Execute(RtxMode::Shutdown, framePeriod / 1000.0, false);
    VLXshutdown();
    LFIfreeSearchPath();
    temporaryFolder = {};
    CloseHandle(instanceMutex);
    instanceMutex = nullptr;
    published.initializing = false;
}
