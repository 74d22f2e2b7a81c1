// What a DME measures.
#pragma once

#include "kest/display/blocks/blockclient.h"

struct [[gnu::packed]] DmeData {
    uint32_t sequence = 0;
    StatusValue9 spare1;
    StatusValue9 frequency; // MHz above 100
    StatusValue9 distance; // nautical miles
    StatusValue9 spare2;
    StatusValue5 halfStep; // 1 adds 0.05 MHz
    StatusValue5 bits16To17, bits14To15; // of the frequency word
    StatusValue5 mode; // 4 is hold
};
static_assert(sizeof(DmeData) == 60);

// Reads "PFD_DME_DATA L$" or "PFD_DME_DATA R$".
class DmeClient : public TypedClient<DmeData> {
public:
    explicit DmeClient(const char* name)
        : TypedClient(name, 1.0f)
    {
    }

    double GetFrequency() const
    {
        return Checked<Bel::Client::BadDmeFreq>(record.frequency) + (record.halfStep.value ? 0.05 : 0) + 100;
    }
    double GetDistance() const { return Checked<Bel::Client::BadDmeDistance>(record.distance); }
    int32_t GetHoldMode() const
    {
        return Checked<Bel::Client::BadDmeFreq>(record.mode.value, record.frequency.status);
    }
};
