#include "kest/components/elements/pulses.h"

#include "kest/components/nav/angles.h"

#include <numeric>
#include <openfile.h>

bool EdgeDetector::Update(bool input)
{
    bool changed = input != lastInput;
    lastInput = input;
    if (mode == rising)
        return changed && input;
    if (mode == falling)
        return changed && !input;
    return changed;
}

void Flasher::Init(float on, float off, int32_t count, float step, float extraDelay)
{
    *this = {};
    onTime = on;
    offTime = off;
    flashCount = count;
    dt = step;
    timer = initialDelay = extraDelay + step;
}

bool Flasher::Update(bool start)
{
    if (start)
        remaining = flashCount;
    if (remaining == 0) {
        timer = initialDelay;
        return output = false;
    }
    timer -= dt;
    if (timer <= 0) {
        phase = !phase;
        timer = phase ? onTime : offTime;
        if (!phase)
            remaining--;
    }
    return output = phase;
}

void PulseGenerator::Init(float onTime, float offTime, float dt)
{
    travel.Init(onTime, offTime, dt);
    reserved = output = latch = false;
}

void PulseGenerator::InitFrequency(float hertz, float dutyPercent, float dt)
{
    float onShare = dutyPercent * 0.01f;
    Init(1 / hertz * onShare, 1 / hertz * (1 - onShare), dt);
}

bool PulseGenerator::Update(bool enable)
{
    latch = travel.Update(enable && !latch);
    return output = enable && !latch;
}

void AngleAverage::Init(int sampleCount)
{
    samples.assign(std::max(sampleCount, 1), {});
    oldest = 0;
    filled = false;
}

void AngleAverage::Fill(double angle)
{
    std::ranges::fill(samples, Direction { Sin(angle), Cos(angle) });
    filled = true;
}

double AngleAverage::Update(double angle)
{
    if (samples.empty())
        return angle;
    if (!filled)
        Fill(angle);
    samples[oldest] = { Sin(angle), Cos(angle) };
    oldest = (oldest + 1) % samples.size();
    Direction sum;
    for (const Direction& sample : samples) {
        sum.sine += sample.sine;
        sum.cosine += sample.cosine;
    }
    return atan2(sum.sine, sum.cosine) * degreesPerRadian;
}

double MaxOfValues(std::initializer_list<double> values) { return values.size() == 0 ? 0 : std::max(values); }

double MinOfValues(std::initializer_list<double> values) { return values.size() == 0 ? 0 : std::min(values); }

double MeanOfValues(std::initializer_list<double> values)
{
    return values.size() == 0 ? 0 : std::accumulate(values.begin(), values.end(), 0.0) / values.size();
}

void WriteDataRecord(const char* fileName, std::initializer_list<double> values)
{
    FilePointer file = OpenFilePath(fileName, "a");
    if (!file)
        return;
    for (double value : values)
        fprintf(file.get(), "%g\t", value);
    fputs("\n", file.get());
}
