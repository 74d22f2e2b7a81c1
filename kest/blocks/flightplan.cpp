#include "kest/blocks/flightplan.h"

#include "kest/components/nav/angles.h"
#include "kest/components/nav/greatcircle.h"

#include <numbers>
#include <utility>

// A node for a record of this kind, already in its place in the plan.
FlightPlanNode& FlightPlanList::Add(FlightPlanKind kind)
{
    FlightPlanNode* node = pools[kind] ? pools[kind] : &nodes.emplace_front();
    pools[kind] = std::exchange(node->next, nullptr);
    if (!head)
        head = tail = node;
    else if (appends)
        tail = tail->next = node;
    else
        node->next = std::exchange(head, node);
    return *node;
}

void FlightPlanList::Clear()
{
    Reverse(); // so that the same plan gets the same nodes again, with the memory of their texts
    while (FlightPlanNode* node = head) {
        head = node->next;
        node->next = std::exchange(pools[node->GetKind()], node);
    }
    tail = nullptr;
}

void FlightPlanList::Assign(const FlightPlanList& other)
{
    if (&other == this)
        return;
    Clear();
    AppendCopy(other);
}

void FlightPlanList::AppendCopy(const FlightPlanList& other)
{
    const bool appended = std::exchange(appends, true);
    const FlightPlanNode* last = other.tail; // the other one may be this one
    for (const FlightPlanNode* node = other.head; node; node = node == last ? nullptr : node->next)
        Add(node->GetKind()).record = node->record;
    appends = appended;
}

void FlightPlanList::Reverse()
{
    tail = std::exchange(head, nullptr);
    for (FlightPlanNode* rest = tail; rest;) {
        FlightPlanNode* node = std::exchange(rest, rest->next);
        node->next = std::exchange(head, node);
    }
}

template <typename Record, typename Test> const FlightPlanNode* FlightPlanList::Find(Test matches) const
{
    for (const FlightPlanNode* node = head; node; node = node->next) {
        if (const Record* record = std::get_if<Record>(&node->record); record && matches(*record))
            return node;
    }
    return nullptr;
}

const FlightPlanNode* FlightPlanList::FindWaypointAt(double latitude, double longitude) const
{
    return Find<FlightPlanWaypoint>(
        [&](const auto& point) { return point.latitude == latitude && point.longitude == longitude; });
}

const FlightPlanNode* FlightPlanList::FindWaypoint(std::string_view identifier) const
{
    return Find<FlightPlanWaypoint>([&](const auto& point) { return point.identifier == identifier; });
}

const FlightPlanNode* FlightPlanList::FindArcAt(double latitude, double longitude) const
{
    return Find<FlightPlanArc>(
        [&](const auto& arc) { return arc.latitude == latitude && arc.longitude == longitude; });
}

const FlightPlanNode* FlightPlanList::FindSegmentAt(double latitude, double longitude) const
{
    return Find<FlightPlanSegment>([&](const auto& segment) {
        return (segment.firstLatitude == latitude && segment.firstLongitude == longitude)
            || (segment.secondLatitude == latitude && segment.secondLongitude == longitude);
    });
}

const FlightPlanNode* FlightPlanList::FindSegment(double lat1, double lon1, double lat2, double lon2) const
{
    return Find<FlightPlanSegment>([&](const auto& segment) {
        return segment.firstLatitude == lat1 && segment.firstLongitude == lon1
            && segment.secondLatitude == lat2 && segment.secondLongitude == lon2;
    });
}

const FlightPlanNode* FlightPlanList::FindKind4At(double latitude, double longitude) const
{
    return Find<FlightPlanKind4>(
        [&](const auto& point) { return point.latitude == latitude && point.longitude == longitude; });
}

const FlightPlanNode* FlightPlanList::FindKind5At(double latitude, double longitude) const
{
    return Find<FlightPlanKind5>(
        [&](const auto& point) { return point.latitude == latitude && point.longitude == longitude; });
}

const FlightPlanNode* FlightPlanList::FindKind5(std::string_view identifier) const
{
    return Find<FlightPlanKind5>([&](const auto& point) { return point.identifier == identifier; });
}

// Takes off whole turns until the angle is at most the limit.
static double AtMost(double angle, double limit)
{
    return angle > limit ? angle - 360 * std::ceil((angle - limit) / 360) : angle;
}

static double AtLeast(double angle, double limit) { return -AtMost(-angle, -limit); }

void FlightPlanList::MakeArc(FlightPlanArc* arc, double latitude, double longitude, double radius,
    int32_t value, double courseA, double courseB, char direction)
{
    *arc = { .latitude = latitude, .longitude = longitude, .radius = radius, .value = value };
    if (direction == 'L') {
        arc->startRadial = AtMost(courseA + 90, 360);
        arc->sweep = AtMost(AtLeast(courseB - courseA, 0), 360);
    } else if (direction == 'R') {
        arc->startRadial = AtLeast(courseA - 90, 0);
        arc->sweep = AtLeast(AtMost(courseA - courseB, 0), -360);
    }
}

void FlightPlanList::MakeTurnArc(FlightPlanArc* arc, double lat1, double lon1, double lat2, double lon2,
    double inbound, double outbound, char direction, int32_t value)
{
    const bool isLeft = direction == 'L';
    *arc = { .latitude = lat1, .longitude = lon1, .value = value };
    arc->startRadial = isLeft ? AtMost(inbound + 90, 360) : AtLeast(outbound - 90, 0);
    const double turn = WrapTurn(inbound - outbound);
    if (turn == 0)
        return;

    const double chord = GreatCircleDistance(lat1, lon1, lat2, lon2);
    arc->radius = std::abs(chord / (2 * std::sin(turn * std::numbers::pi / 360)));
    MovePositionD(float(inbound + (isLeft ? -90 : 90)), float(arc->radius), &arc->latitude, &arc->longitude);
    const double change = std::fmod(outbound - inbound, 360);
    arc->sweep = isLeft ? AtMost(change, 0) : -AtMost(change + 360, 360);
}
