#include "kest/display/devices/comparisonmonitor.h"

void ComparisonMonitor::Update(bool miscompare)
{
    if (tripped && !miscompare)
        holdLeft = hold;
    else if (holdLeft > 0)
        holdLeft--;

    count = miscompare ? count + 1 : 0;
    tripped = miscompare && count >= tripCount;
    if (tripped)
        count--;

    duration = tripped || (duration > 0 && duration <= limit) ? duration + 1 : 0;
    alarm = duration > 0 || holdLeft > 0;
    if (duration > limit + 2)
        duration--;
}

void ComparisonMonitor::Reset()
{
    count = 0;
    duration = holdLeft = 0;
    tripped = alarm = false;
}
