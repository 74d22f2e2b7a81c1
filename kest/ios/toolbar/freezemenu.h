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

    std::optional<DWORD> lastVisit; // of the pointer, ms
    bool isBlinking = false, hidNavigator = false;
};
