// Wave files for tests.
#pragma once

#include <cmath>
#include <cstdint>
#include <openfile.h>

// A sine wave at half of the greatest loudness.
inline std::string ToneFile(
    int milliseconds, int pitch = 440, int rate = 8000, int bits = 16, int channels = 1)
{
    auto number
        = [](int64_t value, int size) { return std::string(reinterpret_cast<const char*>(&value), size); };
    std::string data;
    for (int i = 0; i < rate * milliseconds / 1000 * channels; i++) {
        double sample = std::sin(2 * M_PI * pitch * (i / channels) / rate) * (1 << (bits - 2));
        data += number(std::lround(sample) + (bits == 8 ? 128 : 0), bits / 8);
    }
    int frame = channels * bits / 8;
    std::string chunks = "WAVEodd " + number(1, 4) + "x " + "fmt " + number(16, 4) + number(1, 2)
        + number(channels, 2) + number(rate, 4) + number(rate * frame, 4) + number(frame, 2) + number(bits, 2)
        + "data" + number(data.size(), 4) + data;
    return "RIFF" + number(chunks.size(), 4) + chunks;
}
