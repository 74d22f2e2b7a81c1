// Message boxes for the errors and questions of lessons and their editor.
#pragma once

#include <string>
#include <windows.h>

int YLPE_ErrorBox(const std::string& text);
int YLPE_WarningBox(const std::string& text); // IDYES or IDNO

// The window that a box is modal to: one of the editor's on its thread, which sets hasBoxOwner, and the
// cockpit on any other.
extern thread_local bool hasBoxOwner;
HWND BoxOwner();
