// From a navigator's words to its blocks.
#include "kest/display/devices/arinc/word.h"
#include "kest/display/devices/directions.h"
#include "kest/display/devices/receivers/gpsreceivertask.h"
#include "kest/display/setup/systemsetup.h"

#include <cstring>

constexpr int routeLifetime = 15000; // ms without a complete transfer

bool GPSDataTask::OpenBlocks(const NavigatorWiring& wiring)
{
    position.record.sequence = navigation.record.sequence = 1;
    return position.Open(wiring.positionBlock) && navigation.Open(wiring.navigationBlock)
        && route.Open(wiring.routeBlock);
}

void GPSDataTask::WriteBlocks()
{
    if (positionChanged)
        position.Write();
    if (navigationChanged)
        navigation.Write();
    route.Write();
}

void GPSReceiverTask::DecodeWords()
{
    positionChanged = navigationChanged = false;
    rollSteeringWord = groundSpeedWord = std::nullopt;

    for (uint32_t word : input.Words()) {
        if (DecodePosition(word))
            positionChanged = true;
        else if (DecodeNavigation(word))
            navigationChanged = true;
        else if (uint8_t(word) == 0075)
            DecodeActiveLeg(word);
        else if (uint8_t(word) == 0121)
            rollSteeringWord = uint32_t(navigation.record.label121Word = word);
        else if (uint8_t(word) == 0261)
            DecodeScaleWord(word);
        else
            assembler.TakeWord(word, position.record.magVariation);
    }

    TakeRoute();
    if (position.record.flags.obs)
        BuildObsRoute();
    UpdateWaypointAndEte();
    position.record.sequence += positionChanged;
    navigation.record.sequence += navigationChanged;
}

// Keeps the word's status. Only a valid word changes its value.
static bool TakeStatus(uint8_t& status, uint32_t word)
{
    return (status = DecodeSsmBnr(word)) == StatusValid;
}

static TimeDataClock TimeOf(uint32_t word)
{
    return { .hour = uint8_t(10 * WordBits(word, 27, 29) + WordDigit(word, 23)),
        .minute = uint8_t(10 * WordDigit(word, 19) + WordDigit(word, 15)),
        .second = uint8_t(6 * WordDigit(word, 11)) };
}

static TimeDataDate DateOf(uint32_t word)
{
    return { .year = uint16_t(2000 + 10 * WordDigit(word, 15) + WordDigit(word, 11)),
        .month = uint8_t(10 * IsBitSet(word, 23) + WordDigit(word, 19)),
        .day = uint8_t(10 * WordBits(word, 28, 29) + WordDigit(word, 24)) };
}

// False for a word that is none of the position block's.
bool GPSReceiverTask::DecodePosition(uint32_t word)
{
    GPSPositionData& fix = position.record;
    switch (uint8_t(word)) {
    case 0100:
        fix.flags.obs = !IsBitSet(word, 11);
        fix.flags.cdiRequest = int32_t(WordBits(word, 12, 13) % 3); // both bits ask for nothing
        return true;
    case 0125:
        fix.utcWord = word;
        fix.timeStatus = DecodeSsmBcd(word);
        fix.time = TimeOf(word);
        return true;
    case 0147:
        if (TakeStatus(fix.magVariationStatus, word))
            fix.magVariation = SignedWordBits(word, 17, 28) * 180.0 / 4096;
        return true;
    case 0260:
        fix.dateWord = word;
        fix.dateStatus = DecodeSsmBcd(word);
        fix.date = DateOf(word);
        return true;
    case 0275:
        DecodeStatusWord(word);
        return true;
    case 0310:
        if (TakeStatus(fix.latitudeStatus, word))
            fix.latitude = SignedWordBits(word, 9, 29) * 180.0 / 1048576;
        return true;
    case 0311:
        if (TakeStatus(fix.longitudeStatus, word))
            fix.longitude = SignedWordBits(word, 9, 29) * 180.0 / 1048576;
        return true;
    case 0312:
        groundSpeedWord = word;
        if (TakeStatus(fix.groundSpeedStatus, word))
            fix.groundSpeed = WordBits(word, 14, 28) * 0.125;
        return true;
    case 0313:
        if (TakeStatus(fix.groundTrackStatus, word))
            fix.groundTrack = WordAngle(word, 17) - fix.magVariation;
        return true;
    }
    return false;
}

// The same for the navigation block.
bool GPSReceiverTask::DecodeNavigation(uint32_t word)
{
    GPSNavData& nav = navigation.record;
    double variation = position.record.magVariation;
    switch (uint8_t(word)) {
    case 0114:
        if (TakeStatus(nav.desiredTrackStatus, word)) {
            nav.trueDesiredTrack = WordAngle(word, 17);
            nav.desiredTrack = Wrap360(nav.trueDesiredTrack - variation);
        }
        nav.trueDesiredTrackStatus = nav.desiredTrackStatus;
        return true;
    case 0115:
        if (TakeStatus(nav.bearingStatus, word))
            nav.bearing = Wrap360(WordAngle(word, 17) - variation);
        return true;
    case 0116:
        DecodeCrossTrack(word);
        return true;
    case 0251:
        if (TakeStatus(nav.distanceStatus, word))
            nav.distance = WordBits(word, 14, 28) * 0.125;
        return true;
    case 0326:
        if (TakeStatus(nav.lateralScaleStatus, word))
            nav.lateralScale = WordBits(word, 14, 28) / 256.0;
        return true;
    }
    return false;
}

