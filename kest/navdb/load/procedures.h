#pragma once

#include "kest/navdb/load/reference.h"

// The station that a leg is flown by: within 250 nm of its fix, the nearest of that identifier; the airport's
// ILS only when there is no other. The kind may be 0 for any.
NdbFacility* NDBresolveRecommendedNavaid(
    const NdbReference& reference, char kind, const NdbPlace* fix, const NdbAirport& airport);
