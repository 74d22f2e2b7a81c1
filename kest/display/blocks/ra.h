// What the radar altimeter measures.
#pragma once

#include "kest/display/blocks/blockclient.h"

struct [[gnu::packed]] RaData {
    uint32_t sequence = 0;
    StatusValue9 height; // feet
    uint8_t spare = 0;
};
static_assert(sizeof(RaData) == 14);

class RaClient : public TypedClient<RaData> {
public:
    explicit RaClient(const char* name = "PFD_RA_DATA$")
        : TypedClient(name, 1.0f)
    {
    }

    double GetRadioAltitude() const
    {
        double feet = Checked<Bel::Client::BadRAData>(record.height);
        return Checked<Bel::Client::BadRAData>(feet, RangeStatus(feet, 0, 2500));
    }
};
