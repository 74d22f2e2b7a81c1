// The list of a lesson's parameters, which the editor and the dialogs of some events open.
#pragma once

#include "kest/lessons/model/lesson.h"

// True when it was confirmed. The new names stand in engine.renamedParameters then.
bool YLPE_ParamListDlg(YLPE_Lesson& lesson, HWND parent);
