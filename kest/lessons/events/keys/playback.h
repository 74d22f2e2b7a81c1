// Playing a key sequence, on the simulation thread: alone at its speed, in real time, or with the student.
#pragma once

#include "kest/lessons/events/keys/keywalk.h"
#include "kest/lessons/events/keys/tries.h"

enum KeySeqCommand { keySeqAbortInput = -3, keySeqStop = -1, keySeqStep = 0, keySeqStart = 1 };

// These work on the active playback. The first two return true while it goes on.
bool YLPE_KeySeqPlay(const YLPE_KeySequence& sequence, KeySeqCommand command);
bool YLPE_KeySeqPlayRealtime(const YLPE_KeySequence& sequence, KeySeqCommand command);
bool YLPE_KeySeqInput(char command, int x, int y); // a command of LessonHooks, or keySeqAbortInput

// Move the lesson's pointer. Points are in the simulator window's client area.
void YLPE_KeySeqCursorMove(bool show, POINT point);
void YLPE_KeySeqCursorPlace(POINT point, bool isPointerWindow); // else the mouse's own

// The next step by which a panel scrolls to where it was at the recording; false when it is there.
bool YLPE_KeySeqPanStep(const YLPE_Keystroke& key, int32_t minimumStep, int32_t framesLeft, POINT& request);

// Where a keystroke presses.
struct KeyTarget {
    explicit KeyTarget(const YLPE_Keystroke& key);

    POINT Middle(HWND in) const; // in that window's client area
    LessonRect InLesson() const;

    HWND window = nullptr; // null for a hotspot that doesn't show
    RECT onScreen {};
};

struct Playback {
    static Playback* active; // the one that has the panels

    void TakePanels();
    void LeavePanels(); // for a while or for good; no key stays down

    bool Finds(const YLPE_Keystroke& key, const KeyTarget& target); // else says so, and has failed
    bool Pans(const YLPE_Keystroke& key, int32_t framesLeft); // in this frame
    void Press(const YLPE_Keystroke& key, const KeyTarget& target); // one frame's worth
    void LetGo(); // of what is down

    // Each is true while the playback goes on.
    bool StepAlone();
    bool StepInteractive();
    bool Stop();

    const YLPE_KeySequence* sequence = nullptr;
    KeyWalk walk;
    bool hasFailed = false;
    bool isKeyDown = false; // on a panel
    HWND pressedWindow = nullptr; // of a window keystroke, which waits for its release
    POINT pressedAt {}; // in that window

    ShownPart pointer;
    POINT tip {};
    std::optional<POINT> scrollAtLastPan;

    struct {
        ShownPart outline;
        int32_t framesPressed = 0;
    } alone;

    struct {
        enum { locating, travelling, holding } state = locating;
        POINT from {}, goal {};
        double speed = 0, travelled = 0; // pixels
    } realtime;

    struct {
        int64_t presses = 0; // of those that the current keystroke stands for
        bool wasWrong = false, wasRight = false;
        Tries tries;
    } student;
};

POINT PointOnLine(POINT from, POINT goal, double travelled); // never beyond the goal
