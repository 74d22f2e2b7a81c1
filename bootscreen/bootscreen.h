// The splash: shows how far the simulation's initialisation is, then hands over to the main window. Whatever
// goes wrong shows the main window at once.
#pragma once

#include <atomic>
#include <optional>
#include <string>

#include "bootscreen/bootoptions.h"
#include "bootscreen/bootpicture.h"
#include "bootscreen/progressbar.h"
#include "kest/VIWIN/basewindow.h"
#include "kest/VIWIN/threadobject.h"
#include "launcher/binders/simlibrary.h"

class CBootScreen : public BaseWindow {
public:
    CBootScreen()
        : BaseWindow(nullptr)
    {
    }
    ~CBootScreen();

    // Before Run
    bool SetApplication(const char* simulationPath, HICON newIcon);
    bool LoadOptions(const char* folders);
    const char* SetApplicationTitle(const char* newTitle);

    void Run(HWND newMainWindow, int show);
    void Close();
    bool IsRunning() const { return thread.IsActive(); }

private:
    static unsigned ThreadMain(void* object);
    void ShowUntilReady();
    bool CreateBootWindow();
    void Poll();
    void HandOver();
    void DrawProgress();
    void OnCreate(HWND window);
    void OnDestroy();
    void OnPaint(HWND window);
    LRESULT WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) override;

    std::atomic<HWND> mainWindow = nullptr;
    std::atomic<int> showCommand = 0;
    HICON icon = nullptr;
    std::string shownTitle; // under the bar, and the window's caption; without one that is "Boot Screen"
    BootOptions options;
    CSimLibrary simulation;

    // The splash thread's
    ThreadObject thread;
    HANDLE standing = nullptr; // signalled when its window stands
    UINT progressMessage = 0;
    bool waitsForSimulation = false; // then closing the splash closes the main window too
    std::optional<BootPicture> picture; // each run has its own
    CProgressBar progressBar;
    double progress = 0;
    char moduleName[256] = ""; // the simulation writes up to 255 characters
};
