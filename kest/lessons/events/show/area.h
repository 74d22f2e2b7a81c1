// The highlighted area, of any shape: its window is only the outline, so that what lies inside is in reach.
#pragma once

#include "kest/lessons/events/show/shapes.h"
#include "kest/lessons/model/kind.h"

extern const EventKind areaKind;
extern const DLGPROC YLPE_AreaEvDlgProc;

bool YLPE_AreaEvStart(YLPE_Event& event);

// An event that shows an outline. The caller, another event, starts and removes it.
YLPE_Event Highlight(const LessonRect& around, COLORREF color, int32_t lineWidth);
