// A navigator sends its flight plan as a header and a number of records, each a run of words that ends in a
// checksum. One word that is out of place or damaged spoils the whole transfer, and the last route stays.
#pragma once

#include "kest/display/blocks/gpsroute.h"
#include "kest/display/devices/receivers/geodesy.h"

#include <array>
#include <span>

inline GeoPoint PositionOf(const RouteWaypoint& waypoint)
{
    return { waypoint.latitude, waypoint.longitude };
}

struct ReceivedWaypoints {
    bool Append(const RouteWaypoint& waypoint); // false when it is full
    std::span<const RouteWaypoint> All() const { return { entries.data(), size_t(count) }; }

    int count = 0;
    std::array<RouteWaypoint, GPSRouteData::waypointLimit> entries;
};

class FlightPlanAssembler {
public:
    // Any word of the navigator, its label in natural order; words outside a transfer are ignored.
    void TakeWord(uint32_t word, double magVariation);
    void SetLeg(int fromNumber, int activeNumber); // marked in the next route that is completed
    void Reset();

    int GetSequence() const { return sequence; } // of completed transfers
    const GPSRouteData& GetRoute() const { return route; }
    const ReceivedWaypoints& GetObsRecords() const { return obsRecords; }

private:
    enum State { idle, betweenRecords, inRouteRecord, inObsRecord };

    void BeginTransfer(uint32_t word);
    void BeginRecord(uint32_t word);
    void TakeField(uint32_t word, double magVariation);
    void EndRecord(uint32_t word);
    void Spoil();

    void AppendRouteRecord();
    void ComputeArc();
    void Complete();
    void BuildRoute();
    void MarkRoute();

    State state = idle;
    bool transferValid = true;
    uint32_t expectedRecords = 0, receivedRecords = 0;
    int activeNumber = 0, fromNumber = 0;

    // The record that is coming in.
    uint32_t checksum = 0;
    RouteWaypoint waypoint;
    RouteLeg leg;
    bool turnsRight = false;
    double arcVariation = 0;

    ReceivedWaypoints stagedWaypoints, stagedObsRecords;
    std::array<RouteLeg, GPSRouteData::waypointLimit> stagedLegs;

    int sequence = 0;
    GPSRouteData route;
    ReceivedWaypoints obsRecords;
};
