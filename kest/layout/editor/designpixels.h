// Converts between the design pixels that a configuration's rows hold and those of the window.
#pragma once

#include "kest/main/windows/vare/files/config.h"

VARE_PLACEMENT PlacementOf(const Box& pixels, const VARE_CONFIG& config);

// Window pixels count from the corner of the virtual screen.
Box ToWindowPixels(const Box& design, const VARE_CONFIG& config, const VARE_LAYOUT& layout);
Box ToDesignPixels(const Box& window, const VARE_CONFIG& config, const VARE_LAYOUT& layout);

// The same for how far a virtual panel is scrolled.
POINT ViewportInWindow(POINT design, const VARE_CONFIG& config);
POINT ViewportInDesign(POINT window, const VARE_CONFIG& config);

// Only pixels reach the file: with their fractions made anew, rows are shown as they will be read back.
void RenewFractions(VARE_LAYOUT& layout, const VARE_CONFIG& config);

// A configuration without a design size gets that of the screen, and its rows pixels for their fractions.
void GivePixels(VARE_CONFIG& config);
