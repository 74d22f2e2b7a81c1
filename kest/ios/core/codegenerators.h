// For programmers of an aircraft's systems: writes the C++ lines that read each configured door or reset
// system to a file in the data folder, and opens it.
#pragma once

struct IOSConfiguration;

void GenerateDoorCode(const IOSConfiguration& config);
void GenerateSystemResetCode(const IOSConfiguration& config);
