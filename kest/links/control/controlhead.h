// The control head, a small navigator and autopilot: the pilot tunes a receiver, sets a speed and lists
// waypoints; it leads the aircraft along them, or as the flight display asks.
#pragma once

#include "kest/VIWIN/messagebox.h"
#include "kest/blocks/cio.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/components/elements/pulses.h"
#include "kest/components/guidance/guidancelaws.h"
#include "kest/links/control/waypointlist.h"
#include "kest/main/core/csnapmodule.h"

#include <memory>

class CSHWCONTROL : public CSnapModule {
public:
    CSHWCONTROL(const char* name, CIO_CONTROL& channel);
    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;
    void Snap(SnapFields& fields) override;

    ControlHeadBlock published;

private:
    enum NavSource { gps = 1, vhfNavigation = 2 }; // as the display sends them

    struct Options {
        double highestFrequency = 117.95, lowestFrequency = 108, frequencyStep = 0.05, firstFrequency = 108;
        double highestSpeed = 200, lowestSpeed = 70, firstSpeed = 100;
        double speedErrorGain = 5;
    };

    // Directions are true, those of the VHF receiver magnetic.
    struct Inputs {
        double verticalSpeed = 0, cas = 0, tas = 0, dragFactor = 1;
        bool onGround = true;
        double latitude = 0, longitude = 0, altitude = 0, heading = 0, track = 0;
        double isaDeviation = 0, grossWeight = 0, magneticVariation = 0;

        double selectedHeading = 0, verticalSpeedReference = 0;
        bool capturesAltitude = false; // a pulse of the flight display
        bool isRepositioned = false, isNextWaypointPressed = false; // by the instructor
        int navSource = 0;

        bool hasVhfCourse = false;
        double vhfCourse = 0, vhfBearing = 0, vhfDistance = 0;
    };

    enum SpeedMode { holdKnots = 1, holdMach = 2 };

    void ReadOptions();
    bool Init();
    bool Step();
    bool Shutdown();

    void TuneAndSetSpeed();
    void EditWaypoints();
    void Reposition();
    void AddWaypoint();
    void Warn(const char* text);
    void GiveKeyboardBack();
    void ClearWaypoints() { waypoints.Clear(); }
    bool SetActiveWaypoint(int index) { return waypoints.Activate(index); }
    bool FindNearestFacility(const std::string& identifier, ControlWaypoint* entry) const;

    void FollowLeg();
    void PublishLegPoint(const ControlWaypoint& next, const ControlWaypoint* behind);
    double TurnRateCommand();
    double VerticalSpeedCommand();
    double SpeedCommand(SpeedMode mode, double target, double cas, double altitude, double isaDeviation,
        double verticalSpeed, double weight, double dragFactor) const;
    static double CourseCorrection(
        double course, double reference, double crossTrack, double steepestIntercept, double gain);

    void Publish();
    void BuildFlightPlan();

    CIO_CONTROL& channel;
    Options options;
    Inputs in;
    double dt = 0.1;

    EdgeDetector deletePressed, repositionPressed, clearAllPressed, setActivePressed;
    WaypointList waypoints;
    bool isPlanNew = false; // for one frame after each change
    bool leadsBehind = false; // the leg point is that of the leg after the active one
    std::unique_ptr<IOS_MessageBox> warning;
    HWND typedIn = nullptr; // had the keyboard focus before the warning

    GuidanceLaws laws;
    bool isRestored = false; // by a snapshot, whose flight the laws haven't seen yet
    bool isHolding = false; // the altitude
    double holdTimer = 0, heldAltitude = 0; // seconds, ft
    double previousReference = 0;
};
