// Sound and film, written in the format that the file's extension names.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

struct Clip {
    static constexpr int sampleRate = 44100, frameRate = 25;

    std::vector<int16_t> sound; // one channel; none for a silent film

    int width = 0, height = 0, frameCount = 0;
    std::function<std::vector<uint8_t>(int frame)> draw; // red, green and blue, from the top left
};

// The sound's codec is the format's usual one unless it is named. Throws when the file can't be written.
void WriteClip(const std::string& path, const Clip& clip, const char* soundCoder = nullptr);
