// Where the trainer starts on the runway, the ground reset asks for the airport to begin again at.
#pragma once

#include "kest/ios/core/stationpart.h"

constexpr auto groundResetFile = "gndrst.snp"; // in the temporary folder

enum GroundResetAction : int { groundResetOpen, groundResetOk, groundResetCancel, groundResetPoll };

class GroundReset
    : StationPart<UsesPublished, UsesControls, UsesCountdowns, UsesSwitches, UsesEntry, UsesKeys, UsesCommand,
          AsksDisplay, AsksValueEntry, AsksDialogs, AsksQuickSetup, AsksStation> {
public:
    using StationPart::StationPart;

    bool HandleGroundReset(GroundResetAction action); // false when the dialog is needed and isn't open

private:
    void Open();
    void Accept(const VARE_PANEL& dialog);
    void Close();
    void Poll(VARE_PANEL& dialog);
};
