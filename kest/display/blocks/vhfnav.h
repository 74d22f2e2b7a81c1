// What a VHF navigation receiver receives.
#pragma once

#include "kest/display/blocks/blockclient.h"

struct [[gnu::packed]] VHFFlags {
    int32_t receiverType = 0;
    int32_t localizer = 0; // 1 on a localizer's frequency
    int32_t toFrom = NeitherToNorFrom;
};

struct [[gnu::packed]] VHFNavData {
    uint32_t sequence = 0;
    char ident[6] = {};
    double frequency = 0; // MHz
    double label035 = 0;
    double bearing = 0, course = 0;
    double spare1 = 0;
    double horizontalDeviation = 0; // 1 is full scale
    double spare2 = 0;
    double verticalDeviation = 0;
    uint8_t markerBits = 0; // 1 outer, 2 middle, 4 inner
    uint32_t label173Word = 0, label174Word = 0;
    VHFFlags flags;
    uint8_t identStatus = StatusUnsupported;
    uint8_t frequencyStatus = StatusUnsupported;
    uint8_t label035Status = StatusUnsupported;
    uint8_t bearingStatus = StatusUnsupported;
    uint8_t courseStatus = StatusUnsupported;
    uint8_t spare1Status = StatusUnsupported;
    uint8_t horizontalDeviationStatus = StatusUnsupported;
    uint8_t spare2Status = StatusUnsupported;
    uint8_t verticalDeviationStatus = StatusUnsupported;
    uint8_t flagsStatus = StatusUnsupported;
    uint8_t markerStatus = StatusUnsupported;
};
static_assert(sizeof(VHFNavData) == 106);

// Reads "PFD_VHF1NavData" or "PFD_VHF2NavData".
class VHFNavClient : public TypedClient<VHFNavData> {
public:
    explicit VHFNavClient(const char* name)
        : TypedClient(name, 2.5f)
    {
    }

    bool IsInstalled() const; // according to the setup

    double GetFrequency() const
    {
        return Checked<Bel::Client::BadNavAid>(record.frequency, record.frequencyStatus);
    }
    double GetBearing() const
    {
        return Checked<Bel::Client::BadNavAid>(record.bearing, record.bearingStatus);
    }
    double GetCourse() const { return Checked<Bel::Client::BadNavAid>(record.course, record.courseStatus); }
    uint8_t GetMarker() const
    {
        return Checked<Bel::Client::BadNavAid>(record.markerBits, record.markerStatus);
    }
    VHFFlags GetFlags() const { return Checked<Bel::Client::BadVHFFlags>(record.flags, record.flagsStatus); }

    // These never throw. Those called "Valid" give a status, which says whether the value may be shown.
    double GetHorizontalDev() const { return record.horizontalDeviation; }
    double GetVerticalDev() const { return record.verticalDeviation; }
    uint8_t GetHorizontalDevPercentValid() const { return FreshStatus(record.horizontalDeviationStatus); }
    uint8_t GetVerticalDevPercentValid() const { return FreshStatus(record.verticalDeviationStatus); }
    uint8_t GetFrequencyValid() const { return FreshStatus(record.frequencyStatus); }
    uint8_t GetBearingValid() const { return FreshStatus(record.bearingStatus); }
};
