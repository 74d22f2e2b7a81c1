// The malfunction table as its two files describe it: malfunctions.dat has what the aircraft knows,
// malfoptions.dat how the instructor finds it.
#pragma once

#include "kest/blocks/ios.h"

#include <vector>

class COptions;

struct MalfunctionListing {
    std::vector<MalfunctionEntry> entries; // an unused place is a hidden chapter without a title
    bool isFlat = true;
};

MalfunctionListing ReadMalfunctionListing(const COptions& catalogueFile, const COptions& displayFile);
