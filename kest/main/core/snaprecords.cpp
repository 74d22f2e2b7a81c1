#include "kest/main/core/snaprecords.h"

void SnapRecord(SnapFields& fields, TravelActuator& actuator)
{
    fields(actuator.atEnd, actuator.dt, actuator.position, actuator.downStep, actuator.upStep);
}

void SnapRecord(SnapFields& fields, Derivative& derivative)
{
    fields(derivative.angleMode, derivative.gain, derivative.previousInput);
}

void SnapRecord(SnapFields& fields, FirstOrderLag& lag)
{
    fields(lag.dt, lag.reserved, lag.reserved2, lag.gain, lag.output);
}

void SnapRecord(SnapFields& fields, Integrator& integrator)
{
    fields(integrator.dt, integrator.hold, integrator.holdValue, integrator.output);
}

void SnapRecord(SnapFields& fields, LimitedIntegrator& integrator)
{
    SnapRecord(fields, static_cast<Integrator&>(integrator));
    fields(integrator.upper, integrator.lower);
}

void SnapRecord(SnapFields& fields, PidController& controller)
{
    fields(controller.output, controller.derivative, controller.integrator);
    fields(controller.derivativeGain, controller.integralGain, controller.proportionalGain);
}

void SnapRecord(SnapFields& fields, EdgeDetector& detector)
{
    fields(detector.lastInput);
    fields.Unused(2); // which edge it detects is its owner's choice
}

void SnapRecord(SnapFields& fields, GuidanceLaws& laws)
{
    if (fields.Reading()) { // the laws keep the values that they have
        fields.Unused(201); // as many bytes as are written below
        return;
    }
    auto write = [&](auto... values) { fields(values...); };
    write(laws.headingControl, laws.smoothingGain, laws.turnsFirst);
    fields.Unused(1);
    write(laws.speedIntegrationGain, laws.speedCorrectionLimit, laws.speedCorrectionGain);
    fields.Unused(sizeof(double));
    write(laws.speedEstimateGain, laws.speedResidualGain, laws.speedCorrection);
    fields.Unused(3 * sizeof(double));
    write(laws.speedEstimate, laws.speedResidual);
    write(laws.captureGain, laws.courseErrorGain, laws.crossTrackGain, laws.altitudeCaptureGain,
        laws.rollInTimeFactor, laws.filteredVerticalSpeed);
}

void SnapRecord(SnapFields& fields, ArmCondition& condition)
{
    fields(condition.enabled, condition.feet, condition.atLeast, condition.knots, condition.minutes,
        condition.elapsed);
    fields.Text(condition.value, 15);
}
