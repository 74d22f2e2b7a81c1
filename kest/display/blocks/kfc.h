// What the KFC autopilot commands and annunciates.
#pragma once

#include "kest/display/blocks/blockclient.h"

struct [[gnu::packed]] KfcData {
    uint32_t sequence = 0;
    StatusValue9 rollCommand, pitchCommand; // degrees, with the autopilot's signs
    StatusValue5 pitchDiscretes, rollDiscretes, thirdDiscretes; // ARINC bits 11 to 29
    StatusValue5 spare1, spare2;
    StatusValue9 label377;
};
static_assert(sizeof(KfcData) == 56);

class KfcClient : public TypedClient<KfcData> {
public:
    explicit KfcClient(const char* name = "PFD_KFC_DATA$")
        : TypedClient(name, 1.0f)
    {
    }

    double GetFdRollCommand() const { return -Checked<Bel::Client::BadFltDrtRoll>(record.rollCommand); }
    double GetFdPitchCommand() const { return -Checked<Bel::Client::BadFltDrtPitch>(record.pitchCommand); }

    // Whether any bit of the mask is set.
    bool TestRollDiscrete(int32_t mask) const
    {
        return Checked<Bel::Client::BadKfcRollDis>(record.rollDiscretes) & mask;
    }
    bool TestPitchDiscrete(int32_t mask) const
    {
        return Checked<Bel::Client::BadKfcPitchDis>(record.pitchDiscretes) & mask;
    }
};
