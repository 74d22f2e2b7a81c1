// What the snapshot module publishes. Modules before it see a flag one frame later than those behind it, and
// each sees it once.
#pragma once

struct SnapInterface {
    bool restoreDone = false, saveDone = false;
    bool restoreSimulationOnly = false; // the panels stay as they are
    bool restoreFailed = false; // all is as it was
    bool restoredForEditor = false; // the state from before the layout editor, its freeze too
    bool isFlightChosen = false; // it was loaded by the instructor or the host
    int hostSerial = 0; // the host's request that was carried out last, and how it went
    bool hostSucceeded = false;
};
