// Where a GPS navigator says that the aircraft is.
#pragma once

#include "kest/display/blocks/timedata.h"

enum CdiRequest : int32_t { RequestNone, RequestGps, RequestVloc };

struct [[gnu::packed]] GPSNavFlags {
    int32_t obs = 0; // 1 while the navigator takes a selected course
    int32_t activeIsFrom = 0; // 1 while its leg begins and ends at one waypoint
    int32_t toFrom = NeitherToNorFrom;
    int32_t cdiRequest = RequestNone;
};

struct [[gnu::packed]] GPSPositionData {
    uint32_t sequence = 0;
    GPSNavFlags flags;
    double latitude = 0, longitude = 0;
    double magVariation = 0; // true minus magnetic
    double groundSpeed = 0; // knots
    double groundTrack = 0; // magnetic; may lie outside 0 to 360
    uint8_t latitudeStatus = StatusUnsupported;
    uint8_t longitudeStatus = StatusUnsupported;
    uint8_t magVariationStatus = StatusUnsupported;
    uint8_t groundSpeedStatus = StatusUnsupported;
    uint8_t groundTrackStatus = StatusUnsupported;
    uint32_t utcWord = 0, dateWord = 0; // as received, the label in its natural order
    uint8_t timeStatus = StatusUnsupported;
    TimeDataClock time;
    uint8_t dateStatus = StatusUnsupported;
    TimeDataDate date;
};
static_assert(sizeof(GPSPositionData) == 82);

// Reads "PFD_GPS1PositionData" or "PFD_GPS2PositionData".
class GPSPositionClient : public TypedClient<GPSPositionData> {
public:
    explicit GPSPositionClient(const char* name)
        : TypedClient(name, 2.5f)
    {
    }

    GPSNavFlags GetNavFlags() const { return record.flags; } // fresh or not

    double GetLatitude() const
    {
        return Checked<Bel::Client::BadGPSLat>(record.latitude, record.latitudeStatus);
    }
    double GetLongitude() const
    {
        return Checked<Bel::Client::BadGPSLon>(record.longitude, record.longitudeStatus);
    }
    double GetMagVariation() const
    {
        return Checked<Bel::Client::BadGPSVariation>(record.magVariation, record.magVariationStatus);
    }
    double GetGroundSpeed() const
    {
        return Checked<Bel::Client::BadGPSGroundSpeed>(record.groundSpeed, record.groundSpeedStatus);
    }
    double GetGroundTrack() const
    {
        return Checked<Bel::Client::BadGPSGroundTrack>(record.groundTrack, record.groundTrackStatus);
    }

    TimeDataClock GetTime() const { return Checked<Bel::Client::Exception>(record.time, record.timeStatus); }
    TimeDataDate GetDate() const { return Checked<Bel::Client::Exception>(record.date, record.dateStatus); }
    uint32_t GetRawUtcWord() const { return CheckedWord(record.utcWord); }
    uint32_t GetRawDateWord() const { return CheckedWord(record.dateWord); }

private:
    uint32_t CheckedWord(uint32_t word) const
    {
        constexpr uint32_t ssmBits = 0x60000000;
        return Checked<Bel::Client::Exception>(word, word & ssmBits ? StatusFailed : StatusValid);
    }
};
