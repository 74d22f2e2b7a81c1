#include "kest/components/elements/lags.h"

void FirstOrderLag::Init(float timeConstant, float step)
{
    SetTimeConstants(timeConstant, step);
    output = 0;
}

void FirstOrderLag::SetTimeConstants(float timeConstant, float step)
{
    dt = step;
    gain = dt / (0.5f * dt + timeConstant);
}

void LeadLag::Init(float step, float lead, float lag)
{
    Set(step, lead, lag);
    Reset(0);
}

float LeadLag::Update(float input)
{
    float sum = (2 * lagTime - dt) * previousOutput + (dt + 2 * leadTime) * input
        - (2 * leadTime - dt) * previousInput;
    previousInput = input;
    return previousOutput = 1 / (2 * lagTime + dt) * sum;
}

void Fader::Init(float rate, float dt, int16_t newMode)
{
    SetRate(rate, dt, newMode);
    active = mode == fadeOut;
    level = active;
}

void Fader::SetActive(bool on)
{
    active = on;
    if (!on && mode == fadeIn)
        level = 0;
    if (on && mode == fadeOut)
        level = 1;
}

float Fader::Apply(float value)
{
    bool rising = active && mode != fadeOut;
    level = rising ? std::min(level + step, 1.0f) : std::max(level - step, 0.0f);
    return value * level;
}

void RampD::Follow(double target)
{
    if (std::abs(target - level) < 0.01)
        level = target;
    else if (target < level)
        level = std::max({ level - downStep, target, 0.0 });
    else
        level = std::min({ level + upStep, target, 1.0 });
}

float Deadband::Compute(float input) const
{
    float difference = input - output;
    if (std::abs(difference) < halfWidth)
        return output;
    return difference > 0 ? input - halfWidth : input + halfWidth;
}
