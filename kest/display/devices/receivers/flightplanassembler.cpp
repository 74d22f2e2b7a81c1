#include "kest/display/devices/receivers/flightplanassembler.h"

#include "kest/display/devices/arinc/word.h"
#include "kest/display/devices/directions.h"
#include "kest/display/setup/systemsetup.h"

enum Label : uint8_t {
    transferHeader = 0074,
    recordChecksum = 0113,
    stationType = 0300,
    recordHeader = 0303,
    firstCharacters = 0304,
    lastCharacters = 0305,
    latitude = 0306,
    longitude = 0307,
    arcCourse = 0330,
    arcRadius = 0331,
    arcAngle = 0332,
};

using enum RouteWaypoint::Kind;

static bool IsField(uint8_t label)
{
    return label == stationType || (label >= firstCharacters && label <= longitude)
        || (label >= arcCourse && label <= arcAngle);
}

// The checksum covers also words that the display doesn't use.
static bool CountsInChecksum(uint8_t label)
{
    return (label >= 0300 && label <= 0307) || (label >= 0330 && label <= 0335) || label == 0340;
}

bool ReceivedWaypoints::Append(const RouteWaypoint& waypoint)
{
    if (count == int(entries.size()))
        return false;
    entries[count++] = waypoint;
    return true;
}

void FlightPlanAssembler::TakeWord(uint32_t word, double magVariation)
{
    uint8_t label = uint8_t(word);
    bool isUsed
        = label == transferHeader || label == recordHeader || label == recordChecksum || IsField(label);

    if (isUsed && DecodeSsmBnr(word) != StatusValid)
        Reset();
    else if (label == transferHeader)
        BeginTransfer(word);
    else if (label == recordHeader)
        BeginRecord(word);
    else if (label == recordChecksum)
        EndRecord(word);
    else if (isUsed)
        TakeField(word, magVariation);

    if (CountsInChecksum(label))
        checksum += WordBits(word, 9, 29);
}

void FlightPlanAssembler::SetLeg(int from, int active)
{
    fromNumber = from;
    activeNumber = active;
}

void FlightPlanAssembler::Reset()
{
    SetLeg(0, 0);
    transferValid = true;
    state = idle;
    stagedWaypoints.count = stagedObsRecords.count = 0;
}

void FlightPlanAssembler::Spoil()
{
    transferValid = false;
    state = idle;
}

void FlightPlanAssembler::BeginTransfer(uint32_t word)
{
    expectedRecords = WordBits(word, 9, 15);
    receivedRecords = 0;
    transferValid = true;
    state = betweenRecords;
    stagedWaypoints.count = stagedObsRecords.count = 0;
}

void FlightPlanAssembler::BeginRecord(uint32_t word)
{
    checksum = 0;
    if (state != betweenRecords)
        return Spoil();

    constexpr int32_t kinds[] = { fix, 4, airport, ndb, 10, unnamed, vor, 9 };
    state = IsBitSet(word, 16) ? inObsRecord : inRouteRecord;
    waypoint = { .number = int32_t(WordBits(word, 17, 23)), .kind = kinds[WordBits(word, 13, 15)] };
    leg = { .number = waypoint.number, .type = IsBitSet(word, 26) ? RouteLeg::Gap : RouteLeg::Straight };
}

static void TakeCharacters(char* three, uint32_t word)
{
    for (int i = 0; i < 3; i++) {
        char character = char(WordBits(word, 9 + 7 * i, 15 + 7 * i));
        three[i] = character == ' ' ? '\0' : character;
    }
}

void FlightPlanAssembler::TakeField(uint32_t word, double magVariation)
{
    if (state != inRouteRecord && state != inObsRecord)
        return Spoil();

    double coordinate = SignedWordBits(word, 9, 29) * 180.0 / 1048576;
    switch (uint8_t(word)) {
    case stationType:
        waypoint.kind = IsBitSet(word, 25) ? vor : IsBitSet(word, 27) ? 7 : IsBitSet(word, 26) ? 6 : 4;
        break;
    case firstCharacters:
        TakeCharacters(waypoint.ident, word);
        break;
    case lastCharacters:
        TakeCharacters(waypoint.ident + 3, word);
        break;
    case latitude:
        waypoint.latitude = coordinate;
        break;
    case longitude:
        waypoint.longitude = coordinate;
        break;
    case arcCourse:
        turnsRight = IsBitSet(word, 11);
        arcVariation = magVariation;
        leg.type = RouteLeg::Arc;
        leg.course = WordAngle(word, 14);
        break;
    case arcRadius:
        leg.radius = WordBits(word, 14, 28) / 128.0;
        break;
    case arcAngle:
        leg.angle = turnsRight ? WordAngle(word, 14) : -WordAngle(word, 14);
        break;
    }
}

