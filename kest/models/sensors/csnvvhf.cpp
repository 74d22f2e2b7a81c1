#include "kest/models/sensors/csnvvhf.h"

#include "kest/blocks/ios.h"
#include "kest/blocks/ndb.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/blocks/shwpfd.h"
#include "kest/blocks/snap.h"
#include "kest/components/nav/angles.h"
#include "kest/components/nav/greatcircle.h"
#include "kest/generic/include/text.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/snaprecords.h"
#include "kest/navdb/lookups.h"
#include "kest/navdb/magvar.h"
#include "kest/navdb/navref.h"
#include "kest/navdb/nearest.h"
#include "kest/navdb/queries.h"

#include <algorithm>
#include <cmath>

constexpr double searchDelay = 0.5; // seconds after a change of the frequency
constexpr float halfChannel = 0.025f; // MHz
constexpr double highestIlsHeight = 12000; // ft above the ground
constexpr double feetPerMile = 6080;
constexpr double shortestRange = 30, glideSlopeRange = 30; // nm
constexpr double localizerRange = 30, localizerRangeAside = 12;
constexpr double localizerSector = 35; // degrees to each side of the course
constexpr double localizerGain = 1, vorGain = 0.2, glideSlopeGain = 2.857142857; // dots a degree
constexpr double sameSite = 2; // nm between a localizer and its DME

// The display's course error counts from its own heading, which in a turn is behind the aircraft's.
static float SelectedCourse(const PfdLinkBlock& display, double presentHeading)
{
    for (const StatusDouble& heading : display.magneticHeading) {
        if (heading.status == statusNormal)
            return NormalizeCourse(heading.value + display.courseError);
    }
    return NormalizeCourse(presentHeading + display.courseError);
}

void CSNVVHF::PreRun()
{
    const EnvOutput& env = *SharedData.GSENV;
    in.altitudeFt = env.altitude;
    in.heightAglFt = env.heightAboveGround;
    in.latitude = env.latitude;
    in.longitude = env.longitude;
    in.magneticVariation = env.magneticVariation;

    in.navFrequency = SharedData.GSHWCONTROL->navFrequency;
    in.selectedCourse = SelectedCourse(*SharedData.GSHWPFD, env.magneticHeading);
    in.databaseLoaded
        = SharedData.GNDB->searchState != ndbSearchNeeded; // a running search leaves the old lists in use
    in.snapshotRestored = SharedData.GSNAP->restoreDone;

    SetText(in.airportIdent, SharedData.GIOS->airportIdent);
}

bool CSNVVHF::Run(RtxMode mode, double step)
{
    dt = step > 0 ? step : 0.1;
    if (mode == RtxMode::Initialise)
        Init();
    if (mode == RtxMode::Step)
        Step();
    return true;
}

void CSNVVHF::Init()
{
    published = {};
    frequency = 0;
    searchTimer = 0;
    passageTimer = -1;
    identDelay.Init(3, 0, dt);
    ils = nullptr;
    vor = dme = nullptr;
}

void CSNVVHF::Step()
{
    Tune();
    WatchCourse();
    Station station = TunedStation();
    published = {};
    published.receiving = true;
    published.frequency = frequency;
    published.ilsTuned = ilsTuned;
    published.selectedCourseDeg = in.selectedCourse;
    published.courseRestSeconds = courseTimer;
    published.locCourseDeg = station.magneticCourse;
    published.courseDeg = station.trueCourse;
    published.flags = station.faults;
    if (station.record) {
        published.declinationDeg = NDBrecordMagVar(station.record);
        published.stationLatDeg = station.record->latitude;
        published.stationLonDeg = station.record->longitude;
    }

    double height = station.elevation == noValue ? in.heightAglFt : in.altitudeFt - station.elevation;
    height = std::max(height, 0.0);
    double range = std::max(1.23 * sqrt(height), shortestRange); // line of sight
    if (station.record)
        Receive(station, height, range);
    if (station.dme)
        ReceiveDme(*station.dme, range);
    if (!identDelay.Update(true))
        published.ident[0] = published.dmeIdent[0] = '\0';
    ApplyFaults(station.faults);
    FixPosition();
}

