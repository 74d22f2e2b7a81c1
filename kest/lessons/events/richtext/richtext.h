// The rich-text event: pages of formatted text in a window, which display events turn.
#pragma once

#include "kest/lessons/engine/textbox.h"
#include "kest/lessons/model/kind.h"

struct YLPE_RTextPage {
    static constexpr int32_t widestMargin = 100'000;

    std::string text; // RTF
    int32_t left = 0, top = 0, right = 0, bottom = 0; // margins, pixels
};

struct YLPE_RTextEvData {
    enum Style { none, colored, transparent, semitransparent }; // lesson files hold the numbers
    static constexpr size_t mostPages = 1000;

    std::vector<YLPE_RTextPage> pages = { {} }; // at least one
    int32_t style = colored;
    bool isOk = false;
    LOGFONTA font = SystemFont(); // font, colour and alignment as last chosen: the pages carry their own
    COLORREF color = RGB(0, 0, 0), background = RGB(255, 255, 255);
    LessonRect rect;
    int32_t alignment = alignCenter;
    bool isWrap = false; // saved, but without effect
    std::string backgroundFile;
    bool isFrame = true;
};

extern const EventKind richTextKind;
extern const DLGPROC YLPE_RTextEvDlgProc;

void YLPE_RTextScaleFontSize(YLPE_RTextEvData& record, double factor);

YLPE_RTextPage* YLPE_RTextPageAt(YLPE_RTextEvData& record, int index); // null where there is none
int YLPE_RTextPageCount(const YLPE_RTextEvData& record);
