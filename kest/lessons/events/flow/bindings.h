// The inputs that a jump gives to another lesson or an event to a movie, and the outputs that it takes back.
#pragma once

#include "kest/lessons/events/flow/values.h"
#include "kest/lessons/model/fields.h"

constexpr size_t mostBindings = 100'000; // in a file

// The entries alone, in .xlp files below EVENT.LMSSETVALUES and EVENT.LMSGETVALUES.
void InputFields(LessonFields& fields, std::vector<YLPE_LmsSetEntry>& inputs, size_t count);
void OutputFields(LessonFields& fields, std::vector<YLPE_LmsGetEntry>& outputs, size_t count);

// The parameter of the templates "Input/Outputparameters" and "FlashInput/Outputparameters".
struct Bindings {
    std::vector<YLPE_LmsSetEntry>& inputs; // only OK changes them
    std::vector<YLPE_LmsGetEntry>& outputs;
    YLPE_VarListParam variables = {}; // that the other side has
};

INT_PTR BindingsDlgProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
constexpr DLGPROC YLPE_JumpParamsDlgProc = BindingsDlgProc;
