// Finds records by identifier, by place, by name and by frequency. Without a match the answer is null. A
// region that is null accepts every record.
#pragma once

#include "kest/navdb/store.h"

bool NDBisInRegion(const NdbFacility& record, const char* region); // compared whole, whoever the vendor is
bool NDBmatchesRegion(const NdbFacility& record, const char* region); // by the vendor's rule

NdbAirport* NDBfindAirport(const char* ident, const char* region = nullptr);
NdbVhf* NDBfindVhf(const char* ident, const char* region = nullptr);
NdbAdf* NDBfindAdf(const char* ident, const char* region = nullptr);
NdbWaypoint* NDBfindWaypoint(const char* ident, const char* region = nullptr);
NdbAirway* NDBfindAirway(const char* ident);

// Among several of one identifier, the one at that latitude. noValue accepts any.
NdbVhf* NDBfindVhfAt(const char* ident, const char* region, float latitude);
NdbAdf* NDBfindAdfAt(const char* ident, const char* region, float latitude);
NdbWaypoint* NDBfindWaypointAt(const char* ident, const char* region, float latitude);

// Among several of one identifier, the nearest to a position.
NdbVhf* NDBfindVhfNearest(const char* ident, const char* region, double latitude, double longitude);
NdbAdf* NDBfindAdfNearest(const char* ident, const char* region, double latitude, double longitude);
NdbWaypoint* NDBfindWaypointNearest(const char* ident, const char* region, double latitude, double longitude);
NdbIls* NDBfindIlsNearest(const char* ident, double latitude, double longitude);

// The nearest of all records with one identifier. Localizers and airports are no navaids.
const NdbPlace* NDBfindFacilityNearest(const char* ident, double latitude, double longitude);
const NdbPlace* NDBfindNavaidNearest(const char* ident, double latitude, double longitude);

// The long names, which stay with the database.
const char* NDBfindAirportName(const char* ident, const char* region = nullptr);
const char* NDBfindVhfName(const char* ident, const char* region = nullptr);
const char* NDBfindAdfName(const char* ident, const char* region = nullptr);
const char* NDBfindVhfNameAt(const char* ident, const char* region, float latitude);
const char* NDBfindAdfNameAt(const char* ident, const char* region, float latitude);

// By the index among the records whose identifiers begin with the letter that is given.
NdbAirport* NDBairportByIndex(char letter, int index);
NdbVhf* NDBvhfByIndex(char letter, int index);
NdbAdf* NDBadfByIndex(char letter, int index);
NdbWaypoint* NDBwaypointByIndex(char letter, int index);
NdbAirway* NDBairwayByIndex(char letter, int index);
NdbGate* NDBgateByIndex(int index, char airportLetter, int airportIndex);
NdbRunway* NDBrunwayByIndex(int index, char airportLetter, int airportIndex);
NdbIls* NDBilsByIndex(int index, char airportLetter, int airportIndex);

// At an airport.
NdbGate* NDBfindGate(const char* name, const char* airport, const char* region = nullptr);
NdbRunway* NDBfindRunway(const char* name, const char* airport, const char* region = nullptr);
NdbIls* NDBfindIls(
    const char* ident, const char* airport = nullptr, const char* region = nullptr); // no airport: nearest
NdbIls* NDBfindIlsByRunway(const char* airport, const char* region, const char* runway);
NdbIls* NDBairportIlsByRunway(const NdbAirport& airport, const char* runway);
NdbIls* NDBairportIls(const NdbAirport& airport, const char* ident);
NdbRunway* NDBairportRunway(const NdbAirport& airport, const char* name);
NdbIls* NDBfindAnyIls(const char* ident);

// In ndb.listedIls: by identifier, or without one the nearest of exactly that frequency.
NdbIls* NDBfindListedIls(const char* ident, double latitude, double longitude, float frequency);

// The nearest one of a frequency between 108 and 117.95 MHz.
NdbVhf* NDBfindVhfByFreq(float frequency, const char* region, double latitude, double longitude);

// An airway may stand in several records, one behind the other.
enum class NdbAirwaySearch : uint8_t { NotAlongIt = 0, Found = 1, Unknown = 255 };
NdbAirway* NDBfindAirwayWithFix(const char* airway, const char* fix, NdbAirwaySearch* result);
NdbAirway* NDBfindAirwaySegment(const char* airway, int segment, NdbAirwaySearch* result);
int NDBcountAirwaySegments(const char* airway);

// The region that an identifier's first letters belong to, "?????" when there is none.
std::string NDBregionOfIdent(const char* ident);
