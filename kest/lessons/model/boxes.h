// How the lessons tell of an error and ask a question.
#pragma once

#include <string>
#include <windows.h>

int YLPE_ErrorBox(const std::string& text);
int YLPE_WarningBox(const std::string& text); // IDYES or IDNO

// A box blocks the window that it comes from, lies before it and has its keys: on the editor's thread a
// window of the editor, else the cockpit.
extern thread_local bool hasBoxOwner;
HWND BoxOwner();
