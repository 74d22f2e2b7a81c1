// Airport reports and forecasts, as they are written anywhere, in the form that the receiver sends.
#pragma once

#include <string>

// Each in a line of its own, which begins with SA, SP or FT, the airport and the time.
std::string ReadReports(const std::string& path);
