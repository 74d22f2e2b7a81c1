// Integrators, derivatives, rate limiters, a PID controller. As in lags.h, snapshots keep the fields' widths.
#pragma once

#include "kest/components/elements/lags.h"

#include <type_traits>

// The change per second. In angle mode a heading may cross north or south without a jump.
struct Derivative {
    float gain = 0; // 1 / dt
    float previousInput = 0;
    bool angleMode = false;

    Derivative() = default;
    explicit Derivative(float dt) { Init(dt); }
    void Init(float dt);
    void SetTimeStep(float dt) { gain = dt > 0 ? 1 / dt : 0; }
    float Update(float input);
    float Run(float input) { return Update(input); }
    void SetAngleMode(bool on) { angleMode = on; }
    void SetPrevious(float input) { previousInput = input; }
};

struct Integrator {
    float dt = 0, output = 0;
    float holdValue = 0; // the output while hold is set
    int16_t hold = 0;

    Integrator() = default;
    explicit Integrator(float step) { Init(step); }
    void Init(float step) { dt = step, Reset(0); }
    void SetTimeStep(float step) { dt = step; }
    void SetHold(bool on, float value) { hold = on, holdValue = value; }
    void Reset(float value) { output = value, SetHold(false, 0); }
    float Update(float rate) { return output = hold ? holdValue : output + rate * dt; }
    float GetOutput() const { return output; }
};

struct LimitedIntegrator : Integrator {
    float lower = 0, upper = 0;

    LimitedIntegrator() = default;
    LimitedIntegrator(float step, float low, float high) { Init(step, low, high); }
    void Init(float dt, float lower, float upper); // starts at the lower limit
    void Set(float step, float low, float high) { dt = step, SetLimits(low, high); }
    void SetLimits(float low, float high) { lower = low, upper = high; }
    float SetValue(float value);
    float Update(float rate);
};

struct TrapezoidIntegrator {
    double dt = 0, output = 0, previousInput = 0, holdValue = 0;
    int16_t hold = 0;
    bool clamp = false;
    double lower = 0, upper = 0;

    TrapezoidIntegrator() = default;
    explicit TrapezoidIntegrator(double step) { Init(step); }
    TrapezoidIntegrator(double step, double low, double high) { InitClamped(low, high, step); }
    void Init(double step) { SetTimeStep(step), Reset(0); }
    void InitClamped(double low, double high, double step) { SetClamped(low, high, step), Reset(0); }
    void SetTimeStep(double step) { dt = step, clamp = false; } // turns the limits off
    void SetClamped(double low, double high, double step) { dt = step, clamp = true, SetLimits(low, high); }
    void SetLimits(double low, double high) { lower = low, upper = high; }
    void SetHold(bool on, double value) { hold = on, holdValue = value; }
    void Reset(double value) { output = previousInput = value, holdValue = 0, hold = 0; }
    double Update(double rate);
};

// With a bool as its third argument, Init(rates, dt, angleMode) is meant and not Init(a, b, dt).
template <typename T>
concept TimeStep = std::is_arithmetic_v<T> && !std::is_same_v<T, bool>;

// Follows its input no faster than the limits allow. In angle mode it takes the short way round.
struct RateLimiter {
    RangeLimit limit;
    Integrator integrator;
    float output = 0, lastInput = 0;
    int16_t angleMode = 0;
    float dt = 0;

    RateLimiter() = default;
    RateLimiter(RangeLimit rates, float step) { Init(rates, step); }
    RateLimiter(float a, float b, float step) { Init(a, b, step); }
    struct PerStep { };
    RateLimiter(PerStep, RangeLimit rates, float step) { InitPerStep(rates, step); }
    RateLimiter(PerStep, float a, float b, float step) { InitPerStep(a, b, step); }

    // The limits are per second. A difference smaller than they are shrinks as in a lag of one second.
    void Init(RangeLimit rates, float dt, bool angleMode = false);
    void SetRate(RangeLimit rates, float dt, bool angleMode = false);
    void Init(float a, float b, TimeStep auto step) { Init({ a, b }, step); }
    void SetRate(float a, float b, TimeStep auto step) { SetRate({ a, b }, step); }
    float Update(float input);
    float Reset(float value)
    {
        return integrator.output = value, integrator.SetHold(false, value), output = value;
    }