// After a change the search waits a moment; from then on it follows the aircraft in every frame.
void CSNVVHF::Tune()
{
    float tuned = in.snapshotRestored ? frequency : float(std::round(in.navFrequency * 100) / 100);
    if (std::abs(tuned - frequency) > 0.001f) {
        searchTimer = 0;
        ils = nullptr;
        vor = dme = nullptr;
        identDelay.Update(false);
    }
    frequency = tuned;
    ilsTuned = NDBisLocalizerFreq(frequency);
    if (searchTimer <= searchDelay)
        searchTimer += dt;
    else if (in.databaseLoaded)
        Search();
}

// A station that nearer ones have pushed off the list of the nearest stays tuned.
void CSNVVHF::Search()
{
    if (NdbVhf* found = NDBfindNearbyVhfByFreq(frequency))
        vor = dme = found;
    else if (vor && std::abs(vor->frequency - frequency) > halfChannel)
        vor = dme = nullptr; // from a snapshot, and since moved to another frequency
    ils = FindLocalizer();
    if (ils)
        FindDmeBeside(*ils.get());
}

// The course comes by way of the heading, and so is never quite still.
void CSNVVHF::WatchCourse()
{
    constexpr double stillness = 0.5; // degrees
    courseTimer += dt;
    if (std::abs(WrapTurn(in.selectedCourse - restingCourse)) < stillness)
        return;
    restingCourse = in.selectedCourse;
    courseTimer = 0;
}

// The localizer of the instructor's airport or, if that is too far away, the nearest on the frequency.
NdbIls* CSNVVHF::FindLocalizer() const
{
    if (in.heightAglFt > highestIlsHeight)
        return nullptr;
    NdbIls* found = NDBfindIlsByFreq(frequency, in.airportIdent);
    if (!found || DistanceTo(*found) > localizerRange)
        found = NDBfindIlsByFreq(frequency);
    return found ? SwitchedOn(found) : nullptr;
}

static float TrueCourse(const NdbIls& ils)
{
    return ils.trueCourse != noValue ? ils.trueCourse : NormalizeCourse(ils.course + NDBrecordMagVar(&ils));
}

// Both ends of a runway may share a frequency. The localizer that leads the aircraft to the runway is on, and
// stays on until the aircraft has flown past it.
NdbIls* CSNVVHF::SwitchedOn(NdbIls* found) const
{
    auto leadsHere = [&](const NdbIls& other) {
        float bearing = InitialCourse(in.latitude, in.longitude, other.latitude, other.longitude);
        return other.airport == found->airport && std::abs(other.frequency - found->frequency) < 0.001f
            && std::abs(WrapTurn(bearing - TrueCourse(other))) < 90;
    };
    if (ils && leadsHere(*ils.get()))
        return ils.get();
    for (NdbIls& other : found->airport->ils) {
        if (leadsHere(other))
            return &other;
    }
    return found;
}

void CSNVVHF::FindDmeBeside(const NdbIls& localizer)
{
    auto isBeside = [&](const NdbVhf* station) {
        return station
            && GreatCircleDistance(
                   station->latitude, station->longitude, localizer.latitude, localizer.longitude)
            <= sameSite;
    };
    NdbVhf* namesake = NDBfindVhfNearest(localizer.ident, nullptr, localizer.latitude, localizer.longitude);
    if (isBeside(namesake))
        dme = namesake;
    else if (!isBeside(dme.get()))
        dme = nullptr;
}

// In feet. An approach is flown to the height of its runway.
static float ElevationOf(const NdbIls& ils)
{
    const NdbRunway* runway = NDBairportRunway(*ils.airport, ils.runway);
    return runway ? runway->elevation : ils.airport->elevation;
}

