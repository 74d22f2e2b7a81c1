// For whoever tunes a large aircraft's tables: sweeps through them, appended to files in PATH_TMP.
#pragma once

// The flight model runs a diagnostic once when its flag is set, as by a debugger.
inline bool fuelFlowDiagnosticRequested = false, climbDiagnosticRequested = false;

void PerfFuelFlowDiagnostic(); // fuelflow.dat: fuel flow, altitude, Mach, vertical speed
// climb250.dat and climb279.dat: fuel flow of an engine, altitude, Mach, airspeed, vertical speed, weight
void PerfClimbDiagnostic();
