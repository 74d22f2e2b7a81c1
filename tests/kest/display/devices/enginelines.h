// The lines of an engine's data unit.
#pragma once

#include <cstdio>
#include <numeric>
#include <string>

constexpr char simulationHeader[] = R"("AC","MAP","FF","RPM","OILP","OAT","VDC1","VDC2",)";

inline std::string EngineLine(const std::string& text, const char* checksumFormat = "%04X")
{
    char checksum[8];
    snprintf(
        checksum, sizeof checksum, checksumFormat, std::accumulate(text.begin(), text.end(), 0) & 0xFFFF);
    return text + checksum + "\r\n";
}
