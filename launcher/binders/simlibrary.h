// The simulation as others see it: the functions that it exports.
#pragma once

#include "launcher/binders/library.h"

class CSimLibrary : public CLibrary {
public:
    bool IsRunning() override { return ApplicationIsRunning(); }

    IMPORTED(SetApplicationDirectory, int(const char* folder));
    IMPORTED(ApplicationInit, int(HINSTANCE library, int show));
    IMPORTED(ApplicationClose, int());
    IMPORTED(ApplicationPause, void());
    IMPORTED(ApplicationResume, void());
    IMPORTED(ApplicationSetParentCallbackFunction, void(FARPROC function));
    IMPORTED(ApplicationRun, int(HWND host, int show));
    IMPORTED(ApplicationStop, int());
    IMPORTED(ApplicationAsksToClose, bool());
    IMPORTED(GetApplicationWindow, HWND());
    IMPORTED(GetApplicationTitle, const char*());
    IMPORTED(SetApplicationWindowSize, void(int width, int height));
    IMPORTED(ApplicationIsRunning, bool());
    IMPORTED(SetApplicationCommandLine, void(const char* commandLine));
    IMPORTED(RunLesson, int(char* lesson, char* argument));
    IMPORTED(PauseLesson, int());
    IMPORTED(ResumeLesson, int());
    IMPORTED(StopLesson, int());
    IMPORTED(RunAssignableUnit, int(const char* unit, const char* parameter));
    IMPORTED(LoadLmsLibrary, HMODULE(const char* file));
    IMPORTED(RtxGetInitProgress, bool(double* fraction, char* moduleName)); // 255 characters
    IMPORTED(RtxResetTiming, void());
    IMPORTED(RtxGetApplicationTiming, void(double* period, double* last, double* average, double* longest));
    IMPORTED(RtxGetModuleTiming, bool(int number, char* name, double* average, double* longest));
    IMPORTED(RtxEnableModule, void(const char* name, bool enable));
    IMPORTED(RtxIsModuleEnabled, bool(const char* name));
    IMPORTED(SaveSnapshot, int(const char* file, const char* folder));
    IMPORTED(RestoreSnapshot, int(const char* file, const char* folder));
    IMPORTED(WinSetNumberOfInputDevices, void(int count));
    IMPORTED(WinSendInputDeviceMessage, void(int device, const MSG* message));
    IMPORTED(onSimControl, int());
    IMPORTED(onSnap, int());
    IMPORTED(onEngineStart, int());
    IMPORTED(onAccelerate, int());
    IMPORTED(onFreeze, int());
    IMPORTED(isFreezing, bool());
    IMPORTED(isAccelerating, bool());
    IMPORTED(getEngineState, int());
    IMPORTED(onNavigation, int());
    IMPORTED(isLessonCompleted, bool());

protected:
    int OnStart(HWND host, int show) override { return ApplicationRun(host, show); }
    void OnStop() override { ApplicationStop(); }
};
