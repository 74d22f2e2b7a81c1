// What the application publishes: its folders and window, the keys of the frame, and the host's requests.
#pragma once

#include <array>
#include <atomic>
#include <deque>
#include <mutex>
#include <string>
#include <windows.h>

struct InputDeviceMessage {
    int device;
    MSG message;
};

struct HostSnapshotRequest {
    int serial; // the snapshot module answers with it
    bool restore; // else save
    std::string file, folder;
};

// What the host may ask of the instructor station, from any thread.
enum HostCommand {
    hostSimControl,
    hostEngineStart,
    hostSnapshot,
    hostNavigation,
    hostAcceleration,
    hostFreeze,
    hostCommandCount
};

struct AppInterface {
    std::string className = "Template";
    char title[255] = ""; // an array, because the host may keep its address
    std::string appFolder, dataFolder;
    RECT clientRect {}; // of the main window, its top moved down by caption and border
    HMODULE instance = nullptr;
    std::atomic<HWND> mainWindow = nullptr;
    std::atomic<bool> initializing = false, closed = false;
    std::atomic<bool> hasUnsavedLayouts = false; // then the host lets the main window ask and close
    int windowWidth = 0, windowHeight = 0; // pixels
    COLORREF backgroundColour = 0x414141; // of the main window, where no panel stands

    // Of one frame.
    bool painted = false;
    std::array<bool, 12> functionKeys {}; // F1 to F12 pressed
    bool escapeKey = false;
    int cursorX = 0, cursorY = 0; // in the main window

    std::mutex hostLock; // for all below: other threads write it
    HMODULE lmsLibrary = nullptr;
    std::string lessonPath, lessonArgument;
    bool runLessonRequest = false; // the lesson module lowers it when it takes the lesson
    std::array<unsigned, hostCommandCount> waitingCalls {}; // until the instructor station takes them
    bool freezeKey = false, accelerationKey = false; // lit at the station; waiting calls not counted
    int inputDeviceCount = 0;
    std::deque<InputDeviceMessage> inputQueue; // the panel module takes the first entry out in each frame
    std::deque<HostSnapshotRequest> snapshotRequests; // the snapshot module takes them out
};
