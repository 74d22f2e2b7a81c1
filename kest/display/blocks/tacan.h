// What the TACAN receives.
#pragma once

#include "kest/display/blocks/blockclient.h"

struct [[gnu::packed]] TacanData {
    uint32_t sequence = 0;
    StatusValue9 label012;
    StatusValue9 channel;
    StatusValue9 distance; // nautical miles
    StatusValue9 timeToStation; // minutes
    StatusValue9 bearing;
    StatusValue3 ident12, ident34; // two characters each
    StatusValue5 channelMode; // 0 to 3: Y, Z, X, W
    StatusValue5 mode; // 3 is air to air
    StatusValue5 spare;
    StatusValue5 bits11To12; // of the channel word
};
static_assert(sizeof(TacanData) == 75);

class TacanClient : public TypedClient<TacanData> {
public:
    explicit TacanClient(const char* name = "PFD_TACAN_DATA")
        : TypedClient(name, 1.0f)
    {
    }

    double GetChannel() const { return Checked<Bel::Client::BadTcFreq>(record.channel); }
    double GetBearing() const { return Checked<Bel::Client::BadTcBrg>(record.bearing); }
    double GetDistance() const { return Checked<Bel::Client::BadTcDis>(record.distance); }
    double GetTimeToStation() const { return Checked<Bel::Client::BadTcTTS>(record.timeToStation); }
    bool CheckFresh() const { return CheckStatus(StatusNoData); } // false, or throws for a stale block

    bool IsChannelValid() const { return IsStatusValid(FreshStatus(record.channel.status)); }
    int32_t GetChannelMode() const { return record.channelMode.value; }
    bool IsAirToAir() const { return record.mode.value == 3; }
};
