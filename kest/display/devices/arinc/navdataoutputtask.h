// Sends attitude and altitude to other avionics; in a PA46, the navigator's time, speed, steering and course.
#pragma once

#include "kest/display/blocks/adahrs.h"
#include "kest/display/blocks/engine.h"
#include "kest/display/blocks/gpsnav.h"
#include "kest/display/blocks/gpsposition.h"
#include "kest/display/blocks/hsi.h"
#include "kest/display/devices/arinc/arincoutputtask.h"

class NavDataOutputTask : public ArincOutputTask {
public:
    NavDataOutputTask()
        : ArincOutputTask({ .number = 7, .timeout = 500, .awaitsReply = true })
    {
    }

    bool Init() override;
    void Run() override;
    void Input() override;

    static uint32_t EncodeCourse(float course, int32_t source);

private:
    void TakeSensors();
    void TakeGroundSpeedAndTime();
    void TakeSteering();
    uint32_t FromEitherGps(uint32_t (GPSPositionClient::*get)() const) const;
    void ReportStatus();
    void SendReport();

    AttitudeLabelTable attitudeTable;
    GpsLabelTable gpsTable;
    bool hasReported = false;
    int sinceReport = 0; // cycles

    GPSPositionClient gps1 { "PFD_GPS1PositionData" }, gps2 { "PFD_GPS2PositionData" };
    EngineClient engine;
    GPSNavClient gps1Nav { "PFD_GPS1NavigationData" }, gps2Nav { "PFD_GPS2NavigationData" };
    HsiClient hsi;
    AdahrsClient adahrs;
};

extern NavDataOutputTask navDataOutputTask;
