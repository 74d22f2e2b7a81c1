// The application: its thread, its main window, and what the host asks of it.
#pragma once

#include "kest/blocks/app.h"
#include "kest/blocks/snap.h"

#include <ownfolder.h>
#include <vector>

class CApplication {
public:
    ~CApplication();

    void Attach(HMODULE library); // its folder is the application's, unless a host says otherwise

    // For the host, from any thread.
    int SetDirectory(const char* folder); // the application's, and the current one
    void SetWindowSize(int width, int height);
    void SetCommandLine(const char* text);
    void SetNumberOfInputDevices(int count);
    int Start(HWND host, int show);
    int Stop();
    bool IsRunning() const;
    void ServeWhileStopping() const; // for a host that only asks whether it still runs
    void Pause() { paused = true; }
    void Resume() { paused = false; }
    HWND WindowForHost() const;
    // Both wait for the frame that carries them out; 1 for success.
    int SaveSnapshot(const char* file, const char* folder);
    int RestoreSnapshot(const char* file, const char* folder);
    void QueueInputDeviceMessage(int device, const MSG& message);
    int RunAssignableUnit(const char* unit, const char* parameter); // shows the window; no module runs units

    // What the simulation thread does. A host may also call these on a thread of its own.
    void SetHost(HWND host) { hostWindow = host; }
    bool Init(HMODULE library, int show);
    void Close(); // from another thread: asks the simulation to end, and waits unless that would deadlock

    LRESULT WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

    AppInterface published;

private:
    // One waiting call of SaveSnapshot or RestoreSnapshot.
    struct SnapshotCall {
        int serial;
        HANDLE answered;
        bool succeeded = false;
    };

    DWORD ThreadMain();
    void RunFrames();
    static bool MayEditorsClose(); // asks about unsaved changes; false when the user wants to stay
    bool HandleMessages();
    bool TakeMessage(MSG& message) const;
    bool IsAnswering() const; // a click or a key
    int RequestSnapshot(bool restore, const char* file, const char* folder);
    void AnswerSnapshotCalls(const SnapInterface& snapshot);
    void RefuseSnapshotCalls();

    // Start-up, in this order; each says whether to go on.
    bool TakeInstance();
    bool RegisterWindowClass();
    bool Configure();
    bool CreateMainWindow();
    bool StartGraphics();
    bool StartSound();
    bool InitialiseModules();
    bool ShowAndStartFrames();

    bool LoadConfiguration();
    void ReadUserConfig();
    void ReadOptions();
    void ReadTitleAndBackground();

    void StartFrameTimer();
    void StopFrameTimer();
    void OnTimer();
    double NextTimeStep();
    void AnswerRequests();
    void EndFrame();

    bool RefuseSecondStart() const;
    void CloseDown();

    void OnSize(HWND window);
    void OnPaint(HWND window);
    void OnKeyDown(WPARAM key);
    void OnScroll(HWND window, int bar, int request);

    HMODULE library = nullptr;
    HWND hostWindow = nullptr;
    int showCommand = 0;
    std::string commandLine, lfiPath;
    double accelFactor = 10;
    std::atomic<HANDLE> thread = nullptr; // kept until the next start, so that the host can ask for its end
    std::atomic<DWORD> threadId = 0;
    std::atomic<bool> stopping = false, paused = false;
    std::atomic<HWND> quitWindow = nullptr; // the main window, once a lesson has ended the trainer
    HANDLE instanceMutex = nullptr;
    OwnFolder temporaryFolder;
    std::atomic<bool> isOpen = false; // from the start of Init to the end of Close

    HANDLE frameEvent = nullptr;
    UINT timerId = 0;
    bool frameBusy = false;
    bool needsFrame = false; // before the next key or press counts
    bool hadKeyboard = false; // in the latest frame; else another program had it
    int busyFrames = 0; // consecutive ones with a click or key unanswered
    int timeStepTenths = 1;

    bool exitToParent = true;
    HCURSOR lessonCursor = nullptr, arrowCursor = nullptr;

    std::vector<SnapshotCall*> snapshotCalls; // guarded by published.hostLock
    int lastSerial = 0, answeredSerial = 0;
};

extern CApplication application;
