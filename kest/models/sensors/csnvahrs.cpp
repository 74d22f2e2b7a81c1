#include "kest/models/sensors/csnvahrs.h"

#include "kest/blocks/ios.h"
#include "kest/blocks/saero.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwpfd.h"
#include "kest/blocks/snvadc.h"
#include "kest/components/nav/angles.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/snaprecords.h"

#include <cmath>

constexpr double powerUpTime = 5, groundAlignTime = 160, airAlignTime = 30; // seconds

void CSNVAHRS::PreRun()
{
    static const char* const names[]
        = { "PFD_ATT_DATA_RECOVERABLE", "PFD_ATT_DATA_NONRECOVERABLE", "PFD_WARM_START", "PFD_HDG_REF_FAIL" };
    const IOSInterface& ios = *SharedData.GIOS;
    for (int i = 0; i < malfunctionCount; i++) {
        if (malfunctions[i] < 0)
            malfunctions[i] = ios.GetMalfunctionIndex(names[i]);
        in.failed[i] = ios.IsMalfunction(malfunctions[i]);
    }

    const AeroOutput& aero = *SharedData.GSAERO;
    in.pitch = aero.pitch;
    in.roll = aero.bank;
    in.heading = aero.magneticHeading;
    in.trueHeading = aero.trueHeading;
    in.verticalSpeed = aero.verticalSpeed;
    in.casRate = aero.casRate;
    in.baroAltitude = SharedData.GSNVADC->baroAltitude1Ft;
    in.onGround = SharedData.GSENV->onGround;
    in.resetRequest = SharedData.GSHWPFD->fastErectRequest;
}

bool CSNVAHRS::Run(RtxMode mode, double step)
{
    dt = step > 0 ? step : 0.1;
    if (mode == RtxMode::Initialise)
        Init();
    if (mode == RtxMode::Step)
        Step();
    Output();
    return true;
}

void CSNVAHRS::Init()
{
    attitudeMode = headingMode = 0;
    aligning = rollInvalid = attitudeRestored = recoveryArmed = resetRequestPrevious = false;
    powerUpElapsed = alignElapsed = powerUpRemaining = 0;
    alignStatus = 0;
    roll = heading = noValue;
    turnRate.Init(dt);
    turnRate.angleMode = true;
}

void CSNVAHRS::Step()
{
    Align();
    UpdateStatus();
    Recover();
}

void CSNVAHRS::Align()
{
    bool restart = in.resetRequest && !resetRequestPrevious && in.failed[recoverable];
    if (powerUpElapsed <= powerUpTime || restart) {
        powerUpElapsed += dt;
        powerUpRemaining = powerUpTime - powerUpElapsed;
        if (powerUpElapsed >= powerUpTime)
            aligning = true;
        return;
    }
    roll = in.roll;
    heading = NormalizeCourse(in.heading);
    if (aligning || recoveryArmed) { // the attitude is known, so the alignment takes no time
        alignElapsed = groundAlignTime;
        aligning = false;
        headingMode = 2;
        turnRate.previousInput = heading;
        return;
    }
    attitudeMode = 2;
    rollInvalid = in.resetRequest;
    if (rollInvalid)
        roll = noValue;
}

void CSNVAHRS::UpdateStatus()
{
    bool warm = in.failed[warmStart];
    if (powerUpRemaining > 0)
        alignStatus = ahrsPoweringUp;
    else if (!warm)
        alignStatus = ahrsAligned;

    // A warm start repeats the last two seconds of the power-up, and the alignment.
    if (warm && alignStatus != ahrsPoweringUp && alignStatus != ahrsWarmStarted) {
        aligning = true;
        alignElapsed = in.onGround ? groundAlignTime - 30 : airAlignTime - 20;
        powerUpElapsed = powerUpTime - 2;
    }
    if (warm && alignStatus == ahrsPoweringUp && powerUpElapsed >= powerUpTime - 0.1)
        alignStatus = ahrsWarmStarted;
}

