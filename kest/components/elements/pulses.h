// Edges, flashes, pulses and averages; the rules of lags.h hold for them too.
#pragma once

#include "kest/components/elements/integrators.h"

#include <initializer_list>
#include <vector>

struct EdgeDetector {
    enum Mode : int16_t { rising, falling, anyChange };
    bool lastInput = false;
    int16_t mode = rising;

    EdgeDetector() = default;
    explicit EdgeDetector(int16_t newMode) { Init(newMode); }
    void Init(int16_t newMode) { mode = newMode, lastInput = false; }
    bool Update(bool input);
    bool operator()(bool input) { return Update(input); }
};

// Flashes a number of times after each start; a start that is held keeps it flashing. Times in seconds.
struct Flasher {
    float onTime = 0, offTime = 0;
    float initialDelay = 0, timer = 0, dt = 0;
    int32_t flashCount = 0, remaining = 0;
    int16_t phase = 0; // 1 while on
    bool output = false;

    Flasher() = default;
    Flasher(float on, float off, int32_t count, float step, float extraDelay)
    {
        Init(on, off, count, step, extraDelay);
    }
    void Init(float onTime, float offTime, int32_t flashCount, float dt, float extraDelay);
    bool Update(bool start);
    bool GetOutput() const { return output; }
};

// On and off by turns while it is enabled.
struct PulseGenerator {
    TravelActuator travel;
    bool reserved = false, output = false, latch = false;

    PulseGenerator() = default;
    PulseGenerator(float onTime, float offTime, float dt) { Init(onTime, offTime, dt); }
    void Init(float onTime, float offTime, float dt);
    void InitFrequency(float hertz, float dutyPercent, float dt);
    bool Update(bool enable);
    bool GetOutput() const { return output; }
};

// The mean direction of the latest angles, in (-180, 180] degrees.
class AngleAverage {
public:
    AngleAverage() = default; // passes its input on
    explicit AngleAverage(int sampleCount) { Init(sampleCount); }
    void Init(int sampleCount);
    void Fill(double angle);
    double Update(double angle);

private:
    struct Direction {
        double sine = 0, cosine = 0;
    };
    std::vector<Direction> samples;
    size_t oldest = 0;
    bool filled = false;
};

// These give 0 for no values.
double MaxOfValues(std::initializer_list<double> values);
double MinOfValues(std::initializer_list<double> values);
double MeanOfValues(std::initializer_list<double> values);

struct IntPair {
    int32_t first = 0, second = 0;

    void Reset() { *this = { .first = 1 }; }
    int32_t GetFirst() const { return first; }
};

struct IntTriple {
    int32_t first = 0, second = 0, third = 0;

    void Reset() { *this = { .first = 1 }; }
    int32_t GetFirst() const { return first; }
};

// Appends a line of numbers, divided by tabs. For occasional notes: it opens the file each time.
void WriteDataRecord(const char* fileName, std::initializer_list<double> values);
