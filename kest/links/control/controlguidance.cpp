// The control head's guidance: the active leg, and the turn rate, vertical speed and fuel flow to follow it.
#include "kest/blocks/saero.h"
#include "kest/components/nav/airdata.h"
#include "kest/components/nav/angles.h"
#include "kest/components/nav/greatcircle.h"
#include "kest/links/control/controlhead.h"
#include "kest/models/aero/perf.h"

#include <algorithm>
#include <cmath>
#include <utility>

static double DistanceAside(double bearing, double course, double distance) // to the right of the course
{
    return Sin(bearing - course) * distance;
}

void CSHWCONTROL::FollowLeg()
{
    ControlHeadBlock& p = published;
    if (std::exchange(leadsBehind, false) && in.isNextWaypointPressed)
        SetActiveWaypoint(waypoints.Active() + 1);
    const int active = waypoints.Active();
    if (active == 0) {
        p.legPointValid = 0;
        p.legPointLatitude = p.legPointLongitude = p.legPointTrack = p.legPointAltitude = p.legPointAirspeed
            = noData;
        p.crossTrack = p.desiredTrack = p.bearing = p.distance = noData;
        return;
    }
    const ControlWaypoint &from = *waypoints.Find(active - 1), &to = *waypoints.Find(active);
    p.desiredTrack = InitialCourse(from.latitude, from.longitude, to.latitude, to.longitude);
    p.bearing = InitialCourse(in.latitude, in.longitude, to.latitude, to.longitude);
    p.distance = GreatCircleDistance(in.latitude, in.longitude, to.latitude, to.longitude);
    p.crossTrack = DistanceAside(p.bearing, p.desiredTrack, p.distance);

    PublishLegPoint(to, waypoints.Find(active + 1));

    if (p.distance < 1 && std::abs(WrapTurn(p.desiredTrack - in.track)) < 90) {
        SetActiveWaypoint(active + 1);
        leadsBehind = false; // that leg is active now: the next-waypoint key would skip it
    }
}

// Where the instructor's next-waypoint key puts the aircraft: shortly before the active waypoint or, if it is
// there already, before the one that follows.
void CSHWCONTROL::PublishLegPoint(const ControlWaypoint& next, const ControlWaypoint* behind)
{
    constexpr float beforeWaypoint = 1.5; // nm
    ControlHeadBlock& p = published;
    leadsBehind = behind && p.distance < beforeWaypoint + 0.1;
    const ControlWaypoint& to = leadsBehind ? *behind : next;
    const double track = leadsBehind ? InitialCourse(next.latitude, next.longitude, to.latitude, to.longitude)
                                     : p.desiredTrack;
    p.legPointValid = in.onGround ? 0 : 1;
    p.legPointLatitude = to.latitude;
    p.legPointLongitude = to.longitude;
    MovePositionD(
        float(NormalizeCourse(track - 180)), beforeWaypoint, &p.legPointLatitude, &p.legPointLongitude);
    p.legPointTrack = NormalizeCourse(track - in.magneticVariation);
    p.legPointAltitude = in.altitude;
    p.legPointAirspeed = in.cas;
}

// How far to turn, from the reference direction, to meet the course. The gain is in degrees for each nm.
double CSHWCONTROL::CourseCorrection(
    double course, double reference, double crossTrack, double steepestIntercept, double gain)
{
    return WrapTurn(NormalizeCourse(course + Limited(crossTrack * gain, steepestIntercept)) - reference);
}

double CSHWCONTROL::TurnRateCommand()
{
    constexpr double steepest = 40, gain = 80; // degrees, and degrees for each nm
    double selected = in.selectedHeading;
    if (channel.flyNavSource) {
        double correction;
        if (in.navSource == gps && waypoints.Active())
            correction
                = CourseCorrection(published.desiredTrack, in.track, published.crossTrack, steepest, gain);
        else if (in.navSource == vhfNavigation && in.hasVhfCourse)
            correction = CourseCorrection(in.vhfCourse, NormalizeCourse(in.heading - in.magneticVariation),
                DistanceAside(in.vhfBearing, in.vhfCourse, in.vhfDistance), steepest, gain);
        else
            return 0;
        selected = NormalizeCourse(in.heading + correction);
    }
    auto follow = [&] {
        return laws.HeadingSelectLaw(false, { .wanted = selected, .present = in.heading },
            std::max(in.tas, published.lowestTurnSpeed), AeroOutput::highestBank, GuidanceLaws::shortWay);
    };
    if (std::exchange(isRestored, false))
        follow(); // or the law would take the jump to this flight for a change of the error
    return follow();
}

// An altitude hold ends when the pilot asks for another vertical speed, once the display has settled.
double CSHWCONTROL::VerticalSpeedCommand()
{
    const double reference = in.verticalSpeedReference;
    const double change = std::abs(reference - std::exchange(previousReference, reference));
    if (!isHolding || in.isRepositioned)
        heldAltitude = in.altitude;
    if (!isHolding) {
        holdTimer = 0;
        isHolding = in.capturesAltitude;
    }
    if (!isHolding)
        return reference == noData ? 0 : laws.SmoothTowards(false, reference, in.verticalSpeed, dt);
    const double command
        = laws.AltitudeCaptureLaw(holdTimer < 0.1, heldAltitude, in.altitude, in.verticalSpeed, dt);
    if (holdTimer <= 20 * dt)
        holdTimer += dt;
    else if (change > 20 * dt)
        isHolding = false;
    return command;
}

// A fuel flow: what holds the target speed, corrected by how far the aircraft is off it.
double CSHWCONTROL::SpeedCommand(SpeedMode mode, double target, double cas, double altitude,
    double isaDeviation, double verticalSpeed, double weight, double dragFactor) const
{
    if (mode == holdMach || target < 3)
        target = CasFromMach(float(target), float(altitude), float(isaDeviation));
    const double error = target - cas;
    const double correction = std::abs(error) > 0.1 ? options.speedErrorGain * Limited(error, 20) : 0;
    return PerfFuelFlow(target * dragFactor, altitude, verticalSpeed, weight, isaDeviation) + correction;
}
