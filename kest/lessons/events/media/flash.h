// The Flash load event plays a movie; Flash control events steer the movie of an earlier one.
#pragma once

#include "kest/lessons/events/media/players.h"
#include "kest/lessons/model/jump.h"

struct YLPE_LpnRun;

// What an event tells a movie and takes from it.
struct MovieCue {
    std::string label; // empty for none
    std::vector<YLPE_LmsSetEntry> inputs;
    std::vector<YLPE_LmsGetEntry> outputs;
};

struct YLPE_FlashEvData : PlayedFile, MovieCue {
    bool isWait = false, isTransparent = false, isLoop = false, bScaleToFit = false;
};

struct YLPE_FlashControlEvData : MovieCue {
    int32_t iFlashEventID = 0;
};

extern const EventKind flashKind, flashControlKind;
extern const DLGPROC YLPE_FlashEvDlgProc, YLPE_FlashControlEvDlgProc;

bool YLPE_FlashEvStart(YLPE_Event& event);
void YLPE_FlashEvEditPosition(YLPE_Event& event);

// Null without a file name or without animplay.
AnimplayPlayer* YLPE_FlashEvOpenMovie(const YLPE_FlashEvData& record, HWND window, const LessonRect& place);
void YLPE_FlashEvCloseMovie(AnimplayPlayer*& player);
void PlayFromLabel(AnimplayPlayer* player, const std::string& label);

// The Flash load event that a control event acts on; null when that doesn't stand before it.
YLPE_Event* ControlledEvent(YLPE_Event& control);
