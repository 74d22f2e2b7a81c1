// The keystroke sequence: presses on the panels, which a pointer shows or the student has to make.
#pragma once

#include "kest/lessons/events/keys/attempts.h"

struct YLPE_Keystroke {
    enum Type { keystroke, branchPoint, branch }; // lesson files hold the numbers
    enum Action { clicked = 2, pressed = 4, released = 5 }; // likewise; the last two as in panelevents.h

    static constexpr int32_t latest = 100'000'000; // frame

    bool IsPanelPress() const { return !isOnWindow && (action == clicked || action == pressed); }
    bool IsPanelRelease() const { return !isOnWindow && action == released; }

    int32_t type = keystroke;
    std::vector<YLPE_Keystroke> children; // a branch point's branches, a branch's keystrokes

    bool isOnWindow = false; // else on a panel
    int32_t time = 0; // the frame of its press, from 1; 0 when none was recorded
    int32_t repeats = 1; // presses in each frame
    int32_t hold = 1; // frames that the press lasts

    std::string panel, hotspot;
    int32_t action = pressed;
    POINT scroll {}; // of the panel when it was recorded
    double scaleX = 0, scaleY = 0;

    int32_t message = 0, wParam = 0, lParam = 0;
    RECT target {}; // on the screen
    int32_t repeatCount = 0; // saved, but without effect

    // Not stored.
    std::string outline; // "3.2.1"
    int32_t branchNumber = 0;
};

struct YLPE_KeySequence {
    static constexpr int deepest = 100; // branches in branches; model/fields.cpp allows hardly more

    int32_t speed = 40; // of the pointer, in pixels a frame
    bool isInteractive = false, isRealtime = false;
    COLORREF color = RGB(255, 255, 0); // of the outline that marks a target
    int32_t lineWidth = 3;
    YLPE_Attempts attempts;
    std::vector<YLPE_Keystroke> keystrokes;
};

extern const EventKind keySequenceKind;
extern const DLGPROC YLPE_KeySeqDlgProc;

std::string YLPE_KeystrokeText(const YLPE_Keystroke& keystroke); // its line in the tree

// The keystrokes from the sequence's own list down to this one, with it. Empty when it isn't in the sequence.
std::vector<YLPE_Keystroke*> PathTo(YLPE_KeySequence& sequence, const YLPE_Keystroke* keystroke);

// Inserts behind the reference, or without one at the end. But a keystroke becomes the first child of a
// branch, and a branch that of a branch point: then true. Pointers into the changed list become invalid.
bool YLPE_KeystrokeInsert(YLPE_KeySequence& sequence, YLPE_Keystroke* reference, YLPE_Keystroke keystroke);
