// What snapshots keep of the small records that many modules have. A module names them among its fields.
#pragma once

#include "kest/blocks/ios.h"
#include "kest/components/elements/integrators.h"
#include "kest/components/elements/pulses.h"
#include "kest/components/guidance/guidancelaws.h"
#include "kest/components/values/status.h"
#include "kest/main/core/snapfields.h"

void SnapRecord(SnapFields& fields, TravelActuator& actuator);
void SnapRecord(SnapFields& fields, Derivative& derivative);
void SnapRecord(SnapFields& fields, FirstOrderLag& lag);
void SnapRecord(SnapFields& fields, Integrator& integrator);
void SnapRecord(SnapFields& fields, LimitedIntegrator& integrator);
void SnapRecord(SnapFields& fields, PidController& controller);
void SnapRecord(SnapFields& fields, EdgeDetector& detector);
void SnapRecord(SnapFields& fields, GuidanceLaws& laws);
void SnapRecord(SnapFields& fields, ArmCondition& condition);

template <typename Record, typename Value>
void SnapRecord(SnapFields& fields, StatusRecord<Record, Value>& record)
{
    fields(record.value, record.status);
    if (record.status < statusFailure || record.status > statusNoData)
        record.status = statusNoData;
}
