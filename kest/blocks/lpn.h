// What the lesson player publishes: the state of the lesson and its requests. A request stands for one frame.
#pragma once

#include <cstdint>
#include <string>
#include <vector>
#include <windows.h>

struct LessonHotspot {
    std::string panel, hotspot;
    bool set = false; // pressed or locked, as the list says
};

struct LessonInterface {
    bool running = false, waitingForContinue = false, freePlay = false;
    bool isAwaited = false; // a lesson is about to begin
    bool isMenu = false; // what plays is the lessons' menu
    bool leavesMaintenance = false; // for one frame: the flight display closes its maintenance pages
    bool exitRequest = false, exitToHostRequest = false; // either closes the host's window
    bool setupWindowRequest = false;
    bool backgroundRequest = false;
    COLORREF backgroundColour = 0;

    // What the player's toolbar offers.
    bool replayAvailable = false, skipAvailable = false, repeatAvailable = false, pauseAvailable = false;
    bool helpOffered = false;
    bool needsToolbar = false; // only the toolbar's keys take the lesson on

    // The lesson sets what otherwise the instructor does ...
    bool flightActionRequest = false;
    bool freeze = false, acceleration = false, takeoff = false, flightControls = false, groundReset = false,
         irsAlign = false;
    // ... or locks it.
    bool lockRequest = false;
    bool lockFreeze = false, lockAcceleration = false, lockReposition = false, lockResets = false,
         lockPanning = false, lockBackground = false;
    std::vector<LessonHotspot> lockedHotspots;

    // Snapshots: a change to 1 asks for it once.
    int32_t saveRequest = 0, restoreRequest = 0, restoreSimulationOnly = 0;
    std::string snapshotFile, snapshotFolder;
    std::string keptFlight; // the snapshot in which the player has just put a flight aside

    // Panels.
    bool panelsLocked = false; // clicks outside the toolbars don't reach them
    bool keySequenceInput = false; // clicks are checked by the lesson first
    bool hold = false;
    bool applyLayout = false, loadConfiguration = false;
    std::string layoutName, configurationFile; // without a file the trainer's own layouts are back in use
    bool showPanel = false, closePanel = false, closePanelQuietly = false, closeAll = false;
    std::string panelName;
    bool panelFloats = false, panelIsTopLevel = false, panelKeepsAspect = false; // variants of showPanel
    int32_t x = 0, y = 0, width = 0, height = 0, scrollX = 0, scrollY = 0;
    double scaleX = 0, scaleY = 0;
    bool captureLayout = false, restoreLayout = false;
    bool publishHotspots = false; // of the panel named above
    bool pressHotspots = false;
    std::vector<LessonHotspot> hotspotsToPress;
    bool dimRequest = false, dimAll = false;
    int32_t dimPercent = 0;
    std::vector<std::string> dimPanels;

    // The view follows the lesson's windows.
    bool scrollRequest = false;
    int32_t scrollToX = 0, scrollToY = 0;
    RECT displayWindow {}; // the last one, in lesson coordinates
};
