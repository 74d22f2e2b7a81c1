// The display's running time and Hobbs meter, with the date and time of a GPS.
#pragma once

#include "kest/display/blocks/blockclient.h"

constexpr char timeBlock[] = "PFD_TIME_DATA";

struct [[gnu::packed]] TimeDataDate { // this and the next also stand in the logs' files
    uint16_t year = 0;
    uint8_t month = 0, day = 0;
};
static_assert(sizeof(TimeDataDate) == 4);

struct [[gnu::packed]] TimeDataClock {
    uint8_t hour = 0, minute = 0, second = 0;
};
static_assert(sizeof(TimeDataClock) == 3);

struct [[gnu::packed]] TimeData {
    uint32_t sequence = 0;
    uint32_t seconds = 0; // since the start
    int32_t hobbsMinutes = 0;
    TimeDataDate gpsDate;
    TimeDataClock gpsTime;
    uint8_t writeRequest = 0; // to the flash manager: a Hobbs record waits
};
static_assert(sizeof(TimeData) == 20);

class TimeClient : public TypedClient<TimeData> {
public:
    TimeClient()
        : TypedClient(timeBlock, 1.0f)
    {
    }

    uint32_t GetSeconds() const { return record.seconds; }
    uint8_t IsValid() const { return record.writeRequest; } // misnamed: whether a Hobbs record waits
};