void GPSReceiverTask::DecodeCrossTrack(uint32_t word)
{
    GPSNavData& nav = navigation.record;
    if (nav.lateralScaleStatus != StatusValid) {
        nav.horizontalDeviationStatus = StatusNoData;
        return;
    }
    if (!TakeStatus(nav.horizontalDeviationStatus, word))
        return;
    double miles = SignedWordBits(word, 11, 29) / 2048.0;
    double deviation = nav.lateralScale > 0.1 ? miles / nav.lateralScale : 0;
    nav.horizontalDeviation = std::abs(deviation) < 0.001 ? 0 : -deviation;
}

void GPSReceiverTask::DecodeStatusWord(uint32_t word)
{
    GPSNavData& nav = navigation.record;
    bool valid = DecodeSsmBnr(word) == StatusValid;
    bool hasPlan = valid && IsBitSet(word, 29);
    bool to = IsBitSet(word, 23), from = IsBitSet(word, 24);

    position.record.flags.toFrom = !valid || to == from ? NeitherToNorFrom : to ? FlagTo : FlagFrom;
    nav.flightPlanStatus = hasPlan ? StatusValid : StatusFailed;
    nav.label275Status = valid ? StatusValid : StatusFailed;
    if (valid)
        nav.label275 = int32_t(WordBits(word, 11, 29));
    if (!hasPlan)
        assembler.Reset();
}

void GPSReceiverTask::DecodeScaleWord(uint32_t word)
{
    bool valid = WordSsm(word) == 0;
    navigation.record.label261Status = valid ? StatusValid : StatusFailed;
    if (valid)
        navigation.record.label261 = int32_t(WordBits(word, 11, 29));
}

void GPSReceiverTask::DecodeActiveLeg(uint32_t word)
{
    NavStatus status = systemSetup.IsH90() ? DecodeSsmBcd(word) : DecodeSsmBnr(word);
    activeNumber = int(10 * WordDigit(word, 13) + WordDigit(word, 21));
    int fromNumber = int(10 * WordDigit(word, 17) + WordDigit(word, 25));

    position.record.flags.activeIsFrom = status == StatusValid && activeNumber == fromNumber;
    if (status == StatusValid)
        assembler.SetLeg(fromNumber, activeNumber);
    else
        assembler.Reset();
}

void GPSReceiverTask::TakeRoute()
{
    if (assembler.GetSequence() != lastRouteSequence) {
        lastRouteSequence = assembler.GetSequence();
        cyclesWithoutRoute = 0;
        route.record = assembler.GetRoute();
    } else if (cyclesWithoutRoute < routeLifetime / std::max<int>(GetPeriod(), 1)) {
        cyclesWithoutRoute++;
    } else {
        route.record.count = 0;
    }
}

// In OBS mode the route is the active waypoint and the one before it.
void GPSReceiverTask::BuildObsRoute()
{
    GPSRouteData& obs = route.record;
    std::span records = assembler.GetObsRecords().All();
    obs.count = 0;
    for (size_t i = 0; i < records.size(); i++) {
        if (records[i].number != activeNumber)
            continue;
        obs.destinationIndex = obs.activeIndex = obs.lastIndex = 1;
        obs.hasRunway = 0;
        obs.count = 2;
        obs.waypoints[1] = records[i];
        obs.waypoints[1].flagged = 1;
        if (i == 0)
            continue;
        obs.waypoints[0] = records[i - 1];
        obs.legs[0].number = 0;
        obs.legs[0].type = RouteLeg::Straight;
        obs.legs[0].distance = GeodesicInverse(PositionOf(records[i - 1]), PositionOf(records[i])).distance;
    }
}

void GPSDataTask::UpdateWaypointAndEte()
{
    GPSNavData& nav = navigation.record;
    const GPSRouteData& plan = route.record;

    std::memset(nav.waypoint, 0, sizeof nav.waypoint);
    nav.waypointStatus = plan.count > 0 ? StatusValid : StatusNoData;
    if (plan.count > 0)
        std::memcpy(nav.waypoint, plan.waypoints[plan.activeIndex].ident, sizeof nav.waypoint - 1);

    nav.eteStatus = StatusNoData;
    if (nav.distanceStatus != StatusValid || RangeStatus(nav.distance, 0, 9999.9f) != StatusValid) {
        nav.distanceStatus = StatusFailed;
        return;
    }
    double knots = position.record.groundSpeed;
    nav.ete = knots > 5 ? nav.distance / knots * 3600 : 0;
    if (knots > 5)
        nav.eteStatus = StatusValid;
}
