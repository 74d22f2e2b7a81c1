// The partial freezes, in a pop-up below their key.
#pragma once

#include "kest/ios/core/stationpart.h"

#include <optional>

class FreezeMenu : StationPart<UsesControls, UsesCountdowns, AsksDisplay, AsksToolbar> {
public:
    using StationPart::StationPart;

    void UpdateFreezeMenu();

private:
    void Open();
    void Close();
    void CloseWhenLeft(const VARE_PANEL& menu);
    void FollowTotalFreeze();
    void FollowFreezes();

    std::optional<DWORD> lastVisit; // the tick count when the pointer was last there
    // The key is told only when isBlinking changes: each telling makes all blinking keys begin anew.
    bool isBlinking = false, hidNavigator = false;
};
