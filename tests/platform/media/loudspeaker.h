// The output's driver "disk" writes what a loudspeaker would get, in real time.
#pragma once

#include <cmath>
#include <openfile.h>
#include <thread>

class Loudspeaker {
public:
    // Before the program's first sound.
    explicit Loudspeaker(std::string path)
        : file(std::move(path))
    {
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    }

    // Waits for the pitch to sound with this share of the greatest loudness.
    bool ComesTo(int pitch, double wanted) const
    {
        for (int tries = 0; tries < 3000; tries++) {
            if (std::abs(Strength(pitch) - wanted) < 0.02)
                return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
        }
        return false;
    }

    // In the last tenth of a second, or in any since the start.
    double Strength(int pitch) const
    {
        const std::string heard = ReadWholeFile(file).value_or("");
        return heard.size() < 4 * frames ? 0 : StrengthAt(heard, heard.size() / 4 - frames, pitch);
    }
    double GreatestStrength(int pitch) const
    {
        const std::string heard = ReadWholeFile(file).value_or("");
        double greatest = 0;
        for (size_t first = 0; first + frames <= heard.size() / 4; first += frames)
            greatest = std::max(greatest, StrengthAt(heard, first, pitch));
        return greatest;
    }

private:
    static constexpr int rate = 44100, frames = rate / 10;

    static double StrengthAt(const std::string& heard, size_t first, int pitch)
    {
        const auto* samples = reinterpret_cast<const int16_t*>(heard.data()) + first * 2;
        double sine = 0, cosine = 0;
        for (int i = 0; i < frames; i++) {
            sine += samples[2 * i] * std::sin(2 * M_PI * pitch * i / rate);
            cosine += samples[2 * i] * std::cos(2 * M_PI * pitch * i / rate);
        }
        return std::hypot(sine, cosine) * 2 / frames / 32768;
    }

    const std::string file;
};
