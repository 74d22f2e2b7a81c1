#pragma once

#include "kest/navdb/load/textfile.h"

// Reads the station that a leg of an older file (v1.1) is flown by: within 250 nm of its fix, the nearest of
// that identifier; the airport's ILS only when there is no other.
NdbFacility* NDBresolveRecommendedNavaid(NdbTextFile& line, const NdbPlace* fix, const NdbAirport& airport);
