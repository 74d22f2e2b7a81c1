// How the lessons tell of an error and ask a question.
#pragma once

#include <string>
#include <windows.h>

int YLPE_ErrorBox(const std::string& text);
int YLPE_WarningBox(const std::string& text); // IDYES or IDNO

// On the editor's thread a box blocks the window that it comes from, and lies before that. A lesson's has
// none.
extern thread_local bool hasBoxOwner;
HWND BoxOwner();
