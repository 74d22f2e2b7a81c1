// Panel files: one call reads a panel with all that its file names, sub-panels included.
#pragma once

#include "kest/main/windows/vare/core/names.h"

struct VARE_PANEL;
class PanelRecord;

// Without a panel a new one is made: the root. Null, after a message, when there is no panel to be had.
VARE_PANEL* IBISload(Text file, VARE_PANEL* panel);
void IBISfileLoadVare(PanelRecord& record, VARE_PANEL& parent);

// The full path of a file in the first of the panel folders that has it, else in the first.
std::string FindInPanelFolders(std::string_view file);
