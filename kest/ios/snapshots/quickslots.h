// Up to five snapshots with fixed names, chosen on a bar of numbered keys.
#pragma once

#include "kest/ios/core/stationpart.h"

class QuickSlots : StationPart<UsesControls, UsesSwitches, UsesCommand, AsksDisplay, AsksDialogs,
                       AsksSnapshots, AsksStation> {
public:
    using StationPart::StationPart;

    void Start() { isLaidOut = false; }

    // Load, save, one of the slots, cancel or close.
    bool HandleQuickSlots(int command);
    const std::string& Folder() const;

private:
    void LayOut();
    void Offer();
    void Take(int slot); // from 1
    void Close();
    bool IsFilled(int slot) const;

    bool isLoading = false, isLaidOut = false;
};
