#include "kest/display/blocks/vhfnav.h"

#include "kest/display/setup/systemsetup.h"

#include <string_view>

bool VHFNavClient::IsInstalled() const
{
    std::string_view block = GetName();
    if (block == "PFD_VHF1NavData")
        return systemSetup.GetNav1Type() != optionOff;
    return block == "PFD_VHF2NavData" && systemSetup.GetNav2Type() != optionOff;
}
