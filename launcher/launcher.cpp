#include "launcher/launcher.h"

#include <endsession.h>
#include <seenwhole.h>

#include "kest/VIWIN/helpers.h"
#include "kest/generic/include/text.h"

static void Warn(const std::string& text, UINT type = 0)
{
    MessageBoxA(nullptr, text.c_str(), "Error", MB_OK | MB_ICONWARNING | type);
}

int CLauncher::Run(const std::string& commandLine)
{
    ReadConfiguration(ParseCommandLine(commandLine));
    if (!IsFirstInstance()) {
        Warn("Application is already running.", MB_SYSTEMMODAL);
        return 0;
    }
    int exitCode = 1;
    if (LoadLibraries() && CreateMainWindow()) {
        TellEndOfSessionTo(m_hWnd);
        StartAll(commandLine);
        exitCode = MessageLoop();
        DestroyWindow();
        UnregisterClass();
    }
    FreeLibraries();
    CloseHandle(instanceMutex);
    return exitCode;
}

static std::string FullPath(const std::string& path)
{
    char full[MAX_PATH] = "";
    GetFullPathNameA(path.c_str(), sizeof full, full, nullptr);
    return full;
}

// The library's folder, or this program's when the library is a plain name.
std::string CLauncher::FindHomeFolder(const std::string& library) const
{
    std::string folder = SplitPathDirName(library);
    if (folder.empty()) {
        char program[MAX_PATH] = "";
        GetModuleFileNameA(instance, program, sizeof program);
        folder = SplitPathDirName(program);
    }
    return FullPath(folder + "."); // without a separator behind it, but for a drive's root
}

// A window without a size takes the screen's, and one that lies beyond all screens comes back.
void CLauncher::KeepOnScreen()
{
    const SIZE screen = SeenWholeScreen();
    if (settings.width <= 0)
        settings.width = screen.cx;
    if (settings.height <= 0)
        settings.height = screen.cy;
    const int left = GetSystemMetrics(SM_XVIRTUALSCREEN), top = GetSystemMetrics(SM_YVIRTUALSCREEN);
    const RECT screens { left, top, left + GetSystemMetrics(SM_CXVIRTUALSCREEN),
        top + GetSystemMetrics(SM_CYVIRTUALSCREEN) };
    const RECT window { settings.left, settings.top, settings.left + settings.width,
        settings.top + settings.height };
    if (RECT seen; !IntersectRect(&seen, &screens, &window))
        settings.left = settings.top = 0;
}

// Without the file every key has its default.
void CLauncher::ReadConfiguration(const StartOptions& options)
{
    const std::string homeFolder = FindHomeFolder(options.homeLibrary); // where application.cfg lies
    COptionFile file("application.cfg");
    if (file.Load(homeFolder) != 0)
        Warn("The option file " + file.GetFilePath() + " was not found.\n");

    struct {
        const char* key;
        int& value;
        int missing;
    } numbers[] = {
        { "WIDTH", settings.width, 0 },
        { "HEIGHT", settings.height, 0 },
        { "XOFFSET", settings.left, 0 },
        { "YOFFSET", settings.top, 0 },
        { "TITLE_BAR", settings.titleBar, 1 },
        { "MAXIMIZE", settings.maximize, 0 },
    };
    for (auto& [key, value, missing] : numbers)
        file.GetIntDef("APPLICATION_WINDOW", key, &value, missing);
    KeepOnScreen();
    settings.title = "Torvane's application";
    file.GetString("APPLICATION_WINDOW", "TITLE", &settings.title);
    settings.version = "1.0.0.0";
    file.GetString("APPLICATION_WINDOW", "VERSION", &settings.version);

    int configuredVerbose = 0;
    file.GetInt("COMPONENTS", "VERBOSE", &configuredVerbose);
    verbose = options.verbose || (configuredVerbose & 0xFF) != 0;

    simulationPath = options.library;
    if (simulationPath.empty())
        GetOptionPath(file, homeFolder, "SIMULATION", "PATH_DLL", &simulationPath);
    if (simulationPath.empty())
        simulationPath = "Kest.dll"; // beside this program
    if (!SplitPathDirName(simulationPath).empty()) // the splash loads it again from another current folder
        simulationPath = FullPath(simulationPath);
    if (!options.homeLibrary.empty())
        SetCurrentDirectoryA(homeFolder.c_str());

    std::string folders;
    GetOptionPathList(file, homeFolder, "BOOTSCREEN", "PATH_OPTION", &folders);
    splash.SetOptionFolders(folders);
    folders.clear();
    GetOptionPathList(file, homeFolder, "HOTAID", "PATH_OPTION", &folders);
    hotaid.SetFolders(homeFolder, folders);
    hotaid.SetPath(options.hotaid);
    if (!options.choices.empty()) // loading the simulation changes the current folder
        choicebox.SetConfiguration(FullPath(options.choices));
    reaper.ReadApplications(file);
}

