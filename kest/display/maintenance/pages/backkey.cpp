#include "kest/display/maintenance/pages/backkey.h"

#include "kest/display/maintenance/calibration/aducalprocedure.h"
#include "kest/display/maintenance/pages/pagetext.h"
#include "kest/display/maintenance/setuptask.h"
#include "kest/display/setup/systemsetup.h"

#include <algorithm>

BackKey backKey;

namespace {

struct Avionics {
    int32_t nav1, nav2, autopilot;
    bool operator==(const Avionics&) const = default;
};

constexpr Avionics ofSrv[] = {
    { NavUnit::gpsAlone, NavUnit::none, AutopilotType::none },
    { NavUnit::gpsWithVhf, NavUnit::none, AutopilotType::stec55sr },
};

constexpr Avionics ofSr20AndSr22[] = {
    { NavUnit::gpsWithVhf, NavUnit::none, AutopilotType::none },
    { NavUnit::gpsWithVhf, NavUnit::none, AutopilotType::stec55sr },
    { NavUnit::gpsWithVhf, NavUnit::gpsAlone, AutopilotType::stec55x },
    { NavUnit::gpsWithVhf, NavUnit::gpsAlone, AutopilotType::stec55sr },
    { NavUnit::gpsWithVhf, NavUnit::gpsWithVhf, AutopilotType::stec55x },
};

}

bool BackKey::IsConfigurationValid()
{
    Avionics installed { systemSetup.GetNav1Unit(), systemSetup.GetNav2Unit(),
        systemSetup.GetAutopilotType() };
    int32_t model = systemSetup.GetModel();
    if (model == Model::srv || model == Model::srvPlus)
        return std::ranges::count(ofSrv, installed) > 0;
    if (model >= Model::sr20Plus && model <= Model::sr22)
        return std::ranges::count(ofSr20AndSr22, installed) > 0;
    return true;
}

void BackKey::Press()
{
    if (!IsConfigurationValid()) {
        messageCycles = setupTask.Cycles(10000);
        return;
    }
    aduCalProcedure.Start(); // starting anew aborts a calibration that was left half done
    systemSetup.RequestSave(true); // once all is saved, the setup task returns to flight
    messageCycles = 0;
}

void BackKey::Draw()
{
    constexpr Notice refusal { .width = 260, .fontSize = 16, .textAt = { 0, 1 }, .outlined = false };
    ActionKey::Draw();
    if (messageCycles > 0 && --messageCycles > 0)
        refusal.Draw(
            { rect.right + 3, rect.CentreY() + 70 }, "Invalid Configuration - \nCheck Avionics Selections");
}