void FlightPlanAssembler::EndRecord(uint32_t word)
{
    // The H90's navigator sends the checksum itself, the others its negative.
    uint32_t expected = systemSetup.IsH90() ? checksum : 0 - checksum;
    bool inRecord = state == inRouteRecord || state == inObsRecord;

    if (inRecord && (expected & 0x1FFFFF) == WordBits(word, 9, 29)) {
        if (state == inRouteRecord)
            AppendRouteRecord();
        else
            stagedObsRecords.Append(waypoint);
        state = betweenRecords;
    } else {
        Spoil();
    }
    if (++receivedRecords == expectedRecords)
        Complete();
}

// A record's leg is the one that leaves its waypoint, so a straight one gets its length from the next record.
void FlightPlanAssembler::AppendRouteRecord()
{
    int place = stagedWaypoints.count;
    if (!stagedWaypoints.Append(waypoint))
        return;
    if (leg.type == RouteLeg::Arc)
        ComputeArc();
    stagedLegs[place] = leg;

    if (place == 0 || stagedLegs[place - 1].type != RouteLeg::Straight)
        return;
    GeoPoint previous = PositionOf(stagedWaypoints.entries[place - 1]);
    double distance = GeodesicInverse(previous, PositionOf(waypoint)).distance;
    stagedLegs[place - 1].distance = distance < 0.05 ? 0 : distance;
}

void FlightPlanAssembler::ComputeArc()
{
    double toCentre = leg.course + (leg.angle >= 0 ? 90 : -90);
    GeoPoint centre = DestinationPoint(PositionOf(waypoint), leg.radius, toCentre);
    GeoPoint end = DestinationPoint(centre, leg.radius, toCentre + 180 + leg.angle);

    leg.distance = DegToRad(std::abs(std::trunc(leg.angle))) * leg.radius;
    leg.startLatitude = waypoint.latitude;
    leg.startLongitude = waypoint.longitude;
    leg.endLatitude = end.latitude;
    leg.endLongitude = end.longitude;
    leg.course = WrapNorthAs0(leg.course - arcVariation);
}

void FlightPlanAssembler::Complete()
{
    bool whole = transferValid && state == betweenRecords;
    transferValid = whole;
    state = idle;
    if (!whole)
        return;

    sequence++;
    route = {};
    if (stagedWaypoints.count > 0) {
        BuildRoute();
        MarkRoute();
    }
    obsRecords = stagedObsRecords;
}

// An arc ends at a nameless waypoint of its own, from which a straight leg leads on.
void FlightPlanAssembler::BuildRoute()
{
    auto append = [this](const RouteWaypoint& start, const RouteLeg& leaving) {
        route.waypoints[route.count] = start;
        route.legs[route.count] = leaving;
        route.count++;
    };
    for (int i = 0; i < stagedWaypoints.count && route.count < GPSRouteData::legLimit - 1; i++) {
        const RouteWaypoint& next = stagedWaypoints.entries[i];
        if (i > 0 && stagedLegs[i - 1].type == RouteLeg::Arc) {
            const RouteLeg& arc = stagedLegs[i - 1];
            RouteWaypoint end { .number = arc.number,
                .latitude = arc.endLatitude,
                .longitude = arc.endLongitude,
                .kind = unnamed };
            double distance = GeodesicInverse(PositionOf(end), PositionOf(next)).distance;
            append(end, { .number = arc.number, .type = RouteLeg::Straight, .distance = distance });
        }
        append(next, stagedLegs[i]);
    }
}

static bool IsRunway(const char* ident)
{
    auto isDigit = [](char character) { return character >= '0' && character <= '9'; };
    return ident[0] == 'R' && ident[1] == 'W' && isDigit(ident[2]) && isDigit(ident[3]);
}

void FlightPlanAssembler::MarkRoute()
{
    int fromIndex = -1;
    route.destinationIndex = route.lastIndex = route.count - 1;
    for (int i = 0; i < route.count; i++) {
        RouteWaypoint& each = route.waypoints[i];
        if (each.number == activeNumber) {
            each.flagged = 1;
            route.activeIndex = i;
        }
        if (each.number == fromNumber && fromIndex < 0)
            fromIndex = i;
        if (IsRunway(each.ident)) {
            route.hasRunway = 1;
            route.destinationIndex = i;
        }
    }
    for (int skipped = std::max(fromIndex, 0) + 1; skipped < route.activeIndex; skipped++)
        route.waypoints[skipped].flagged = 1;
}
