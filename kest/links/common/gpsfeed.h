// What a simulated GPS receiver tells a display. Degrees, kt, nm; directions are true.
#pragma once

#include "kest/blocks/flightplan.h"
#include "kest/links/common/linkwords.h"

struct GpsFeed {
    StatusBits statusWord;
    StatusDouble latitude, longitude, magneticVariation, groundSpeed, track;
    StatusDouble selectedCourse;
    bool selectedCourseFlag = false;
    uint8_t selectedCourseMode = 0;
    StatusDouble utc; // HHMM, and tenths of a minute after the point
    StatusDate date { .status = statusNoData };
    StatusDouble distanceToGo, waypointBearing, desiredTrack, lateralScale, crossTrack, rollSteering;
    FlightPlanList flightPlan;

    // From the published blocks, all but time and date.
    void Fill();
    // All but the status word, which each link encodes in its own way, and the plan.
    void AddWords(int sdi, WordBatch& words) const;
};

// The models mark a failure, missing data and a test by one of two sets of numbers.
StatusDouble FromSmallMarkers(double raw); // -999, -888, -777
StatusDouble FromLargeMarkers(double raw); // -99999, -88888, -77777
