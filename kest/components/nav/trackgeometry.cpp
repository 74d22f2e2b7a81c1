#include "kest/components/nav/trackgeometry.h"

#include "kest/components/nav/airdata.h"
#include "kest/components/nav/angles.h"

double TurnRadius(double bank, double speed)
{
    if (bank == 0 || speed == 0)
        return -1;
    return speed * speed / (tan(bank * radiansPerDegree) * turnConstant);
}
