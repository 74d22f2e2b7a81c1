// Elements that remember a sum or a previous value; the rules of lags.h hold for them too.
#pragma once

#include "kest/components/elements/lags.h"

// The change per second. In angle mode a heading may cross north or south without a jump.
struct Derivative {
    float gain = 0; // 1 / dt
    float previousInput = 0;
    bool angleMode = false;

    void Init(float dt);
    void SetTimeStep(float dt) { gain = dt > 0 ? 1 / dt : 0; }
    float Update(float input);
};

struct Integrator {
    float dt = 0, output = 0;
    float holdValue = 0; // the output while hold is set
    int16_t hold = 0;

    void Init(float step) { *this = { .dt = step }; }
    void SetHold(bool on, float value) { hold = on, holdValue = value; }
    void Reset(float value) { output = value, SetHold(false, 0); }
    float Update(float rate) { return output = hold ? holdValue : output + rate * dt; }
};

struct LimitedIntegrator : Integrator {
    float lower = 0, upper = 0;

    void Init(float dt, float lower, float upper); // starts at the lower limit
    float SetValue(float value);
    float Update(float rate);
};

struct TrapezoidIntegrator {
    double dt = 0, output = 0, previousInput = 0, holdValue = 0;
    int16_t hold = 0;
    bool clamp = false;
    double lower = 0, upper = 0;

    void Init(double step) { *this = { .dt = step }; }
    void InitClamped(double low, double high, double step);
    void Reset(double value) { output = previousInput = value, holdValue = 0, hold = 0; }
    double Update(double rate);
};

// Follows its input no faster than the limits allow. In angle mode it takes the short way round.
struct RateLimiter {
    RangeLimit limit;
    Integrator integrator;
    float output = 0, lastInput = 0;
    int16_t angleMode = 0;
    float dt = 0;

    // Limits per second; inside them the output approaches as a lag of one second.
    void Init(RangeLimit rates, float dt, bool angleMode = false);
    void SetRate(RangeLimit rates, float dt, bool angleMode = false);
    float Update(float input);
    void Reset(float value) { integrator.Reset(value), output = value; }

    // Limits per update; inside them the output arrives exactly.
    void InitPerStep(RangeLimit rates, float dt, bool angleMode = false);
    void SetRatePerStep(RangeLimit rates, float dt);
    void SetRatePerStep(RangeLimit rates) { SetRatePerStep(rates, dt); }
    float UpdatePerStep(float input);
    float SetOutput(float value) { return output = value; }

    float Remaining() const { return lastInput - output; }

private:
    float Difference(float input);
    float Finish(float result);
};

// Something that travels between two ends, such as a gear leg or a timer. It is at its end from the moment it
// has arrived there until it is back at the start.
struct TravelActuator {
    float dt = 0, upStep = 0, downStep = 0;
    float position = 0; // 0 to 1
    bool atEnd = false;

    void Init(float upTime, float downTime, float dt);
    void SetTimes(float upTime, float downTime, float dt);
    void Set(bool end) { position = end, atEnd = end; }
    bool Update(bool towardsEnd);
    float GetTravelTime() const { return dt / upStep * position; } // since the start
};

struct LatchedTravelActuator : TravelActuator {
    bool lastResult = false;
    bool Update(bool towardsEnd) { return lastResult = TravelActuator::Update(towardsEnd); }
};

struct LaggedRateLimiter {
    RateLimiter limiter;
    FirstOrderLag lag;

    void Init(float rate, float timeConstant, float dt);
    void SetParameters(float rate, float timeConstant);
    float Update(float input) { return lag.Update(limiter.UpdatePerStep(input)); }
    void Reset(float value) { limiter.output = lag.output = value; }
};

struct LaggedDerivative {
    Derivative derivative;
    FirstOrderLag lag;
    float timeConstant = 0;

    void Init(float timeConstant, float dt);
    void SetTimeStep(float dt);
    float Update(float input) { return lag.Update(derivative.Update(input)); }
    void Reset(float value) { derivative.previousInput = value, lag.output = 0; }
};

// Follows its input at one fixed rate.
struct RampFollower {
    Integrator integrator;
    float rate = 0, output = 0;

    void Init(float newRate, float dt) { integrator.Init(dt), rate = newRate, output = 0; }
    float Update(float input);
    void Reset(float value) { integrator.Reset(value), output = value; }
};

struct PidController {
    LimitedIntegrator integrator;
    Derivative derivative;
    float integralGain = 0, derivativeGain = 0, proportionalGain = 0;
    float output = 0;

    void Init(float dt, float proportional, float integral, float derivative, float lower, float upper);
    void SetGains(float proportional, float integral, float derivative);
    float Update(float error);
    float Reset(float value);
};
