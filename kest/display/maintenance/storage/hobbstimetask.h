// Counts the display's running time and its Hobbs meter, and passes on the date and time of a GPS.
#pragma once

#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/flash.h"
#include "kest/display/blocks/gpsposition.h"
#include "kest/display/host/task.h"
#include "kest/display/maintenance/storage/recordfile.h"

class HobbsTimeTask : public DeviceTask {
public:
    bool Init() override;
    void Input() override;
    void Run() override;
    void Output() override { block.Write(); }

private:
    int32_t ReadMeter();
    template <typename Value> Value FromEitherGps(Value (GPSPositionClient::*get)() const) const;

    BlockWriter<TimeData> block;
    GPSPositionClient gps1 { "PFD_GPS1PositionData" }, gps2 { "PFD_GPS2PositionData" };
    FlashManagerClient flashManager;
    std::unique_ptr<RecordFile> file; // one record for each minute
    uint32_t elapsedMs = 0;
};

extern HobbsTimeTask hobbsTimeTask;