// One program for each simulation library, in whatever case its path is written.
bool CLauncher::IsFirstInstance()
{
    simulationPath = LowerCase(simulationPath);
    instanceMutex = CreateMutexA(nullptr, FALSE, simulationPath.empty() ? nullptr : simulationPath.c_str());
    return GetLastError() != ERROR_ALREADY_EXISTS;
}

// Only the simulation is needed.
bool CLauncher::LoadLibraries()
{
    struct {
        CLibrary& library;
        const char* file;
        bool isMissed;
    } libraries[] = {
        { crashnet, "Crashnet.dll", false },
        { choicebox, "Choicebox.dll", false },
        { simulation, simulationPath.c_str(), true },
        { splash, "bootscreen.dll", verbose },
        { hotaid, "hotaid.dll", verbose },
        { reaper, "reaper.dll", false },
    };
    for (auto& [library, file, isMissed] : libraries) {
        if (!library.Load(file) && isMissed)
            Warn("File " + std::string(file) + " was not found!");
    }
    return simulation.IsLoaded();
}

void CLauncher::StartAll(const std::string& commandLine)
{
    HICON icon = LoadIconA(instance, "icon");
    splash.SetApplication(simulationPath.c_str(), icon);
    splash.SetApplicationTitle(settings.title.c_str());
    if (!splash.Start(m_hWnd, SW_SHOW))
        ShowWindow(SW_SHOW);

    reaper.Start(m_hWnd, SW_SHOW);

    std::string chosen;
    if (choicebox.IsLoaded()) {
        choicebox.SetIcon(icon);
        choicebox.SetWindowTitle(settings.title.c_str());
        choicebox.Start(m_hWnd, SW_SHOW);
        chosen = choicebox.GetCommandLine();
    }

    // The user's choices stand last, for of two equal settings the later one counts.
    simulation.SetApplicationCommandLine((commandLine + ' ' + chosen).c_str());
    simulation.SetApplicationWindowSize(settings.width, settings.height);
    simulation.Start(m_hWnd, SW_SHOW);
}

// Serves messages until nothing runs any more: libraries that are ending still talk to the host window.
int CLauncher::MessageLoop()
{
    int exitCode = 0;
    for (;;) {
        // Messages come at once; only an end of the simulation by itself has to be looked for.
        MsgWaitForMultipleObjects(0, nullptr, FALSE, stopping ? 10 : 1000, QS_ALLINPUT);
        const bool hasEnded = !simulation.IsRunning(); // asked first, so that its last messages are heard
        HandleMessages();
        if (!stopping && hasEnded) {
            Warn("The trainer has stopped because of an error. Please start it again: the editors then offer "
                 "what was not saved. If it stops at its start, the messages before this one say why.");
            exitCode = 1;
            stopping = true;
        }
        if (!stopping)
            continue;
        StopAll();
        if (!IsAnythingRunning())
            return exitCode;
    }
}

void CLauncher::HandleMessages()
{
    MSG message;
    while (PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE)) {
        if (message.message == WM_QUIT) // the end comes when nothing runs
            continue;
        TranslateMessage(&message);
        DispatchMessageA(&message);
    }
}

void CLauncher::StopAll()
{
    simulation.Stop();
    hotaid.Stop();
    splash.Stop();
    reaper.Stop();
}

bool CLauncher::IsAnythingRunning()
{
    return simulation.IsRunning() || hotaid.IsRunning() || splash.IsRunning();
}

void CLauncher::FreeLibraries()
{
    for (CLibrary* library :
        std::initializer_list<CLibrary*> { &simulation, &splash, &hotaid, &choicebox, &reaper, &crashnet })
        library->Free();
}

bool CLauncher::CreateMainWindow()
{
    HICON icon
        = HICON(LoadImageA(nullptr, "application.ico", IMAGE_ICON, 0, 0, LR_LOADFROMFILE | LR_DEFAULTSIZE));
    if (!icon)
        icon = LoadIconA(instance, "icon");
    if (!icon)
        icon = LoadIconA(nullptr, IDI_APPLICATION);
    if (!RegisterClassStyled(CS_DBLCLKS | CS_SEENWHOLE, icon, LoadCursorA(nullptr, IDC_ARROW),
            HBRUSH(intptr_t(COLOR_WINDOW + 1)), nullptr, "WinExeWrapper", icon))
        return false;
    // It stays hidden until the splash shows it.
    DWORD style = (settings.titleBar ? WS_OVERLAPPEDWINDOW : WS_POPUP) | WS_CLIPCHILDREN;
    if (settings.maximize)
        style |= WS_MAXIMIZE;
    title = settings.title;
    return Create(style,
        { settings.left, settings.top, settings.left + settings.width, settings.top + settings.height },
        nullptr);
}
