// The start-up program: brings the simulation up in a window of its own, with everything around it, and ends
// it all in order.
#pragma once

#include "kest/VIWIN/basewindow.h"
#include "launcher/binders/simlibrary.h"
#include "launcher/commandline.h"
#include "launcher/outsidelibraries.h"
#include "launcher/outsideprograms.h"

// From application.cfg.
struct HostSettings {
    int width, height, left, top;
    int titleBar, maximize;
    std::string title, version;
};

// The object is the host window, in which the simulation's own one lies.
class CLauncher : public BaseWindow {
public:
    explicit CLauncher(HINSTANCE program)
        : BaseWindow(program)
    {
    }

    int Run(const std::string& commandLine); // the program's exit code

private:
    std::string FindHomeFolder(const std::string& library) const;
    void ReadConfiguration(const StartOptions& options);
    void KeepOnScreen();
    bool IsFirstInstance();
    bool LoadLibraries();
    void StartAll(const std::string& commandLine);
    int MessageLoop();
    void HandleMessages();
    void StopAll();
    bool IsAnythingRunning();
    void FreeLibraries();

    bool CreateMainWindow();
    LRESULT WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) override;
    void KeepPlace(UINT message);
    void RegisterHotKeys(bool active);
    void OnClose();
    void OnHotKey(WPARAM id);

    std::string simulationPath; // in lower case
    HostSettings settings {};
    bool verbose = false;
    HANDLE instanceMutex = nullptr;
    bool asksToClose = false;
    bool stopping = false;

    CCrashnetLibrary crashnet; // loaded first and freed last, to hear of every crash
    CReaperLibrary reaper;
    CChoiceboxLibrary choicebox;
    CHotaidLibrary hotaid;
    CBootScreenLibrary splash;
    CSimLibrary simulation;
};
