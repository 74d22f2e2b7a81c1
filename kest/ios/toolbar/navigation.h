// When the panel system's navigator, the list of layouts, comes and goes.
#pragma once

#include "kest/ios/core/stationpart.h"

#include <optional>

class Navigation : StationPart<UsesPublished, UsesCountdowns> {
public:
    using StationPart::StationPart;

    void RequestNavigator(); // by its key: hides it when it is up
    void UpdateNavigatorAutoHide();
    void GiveWayToPages(bool pagesAreOpen); // in every frame

    static void Show();
    static bool Hide(); // whether it was up

private:
    std::optional<DWORD> lastVisit; // the tick count when the pointer was last there
    bool gaveWay = false;
};
