// What the ADF receives.
#pragma once

#include "kest/display/blocks/blockclient.h"

struct [[gnu::packed]] AdfData {
    uint32_t sequence = 0;
    StatusValue9 frequency; // whole kHz
    StatusValue9 bearing; // above 0 and up to 360
    StatusValue5 halfStep; // 1 adds 0.5 kHz
    StatusValue5 bit12, bit11; // of the frequency word
};
static_assert(sizeof(AdfData) == 37);

class AdfClient : public TypedClient<AdfData> {
public:
    explicit AdfClient(const char* name = "PFD_ADF_DATA")
        : TypedClient(name, 1.0f)
    {
    }

    double GetBearing() const { return Checked<Bel::Client::BadAdfBrg>(record.bearing); }
    double GetFrequency() const
    {
        return Checked<Bel::Client::BadAdfFreq>(record.frequency) + (record.halfStep.value ? 0.5 : 0);
    }
};
