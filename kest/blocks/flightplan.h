// The flight plan on its way from the control head to the displays and the weather receiver: a route node,
// then the waypoints. It is built and copied in every frame, so its nodes come from pools.
#pragma once

#include "kest/blocks/flightplanrecords.h"

#include <forward_list>
#include <string_view>
#include <variant>

enum FlightPlanKind : int32_t { // the control head sends only a route and waypoints
    flightPlanEmpty = -1,
    flightPlanWaypoint,
    flightPlanArc,
    flightPlanSegment,
    flightPlanTrack,
    flightPlanKind4, // a position
    flightPlanKind5, // a position with an identifier
    flightPlanRoute,
    flightPlanKinds,
};

class FlightPlanNode {
public:
    FlightPlanKind GetKind() const { return FlightPlanKind(int(record.index()) - 1); }
    const FlightPlanNode* Next() const { return next; }

    // A node of another kind answers with a record of zeros.
    const FlightPlanWaypoint& GetWaypoint() const { return Get<FlightPlanWaypoint>(); }
    const FlightPlanArc& GetArc() const { return Get<FlightPlanArc>(); }
    const FlightPlanSegment& GetSegment() const { return Get<FlightPlanSegment>(); }
    const FlightPlanKind4& GetKind4() const { return Get<FlightPlanKind4>(); }
    const FlightPlanKind5& GetKind5() const { return Get<FlightPlanKind5>(); }
    const FlightPlanRoute& GetRouteHeader() const { return Get<FlightPlanRoute>(); }
    const FlightPlanTrack* GetTrack() const { return std::get_if<FlightPlanTrack>(&record); } // or null

    // Set makes a new record; Replace keeps the memory of one that is of the same kind.
    template <typename Record> void Set(Record source) { record.emplace<Record>(std::move(source)); }
    template <typename Record> void Replace(const Record& source) { record = source; }

private:
    friend class FlightPlanList;

    template <typename Record> const Record& Get() const
    {
        static const Record zeros;
        const Record* found = std::get_if<Record>(&record);
        return found ? *found : zeros;
    }

    // In the order of the kinds.
    std::variant<std::monostate, FlightPlanWaypoint, FlightPlanArc, FlightPlanSegment, FlightPlanTrack,
        FlightPlanKind4, FlightPlanKind5, FlightPlanRoute>
        record;
    FlightPlanNode* next = nullptr;
};

// Used by one thread at a time.
class FlightPlanList {
public:
    FlightPlanList() = default;
    FlightPlanList(const FlightPlanList& other) { Assign(other); }
    FlightPlanList& operator=(const FlightPlanList& other) { return Assign(other), *this; }

    const FlightPlanNode* Head() const { return head; } // null while it is empty

    // Where new nodes go. A new list puts them in front.
    void SetAppend() { appends = true; }
    void SetPrepend() { appends = false; }

    void AppendWaypoint(const FlightPlanWaypoint& record) { Add(flightPlanWaypoint).Replace(record); }
    void AppendArc(const FlightPlanArc& record) { Add(flightPlanArc).Replace(record); }
    void AppendSegment(const FlightPlanSegment& record) { Add(flightPlanSegment).Replace(record); }
    void AppendTrack(const FlightPlanTrack& record) { Add(flightPlanTrack).Replace(record); }
    void AppendKind4(const FlightPlanKind4& record) { Add(flightPlanKind4).Replace(record); }
    void AppendKind5(const FlightPlanKind5& record) { Add(flightPlanKind5).Replace(record); }
    void AppendRoute(const FlightPlanRoute& record) { Add(flightPlanRoute).Replace(record); }

    void Clear();
    void Assign(const FlightPlanList& other);
    void AppendCopy(const FlightPlanList& other); // always at the end
    void Reverse();

    // The first node that matches exactly, or null.
    const FlightPlanNode* FindWaypointAt(double latitude, double longitude) const;
    const FlightPlanNode* FindWaypoint(std::string_view identifier) const;
    const FlightPlanNode* FindArcAt(double latitude, double longitude) const;
    const FlightPlanNode* FindSegmentAt(double latitude, double longitude) const; // either end
    const FlightPlanNode* FindSegment(double lat1, double lon1, double lat2, double lon2) const;
    const FlightPlanNode* FindKind4At(double latitude, double longitude) const;
    const FlightPlanNode* FindKind5At(double latitude, double longitude) const;
    const FlightPlanNode* FindKind5(std::string_view identifier) const;

    // An arc round a known centre, from course a to course b. The direction is 'L' or 'R'.
    static void MakeArc(FlightPlanArc* arc, double latitude, double longitude, double radius, int32_t value,
        double courseA, double courseB, char direction);
    // The turn that leaves point 1 on the inbound course and reaches point 2 on the outbound one; to the
    // right unless the direction is 'L'. Either way the arc runs counter-clockwise from its start radial.
    static void MakeTurnArc(FlightPlanArc* arc, double lat1, double lon1, double lat2, double lon2,
        double inbound, double outbound, char direction, int32_t value);

private:
    FlightPlanNode& Add(FlightPlanKind kind);
    template <typename Record, typename Test> const FlightPlanNode* Find(Test matches) const;

    std::forward_list<FlightPlanNode> nodes; // owns them; each is in the plan or in the pool of its kind
    std::array<FlightPlanNode*, flightPlanKinds> pools {};
    FlightPlanNode *head = nullptr, *tail = nullptr;
    bool appends = false;
};
