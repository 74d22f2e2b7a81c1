#include "kest/components/systems/timers.h"

#include "kest/components/tables/table1d.h"

#include <utility>

void FirstEventTimer::Init(int32_t eventCount, double time)
{
    count = std::min(eventCount, int32_t(events.size()));
    preset = time;
    Reset();
}

void FirstEventTimer::Reset() { *this = { .preset = preset, .remaining = preset, .count = count }; }

void FirstEventTimer::Mark(int32_t position)
{
    if (position < 1 || position > std::min(count, int32_t(events.size())))
        return;
    events[position - 1] = true;
    if (!first)
        first = position;
}

void FirstEventTimer::Update(double dt)
{
    if (!first)
        return;
    expired = remaining <= 0;
    remaining = std::max(remaining - dt, 0.0);
}

void EventCountTimer::Update(int32_t edges, bool a, bool b, double dt)
{
    const int risen = (a && !lastA) + (b && !lastB);
    lastA = a;
    lastB = b;
    if (!started) {
        started = output = true;
        edgesToGo = edges;
        remaining = preset;
        return;
    }
    edgesToGo -= risen;
    if (edgesToGo == 0)
        remaining = std::max(remaining - dt, 0.0);
    output = remaining > 0;
}

void WindowSchedule::SetWindow(int32_t window, double start, double end)
{
    if (window >= 1 && window <= int32_t(windows.size()))
        windows[window - 1] = { start, end };
}

void WindowSchedule::Update(double dt)
{
    active = 0;
    if (!running)
        return;
    time += dt;
    wrapped = period > 0 && time > period;
    if (wrapped)
        time -= period;
    if (wrapped && pendingPeriod > 0)
        period = std::exchange(pendingPeriod, none);
    for (size_t i = 0; i < windows.size(); i++) {
        if (windows[i].start <= time && time < windows[i].end)
            active = int32_t(i + 1);
    }
}

void TwoRateRamp::Update(double target, double divisor)
{
    level = target > level ? std::min({ level + upRate / divisor, target, 1.0 })
                           : std::max({ level - downRate / divisor, target, 0.0 });
}

void ScheduledDrainModel::Init(double a, double b)
{
    thresholdA = a;
    thresholdB = b;
    Run(systemInit, 0);
}

int32_t ScheduledDrainModel::Run(int32_t command, double dt)
{
    if (command == systemInit) {
        demand = output = 0;
        latch = belowA = false;
    }
    if (command == systemStep)
        Update(dt);
    return 1;
}

void ScheduledDrainModel::Update(double dt)
{
    belowA = Y < thresholdA;
    if (X > thresholdB || belowA || latchInput)
        latch = true;
    if (releaseInput && !belowA)
        latch = false;
    const double limit = Limit();
    output = demand > limit ? output - dt * demand / Divisor() : limit;
}

double ScheduledDrainModel::Limit() const
{
    if (latch)
        return 0;
    if (boostInput)
        return 13500;
    if (scheduleInput <= 0)
        return 1;
    if (scheduleInput < 4600)
        return scheduleInput / 4600 * 12000;
    return scheduleInput <= 8500 ? 12000 : scheduleInput / 8500 * 12000;
}

double ScheduledDrainModel::Divisor() const
{
    static const Table1D at1800 = { { 0, 0.9f }, { 15, 0.9f }, { 30, 0.9f }, { 40, 0.9f } };
    static const Table1D at9500 = { { 0, 1.8f }, { 15, 1.3f }, { 30, 1 }, { 40, 1 } };
    static const Table1D at18000 = { { 0, 2 }, { 15, 1.4f }, { 30, 1.1f }, { 40, 1.1f } };
    const float input = float(std::abs(tableInput));
    const double schedule = std::clamp(scheduleInput, 1800.0, 18000.0);
    if (schedule <= 9500)
        return std::lerp(at1800.Lookup(input), at9500.Lookup(input), (schedule - 1800) / 7700);
    return std::lerp(at9500.Lookup(input), at18000.Lookup(input), (schedule - 9500) / 8500);
}

void ShortfallIntegrator::Set(double dt, double newGain)
{
    derivative.SetTimeStep(float(dt));
    integrator.SetTimeStep(float(dt));
    gain = newGain;
}

double ShortfallIntegrator::Update(bool enableA, bool enableB, double percent)
{
    const double change = derivative.Update(float(percent));
    const float sum = enableA || enableB ? integrator.Update(float((100 - percent + 10 * change) * gain)) : 0;
    integrator.Reset(std::clamp(sum, 0.0f, 1.0f));
    return integrator.GetOutput();
}
