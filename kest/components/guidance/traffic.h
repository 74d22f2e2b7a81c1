// Whether one other aircraft is a danger, worth a sound, or just to be shown. Feet and seconds.
#pragma once

#include "kest/components/elements/pulses.h"

struct TrafficReport {
    int id = 0; // 0 for nobody
    bool altitudeValid = false;
    double range = 0, rangeRate = 0; // the rate is negative while closing
    double relativeAltitude = 0, verticalRate = 0;
    double fifthValue = 0;
};

struct TrafficTarget : TrafficReport {
    void Set(const TrafficReport& report) { TrafficReport::operator=(report); }

    // Minus the time until range or separation is gone.
    double RangeTau() const;
    double AltitudeTau() const;

    static constexpr double milesPerFoot = 0.0001644736842;
    double RangeNm() const { return range * milesPerFoot; }
    double RelativeAltitude() const { return relativeAltitude; }
    bool AltitudeValid() const { return altitudeValid; }
    int Id() const { return id; }
    bool IsValid() const { return true; }
};

struct TrafficSensitivity {
    enum Level { low = 1, normal };
    enum Mode { byHeight, byFlag, byAirspeed, alwaysNormal };

    int level = normal;
    int mode = byHeight;

    void SelectMode(bool a, bool b, bool c);
    void Update(double heightAboveGround, bool flag, double airspeed); // knots
};

// An advisory lasts eight seconds at least.
struct TrafficAlerter {
    bool advisory = false;
    TravelActuator hold;
    EdgeDetector beginning;

    void Init(float dt) { hold.Init(0, 8, dt); }
    void Evaluate(const TrafficTarget& target, int level);
};

struct TrafficAdvisory {
    struct Input {
        TrafficSensitivity sensitivity;
        TrafficTarget target;
        double heightAboveGround = 0;
        bool inhibit = false; // silences the sound in the mode byFlag
    };

    bool auralTrigger = false; // in the evaluation in which an advisory begins
    EdgeDetector beginning;
    TrafficAlerter alerter;
    double rangeLimit = 0, altitudeLimit = 0; // of the display: nm, ft
    bool otherTraffic = false; // to be shown, without an advisory

    void Init(float dt, double shownRange, double shownAltitude);
    void Evaluate(const Input& in);
    void Update(const Input& in); // sets otherTraffic too
    bool AdvisoryActive() const { return alerter.advisory; }
};
