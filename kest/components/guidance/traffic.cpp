#include "kest/components/guidance/traffic.h"

struct Thresholds {
    double tauWithAltitude, tauOfRangeAlone; // s
    double range, altitude; // nm, ft
};
constexpr Thresholds lowThresholds = { -15, -15, 0.2, 600 }, normalThresholds = { -30, -20, 0.55, 800 };

static double Tau(double distance, double rate) { return distance / (rate == 0 ? 0.00005 : rate); }

static bool IsWithin(double tau, double window) { return window < tau && tau <= 0; }

double TrafficTarget::RangeTau() const { return Tau(range, rangeRate); }

double TrafficTarget::AltitudeTau() const { return Tau(relativeAltitude, verticalRate); }

void TrafficSensitivity::SelectMode(bool a, bool b, bool c)
{
    mode = a ? byHeight : b && c ? byAirspeed : b ? alwaysNormal : byFlag;
    level = normal;
}

void TrafficSensitivity::Update(double heightAboveGround, bool flag, double airspeed)
{
    const bool isLow = (mode == byHeight && heightAboveGround < 2000) || (mode == byFlag && flag)
        || (mode == byAirspeed && airspeed < 120);
    level = isLow ? low : normal;
}

void TrafficAlerter::Evaluate(const TrafficTarget& target, int level)
{
    const Thresholds& limits = level == TrafficSensitivity::low ? lowThresholds : normalThresholds;
    const bool isLevel = std::abs(target.RelativeAltitude()) < limits.altitude;
    const bool willBeLevel = isLevel || IsWithin(target.AltitudeTau(), limits.tauWithAltitude);
    const bool closes = target.AltitudeValid()
        ? willBeLevel && IsWithin(target.RangeTau(), limits.tauWithAltitude)
        : IsWithin(target.RangeTau(), limits.tauOfRangeAlone);
    const bool isNear = isLevel && target.RangeNm() < limits.range;
    const bool isHeld = hold.Update(beginning(advisory));
    advisory = (closes || isNear || isHeld) && target.Id() != 0;
}

void TrafficAdvisory::Init(float dt, double shownRange, double shownAltitude)
{
    alerter.Init(dt);
    rangeLimit = std::abs(shownRange);
    altitudeLimit = std::abs(shownAltitude);
}

void TrafficAdvisory::Evaluate(const Input& in)
{
    alerter.Evaluate(in.target, in.sensitivity.level);
    const int mode = in.sensitivity.mode;
    const bool isInhibited = (mode == TrafficSensitivity::byHeight && in.heightAboveGround < 400)
        || (mode == TrafficSensitivity::byFlag && in.inhibit);
    auralTrigger = beginning(AdvisoryActive()) && !isInhibited;
}

void TrafficAdvisory::Update(const Input& in)
{
    Evaluate(in);
    otherTraffic = !AdvisoryActive() && std::abs(in.target.RelativeAltitude()) <= altitudeLimit
        && std::abs(in.target.RangeNm()) <= rangeLimit;
}
