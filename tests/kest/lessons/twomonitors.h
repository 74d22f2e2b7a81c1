// Options for a classroom whose virtual screen is two monitors wide, so that its view can scroll.
#pragma once

constexpr const char* twoMonitors = "[ENABLE/DISABLE]\nDISPLAY_CONFIG_ON_STARTUP=1\nVPT=1\n"
                                    "[FILE]\nFILE_IBS=cockpit.ibs\nFILE_IBISCFG=stations.cfg\n";
