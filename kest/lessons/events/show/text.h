// The text event: a box with lines of text, framed or transparent, and if wanted an OK button to wait for.
#pragma once

#include "kest/lessons/engine/textbox.h"
#include "kest/lessons/model/kind.h"

struct YLPE_TextEvData {
    static constexpr size_t longestText = 4999; // in lesson files; the dialog takes one less
    enum Style { none, framed, transparent }; // lesson files hold the numbers

    std::string text;
    int32_t style = framed;
    bool isOk = false;
    LOGFONTA font = SystemFont();
    COLORREF color = RGB(0, 0, 0), background = RGB(255, 255, 255);
    LessonRect rect;
    int32_t alignment = alignCenter;
    bool isWrap = false; // saved, but without effect
    std::string backgroundFile;
};

extern const EventKind textKind;
extern const DLGPROC YLPE_TextEvDlgProc;

bool YLPE_TextEvStart(YLPE_Event& event);
void YLPE_TextEvEditPosition(YLPE_Event& event);
void YLPE_TextEvReadDialog(HWND dialog, YLPE_TextEvData& text); // all but style, alignment, font and colours
