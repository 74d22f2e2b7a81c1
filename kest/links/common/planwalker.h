// Sends a flight plan over one GPS channel, a step in each cycle and over and over: the header, then one
// waypoint after the other.
#pragma once

#include "kest/blocks/flightplan.h"
#include "kest/links/common/linkwords.h"

class PlanWalker {
public:
    PlanWalker() = default;
    PlanWalker(const PlanWalker&) = delete;
    PlanWalker& operator=(const PlanWalker&) = delete;

    void Step(const FlightPlanList& plan, WordBatch& words);
    void Reset();

private:
    FlightPlanList sent; // the plan as it was when its header went out
    const FlightPlanNode* cursor = nullptr; // null when the header comes next
    int32_t waypointNumber = 0;
};
