#pragma once

#include "kest/navdb/records.h"

// How files name another record: by identifier and region, or by its place among those of its first letter.
struct NdbReference {
    char ident[8] = "";
    char region[4] = "";
    int index = -1;

    const char* Region() const { return region[0] ? region : nullptr; } // without one, any will do
    NdbAirport* Airport() const;
    bool NamesAirport() const; // its identifier is right, too
    // By the letter of its type, 'P' for a waypoint too; null for any other letter. Without an index it is
    // the nearest one to a place, if that is given.
    NdbFacility* Find(char kind, const NdbPlace* near = nullptr) const;
};
