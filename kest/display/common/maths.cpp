#include "kest/display/common/maths.h"

// A value from above the range that wraps onto an end gives the upper end; one from below, the lower.
static double Wrapped(double x, double low, double high)
{
    if (!std::isfinite(x))
        return 0;
    if (x >= low && x <= high)
        return x;
    double turn = high - low;
    double rest = std::fmod(x, turn);
    if (x > high)
        return rest > high ? rest - turn : rest <= low ? rest + turn : rest;
    return rest < low ? rest + turn : rest + 0.0; // never minus zero
}

double Wrap360(double x) { return Wrapped(x, 0, 360); }

double WrapPi(double x) { return Wrapped(x, -std::numbers::pi, std::numbers::pi); }

bool PersistenceCounter::Update(bool active, bool reset)
{
    if (active && count < threshold)
        count++;
    else if (!active && reset)
        count = 0;
    return count >= threshold;
}

void BlinkCounter::Update(bool active, bool reset)
{
    if (active && count < threshold)
        count++;
    else if (active)
        latched = true;
    else if (!latched)
        count = 0;

    if (reset)
        latched = false;
    if (latched)
        Step();
}

void BlinkCounter::Step()
{
    output = phase < onTime;
    phase = period > 0 ? (phase + 1) % period : 0;
}

void BlinkCounter::Clear()
{
    latched = false;
    count = 0;
    phase = 0;
}
