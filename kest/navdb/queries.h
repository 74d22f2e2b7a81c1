// Finds procedures, holds, company routes, and the ILS of the airports around.
#pragma once

#include "kest/navdb/store.h"

// The kind is an NdbProcedureKind. An approach is also found under another type of the same navigation: S27
// and D27 stand for V27, Q27 for N27.
NdbProcedure* NDBfindProcedure(const char* name, int kind, const NdbAirport* airport);
NdbTransition* NDBfindTransition(const char* name, const NdbProcedure* procedure);
NdbHold* NDBfindHold(const NdbFacility* fix);
NdbCompanyRoute* NDBfindCompanyRoute(const char* name);

// Without an airport these look at the nearest ones, in the order of distance.
NdbIls* NDBfindNearbyIls(const char* ident);
NdbIls* NDBfindIlsByFreq(float frequency, const char* airport = nullptr, const char* region = nullptr);
NdbIls* NDBfindIlsByFreqAndIdent(float frequency, const char* ident, const char* airport, const char* region);
NdbIls* NDBfindIlsByFreqAndRunway(
    float frequency, const char* airport, const char* region, const char* runway);
