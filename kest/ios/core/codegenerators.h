// Write and open a text file of C++ lines for an aircraft's modules: they ask for each door or system reset.
#pragma once

struct IOSConfiguration;

void GenerateDoorCode(const IOSConfiguration& config);
void GenerateSystemResetCode(const IOSConfiguration& config);
