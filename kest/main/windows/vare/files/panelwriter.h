// Writing panels back to their files.
#pragma once

#include "kest/main/windows/vare/core/names.h"

struct VARE_CONFIG;
struct VARE_PANEL;

// The layouts, then the panel to the file that it came from. Each file that stood is kept as a backup. False,
// after a message, when either isn't written.
bool IBISsave(Text layoutFile, VARE_PANEL* panel, const VARE_CONFIG* layouts);
bool IBISwritePanelFile(Text path, const VARE_PANEL* panel);

// The text of a file that reads back as the same panel.
std::string PanelFileText(const VARE_PANEL& panel);
void IBISwriteSubPanels(std::string& file, const VARE_PANEL& panel);
