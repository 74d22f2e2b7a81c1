// Tells the author which of the lesson's snapshots can be restored, event by event.
#pragma once

#include "kest/lessons/model/lesson.h"

void CheckSnapshots(YLPE_Lesson& lesson, HWND parent);
