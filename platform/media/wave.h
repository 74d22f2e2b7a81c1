// Sound in memory, and how it is read from a wave file.
#pragma once

#include <memory>
#include <string>

#include "platform/media/decoder.h"

namespace Layer {

struct Sound {
    int64_t Duration() const { return int64_t(frames.size()) * 1'000'000 / rate; } // microseconds

    std::string name;
    int rate = 1; // frames a second
    SoundFrames frames;
};

bool IsWave(std::string_view file); // by its first twelve bytes, compressed or not
// Null for what is no uncompressed wave file. One that is cut short gives what it has.
std::shared_ptr<const Sound> DecodeWave(std::string name, std::string_view file);

}