    // The limits are per second here too, but a difference that one update can cover is gone at once.
    void InitPerStep(RangeLimit rates, float dt, bool angleMode = false);
    void SetRatePerStep(RangeLimit rates, float dt);
    void SetRatePerStep(RangeLimit rates) { SetRatePerStep(rates, dt); }
    void InitPerStep(float a, float b, TimeStep auto step) { InitPerStep({ a, b }, step); }
    void SetRatePerStep(float a, float b, float step) { SetRatePerStep({ a, b }, step); }
    float UpdatePerStep(float input);
    float RunPerStep(float input) { return UpdatePerStep(input); }
    float SetOutput(float value) { return output = value; }

    void SetLimit(float magnitude) { limit.SetSymmetric(magnitude); }
    void SetLimits(float a, float b) { limit.Set(a, b); }
    float Remaining() const { return lastInput - output; }

private:
    float Difference(float input);
    float Finish(float result);
};

// Something that travels between two ends, such as a gear leg or a timer. atEnd turns true when it arrives
// there, and false only when it is back at the start.
struct TravelActuator {
    float dt = 0, upStep = 0, downStep = 0;
    float position = 0; // 0 to 1
    bool atEnd = false;

    TravelActuator() = default;
    TravelActuator(float upTime, float downTime, float step) { Init(upTime, downTime, step); }
    void Init(float upTime, float downTime, float dt);
    void SetTimes(float upTime, float downTime, float dt);
    void SetTimes(float upTime, float downTime) { SetTimes(upTime, downTime, dt); }
    void Set(bool end) { position = end, atEnd = end; }
    bool Update(bool towardsEnd);
    bool Run(bool towardsEnd) { return Update(towardsEnd); }
    float GetTravelTime() const { return dt / upStep * position; } // since the start
};

struct LatchedTravelActuator : TravelActuator {
    bool lastResult = false;
    bool Update(bool towardsEnd) { return lastResult = TravelActuator::Update(towardsEnd); }
};

struct LaggedRateLimiter {
    RateLimiter limiter;
    FirstOrderLag lag;

    LaggedRateLimiter() = default;
    LaggedRateLimiter(float rate, float timeConstant, float dt) { Init(rate, timeConstant, dt); }
    void Init(float rate, float timeConstant, float dt);
    void SetParameters(float rate, float timeConstant);
    float Update(float input) { return lag.Update(limiter.UpdatePerStep(input)); }
    float Reset(float value) { return limiter.output = lag.output = value; }
};

struct LaggedDerivative {
    Derivative derivative;
    FirstOrderLag lag;
    float timeConstant = 0;

    LaggedDerivative() = default;
    LaggedDerivative(float tau, float dt) { Init(tau, dt); }
    void Init(float timeConstant, float dt);
    void SetTimeStep(float dt);
    float Update(float input) { return lag.Update(derivative.Update(input)); }
    float Reset(float value) { return derivative.SetPrevious(value), lag.SetOutput(0); }
};

// Follows its input at one fixed rate.
struct RampFollower {
    Integrator integrator;
    float rate = 0, output = 0;

    RampFollower() = default;
    RampFollower(float newRate, float dt) { Init(newRate, dt); }
    void Init(float newRate, float dt) { integrator.Init(dt), rate = newRate, output = 0; }
    void SetRate(float newRate) { rate = newRate; }
    float Update(float input);
    void Reset(float value) { integrator.Reset(value), output = value; }
};

struct PidController {
    LimitedIntegrator integrator;
    Derivative derivative;
    float integralGain = 0, derivativeGain = 0, proportionalGain = 0;
    float output = 0;

    PidController() = default;
    PidController(
        float dt, float proportional, float integral, float derivativePart, float lower, float upper)
    {
        Init(dt, proportional, integral, derivativePart, lower, upper);
    }
    void Init(float dt, float proportional, float integral, float derivative, float lower, float upper);
    void SetGains(float proportional, float integral, float derivative);
    void SetLimits(float lower, float upper) { integrator.SetLimits(lower, upper); }
    float Update(float error);
    float Run(float error) { return Update(error); }
    float Reset(float value);
};
