// The event that shows and closes panels.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_PanelEvData {
    enum Action { show, close, closeAll }; // lesson files hold the numbers
    enum Place { inLayout, atRect }; // likewise

    int32_t action = show;
    std::string panel;
    int32_t place = inLayout;
    LessonRect rect; // for atRect; without a size the panel has its own size there
    bool isFloating = false; // the student can drag and size it
};

extern const EventKind panelKind;
