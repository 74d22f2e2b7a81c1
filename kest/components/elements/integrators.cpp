#include "kest/components/elements/integrators.h"

#include "kest/components/nav/angles.h"

void Derivative::Init(float dt)
{
    SetTimeStep(dt);
    previousInput = 0;
}

float Derivative::Update(float input)
{
    float now = input, before = previousInput;
    previousInput = input;
    if (angleMode) {
        now = WrapTurn(now);
        before = WrapTurn(before);
        if (std::abs(now) > 90) { // measured from south, so that both lie on the same side of the jump
            now = NormalizeCourse(now);
            before = NormalizeCourse(before);
        }
    }
    return (now - before) * gain;
}

void LimitedIntegrator::Init(float step, float low, float high)
{
    Integrator::Init(step);
    SetLimits(low, high);
    Reset(lower);
}

float LimitedIntegrator::SetValue(float value)
{
    Reset(value < lower ? lower : value > upper ? upper : value);
    return output;
}

float LimitedIntegrator::Update(float rate)
{
    float result = Integrator::Update(rate);
    return result > upper || result < lower ? SetValue(result) : result;
}

double TrapezoidIntegrator::Update(double rate)
{
    if (hold)
        return output = previousInput = holdValue;
    output += (rate + previousInput) * 0.5 * dt;
    if (clamp)
        output = output < lower ? lower : output > upper ? upper : output;
    previousInput = rate;
    return output;
}

void RateLimiter::Init(RangeLimit rates, float step, bool angles)
{
    *this = {};
    SetRate(rates, step, angles);
}

void RateLimiter::SetRate(RangeLimit rates, float step, bool angles)
{
    limit = rates;
    integrator.dt = step;
    angleMode = angles;
}

void RateLimiter::InitPerStep(RangeLimit rates, float step, bool angles)
{
    *this = {};
    SetRatePerStep(rates, step);
    angleMode = angles;
}

void RateLimiter::SetRatePerStep(RangeLimit rates, float step)
{
    dt = step;
    limit = { rates.lower * dt, rates.upper * dt };
}

float RateLimiter::Difference(float input)
{
    lastInput = input;
    float difference = input - output;
    if (angleMode)
        difference = difference > 180 ? difference - 360 : difference < -180 ? difference + 360 : difference;
    return limit.Clamp(difference);
}

float RateLimiter::Finish(float result)
{
    // There may be several turns to take off: the integrator itself is never wrapped.
    if (angleMode && (result < 0 || result > 360))
        result -= 360 * (result < 0 ? std::floor(result / 360) : std::ceil(result / 360) - 1);
    return output = result;
}

float RateLimiter::Update(float input) { return Finish(integrator.Update(Difference(input))); }

float RateLimiter::UpdatePerStep(float input)
{
    float step = Difference(input);
    return Finish(output + step);
}

void TravelActuator::Init(float upTime, float downTime, float step)
{
    SetTimes(upTime, downTime, step);
    Set(false);
}

void TravelActuator::SetTimes(float upTime, float downTime, float step)
{
    dt = step;
    upStep = upTime == 0 ? 1 : dt / upTime;
    downStep = downTime == 0 ? 1 : dt / downTime;
}

bool TravelActuator::Update(bool towardsEnd)
{
    position += towardsEnd ? upStep : -downStep;
    if (towardsEnd && position >= 1)
        Set(true);
    if (!towardsEnd && position <= 0)
        Set(false);
    return atEnd;
}

void LaggedRateLimiter::Init(float rate, float timeConstant, float dt)
{
    limiter.InitPerStep(rate, dt);
    lag.Init(timeConstant, dt);
}

void LaggedRateLimiter::SetParameters(float rate, float timeConstant)
{
    limiter.SetRatePerStep(rate);
    lag.SetTimeConstant(timeConstant);
}

void LaggedDerivative::Init(float tau, float dt)
{
    timeConstant = tau;
    derivative.Init(dt);
    lag.Init(tau, dt);
}

void LaggedDerivative::SetTimeStep(float dt)
{
    derivative.SetTimeStep(dt);
    lag.SetTimeConstants(timeConstant, dt);
}

float RampFollower::Update(float input)
{
    float result = input;
    if (input != output) {
        bool rising = input > output;
        result = integrator.Update(rising ? rate : -rate);
        if (rising ? result > input : result < input) {
            integrator.Reset(input);
            result = input;
        }
    }
    return output = result;
}

void PidController::Init(
    float dt, float proportional, float integral, float derivativePart, float lower, float upper)
{
    integrator.Init(dt, lower, upper);
    derivative.Init(dt);
    SetGains(proportional, integral, derivativePart);
    output = 0;
}

void PidController::SetGains(float proportional, float integral, float derivativePart)
{
    proportionalGain = proportional;
    integralGain = integral;
    derivativeGain = derivativePart;
}

float PidController::Update(float error)
{
    return output = integrator.Update(error * integralGain) + derivative.Update(error * derivativeGain)
        + error * proportionalGain;
}

float PidController::Reset(float value)
{
    integrator.SetValue(value);
    derivative.previousInput = value;
    return output = value;
}
