#include "kest/links/control/controlhead.h"

#include "kest/blocks/ios.h"
#include "kest/blocks/saero.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwpfd.h"
#include "kest/blocks/snvvhf.h"
#include "kest/components/nav/angles.h"
#include "kest/components/print.h"
#include "kest/generic/include/within.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/snaprecords.h"
#include "kest/main/windows/vare/core/registry.h"

#include <algorithm>
#include <cmath>
#include <utility>

CSHWCONTROL::CSHWCONTROL(const char* name, CIO_CONTROL& channel)
    : CSnapModule(name)
    , channel(channel)
{
}

void CSHWCONTROL::PreRun()
{
    const AeroOutput& aero = *SharedData.GSAERO;
    in.verticalSpeed = aero.verticalSpeed;
    in.cas = aero.cas;
    in.tas = aero.tas;
    in.dragFactor = aero.dragFactor;

    const EnvOutput& env = *SharedData.GSENV;
    in.onGround = env.onGround;
    in.latitude = env.latitude;
    in.longitude = env.longitude;
    in.altitude = env.altitude;
    in.heading = env.trueHeading;
    in.track = env.trueTrack;
    in.isaDeviation = env.isaDeviation;
    in.grossWeight = env.grossWeight;
    in.magneticVariation = env.magneticVariation;

    const PfdLinkBlock& display = *SharedData.GSHWPFD;
    in.selectedHeading = NormalizeCourse(in.heading + display.headingError);
    in.verticalSpeedReference = display.verticalSpeedReference;
    in.capturesAltitude = !display.autopilotDiscretes[noAltitudeCapture];
    // The display speaks only to the receiver that it follows, and echoes that one's ground speed.
    const bool followsSecond
        = display.groundSpeed[1].status == statusNormal && display.groundSpeed[0].status != statusNormal;
    in.navSource = display.selectedCourseMode[followsSecond];

    in.isRepositioned = SharedData.GIOS->reposition;
    in.isNextWaypointPressed = SharedData.GIOS->nextWaypoint;

    const VhfBlock& vhf = *SharedData.GSNVVHF;
    in.vhfCourse = vhf.ilsTuned ? vhf.locCourseDeg : vhf.selectedCourseDeg;
    in.vhfBearing = vhf.bearingDeg;
    in.vhfDistance = vhf.stationDistanceNm;
    in.hasVhfCourse
        = in.vhfCourse >= 0 && in.vhfBearing >= 0 && in.vhfDistance >= 0 && vhf.deviation > notComputedData;

    if (*SharedData.GRTX)
        ReadOptions();
}

void CSHWCONTROL::ReadOptions()
{
    options = {};
    // A zero and a missing line may stand for different values.
    const struct {
        const char* key;
        double &value, insteadOfZero;
    } keys[] = {
        { "SPEED_TARGET_MAX", options.highestSpeed, 340 },
        { "SPEED_TARGET_MIN", options.lowestSpeed, 100 },
        { "SPEED_TARGET_DEFAULT", options.firstSpeed, 100 },
        { "NAV_FREQ_MAX", options.highestFrequency, 117.95 },
        { "NAV_FREQ_MIN", options.lowestFrequency, 108 },
        { "NAV_FREQ_STEP", options.frequencyStep, 0.05 },
        { "NAV_FREQ_DEFAULT", options.firstFrequency, 108 },
        { "SPD_ERROR_GAIN", options.speedErrorGain, 20 },
    };
    for (const auto& key : keys) {
        OptionsDat.GetDoubleDef("SHW_CONTROL", key.key, &key.value, key.value);
        if (key.value == 0)
            key.value = key.insteadOfZero;
    }
    if (options.speedErrorGain < 0.01)
        options.speedErrorGain = 20;
}

bool CSHWCONTROL::Run(RtxMode mode, double step)
{
    dt = step;
    const bool isDone = mode == RtxMode::Initialise ? Init() : mode == RtxMode::Step ? Step() : Shutdown();
    if (isDone)
        Publish();
    return isDone;
}

bool CSHWCONTROL::Init()
{
    published = {};
    published.navFrequency = options.firstFrequency;
    published.speedTarget = options.firstSpeed;
    channel.speedMinimum = options.lowestSpeed;
    channel.speedMaximum = options.highestSpeed;
    channel.frequencyMinimum = options.lowestFrequency;
    ClearWaypoints();
    warning = std::make_unique<IOS_MessageBox>(panelSystem.instance);
    laws.Init(dt);
    isHolding = false;
    return true;
}

