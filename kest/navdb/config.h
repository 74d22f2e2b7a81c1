// The small file that names a database and the vendor whose conventions its files follow.
#pragma once

#include <string>

struct NdbConfig {
    std::string ident, cycle1Date, cycle2Date; // at most 15 characters
    std::string region1, region2; // at most 19
    int cycleNumber = -99999;
    int cycleInUse = 0; // 0 to 3
    char vendor = 0;
    char databaseType = '_';
    bool wasRead = false;

    bool HasLongRegions() const { return vendor == 'A' || vendor == 'U'; } // of three characters
    bool MatchesRegionStart() const { return vendor == 'U'; }
};

extern NdbConfig ndbConfig;

// Reads the configuration of the database folder: 0, or 1 when it has none and nothing changed.
int NDBreadConfig();

// Whether two folders hold the same database, by the first 20 characters of their identifiers.
bool NDBsameIdent(const std::string& folder, const std::string& other);
