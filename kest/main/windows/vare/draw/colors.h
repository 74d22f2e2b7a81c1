// The colours that panel files and items name: 0 to 59 are everybody's, 60 to 75 the panel's own.
#pragma once

#include "kest/main/windows/vare/core/names.h"

#include <string>
#include <string_view>
#include <windows.h>

struct VARE_PANEL;

COLORREF IBISgetColor(const VARE_PANEL* panel, int index);
COLORREF IBISgetColorByName(const VARE_PANEL* panel, Text name);
void IBISdimColor(COLORREF* color, int percent);

// Index of a colour name in a panel file; 0 for an empty one.
BYTE IBIScolorFromName(std::string_view name);
std::string IBIScolorToName(int index);
int IBISfindColorIndex(const VARE_PANEL* panel, COLORREF color); // -1 when no colour is this one