// A recoverable fault ends after the pilot's reset request, once the aircraft is nearly level.
void CSNVAHRS::Recover()
{
    if (!in.failed[recoverable]) {
        attitudeRestored = recoveryArmed = false;
        return;
    }
    if (in.resetRequest && !resetRequestPrevious)
        alignElapsed = (in.onGround ? groundAlignTime : airAlignTime) - 10;
    bool level = std::abs(in.pitch) < 5 && std::abs(in.roll) < 5;
    if (level && recoveryArmed && IsAligned())
        attitudeRestored = true;
    if (in.resetRequest)
        recoveryArmed = true;
    else if (attitudeRestored)
        recoveryArmed = false;
}

bool CSNVAHRS::IsAligned() const { return alignElapsed >= (in.onGround ? groundAlignTime : airAlignTime); }

void CSNVAHRS::Output()
{
    published = {};
    published.attitudeMode = attitudeMode;
    published.headingMode = headingMode;
    published.alignStatus = alignStatus;
    published.recoverableFault = in.failed[recoverable] && !attitudeRestored;
    published.powerUpRemaining = powerUpRemaining;
    bool startingUp = powerUpRemaining > 0;
    published.headingAdjustFlag = published.headingFreeFlag = published.singleSupplyFlag
        = published.attitudeDegradedFlag = startingUp;
    published.rollInvalidFlag = startingUp || rollInvalid;
    resetRequestPrevious = in.resetRequest;

    if (!IsAligned() || in.failed[nonRecoverable] || published.recoverableFault)
        return;
    alignElapsed = groundAlignTime;
    published.valid = true;
    published.pitchDeg = in.pitch;
    published.rollDeg = roll;
    published.headingDeg = heading;
    published.heading2Deg = in.trueHeading;
    published.turnRateDps = turnRate.Update(heading);
    if (in.failed[headingFailure])
        published.headingDeg = published.heading2Deg = published.turnRateDps = noData;
    published.headingCorrectionDeg = 0;
    published.verticalSpeedFpm = in.verticalSpeed;
    published.baroAltitudeFt = in.baroAltitude;
    published.aux1 = published.aux2 = published.aux3 = published.aux4 = published.aux5 = published.aux7
        = published.aux8 = published.aux9 = 0;
    published.aux6 = in.casRate;
}

void CSNVAHRS::Snap(SnapFields& fields)
{
    AhrsBlock& out = published;
    fields.Unused(17);
    fields(out.spareFlag2, out.spareFlag1, out.singleSupplyFlag, out.attitudeDegradedFlag,
        out.headingFreeFlag, out.recoverableFault, out.rollInvalidFlag, out.spareFlag3, out.testActive,
        out.headingAdjustFlag, out.valid, out.baroAltitudeFt, out.verticalSpeedFpm, out.aux9,
        out.alignPhase2Remaining, out.headingCorrectionDeg, out.headingDeg, out.heading2Deg, out.turnRateDps,
        out.alignPhase1Remaining, out.aux5, out.aux6, out.aux8, out.aux7, out.pitchDeg, out.aux2, out.rollDeg,
        out.aux1, out.powerUpRemaining, out.aux4, out.aux3, out.alignStatus, out.attitudeMode,
        out.headingMode);
    fields.Unused(10);
    Derivative rate = turnRate;
    fields(rate);
    fields.Unused(215);
    int16_t modes[] = { attitudeMode, headingMode };
    fields(modes);
    if (fields.Reading())
        Resume();
}

// Works out the state from the published block of a snapshot. A valid attitude was an aligned one; without it
// the next frames align the unit.
void CSNVAHRS::Resume()
{
    attitudeMode = published.attitudeMode;
    headingMode = published.headingMode;
    alignStatus = published.alignStatus;
    powerUpRemaining = published.powerUpRemaining;
    const bool startingUp = powerUpRemaining > 0;
    powerUpElapsed = startingUp ? powerUpTime - powerUpRemaining : 2 * powerUpTime;
    alignElapsed = published.valid ? groundAlignTime : 0;
    aligning = !published.valid;
    rollInvalid = published.rollInvalidFlag && !startingUp;
    attitudeRestored = !published.recoverableFault;
    recoveryArmed = resetRequestPrevious = false;
    roll = published.rollDeg;
    heading = published.headingDeg;
    turnRate.previousInput = float(heading);
}
