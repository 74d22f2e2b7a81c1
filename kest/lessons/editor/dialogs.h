// The editor's dialogs for what isn't an event. Each gives true when it was confirmed.
#pragma once

#include "kest/lessons/model/lesson.h"

bool EditSegment(YLPE_Segment& segment, HWND parent);
bool EditProperties(YLPE_Lesson& lesson, HWND parent);