CSNVVHF::Station CSNVVHF::TunedStation() const
{
    Station station;
    station.dme = dme.get();
    if (station.dme) {
        station.elevation = station.dme->elevation;
        station.faults = station.dme->faults;
    }
    if (const NdbIls* record = ils.get()) {
        station.kind = Station::ils;
        station.record = record;
        station.elevation = ElevationOf(*record);
        station.classText = " I   "; // by the columns of NdbVhf::station
        station.faults |= record->faults;
        station.magneticCourse = record->course;
        station.trueCourse = TrueCourse(*record);
        if (record->glideSlopeLatitude != noValue)
            station.glideSlope = record;
    } else if (const NdbVhf* record = vor.get(); record && !ilsTuned) {
        station.kind = record->station[0] == 'V' ? Station::vor : Station::none;
        station.record = record;
        station.classText = record->station;
    }
    if (station.record)
        station.ident = station.record->ident;
    return station;
}

double CSNVVHF::DistanceTo(const NdbPlace& place) const
{
    return GreatCircleDistance(place.latitude, place.longitude, in.latitude, in.longitude);
}

void CSNVVHF::Receive(const Station& station, double height, double range)
{
    float distance = DistanceTo(*station.record);
    if (distance > range)
        return;
    published.navStatus = published.gsStatus = vhfReceived;
    published.stationDistanceNm = distance;
    SetText(published.ident, station.ident);
    SetText(published.classText, station.classText);
    if (station.kind == Station::none)
        return;

    float trueBearing
        = InitialCourse(in.latitude, in.longitude, station.record->latitude, station.record->longitude);
    published.bearingDeg = NormalizeCourse(trueBearing - published.declinationDeg);
    if (station.kind == Station::ils)
        ReceiveIls(station, height);
    else
        ReceiveVor();
    SwingOverStation(height);
}

void CSNVVHF::ReceiveIls(const Station& station, double height)
{
    float trueBearing = published.bearingDeg + published.declinationDeg;
    float offCourse = WrapTurn(NormalizeCourse(trueBearing) - station.trueCourse);
    float size = std::abs(offCourse);
    bool behind = size >= 180 - localizerSector;
    bool inSector = size <= localizerSector || behind;
    // The glide slope's antenna stands at the near end of the runway, and is received from farther out.
    if (station.glideSlope && size <= localizerSector)
        ReceiveGlideSlope(station, height);
    if (published.stationDistanceNm > (inSector ? localizerRange : localizerRangeAside)) {
        published.navStatus = vhfNoComputedData;
        published.bearingDeg = notComputed;
        return;
    }
    if (behind)
        offCourse = offCourse > 0 ? 180 - offCourse : -(180 + offCourse);
    published.deviation = offCourse * localizerGain;
    published.navStatus = vhfValid;
}

void CSNVVHF::ReceiveGlideSlope(const Station& station, double height)
{
    const NdbIls& antenna = *station.glideSlope;
    double latitude = antenna.glideSlopeLatitude, longitude = antenna.glideSlopeLongitude;
    double distance = GreatCircleDistance(latitude, longitude, in.latitude, in.longitude);
    double outwards = InitialCourse(latitude, longitude, in.latitude, in.longitude);
    double aside = WrapTurn(NormalizeCourse(station.trueCourse - 180.0) - outwards);
    bool onGroundFarAway = height < 5 && distance > 0.2;
    if (distance >= glideSlopeRange || std::abs(aside) >= 90 || onGroundFarAway)
        return;
    double angle = distance == 0
        ? 0
        : atan2(height / feetPerMile, distance) * degreesPerRadian - std::abs(antenna.glideSlopeAngle);
    if (std::abs(angle) >= 8)
        return;
    published.gsDeviation = angle * glideSlopeGain;
    published.gsStatus = vhfValid;
}

void CSNVVHF::ReceiveVor()
{
    if (in.selectedCourse < 0) {
        published.deviation = noData;
        return;
    }
    float offCourse = WrapTurn(published.bearingDeg - in.selectedCourse);
    published.toFrom = std::abs(offCourse) > 90 ? vhfFrom : vhfTo;
    if (published.toFrom == vhfFrom)
        offCourse = -WrapTurn(NormalizeCourse(published.bearingDeg + 180) - in.selectedCourse);
    published.deviation = offCourse * vorGain;
}

