#include "kest/links/common/planwalker.h"

static uint32_t PlanWord(uint8_t label, double value = 0, BnrScale scale = bnrCount)
{
    return LinkWords::EncodeBnr(label, statusNormal, 0, value, scale);
}

static void AddHeader(const FlightPlanRoute& route, bool isRestart, WordBatch& words)
{
    words.Add(PlanWord(0074, route.waypointCount) | WordBit(21, isRestart));
    words.Add(PlanWord(0075) | WordField(9, 12, route.flags >> 1) | WordField(13, 16, route.toIndex / 10)
        | WordField(17, 20, route.fromIndex / 10) | WordField(21, 24, route.toIndex % 10)
        | WordField(25, 28, route.fromIndex % 10));
}

// Says what kind of waypoint comes, and in how many words.
static uint32_t LeadingWord(const FlightPlanWaypoint& waypoint, int number)
{
    const int32_t flags = waypoint.flags;
    const size_t length = waypoint.identifier.size();
    const int count = 5 + (length > 6) + (length > 9) + (flags & flightPlanFix ? 1 : 0)
        + (flags & flightPlanTurnCounted ? 3 : 0);
    int type = 0; // the eight flags from 0x400 on are the types 1 to 8
    for (int code = 1; code <= 8; code++) {
        if (flags & flightPlanFix << (code - 1))
            type |= code;
    }
    return PlanWord(0303) | WordField(9, 12, count) | WordField(13, 16, type) | WordField(17, 23, number)
        | WordField(24, 27, flags >> 18);
}

static uint32_t ThreeLetters(uint8_t label, const std::string& identifier, size_t from)
{
    uint32_t word = PlanWord(label);
    for (int i = 0; i < 3 && from + i < identifier.size(); i++)
        word |= WordField(9 + 7 * i, 15 + 7 * i, identifier[from + i]);
    return word;
}

static uint32_t FixWord(const FlightPlanWaypoint& waypoint)
{
    const int32_t flags = waypoint.flags;
    return PlanWord(0300) | WordField(15, 16, flags) | WordField(17, 24, ToInt32(waypoint.turn1))
        | WordField(25, 27, flags >> 2) | WordField(28, 29, flags & 0x100 ? 3 : flags >> 6);
}

static void AddWaypoint(const FlightPlanWaypoint& waypoint, int number, WordBatch& words)
{
    const size_t first = words.Words().size();
    words.Add(LeadingWord(waypoint, number));
    words.Add(PlanWord(0306, waypoint.latitude, bnrPosition));
    words.Add(PlanWord(0307, waypoint.longitude, bnrPosition));
    words.Add(ThreeLetters(0304, waypoint.identifier, 0));
    words.Add(ThreeLetters(0305, waypoint.identifier, 3));
    if (waypoint.identifier.size() > 6)
        words.Add(ThreeLetters(0301, waypoint.identifier, 6));
    if (waypoint.identifier.size() > 9)
        words.Add(ThreeLetters(0302, waypoint.identifier, 9));
    if (waypoint.flags & flightPlanFix)
        words.Add(FixWord(waypoint));
    if (waypoint.flags & flightPlanTurnSent) {
        words.Add(PlanWord(0330, waypoint.turn1, bnrFineAngle) | WordBit(11, waypoint.flags & 0x800000));
        words.Add(PlanWord(0331, waypoint.turn2, { 1.0 / 128, 15 }));
        words.Add(PlanWord(0332, waypoint.turn3, bnrFineAngle));
    }

    uint32_t sum = 0;
    for (uint32_t word : words.Words().subspan(first))
        sum += FieldOfWord(word, 9, 29);
    words.Add(PlanWord(0113) | WordField(9, 29, -sum));
}

void PlanWalker::Step(const FlightPlanList& plan, WordBatch& words)
{
    if (!plan.Head() || plan.Head()->GetKind() != flightPlanRoute)
        return;
    const FlightPlanRoute& route = plan.Head()->GetRouteHeader();
    const bool isRestart = !sent.Head() || route.flags & flightPlanNew;
    if (isRestart) {
        Reset();
        sent.Assign(plan);
    }
    if (!(route.flags & flightPlanTransmit))
        return;

    if (cursor) {
        AddWaypoint(cursor->GetWaypoint(), waypointNumber++, words);
        cursor = cursor->Next();
        return;
    }
    sent.Assign(plan);
    waypointNumber = 0;
    cursor = sent.Head();
    if (route.waypointCount > 0) {
        AddHeader(route, isRestart, words);
        cursor = cursor->Next();
    }
}

void PlanWalker::Reset()
{
    sent.Clear();
    cursor = nullptr;
    waypointNumber = 0;
}
