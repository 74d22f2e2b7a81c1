// The list of a lesson's parameters, which the editor and the dialogs of some events open.
#pragma once

#include "kest/lessons/model/lesson.h"

bool YLPE_ParamListDlg(YLPE_Lesson& lesson, HWND parent); // true when it was confirmed