// Close above the antenna the bearing swings to and fro, every second to the other side.
void CSNVVHF::SwingOverStation(double height)
{
    double cone = std::max(height / feetPerMile * 0.5, 0.25);
    if (published.stationDistanceNm >= cone || published.bearingDeg == notComputed) {
        passageTimer = -1;
        return;
    }
    passageTimer = std::max(passageTimer, 0.0) + dt;
    if (passageTimer > 11)
        passageTimer = 0;
    double swing = (cone - published.stationDistanceNm) * 90;
    published.bearingDeg
        = NormalizeCourse(published.bearingDeg + (int(passageTimer) % 2 == 1 ? swing : -swing));
}

void CSNVVHF::ReceiveDme(const NdbVhf& station, double range)
{
    SetText(published.dmeIdent, station.dmeIdent);
    double latitude = station.dmeLatitude, longitude = station.dmeLongitude;
    if (latitude == noValue || GreatCircleDistance(latitude, longitude, in.latitude, in.longitude) > range)
        return;
    float distance
        = SlantRange(latitude, longitude, station.elevation, in.latitude, in.longitude, in.altitudeFt);
    float bias = station.dmeBias == -1 ? 0 : station.dmeBias;
    published.dmeDistanceNm = std::max(distance - bias, 0.0f);
}

void CSNVVHF::ApplyFaults(uint8_t faults)
{
    if (faults & ndbFaultSignal) {
        published.navStatus = vhfNoComputedData;
        published.deviation = notComputedData;
        published.bearingDeg = published.locCourseDeg = published.courseDeg = notComputed;
    }
    if (faults & ndbFaultGlideSlope) {
        published.gsStatus = vhfNoComputedData;
        published.gsDeviation = notComputedData;
    }
    published.identSuppressed = faults & ndbFaultDme;
    if (published.identSuppressed) {
        published.dmeDistanceNm = -1;
        published.ident[0] = '\0';
    }
}

// Where bearing and distance say that the aircraft is.
void CSNVVHF::FixPosition()
{
    if (published.bearingDeg == notComputed || published.stationDistanceNm < 0)
        return;
    published.fixLatDeg = published.stationLatDeg;
    published.fixLonDeg = published.stationLonDeg;
    published.spareValue = 0;
    MovePositionD(NormalizeCourse(WrapTurn(published.bearingDeg + 180) + float(in.magneticVariation)),
        published.stationDistanceNm, &published.fixLatDeg, &published.fixLonDeg);
}

void CSNVVHF::Snap(SnapFields& fields)
{
    auto text = [&](auto& field, size_t width) {
        std::string copy = field;
        fields.Text(copy, width);
        SetText(field, copy);
    };
    fields(dme, ils, vor);

    VhfBlock& out = published;
    fields(out.testFlag3, out.testFlag2, out.testFlag1, out.fixLatDeg, out.fixLonDeg, out.stationLatDeg,
        out.stationLonDeg);
    fields(out.ilsTuned, out.flags, out.bearingDeg, out.selectedCourseDeg, out.spareValue, out.declinationDeg,
        out.deviation, out.dmeDistanceNm, out.identSuppressed);
    text(out.dmeIdent, 8);
    fields(
        out.locCourseDeg, out.courseDeg, out.frequency, out.stationDistanceNm, out.gsStatus, out.gsDeviation);
    text(out.ident, 8);
    fields(out.navStatus, out.toFrom, out.receiving);
    text(out.classText, 6);

    fields.Unused(134);
    float tuned[] = { frequency, frequency };
    fields(tuned);
    if (!fields.Reading())
        return;
    frequency = out.frequency;
    ilsTuned = out.ilsTuned;
    searchTimer = 2 * searchDelay; // the next frame searches
    passageTimer = -1;
    identDelay.Set(out.ident[0] || out.dmeIdent[0]);
}
