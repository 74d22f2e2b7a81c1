// Two events that are a colour: that behind the panels, and that of an author's comment in the editor.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_AppBackgroundEvData {
    int32_t type = 0; // saved, but without effect, like the name
    COLORREF color = 0;
    std::string name;
};

// Its text is the event's description.
struct YLPE_CommentEvData {
    COLORREF color = 0;
};

extern const EventKind applicationBackgroundKind, commentKind;
