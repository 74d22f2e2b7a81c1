// The two serial lines that tell of air and engine.
#pragma once

#include "outside/kr7300/decoders/reading.h"

#include <string>
#include <string_view>
#include <vector>

namespace Mfd {

// From the flight display: ARINC 429 words, big-endian, each between two '$'.
class AirData {
public:
    void Take(std::string_view bytes);

    Reading pressureAltitude, densityAltitude, temperature, percentPower;

private:
    void TakeWord(Word word);

    uint32_t bits = 0;
    int count = 0; // of bytes since the last '$'
    bool isEscaped = false;
};

// From the engine monitor: a line of names and a line of values, each with its checksum.
class EngineMonitor {
public:
    void Take(std::string_view bytes);

    Value Get(std::string_view name) const;
    bool HasSensors() const; // without any, all their values are 0

private:
    void TakeLine(std::string_view text);

    std::string line, header;
    std::vector<double> values;
    Moment received;
};

}
