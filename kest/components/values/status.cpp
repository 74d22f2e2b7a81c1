#include "kest/components/values/status.h"

#include <cmath>

SignalStatus StatusBool::Set(bool newValue, SignalStatus newStatus)
{
    status = newStatus;
    value = newValue && Counts();
    return status;
}

static StatusBool WithWorseStatus(const StatusBool& a, const StatusBool& b, bool value)
{
    for (SignalStatus status : { statusFailure, statusNoComputedData }) {
        if (a.status == status || b.status == status)
            return { false, status };
    }
    bool test = a.status == statusFunctionalTest || b.status == statusFunctionalTest;
    return { value, test ? statusFunctionalTest : statusNormal };
}

static StatusBool WithBetterStatus(const StatusBool& a, const StatusBool& b, bool value)
{
    if (a.status == statusNormal && b.status == statusNormal)
        return { value, statusNormal };
    for (const StatusBool& operand : { a, b }) {
        if (operand.status == statusNormal)
            return operand;
    }
    for (SignalStatus status : { statusFunctionalTest, statusNoComputedData }) {
        if (a.status == status || b.status == status)
            return { false, status };
    }
    return { false, statusFailure };
}

StatusBool operator&(const StatusBool& a, const StatusBool& b)
{
    return WithWorseStatus(a, b, a.value && b.value);
}

StatusBool operator|(const StatusBool& a, const StatusBool& b)
{
    return WithBetterStatus(a, b, a.value || b.value);
}

StatusBool operator^(const StatusBool& a, const StatusBool& b)
{
    return WithBetterStatus(a, b, a.value != b.value);
}

StatusBool& operator&=(StatusBool& a, const StatusBool& b) { return a = a & b; }

StatusBool& operator|=(StatusBool& a, const StatusBool& b) { return a = a | b; }

StatusBool& operator^=(StatusBool& a, const StatusBool& b)
{
    return a = WithWorseStatus(a, b, a.value != b.value);
}

void StatusTime::SetFromSeconds(double total)
{
    Set(ToInt32(floor(total / 3600)), ToInt32(floor(fmod(total, 3600) / 60)), ToInt32(fmod(total, 60)));
}