bool CSHWCONTROL::Shutdown()
{
    warning.reset();
    return true;
}

bool CSHWCONTROL::Step()
{
    TuneAndSetSpeed();
    EditWaypoints();
    FollowLeg();
    published.turnRateCommand = TurnRateCommand();
    published.verticalSpeedCommand = VerticalSpeedCommand();
    published.fuelFlowCommand = SpeedCommand(holdKnots, published.speedTarget, in.cas, in.altitude,
        in.isaDeviation, in.verticalSpeed, in.grossWeight, in.dragFactor);
    return true;
}

// Only a change is held to the limits: a first value outside them stands. Rounding keeps the sum of many
// steps exact, because a lesson may wait for the very number.
void CSHWCONTROL::TuneAndSetSpeed()
{
    auto tune = [&](double frequency) {
        published.navFrequency
            = std::round(Within(frequency, options.lowestFrequency, options.highestFrequency) * 1000) / 1000;
    };
    if (channel.typedFrequency != noData)
        tune(channel.typedFrequency);
    if (const int steps = std::exchange(channel.frequencySteps, 0))
        tune(published.navFrequency + steps * options.frequencyStep);

    auto setSpeed = [&](double speed) {
        published.speedTarget = std::round(Within(speed, options.lowestSpeed, options.highestSpeed));
    };
    if (const int steps = std::exchange(channel.speedSteps, 0))
        setSpeed(published.speedTarget + steps);
    if (channel.sliderSpeed != noData)
        setSpeed(channel.sliderSpeed);
}

constexpr auto fullRoute = "The route has its 50 waypoints: delete one first";
static_assert(WaypointList::capacity == 50);

// The box is modeless: the flight goes on, and the instructor's keys work.
void CSHWCONTROL::Warn(const char* text)
{
    if (!warning->IsRunning())
        typedIn = GetFocus();
    warning->Show(text, "Waypoint Entry Error", MB_ICONWARNING);
}

// The closed box leaves the focus to the trainer's window, unless the user has gone elsewhere.
void CSHWCONTROL::GiveKeyboardBack()
{
    if (!typedIn || warning->IsRunning())
        return;
    const HWND field = std::exchange(typedIn, nullptr);
    if (IsChild(GetFocus(), field) && IsWindowVisible(field))
        SetFocus(field);
}

void CSHWCONTROL::EditWaypoints()
{
    GiveKeyboardBack();
    const int selected = channel.selectedIndex;
    ControlHeadBlock& p = published;
    p.repositionLatitude = p.repositionLongitude = p.repositionHeading = p.repositionAirspeed = noValue;
    p.repositionAltitude = noAltitude;

    if (repositionPressed.Update(channel.repositionPressed))
        Reposition();
    if (clearAllPressed.Update(channel.clearAllPressed)) {
        ClearWaypoints();
        isPlanNew = true;
    }
    if (setActivePressed.Update(channel.setActivePressed)) {
        if (selected != 0)
            SetActiveWaypoint(selected);
        else if (!waypoints.FlyToFirst(in.latitude, in.longitude) && waypoints.IsFull())
            Warn(fullRoute);
        isPlanNew = true;
    }
    if (deletePressed.Update(channel.deletePressed) && waypoints.Find(selected)) {
        waypoints.Remove(selected);
        isPlanNew = true;
    }
    if (!channel.newWaypoint.empty())
        AddWaypoint();
}

// To the selected waypoint, flying as now.
void CSHWCONTROL::Reposition()
{
    const ControlWaypoint* waypoint = waypoints.Find(channel.selectedIndex);
    if (!waypoint || waypoint->latitude == noData || waypoint->longitude == noData)
        return;
    published.repositionLatitude = waypoint->latitude;
    published.repositionLongitude = waypoint->longitude;
    published.repositionAltitude = in.altitude;
    published.repositionHeading = in.heading;
    published.repositionAirspeed = in.cas;
}

void CSHWCONTROL::AddWaypoint()
{
    const std::string identifier = std::exchange(channel.newWaypoint, {});
    if (waypoints.IsFull()) {
        Warn(fullRoute);
        return;
    }
    if (channel.selectedIndex >= WaypointList::capacity)
        return;
    if (ControlWaypoint found; FindNearestFacility(identifier, &found))
        waypoints.Add(std::move(found), channel.selectedIndex);
    else
        Warn("Waypoint not in database");
    isPlanNew = true; // the displays get it again either way
}

