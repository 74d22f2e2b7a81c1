// Everything that is loaded, in one place. Read and written on the simulation thread only.
#pragma once

#include "kest/navdb/records.h"

#include <array>
#include <string_view>

// Records are kept by the first character of their identifier: 0 for digits and other signs, then A to Z. The
// files count them in the same way, and refer to them by their places there.
constexpr int ndbBuckets = 27;
int NDBbucket(char first);

template <typename Record> struct NdbTable : std::array<NdbArray<Record>, ndbBuckets> {
    NdbArray<Record>& Bucket(char first) { return (*this)[NDBbucket(first)]; }
};

struct NdbStore {
    NdbTable<NdbAirport> airports;
    NdbTable<NdbVhf> vhfs;
    NdbTable<NdbAdf> adfs;
    NdbTable<NdbWaypoint> waypoints;
    NdbTable<NdbAirway> airways;
    NdbTable<NdbHold> holds;
    NdbArray<NdbIls> listedIls; // from files that don't group them by airport
    NdbArray<NdbCompanyRoute> companyRoutes;
    std::vector<NdbMarkerGroup> markerGroups;
};

extern NdbStore ndb;

// Counts the databases that were loaded and freed: a record found under another number no longer exists.
unsigned NDBgeneration();

// Frees every record; NDBfreeAll does so together with all that refers to them.
void NDBclearStore();

// A reference to a record that turns empty by itself when the database is exchanged.
template <typename Record> class NdbHandle {
public:
    NdbHandle(Record* record = nullptr)
        : record(record)
        , generation(NDBgeneration())
    {
    }
    Record* get() const { return generation == NDBgeneration() ? record : nullptr; }
    Record* operator->() const { return get(); }
    explicit operator bool() const { return get(); }

private:
    Record* record;
    unsigned generation;
};
