#include "kest/VIWIN/stopwatch.h"

#include <windows.h>

void Stopwatch::Start() { start = ProcessClockMs(); }
void Stopwatch::Stop() { stop = ProcessClockMs(); }

static std::string InWords(int64_t seconds, const char* label)
{
    const std::string name = label ? std::string(label) + " " : "";
    if (seconds < 60)
        return name + std::to_string(seconds) + " sec";
    return name + std::to_string(seconds / 60) + " min(s) and " + std::to_string(seconds % 60) + " sec(s)";
}

void Stopwatch::ShowElapsed(const char* label) const
{
    MessageBoxA(nullptr, InWords((stop - start) / 1000, label).c_str(), "Time", MB_SYSTEMMODAL);
}

void Stopwatch::TraceElapsed(const char* label) const
{
    const int64_t seconds = (stop - start) / 1000;
    OutputDebugStringA(((seconds < 60 ? "" : "*** ") + InWords(seconds, label) + "\n").c_str());
}
