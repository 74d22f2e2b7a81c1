// The highlighted area: a window that is nothing but its outline, so that what it points at stays in reach.
#pragma once

#include "kest/lessons/events/show/shapes.h"
#include "kest/lessons/model/kind.h"

extern const EventKind areaKind;
extern const DLGPROC YLPE_AreaEvDlgProc;

bool YLPE_AreaEvStart(YLPE_Event& event);

// An outline for another event to start and to remove.
YLPE_Event Highlight(const LessonRect& around, COLORREF color, int32_t lineWidth);
