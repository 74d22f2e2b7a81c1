#include "kest/display/instruments/tasks/enginedisplaytask.h"

#include <utility>

EngineDisplayTask engineDisplayTask;

static EngineColumn& column = engineColumn;

bool EngineDisplayTask::Init()
{
    column.starting = false;
    first = true;
    Restart();
    return OpenAll(column.left, column.right, column.leftTank, column.rightTank);
}

void EngineDisplayTask::Restart()
{
    EngineDisplay::SetupShared();
    EngineDisplay::ResetOrigin();
    display.Build();
}

void EngineDisplayTask::Input() { RefreshAll(column.left, column.right, column.leftTank, column.rightTank); }

void EngineDisplayTask::Run()
{
    EngineDisplay::ResetOrigin();
    if (StatusValue9 speed = column.left.GetRecordB(); IsValid(speed))
        DetectStart(speed.value);
    display.Draw();
}

// A start lasts from standstill, or from any rise below idle, until the speed has settled at idle or above.
void EngineDisplayTask::DetectStart(double speed)
{
    constexpr double idle = 56, settled = 0.5; // percent, and percent a second
    if (std::exchange(first, false)) {
        history.fill(speed);
        if (speed == 0) {
            column.starting = true;
            return;
        }
    }
    double trend = UpdateTrend(speed);
    if (speed >= idle && trend < settled)
        column.starting = false;
    else if (speed < idle && rising)
        column.starting = true;
}

// The mean change over the last second. Only whole percents count between neighbours; the step from the
// newest sample round to the oldest is taken out in full.
double EngineDisplayTask::UpdateTrend(double speed)
{
    history[oldest] = speed;
    oldest = (oldest + 1) % samplesASecond;
    rising = speed > history[oldest];

    double sum = -std::abs(speed - history[oldest]);
    for (int i = 0; i < samplesASecond; i++)
        sum += std::abs(std::trunc(history[(i + 1) % samplesASecond] - history[i]));
    return sum * samplesASecond / (samplesASecond - 1);
}
