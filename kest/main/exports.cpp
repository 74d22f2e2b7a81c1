// The functions that a host finds by name, with the types in simlibrary.h. Text buffers are the caller's.
#include "kest/lessons/editor/editor.h"
#include "kest/main/application.h"
#include "kest/main/core/crtx.h"

#include <algorithm>
#include <cstring>

EXPORTED int LibraryMain(HINSTANCE library, DWORD reason)
{
    if (reason == DLL_PROCESS_ATTACH)
        application.Attach(library);
    if (reason == DLL_PROCESS_DETACH)
        application.Close(); // before the modules go
    return 1;
}

EXPORTED int SetApplicationDirectory(const char* folder) { return application.SetDirectory(folder); }
EXPORTED void SetApplicationWindowSize(int width, int height) { application.SetWindowSize(width, height); }
EXPORTED void SetApplicationCommandLine(const char* text) { application.SetCommandLine(text); }

EXPORTED int ApplicationInit(HMODULE library, int show)
{
    application.Init(library, show);
    return 0;
}

EXPORTED int ApplicationClose()
{
    application.Close();
    return 0;
}

EXPORTED int ApplicationRun(HWND host, int show) { return application.Start(host, show); }
EXPORTED int ApplicationStop() { return application.Stop(); }
EXPORTED bool ApplicationIsRunning()
{
    application.ServeWhileStopping();
    return application.IsRunning();
}
EXPORTED void ApplicationPause() { application.Pause(); }
EXPORTED void ApplicationResume() { application.Resume(); }
// If so, the host closes the application's window instead of stopping it, and the user may still stay.
EXPORTED bool ApplicationAsksToClose()
{
    return application.published.hasUnsavedLayouts || HasUnsavedLesson();
}
EXPORTED HWND GetApplicationWindow() { return application.WindowForHost(); }
EXPORTED const char* GetApplicationTitle() { return application.published.title; }

static void UseBackslashes(char* path) { std::replace(path, path + strlen(path), '/', '\\'); }

EXPORTED int RunLesson(char* lesson, char* argument)
{
    if (CRtx::initRunning || !lesson || !argument)
        return 0;
    const char* const addresses[] = { "http://", "https://", "file://" };
    if (std::ranges::none_of(addresses, [&](const char* start) { return strstr(lesson, start); })) {
        UseBackslashes(lesson);
        UseBackslashes(argument);
    }
    AppInterface& published = application.published;
    std::lock_guard lock(published.hostLock);
    if (*lesson)
        published.lessonPath = lesson;
    if (*argument)
        published.lessonArgument = argument;
    published.runLessonRequest = true;
    return 0;
}

EXPORTED int PauseLesson() { return 0; }
EXPORTED int ResumeLesson() { return 0; }
EXPORTED int StopLesson() { return 0; }
EXPORTED bool isLessonCompleted() { return false; }

EXPORTED int RunAssignableUnit(const char* unit, const char* parameter)
{
    return application.RunAssignableUnit(unit, parameter);
}

EXPORTED HMODULE LoadLmsLibrary(const char* file)
{
    HMODULE library = file ? LoadLibraryA((application.published.appFolder + "\\" + file).c_str()) : nullptr;
    std::lock_guard lock(application.published.hostLock);
    application.published.lmsLibrary = library;
    return library;
}

EXPORTED bool RtxGetInitProgress(double* fraction, char* name)
{
    return CRtx::GetInitProgress(fraction, name);
}
EXPORTED void RtxResetTiming() { CRtx::ResetTiming(); }

EXPORTED void RtxGetApplicationTiming(
    double* averagePeriod, double* lastStep, double* averageStep, double* longestStep)
{
    *averagePeriod = CRtx::GetAverageFramePeriod();
    *lastStep = CRtx::GetLastFrameTime();
    *averageStep = CRtx::GetAverageFrameTime();
    *longestStep = CRtx::GetMaxFrameTime();
}

EXPORTED bool RtxGetModuleTiming(int number, char* name, double* average, double* peak)
{
    const char* module = CRtx::GetModuleName(number);
    if (!module)
        return false;
    strcpy(name, module);
    *average = CRtx::GetModuleAverageTime(module);
    *peak = CRtx::GetModulePeakTime(module);
    return true;
}

EXPORTED void RtxEnableModule(const char* name, bool enabled) { CRtx::EnableModule(name, enabled); }
EXPORTED bool RtxIsModuleEnabled(const char* name) { return CRtx::IsModuleEnabled(name); }

EXPORTED int SaveSnapshot(const char* file, const char* folder)
{
    return application.SaveSnapshot(file, folder);
}
EXPORTED int RestoreSnapshot(const char* file, const char* folder)
{
    return application.RestoreSnapshot(file, folder);
}

EXPORTED void WinSetNumberOfInputDevices(int count) { application.SetNumberOfInputDevices(count); }

EXPORTED void WinSendInputDeviceMessage(int device, const MSG* message)
{
    if (message)
        application.QueueInputDeviceMessage(device, *message);
}

// The instructor station takes these up in the next frame, on its own thread.
static int Ask(HostCommand command)
{
    std::lock_guard lock(application.published.hostLock);
    application.published.waitingCalls[command]++;
    return 1;
}

// How a key will stand once the calls that wait have switched it.
static bool WillBeOn(const bool& key, HostCommand command)
{
    std::lock_guard lock(application.published.hostLock);
    return key != (application.published.waitingCalls[command] % 2 == 1);
}

EXPORTED int onSimControl() { return Ask(hostSimControl); }
EXPORTED int onSnap() { return Ask(hostSnapshot); }
EXPORTED int onEngineStart() { return Ask(hostEngineStart); }
EXPORTED int onAccelerate()
{
    Ask(hostAcceleration);
    return 0;
}
EXPORTED int onFreeze() { return Ask(hostFreeze); }
EXPORTED int onNavigation() { return Ask(hostNavigation); }
EXPORTED bool isFreezing() { return WillBeOn(application.published.freezeKey, hostFreeze); }
EXPORTED bool isAccelerating() { return WillBeOn(application.published.accelerationKey, hostAcceleration); }
EXPORTED int getEngineState() { return 0; }
