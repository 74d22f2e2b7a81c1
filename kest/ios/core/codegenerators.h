// For programmers of an aircraft's systems: C++ lines that read each configured door or reset system.
#pragma once

struct IOSConfiguration;

void GenerateDoorCode(const IOSConfiguration& config);
void GenerateSystemResetCode(const IOSConfiguration& config);
