#include "kest/display/blocks/gpsnav.h"

#include "kest/display/setup/systemsetup.h"

#include <string_view>

bool GPSNavClient::IsInstalled() const
{
    std::string_view block = GetName();
    if (block == "PFD_GPS1NavigationData")
        return systemSetup.GetNav1Unit() != optionOff;
    return block == "PFD_GPS2NavigationData" && systemSetup.GetNav2Unit() != optionOff;
}
