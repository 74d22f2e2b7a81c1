// The events that move values between expressions, lesson parameters and the learning management system.
#pragma once

#include "kest/lessons/model/jump.h"
#include "kest/lessons/model/kind.h"

constexpr size_t longestValueName = 99; // one less than its field in .lpn files

using YLPE_LmsSetValueEvData = YLPE_LmsSetEntry;
using YLPE_LmsGetValueEvData = YLPE_LmsGetEntry;

struct YLPE_SetValueEvData {
    std::string name; // of the lesson parameter
    std::string value; // an expression
};

struct YLPE_ParamValueEvData {
    std::string name;
};

extern const EventKind setValueKind, lmsSetValueKind, lmsGetValueKind, parameterValueKind;

bool YLPE_SetValueEvStart(YLPE_Event& event);
bool YLPE_ParamValueEvStart(YLPE_Event& event);

// What the dialogs of the two LMS events offer as names, and for whom: the Flash kinds change their captions.
struct YLPE_VarListParam {
    YLPE_EventKind kind = {};
    std::string names; // separated by ','
};

bool EditLmsEvent(YLPE_Event& event, const YLPE_VarListParam& variables, HWND parent);

INT_PTR YLPE_SetValueEvDlgProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
INT_PTR YLPE_LmsSetValueEvDlgProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
INT_PTR YLPE_LmsGetValueEvDlgProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
INT_PTR YLPE_ParamValueEvDlgProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
