// For those who write an aircraft's systems: the lines that read each configured door or reset system, in a
// file of the data folder, opened at once.
#pragma once

struct IOSConfiguration;

void GenerateDoorCode(const IOSConfiguration& config);
void GenerateSystemResetCode(const IOSConfiguration& config);
