// External power and air, and the jacks: offered while the aircraft stands, gone when it moves.
#pragma once

#include "kest/ios/core/stationpart.h"

class GroundServices : StationPart<UsesControls, UsesButtons, UsesSwitches, UsesHost, AsksQuickSetup> {
public:
    using StationPart::StationPart;

    void FollowStage();
    void Withdraw(); // power and air are off and can't be had
    void UpdateExternalPower();
    void UpdateAirAndJacks(); // while the pages are open
    void ApplyExternalPowerItem(Text page);

private:
    bool AreOffered() const;
    void Offer();
    bool Follow(IOSControl& key, bool& isOn);
};
