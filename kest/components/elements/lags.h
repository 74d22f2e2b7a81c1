// Lags, ramps and other filters with one input, which their owner keeps by value and updates once a frame.
// Init and constructors reset the state; functions that begin with Set leave it. Every field is open, to the
// owner and to snapshots, where the width of its type counts. dt is the frame's step in seconds.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

struct RangeLimit {
    float upper = 0, lower = 0;

    RangeLimit() = default;
    RangeLimit(float magnitude)
        : upper(std::abs(magnitude))
        , lower(-std::abs(magnitude))
    {
    }
    RangeLimit(float a, float b)
        : upper(std::max(a, b))
        , lower(std::min(a, b))
    {
    }
    float Clamp(float x) const { return x > upper ? upper : x >= lower ? x : lower; }
    void SetSymmetric(float magnitude) { *this = magnitude; }
    void Set(float a, float b) { *this = { a, b }; }
};

struct FirstOrderLag {
    int16_t reserved = 0;
    float gain = 0, dt = 0, output = 0;
    float reserved2 = 0;

    FirstOrderLag() = default;
    FirstOrderLag(float timeConstant, float step) { Init(timeConstant, step); }
    void Init(float timeConstant, float dt);
    void SetTimeConstants(float timeConstant, float dt);
    void SetTimeConstant(float timeConstant, float step) { SetTimeConstants(timeConstant, step); }
    void SetTimeConstant(float timeConstant) { SetTimeConstants(timeConstant, dt); }
    float Update(float input) { return output += (input - output) * gain; }
    float Run(float input) { return Update(input); }
    float SetOutput(float value) { return output = value; }
};

// A high-pass filter: changes pass, steady values fade.
struct Washout {
    FirstOrderLag lag;

    Washout() = default;
    Washout(float timeConstant, float dt) { Init(timeConstant, dt); }
    void Init(float timeConstant, float dt) { lag.Init(timeConstant, dt); }
    float Update(float input) { return input - lag.Update(input); }
    float SetOutput(float value) { return lag.SetOutput(value); } // what Update takes away from its input
};

struct LeadLag {
    float dt = 0;
    int16_t reserved = 0;
    float reserved2 = 0;
    float leadTime = 0, lagTime = 0;
    float previousOutput = 0, previousInput = 0;

    void Init(float dt, float leadTime, float lagTime);
    void Set(float step, float lead, float lag) { dt = step, SetTimeConstants(lead, lag); }
    void SetTimeConstants(float lead, float lag) { leadTime = lead, lagTime = lag; }
    float Reset(float value) { return previousOutput = previousInput = value; }
    float Update(float input);
};

// Scales a value by a level that runs between 0 and 1.
struct Fader {
    enum Mode : int16_t {
        fadeIn, // while active; cut off at once when not
        fadeOut, // all the time, from full at the moment of activation
        fadeBoth,
    };
    float step = 0, level = 0;
    int16_t mode = fadeIn, active = 0;

    Fader() = default;
    Fader(float rate, float dt, int16_t newMode) { Init(rate, dt, newMode); }
    void Init(float rate, float dt, int16_t mode);
    void SetRate(float rate, float dt, int16_t newMode) { step = rate * dt, mode = newMode; }
    void SetActive(bool active);
    float Apply(float value);
};

// A level between 0 and 1 that takes the given times for the way up and the way down. Without a time up it
// jumps, without a time down it goes down as it went up.
template <typename Real> struct RampLevel {
    Real upStep = 0, downStep = 0, level = 0;

    RampLevel() = default;
    RampLevel(Real upTime, Real dt, Real downTime) { SetTimes(upTime, dt, downTime); }
    void SetTimes(Real upTime, Real dt, Real downTime)
    {
        upStep = upTime == 0 ? 1 : dt / upTime;
        downStep = downTime == 0 ? upStep : dt / downTime;
    }
    void SetLevel(Real value) { level = std::clamp<Real>(value, 0, 1); }
    Real GetLevel() const { return level; }
};

struct Ramp : RampLevel<float> {
    using RampLevel::RampLevel;
    void Update(bool up) { SetLevel(up ? level + upStep : level - downStep); }
};

struct RampD : RampLevel<double> {
    using RampLevel::RampLevel;
    void Follow(double target);
};

// A ramp whose level drives an output up to a maximum. A second input above the threshold reduces it.
template <typename Real, typename RampType> struct SpoolOutput : RampType {
    Real maximum = 0, threshold = 0, reductionGain = 0;
    Real gain = 0; // of the demand; with 0 the demand plays no part
    Real lastDemand = 0; // stays 0 in Spool
    Real output = 0;

    SpoolOutput() = default;
    SpoolOutput(
        Real upTime, Real downTime, Real maximum, Real threshold, Real reductionGain, Real dt, Real gain)
        : RampType(upTime, dt, downTime)
        , maximum(maximum)
        , threshold(threshold)
        , reductionGain(reductionGain)
        , gain(gain)
    {
    }
    Real Output(Real reducing, Real demand)
    {
        if constexpr (std::is_same_v<RampType, RampD>)
            lastDemand = demand;
        output = gain == 0 ? this->level * maximum : std::min(this->level * demand * gain, maximum);
        if (reducing > threshold)
            output = std::max<Real>(output - (reducing - threshold) * reductionGain, 0);
        return output;
    }
    bool IsActive() const { return this->level > Real(0.01); }
    void SetMaximum(Real value) { maximum = value; }
};
using Spool = SpoolOutput<float, Ramp>;
using SpoolD = SpoolOutput<double, RampD>;

// Backlash: the output trails the input at the half width.
struct Deadband {
    float halfWidth = 0, output = 0;

    Deadband() = default;
    explicit Deadband(float width) { Init(width); }
    void Init(float width) { halfWidth = width, output = 0; }
    void SetWidth(float width) { halfWidth = width; }
    void SetOutput(float value) { output = value; }
    float Compute(float input) const;
    float Update(float input) { return output = Compute(input); }
};
