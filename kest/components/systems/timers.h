// Timers, schedules and small scheduled models for aircraft systems. Their owner sets the inputs directly and
// updates them once a frame; times are in seconds.
#pragma once

#include "kest/components/elements/integrators.h"

#include <array>

// What Run is asked to do.
enum SystemCommand : int32_t { systemInit = 1, systemStep, systemEnd };

// Tells which of up to three events came first, one update after the time since then has run out.
struct FirstEventTimer {
    double preset = 0, remaining = 0;
    std::array<bool, 3> events {};
    bool expired = false;
    int32_t count = 0;
    int32_t first = 0; // positions count from 1

    void Init(int32_t eventCount, double time);
    void Reset();
    void Mark(int32_t position);
    void Update(double dt);
    int32_t GetFirst() const { return expired ? first : 0; }
};

// On until its time has run out. The time runs after a number of rising edges; one edge more stops it again.
struct EventCountTimer {
    double preset = 0, remaining = 0;
    int32_t edgesToGo = 0;
    bool output = false, started = false;
    bool lastA = false, lastB = false;

    void Init(double time) { *this = { .preset = time, .remaining = time }; }
    void Reset() { started = output = false, remaining = preset; }
    void Update(int32_t edges, bool a, bool b, double dt);
};

// Up to ten stretches of time that come round with a period.
struct WindowSchedule {
    static constexpr double none = -1;
    struct Window {
        double start = none, end = none;
    };

    double period = none;
    double pendingPeriod = none; // takes over when the present round ends
    double time = 0;
    std::array<Window, 10> windows;
    int32_t active = 0; // the open window, counted from 1; of several the last, 0 for none
    bool running = false, wrapped = false;

    void Reset() { *this = { .wrapped = wrapped }; }
    void SetWindow(int32_t window, double start, double end);
    void SetPeriod(double length, bool pending) { (pending ? pendingPeriod : period) = length; }
    void Update(double dt);
};

// A level between 0 and 1 that follows its target.
struct TwoRateRamp {
    double level = 0, upRate = 0, downRate = 0;

    TwoRateRamp() = default;
    explicit TwoRateRamp(double rate) { Init(rate, rate); }
    TwoRateRamp(double up, double down) { Init(up, down); }
    void Init(double up, double down) { level = 0, upRate = up, downRate = down; }
    void Reset() { level = 0; }
    void Update(double target, double divisor); // moves by the rate, divided by the divisor
};

struct ScaledParameters {
    double A = 0, B = 0, C = 0, D = 0, E = 0, F = 0;

    void Reset() { A = C = D = E = F = 0; }
    void Init(double a, double b, double c, double d) { A = a * b / c, B = d, C = D = b, E = a; }
};

struct ScaledParametersB {
    double A = 0, B = 0, C = 0, D = 0, E = 0, F = 0;

    void Reset() { A = C = E = 0, D = F = 1; }
    void Init(double a, double b, double c, double d) { A = b / c, B = d, C = b, D = E = a, F = c; }
};

struct ParameterBlock {
    double A = 0, B = 0, C = 0, D = 0, E = 0, F = 0, G = 0, H = 0;

    void Reset() { *this = { .F = 1, .G = 1, .H = 1 }; }
    void Init(double a, double b, double c, double d) { E = a, G = b, F = c, H = d; }
};

// Gives its scheduled limit while the demand stays within it, and is drained by a demand above it.
struct ScheduledDrainModel {
    double demand = 0;
    double thresholdA = 135, thresholdB = 179;
    double scheduleInput = 0;
    double X = 0; // latches above threshold B
    bool latchInput = false;
    double Y = 0; // latches below threshold A
    bool releaseInput = false;
    double tableInput = 0;
    bool boostInput = false;
    bool belowA = false;
    double output = 0;
    bool latch = false; // makes the limit 0

    void Init(double a, double b);
    int32_t Run(int32_t command, double dt);
    void Update(double dt);

private:
    double Limit() const;
    double Divisor() const;
};

// Sums up, from 0 to 1, by how much a percentage falls short of 100.
struct ShortfallIntegrator {
    int16_t reserved = 0;
    Derivative derivative;
    Integrator integrator;
    double gain = 0;

    void Set(double dt, double newGain);
    double Update(bool enableA, bool enableB, double percent);
};
