// Keys a station's identifier, for modules of other aircraft: none here calls it. Times in seconds.
#pragma once

#include <cstddef>
#include <string>

struct MorseKeyer {
    double dt = 0, dotLength = 0;
    std::string code; // dots and dashes; each letter ends with three blanks, as long as a dot each
    std::string identifier;
    size_t position = 0;
    size_t gapDone = 0; // the position before which the silence is over
    double timer = 0;
    bool keyDown = false, done = false;

    void Init(double step, double dot) { *this = { .dt = step, .dotLength = dot }; }
    void SetTimeStep(double step) { dt = step; }
    bool Update(const char* wanted); // true while the key is down. Keys a new identifier once; null stops it

    static const char* CodeFor(char character); // empty for a character without a code

private:
    void Begin(const char* wanted);
    bool HasLasted(int dots);
};
