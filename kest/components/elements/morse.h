// Keys a station's identifier once, from the moment in which it changes. Times in seconds.
#pragma once

#include <cstddef>
#include <string>

struct MorseKeyer {
    double dt = 0, dotLength = 0;
    std::string code; // dots, dashes, and a blank for each dot of silence
    std::string identifier;
    size_t position = 0;
    size_t gapDone = 0; // the position before which the key has been up long enough
    double timer = 0;
    bool keyDown = false, done = false;

    void Init(double step, double dot) { *this = { .dt = step, .dotLength = dot }; }
    void SetTimeStep(double step) { dt = step; }
    bool Update(const char* wanted); // null stops it; answers whether the key is down

    static const char* CodeFor(char character); // empty for a character without a code

private:
    void Begin(const char* wanted);
    bool HasLasted(int dots);
};
