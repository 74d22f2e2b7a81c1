// Message boxes for the errors and questions of lessons and their editor.
#pragma once

#include <string>
#include <windows.h>

int YLPE_ErrorBox(const std::string& text);
int YLPE_WarningBox(const std::string& text); // IDYES or IDNO

// The window that a box is modal to: on the editor's thread, which sets hasBoxOwner, one of the editor's,
// else the cockpit.
extern thread_local bool hasBoxOwner;
HWND BoxOwner();
