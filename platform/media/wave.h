// Sound in memory, and how it is read from a wave file.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Layer {

struct Sound {
    int64_t Duration() const { return int64_t(frames.size()) * 1'000'000 / rate; } // microseconds

    std::string name;
    int rate = 1; // frames a second
    std::vector<std::array<int16_t, 2>> frames; // left and right
};

// Null for what is no uncompressed wave file. One that is cut short gives what it has.
std::shared_ptr<const Sound> DecodeWave(std::string name, std::string_view file);

}
