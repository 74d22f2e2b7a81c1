// The simulation as others see it: the functions that it exports.
#pragma once

#include "launcher/binders/library.h"

class CSimLibrary : public CLibrary {
public:
    bool IsRunning() override { return ApplicationIsRunning(); }

    EXPORT(SetApplicationDirectory, int(const char* folder));
    EXPORT(ApplicationInit, int(HINSTANCE library, int show));
    EXPORT(ApplicationClose, int());
    EXPORT(ApplicationPause, void());
    EXPORT(ApplicationResume, void());
    EXPORT(ApplicationSetParentCallbackFunction, void(FARPROC function));
    EXPORT(ApplicationRun, int(HWND host, int show));
    EXPORT(ApplicationStop, int());
    EXPORT(ApplicationAsksToClose, bool());
    EXPORT(GetApplicationWindow, HWND());
    EXPORT(GetApplicationTitle, const char*());
    EXPORT(SetApplicationWindowSize, void(int width, int height));
    EXPORT(ApplicationIsRunning, bool());
    EXPORT(SetApplicationCommandLine, void(const char* commandLine));
    EXPORT(RunLesson, int(char* lesson, char* argument));
    EXPORT(PauseLesson, int());
    EXPORT(ResumeLesson, int());
    EXPORT(StopLesson, int());
    EXPORT(RunAssignableUnit, int(const char* unit, const char* parameter));
    EXPORT(LoadLmsLibrary, HMODULE(const char* file));
    EXPORT(RtxGetInitProgress, bool(double* fraction, char* moduleName)); // 255 characters
    EXPORT(RtxResetTiming, void());
    EXPORT(RtxGetApplicationTiming, void(double* period, double* last, double* average, double* longest));
    EXPORT(RtxGetModuleTiming, bool(int number, char* name, double* average, double* longest));
    EXPORT(RtxEnableModule, void(const char* name, bool enable));
    EXPORT(RtxIsModuleEnabled, bool(const char* name));
    EXPORT(SaveSnapshot, int(const char* file, const char* folder));
    EXPORT(RestoreSnapshot, int(const char* file, const char* folder));
    EXPORT(WinSetNumberOfInputDevices, void(int count));
    EXPORT(WinSendInputDeviceMessage, void(int device, const MSG* message));
    EXPORT(onSimControl, int());
    EXPORT(onSnap, int());
    EXPORT(onEngineStart, int());
    EXPORT(onAccelerate, int());
    EXPORT(onFreeze, int());
    EXPORT(isFreezing, bool());
    EXPORT(isAccelerating, bool());
    EXPORT(getEngineState, int());
    EXPORT(onNavigation, int());
    EXPORT(isLessonCompleted, bool());

protected:
    int OnStart(HWND host, int show) override { return ApplicationRun(host, show); }
    void OnStop() override { ApplicationStop(); }
};
