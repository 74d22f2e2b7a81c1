// What the display's software asks of the machine that it runs on. A desktop has next to none of it.
#pragma once

struct PilotSettings;

inline void PlatformReportFault(int) { }
inline void PlatformCycleHook() { } // once a second
inline bool PlatformLoadPilotSettings(PilotSettings&) { return false; } // snapshots keep them here
inline bool PlatformStorePilotSettings(const PilotSettings&) { return true; }
