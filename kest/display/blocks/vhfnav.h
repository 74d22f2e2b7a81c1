// What a VHF navigation receiver receives.
#pragma once

#include "kest/display/blocks/blockclient.h"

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
    int32_t receiverType = 0;
    int32_t ils = 0; // 1 on a localizer's frequency
    int32_t toFrom = 0; // 1 to, 2 from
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

// Of "PFD_VHF1NavData" or "PFD_VHF2NavData".
class VHFNavClient : public TypedClient<VHFNavData> {
public:
    explicit VHFNavClient(const char* name)
        : TypedClient(name, 2.5f)
    {
    }
};