void CSHWCONTROL::Publish()
{
    for (int i = 0; i < int(channel.listLines.size()); i++) {
        const ControlWaypoint* waypoint = waypoints.Find(i);
        std::string& line = channel.listLines[i];
        line = !waypoint ? "" : i > 0 && i == waypoints.Active() ? "(A) " : "    "; // the panel skips these 4
        if (waypoint)
            line += waypoint->identifier;
    }
    channel.frequencyText = Printed("%3.2f", published.navFrequency);
    channel.speedText = Printed("%3.0f", published.speedTarget);

    if (!channel.flyNavSource)
        published.lateralMode = ControlHeadBlock::headingMode;
    else if (in.navSource == gps)
        published.lateralMode = ControlHeadBlock::gpsMode;
    else if (in.navSource == vhfNavigation)
        published.lateralMode = ControlHeadBlock::vhfMode;
    published.verticalMode
        = isHolding ? ControlHeadBlock::altitudeHoldMode : ControlHeadBlock::verticalSpeedMode;
    BuildFlightPlan();
}

// The list takes new nodes in front, so the route, its first node, is added last.
void CSHWCONTROL::BuildFlightPlan()
{
    FlightPlanList& plan = published.flightPlan;
    plan.Clear();
    for (const ControlWaypoint& waypoint : waypoints.All()) {
        plan.AppendWaypoint({
            .latitude = waypoint.latitude,
            .longitude = waypoint.longitude,
            .flags = flightPlanFix,
            .identifier = waypoint.identifier == presentPosition ? "" : waypoint.identifier,
        });
    }
    if (!plan.Head())
        return;
    plan.Reverse();
    plan.AppendRoute({
        .flags = flightPlanValid | flightPlanTransmit | (std::exchange(isPlanNew, false) ? flightPlanNew : 0),
        .fromIndex = std::max(waypoints.Active() - 1, 0),
        .toIndex = waypoints.Active(),
        .waypointCount = double(waypoints.All().size()),
    });
}

// A place in the list, as a snapshot keeps it.
struct SavedWaypoint {
    bool isActive = false, isUsed = false;
    ControlWaypoint waypoint { "", noData, noData };
};

static void SnapRecord(SnapFields& fields, SavedWaypoint& saved)
{
    fields(saved.isActive, saved.isUsed, saved.waypoint.latitude, saved.waypoint.longitude);
    fields.Text(saved.waypoint.identifier, 12);
}

static void SnapWaypoints(SnapFields& fields, WaypointList& waypoints)
{
    SavedWaypoint places[WaypointList::capacity];
    for (int i = 0; const ControlWaypoint* waypoint = waypoints.Find(i); i++)
        places[i] = { i > 0 && i == waypoints.Active(), true, *waypoint };
    fields(places);
    if (!fields.Reading())
        return;
    std::vector<ControlWaypoint> restored;
    int active = 0;
    for (const SavedWaypoint& place : places) {
        if (!place.isUsed)
            break;
        if (place.isActive)
            active = int(restored.size());
        restored.push_back(place.waypoint);
    }
    waypoints.Restore(std::move(restored), active);
}

void CSHWCONTROL::Snap(SnapFields& fields)
{
    ControlHeadBlock& p = published;
    fields(laws);
    fields(p.legPointValid, p.bearing, p.fuelFlowCommand, p.turnRateCommand, p.verticalSpeedCommand,
        p.desiredTrack, p.distance, p.navFrequency, p.legPointAltitude, p.legPointAirspeed, p.legPointTrack,
        p.legPointLatitude, p.legPointLongitude, p.repositionAltitude, p.repositionAirspeed,
        p.repositionHeading, p.repositionLatitude, p.repositionLongitude, p.speedTarget, p.crossTrack);
    fields(p.verticalMode, p.lateralMode);
    fields(isHolding, isPlanNew, clearAllPressed, deletePressed, repositionPressed, setActivePressed);
    SnapWaypoints(fields, waypoints);
    fields(holdTimer, heldAltitude, previousReference);
    fields.Unused(4);
    if (fields.Reading())
        isRestored = true;
}
