// How the elements that modules are made of stand in a snapshot.
#pragma once

#include "kest/components/elements/integrators.h"
#include "kest/components/values/status.h"
#include "kest/main/core/snapfields.h"

inline void SnapRecord(SnapFields& fields, TravelActuator& travel)
{
    fields(travel.atEnd, travel.dt, travel.position, travel.downStep, travel.upStep);
}

inline void SnapRecord(SnapFields& fields, Derivative& derivative)
{
    fields(derivative.angleMode, derivative.gain, derivative.previousInput);
}

inline void SnapRecord(SnapFields& fields, FirstOrderLag& lag)
{
    fields(lag.dt, lag.reserved, lag.reserved2, lag.gain, lag.output);
}

inline void SnapRecord(SnapFields& fields, Integrator& integrator)
{
    fields(integrator.dt, integrator.hold, integrator.holdValue, integrator.output);
}

inline void SnapRecord(SnapFields& fields, LimitedIntegrator& integrator)
{
    SnapRecord(fields, static_cast<Integrator&>(integrator));
    fields(integrator.upper, integrator.lower);
}

inline void SnapRecord(SnapFields& fields, PidController& controller)
{
    fields(controller.output, controller.derivative, controller.integrator, controller.derivativeGain,
        controller.integralGain, controller.proportionalGain);
}

template <typename Value> void SnapRecord(SnapFields& fields, StatusNumber<Value>& number)
{
    fields(number.value, number.status);
}

inline void SnapRecord(SnapFields& fields, StatusBool& flag) { fields(flag.value, flag.status); }
