// How the lessons tell of an error and ask a question.
#pragma once

#include <string>

int YLPE_ErrorBox(const std::string& text);
int YLPE_WarningBox(const std::string& text); // IDYES or IDNO
