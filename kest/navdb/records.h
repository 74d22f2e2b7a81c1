// The records of the navigation database, as they stand in memory. The store (store.h) owns them all;
// everybody else keeps plain references, which last until the next reload. noValue stands where a file gave
// none, whatever sign the file itself uses for it.
#pragma once

#include "kest/components/nav/novalue.h"

#include <cassert>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// Records that never move. One empty record stands behind the last: callers walk from a record to the next
// while the identifiers match.
template <typename Record> class NdbArray {
public:
    NdbArray() = default;
    explicit NdbArray(int count)
        : records(std::make_unique<Record[]>(count + 1))
        , count(count)
    {
    }

    int size() const { return count; }
    Record* begin() const { return records.get(); }
    Record* end() const { return records.get() + count; }
    Record& operator[](int index) const
    {
        assert(index >= 0 && index < count);
        return records[index];
    }
    Record* At(int index) const { return index >= 0 && index < count ? &records[index] : nullptr; }

private:
    std::unique_ptr<Record[]> records;
    int count = 0;
};

struct NdbAirport;
struct NdbProcedure;
struct NdbTransition;

// What every record that a caller may point at begins with.
struct NdbRecord {
    char type = 0; // a letter, or an NdbProcedureKind, as snapshots keep it; 0 in an empty slot
    char ident[8] = "";
};

struct NdbPlace : NdbRecord {
    float latitude = 0, longitude = 0; // degrees, north and east positive
};

enum NdbFault : uint8_t { // what the instructor has failed at a station; the bits of binary files
    ndbFaultSignal = 0x08,
    ndbFaultGlideSlope = 0x10,
    ndbFaultDme = 0x20,
    ndbFaultBeacon = 0x40,
};

struct NdbFacility : NdbPlace {
    uint8_t faults = 0; // NdbFault bits
    unsigned distance = 0; // nm from the position of the nearest search
    char region[4] = "";
    float variation = noValue; // magnetic, degrees, east positive; without a value the grid's applies
};

struct NdbGate : NdbPlace { // 'X'
    NdbAirport* airport = nullptr;
};

struct NdbRunway : NdbPlace { // 'G', named RW27L
    float length = 0; // ft
    float bearing = 0; // magnetic
    float elevation = 0; // ft
    float displacement = -1, thresholdHeight = -1, width = -1; // ft, -1 for none
    float trueBearing = noValue;
    NdbAirport* airport = nullptr;
};

struct NdbIls : NdbFacility { // 'I', placed at its localizer
    float frequency = 0; // MHz
    char runway[6] = "";
    float course = 0; // magnetic, in whole degrees from most files
    float glideSlopeLatitude = 0, glideSlopeLongitude = 0, glideSlopeAngle = 3;
    char category = '0';
    float trueCourse = noValue;
    NdbAirport* airport = nullptr; // null in ndb.listedIls
};

struct NdbVhf : NdbFacility { // 'D'
    float frequency = 0; // MHz
    char station[6] = ""; // 'V' first: a VOR; 'I' second: serves an ILS; 'T' third: among the nearest even so
    char dmeIdent[6] = "";
    float dmeLatitude = 0, dmeLongitude = 0;
    float elevation = 0; // ft
    float dmeBias = -1; // nm, -1 for none
    std::string name;
};

struct NdbAdf : NdbFacility { // 'B'
    float frequency = 0; // kHz
    char station[6] = "";
    std::string name;
};

struct NdbWaypoint : NdbFacility { // 'E'
    char terminal = 0; // 'T' when it belongs to an airport's procedures
};

struct NdbAirwayFix {
    char kind = 0; // the letter of its record's type, also when no such record was found
    NdbPlace* record = nullptr; // NdbVhf, NdbAdf, NdbWaypoint or NdbAirport
};

struct NdbAirway : NdbRecord { // 'R'
    char routeType = 0;
    NdbArray<NdbAirwayFix> fixes; // in route order
};

enum NdbProcedureKind : char {
    ndbSid = 1,
    ndbStar = 2,
    ndbApproach = 3,
    ndbVariant = 10, // added to one of the above for a procedure marked 'C'
};

struct NdbProcedureFix {
    char kind = 0; // the letter of its record's type, 'P' for a waypoint too, '_' for a leg without a fix
    NdbPlace* record = nullptr;
    NdbFacility* recommended = nullptr; // the station that the leg is flown by
    float theta = 0, rho = 0; // bearing and distance from the recommended station
    char description[5] = "";
    uint8_t leg = 0; // path and terminator, by the files' numbers: 1 an arc, 15 an initial fix, 18 a track
    char turn = 0, turnValid = 0;
    float course = 0;
    float distance = 0; // nm; minutes below zero
    char altitudeRule = 0;
    float altitude = 0, altitude2 = 0, speed = 0;
    float verticalAngle = 0;
    NdbTransition* transition = nullptr;
};

struct NdbTransition : NdbRecord { // 'q'
    char routeType = 0;
    float transitionAltitude = 0, minimumAltitude = 0;
    NdbArray<NdbProcedureFix> fixes;
    NdbProcedure* procedure = nullptr;
};

struct NdbProcedure : NdbRecord { // NdbProcedureKind
    char marks[2] = {}; // as the file gives them
    NdbArray<NdbTransition> transitions;
    NdbAirport* airport = nullptr;
};

struct NdbAirport : NdbFacility { // 'A'
    float elevation = 0; // ft
    float transitionAltitude = 0, transitionLevel = 0; // ft
    float longestRunway = 0; // ft
    NdbArray<NdbGate> gates;
    NdbArray<NdbRunway> runways;
    NdbArray<NdbIls> ils;
    NdbArray<NdbProcedure> sids, stars, approaches;
    std::vector<NdbWaypoint*> terminalWaypoints;
    std::string name;
};

struct NdbHold : NdbRecord { // 'H', named by its fix
    NdbFacility* fix = nullptr; // NdbVhf, NdbAdf or NdbWaypoint
    float course = 0; // inbound
    float leg = 0; // nm; minutes below zero
    char turn = 0; // 'L' or 'R', '_' for none
    float speed = 0;
};

struct NdbRouteLeg {
    char viaKind = 0;
    char via[8] = "";
    char toKind = 0;
    char to[8] = "";
    char runway[6] = "";
};

struct NdbCompanyRoute { // 'C'
    char type = 0;
    char name[11] = "";
    NdbAirport *origin = nullptr, *destination = nullptr;
    int costIndex = 0;
    float cruiseAltitude = 0; // ft, noAltitude for none
    NdbArray<NdbRouteLeg> legs;
};

struct NdbMarker {
    char name[10] = ""; // OM27L: the outer marker of runway RW27L
    float latitude = 0, longitude = 0;
    char kind = 0; // 'O', 'M' or 'I'
    float distance = 0; // nm from the position of the nearest search
    NdbRunway* runway = nullptr;
};

struct NdbMarkerGroup {
    NdbAirport* airport = nullptr;
    NdbArray<NdbMarker> markers;
};
